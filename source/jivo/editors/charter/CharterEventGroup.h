#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/editors/charter/CharterEvent.h"

namespace jivo::editors::charter {

class EventBackdrop;

// All events of the editor, the earliest first. One that has become empty goes.
class CharterEventGroup : public flixel::FlxTypedGroup {
 public:
  using Self = CharterEventGroup;

  Ref<EventBackdrop> eventsBackdrop;
  bool autoSort = true;
  int __lastSort = 0;

  void update(double elapsed) override;
  void draw() override;
  Ref<flixel::FlxBasic> remove(const Ref<flixel::FlxBasic>& event, bool splice = true) override;
  void sortEvents();
  void filterEvents();
  void updateEventsIDs();
};

}  // namespace jivo::editors::charter
