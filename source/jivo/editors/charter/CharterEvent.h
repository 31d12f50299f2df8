// Marker for the events of one step: a box beside the grid with an icon for each event.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/charter/ICharterSelectable.h"

namespace jivo::editors::charter {

class EventBackdrop;

class CharterEvent : public ui::UISliceSprite, public ICharterSelectable {
 public:
  using Self = CharterEvent;
  // The marker has no icons until refreshEventIcons() is called.
  void construct(double step, const Array<backend::chart::ChartEvent>& events = nullptr);

  Array<backend::chart::ChartEvent> events;
  double step = 0;
  // One icon for each event, in the same order. Events with the same icon share one sprite.
  Array<Ref<flixel::FlxSprite>> icons = Array<Ref<flixel::FlxSprite>>::make();
  bool selected = false;
  bool draggable = true;  // false if the marker contains a tempo change
  Ref<EventBackdrop> eventsBackdrop;
  bool snappedToGrid = true;

  void revive() override;
  void update(double elapsed) override;
  void draw() override;
  void updateButton() override;
  bool handleSelection(const Ref<ui::UISliceSprite>& selectionBox) override;
  void handleDrag(const Ref<flixel::FlxBasePoint>& change) override;
  virtual void refreshEventIcons();
  static Ref<flixel::FlxSprite> generateEventIcon(const backend::chart::ChartEvent& event);
  static Ref<flixel::FlxSprite> generateDefaultIcon(const String& name);
  HIDDEN static String lookOf(const backend::chart::ChartEvent& event);  // cache key of the event's icon
  HIDDEN double readTime = 0;                                            // time as read from the chart, in milliseconds
  HIDDEN double getStep() const override { return step; }
  HIDDEN bool mayBeDragged() const override { return draggable; }
  HIDDEN void select(bool value) override { selected = value; }

 private:
  void align();
};

}  // namespace jivo::editors::charter
