#pragma once

#include <vector>

#include "flixel/group/FlxTypedGroup.h"
#include "jivo/editors/charter/CharterEvent.h"

namespace jivo::editors::charter {

class EventBackdrop;

// All event markers of the editor, sorted by step. Removes markers that have become empty.
class CharterEventGroup : public flixel::FlxTypedGroup {
 public:
  using Self = CharterEventGroup;

  Ref<EventBackdrop> eventsBackdrop;
  bool autoSort = true;
  int __lastSort = 0;

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  Ref<flixel::FlxBasic> remove(const Ref<flixel::FlxBasic>& event, bool splice = true) override;
  void sortEvents();
  HIDDEN std::vector<Ref<CharterEvent>> markersAt(double step) const;  // with a tolerance of 0.01 steps
  void filterEvents();
  void updateEventsIDs();
  // Returns the icon of an event. Events that look the same share one sprite, because charts have thousands of events.
  // Each marker moves the sprite to its own position before drawing it.
  HIDDEN Ref<flixel::FlxSprite> iconOf(const backend::chart::ChartEvent& event);

 private:
  Map<String, Ref<flixel::FlxSprite>> icons_ = Map<String, Ref<flixel::FlxSprite>>::make();
};

}  // namespace jivo::editors::charter
