#pragma once

#include <vector>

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

  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  Ref<flixel::FlxBasic> remove(const Ref<flixel::FlxBasic>& event, bool splice = true) override;
  void sortEvents();
  HIDDEN std::vector<Ref<CharterEvent>> standingAt(double step) const;  // as far as anybody can see
  void filterEvents();
  void updateEventsIDs();
  // Charts have thousands of a kind: all show one sprite, which takes its place whenever one of them is drawn.
  HIDDEN Ref<flixel::FlxSprite> iconOf(const backend::chart::ChartEvent& event);

 private:
  Map<String, Ref<flixel::FlxSprite>> icons_ = Map<String, Ref<flixel::FlxSprite>>::make();
};

}  // namespace jivo::editors::charter
