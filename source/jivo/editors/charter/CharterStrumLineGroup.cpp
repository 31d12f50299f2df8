/*
 * Lets strum line heads be dragged into a new order and keeps everything that depends on that
 * order in step. A change first saves the old order in __pastStrumlines, then rearranges members,
 * and ends in finishDrag, which can record an undo step and has fixEvents translate the indices
 * stored in events. Meanwhile update slides the other heads into their places and moves the
 * backdrop and buttons along the edges.
 */
#include "jivo/editors/charter/CharterStrumLineGroup.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/backend/chart/EventsData.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterStrumlineButton.h"
#include "jivo/editors/charter/EventBackdrop.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::charter {

using backend::chart::ChartEvent;
using backend::chart::EventParamInfo;
using backend::utils::CoolUtil;
using flixel::FlxG;
using Heads = Array<Ref<CharterStrumline>>;

Ref<CharterStrumline> CharterStrumLineGroup::at(int index) const { return members[index].as<CharterStrumline>(); }

void CharterStrumLineGroup::update(double elapsed) {
  const Ref<Charter> editor = Charter::instance;
  const Heads heads = members.as<Ref<CharterStrumline>>();
  if (draggingObj && !ui::UIUtil::isHeld()) finishDrag();  // the mouse was released, for example in another window
  auto mouse = FlxG::mouse->getWorldPosition(get_camera());
  const bool pressed = draggable && FlxG::mouse->justPressed && !editor->subState;
  for (const Ref<CharterStrumline>& head : heads) {
    if (!head) continue;
    head->draggable = draggable;
    if (!pressed || !editor->isOverlapping(head->draggingSprite, head->draggingSprite->__rect)) continue;
    draggingObj = head;
    head->dragging = true;
    // Remembers where the head was grabbed: with the mouse at 130 and the head at 100 the offset
    // is 30, so moving the mouse to 200 puts the head at 170 without a jump.
    draggingOffset = mouse->x - head->x;
    __pastStrumlines = heads.copy();
    break;
  }
  if (draggingObj) {
    draggingObj->x = mouse->x - draggingOffset;
    // The order follows the x positions, so the dragged head changes places with a neighbour once
    // its x passes the neighbour's.
    Heads(heads).sort([](const Ref<CharterStrumline>& a, const Ref<CharterStrumline>& b) { return a->x < b->x; });
  }
  mouse->put();

  // The dragged head is skipped but still counts as an index, which leaves a gap where it would
  // land.
  for (int i = 0; i < heads.length(); ++i)
    if (const Ref<CharterStrumline> head = heads[i]; head && head != draggingObj)
      head->x = CoolUtil::fpsLerp(head->x, i * kLineWidth, 0.225);
  // Both ends are null in an empty group, and then both edges fall back to 0.
  const Ref<CharterStrumline> first = at(0), last = at(members.length() - 1);
  const double left = first ? first->x.get() : 0, right = last ? last->x + kLineWidth : 0;
  if (editor->eventsBackdrop) editor->eventsBackdrop->x = left - editor->eventsBackdrop->width;
  if (editor->strumlineLockButton) editor->strumlineLockButton->x = left - kLineWidth;
  if (editor->strumlineAddButton) editor->strumlineAddButton->x = right;
  // Checked after the move and the sort, so the last mouse position still counts. Locking the
  // heads also ends a drag.
  if (draggingObj && (FlxG::mouse->justReleased || !draggable)) finishDrag();
  FlxTypedGroup::update(elapsed);
}

void CharterStrumLineGroup::draw() {
  flixel::DefaultCameras own(cameras.value);
  for (const Ref<flixel::FlxBasic>& head : members)
    if (head && head != draggingObj && head->exists && head->visible) head->draw();
  // Drawn last so that the dragged head appears above the others.
  if (draggingObj) draggingObj->draw();
}

void CharterStrumLineGroup::snapStrums() {
  for (int i = 0; i < members.length(); ++i)
    if (const Ref<CharterStrumline> head = at(i); head && head != draggingObj) head->x = i * kLineWidth;
}

// newID is the index after removal: moving A to 2 in A, B, C gives B, C, A. No undo entry is added
// here.
void CharterStrumLineGroup::orderStrumline(const Ref<CharterStrumline>& strumLine, int newID) {
  __pastStrumlines = members.as<Ref<CharterStrumline>>().copy();
  members.remove(strumLine);
  members.insert(newID, strumLine);
  finishDrag(false);
}

void CharterStrumLineGroup::finishDrag(bool addToUndo) {
  if (draggingObj) draggingObj->dragging = false;
  // The old and new index must be compared before fixEvents runs, because that clears
  // __pastStrumlines. A head dropped at its old index adds no undo entry.
  if (addToUndo && draggingObj && __pastStrumlines) {
    const int before = __pastStrumlines.indexOf(draggingObj), now = members.indexOf(draggingObj);
    if (before != now) Charter::undos->addToUndo(CharterChange::COrderStrumLine(now, before, now));
  }
  draggingObj = nullptr;
  fixEvents();
  Charter::instance->updateWaveforms();  // waveforms are listed in the order of the strum lines
}

void CharterStrumLineGroup::fixEvents() {
  // Taking the old order out means that a second call does nothing; translating the same indices
  // twice would point events at the wrong strum lines.
  const Heads past = std::exchange(__pastStrumlines, nullptr);
  if (!past) return;
  // Returns the new index for a strum line's old index. An event may contain an index above that of the last strum
  // line: such an index keeps its distance to the last strum line, so that undo restores it.
  const auto moved = [&](const Value& value) {
    const int place = value.toInt();
    if (place >= past.length()) return place + members.length() - past.length();
    // If A, B, C became B, C, A, then 0 turns into 2, 1 into 0 and 2 into 1. Negative values stay
    // as they are.
    return place < 0 ? place : members.indexOf(past[place]);
  };
  for (const Ref<CharterEvent>& marker : Charter::instance->eventsGroup->members.as<Ref<CharterEvent>>()) {
    if (!marker) continue;
    for (ChartEvent event : marker->events) {
      const Array<EventParamInfo> kinds = backend::chart::EventsData::getEventParams(event.name());
      Array<Value> params = event.params();
      for (int i = 0; i < kinds.length(); ++i) {
        // Only parameters declared as strum lines are translated; other numbers in an event must
        // keep their value.
        if (!kinds[i] || !kinds[i].type() || kinds[i].type() != backend::chart::EventParamType::TStrumLine()) continue;
        params.set(i, moved(params[i]));
        event.set("params"_s, params);  // the event may not have had this field
      }
    }
  }
}

}  // namespace jivo::editors::charter
