/*
 * Event data for a key press or release: the codes of the key and the state of the modifier keys.
 * The sender passes everything to construct(), and clone() passes the same values on to a new
 * event.
 */
#pragma once

#include "openfl/events/Event.h"
#include "openfl/ui/Keyboard.h"

namespace openfl::events {

class KeyboardEvent : public Event {
 public:
  static inline const String KEY_DOWN = "keyDown";
  static inline const String KEY_UP = "keyUp";

  int charCode = 0;
  int keyCode = 0;  // see openfl.ui.Keyboard
  int keyLocation = 0;
  bool ctrlKey = false;
  bool altKey = false;
  bool shiftKey = false;
  bool controlKey = false;
  bool commandKey = false;

  // The five flags at the end are all bool, so swapped arguments compile without a warning. Their
  // order is ctrl, alt, shift, control, command, here and in clone().
  void construct(const String& type, bool bubbles = false, bool cancelable = false, int charCodeValue = 0,
                 int keyCodeValue = 0, int keyLocationValue = 0, bool ctrlKeyValue = false, bool altKeyValue = false,
                 bool shiftKeyValue = false, bool controlKeyValue = false, bool commandKeyValue = false) {
    Event::construct(type, bubbles, cancelable);
    charCode = charCodeValue;
    keyCode = keyCodeValue;
    keyLocation = keyLocationValue;
    ctrlKey = ctrlKeyValue;
    altKey = altKeyValue;
    shiftKey = shiftKeyValue;
    controlKey = controlKeyValue;
    commandKey = commandKeyValue;
  }
  // Must list the fields in the order of construct(), or the copy has them mixed up.
  Ref<Event> clone() override {
    return make<KeyboardEvent>(type, bubbles, cancelable, charCode, keyCode, keyLocation, ctrlKey, altKey, shiftKey,
                               controlKey, commandKey);
  }
  // The text has no entries for controlKey and commandKey.
  String toString() override {
    return describe("KeyboardEvent", {{"charCode", charCode},
                                      {"keyCode", keyCode},
                                      {"keyLocation", keyLocation},
                                      {"ctrlKey", ctrlKey},
                                      {"altKey", altKey},
                                      {"shiftKey", shiftKey}});
  }
};

}  // namespace openfl::events
