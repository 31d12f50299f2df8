// Mouse input on the grid. Runs before the widgets update, so it sees their hover state of the previous frame.
#include <cmath>
#include <unordered_map>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterBackdropDummy.h"
#include "jivo/editors/charter/CharterDeleteAnim.h"
#include "jivo/editors/charter/CharterEventAdd.h"
#include "jivo/editors/charter/CharterNoteHoverer.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::charter {

using flixel::FlxG;
using flixel::input::mouse::FlxMouseButtonID;
using flixel::math::FlxPoint;
using Action = CharterGridActionType;

namespace {

bool shift() { return FlxG::keys->pressed->SHIFT; }
// Fraction of a row that a marker must be dragged to snap to the next row, up or down.
constexpr double kReach = 0.35;
double reach(double way) { return way > 0 ? kReach : 1 - kReach; }
double within(double value, double least, double most) { return std::max(std::min(value, most), least); }

// Calls "action" for each selected note or event (class Marker) that may be dragged.
template <class Marker, class Do>
void eachMovable(Do action) {
  for (const Ref<ui::UISprite>& marker : Charter::selection)
    if (const Ref<Marker> one = marker.as<Marker>(); one && one->draggable) action(one);
}

}  // namespace

double Charter::quantStep(double step) {
  const double row = 16.0 / quant;
  return std::floor(step / row) * row;
}

double Charter::quantStepRounded(double step, double ratio) {
  const double row = 16.0 / quant;
  return ratioRound(step / row, ratio) * row;
}

int Charter::ratioRound(double value, double ratio) {
  const int up = std::abs(std::fmod(value, 1)) > ratio ? (value > 0 ? 1 : -1) : 0;
  return static_cast<int>(std::floor(value)) + up;
}

Ref<CharterEvent> Charter::getHoveredEvent(double y) {
  Ref<CharterEvent> found;  // the last match, which is drawn on top
  for (const Ref<CharterEvent>& event : eventsGroup->members.as<Ref<CharterEvent>>())
    if (event && (event->hovered || (y >= event->y && y < event->y + event->bHeight))) found = event;
  return found;
}

Ref<ui::UISprite> Charter::hoveredMarker() {
  Ref<ui::UISprite> found;
  notesGroup->visitSeen([&](CharterNote* note) {
    if (note->hovered || note->sustainSpr->hovered) found = note;
  });
  for (const Ref<CharterEvent>& event : eventsGroup->members.as<Ref<CharterEvent>>())
    if (event && event->hovered) found = event;
  return found;
}

// Whether the mouse is on the grid, and no other widget covers the grid there.
bool Charter::isOnGrid() { return gridBackdropDummy->hovered || hoveredMarker(); }

// Whether a click is meant for this marker. During playback, the grid scrolls between press and release: then the
// marker under the press counts, not the marker that is hovered now.
bool Charter::isAimedAt(const Ref<ui::UISprite>& marker, bool hovered) {
  return isPlaying() ? marker.get() == pressedMarker_.get() : hovered;
}
double Charter::scrolledSincePress() { return isPlaying() ? charterCamera->scroll.peek().y - pressedScroll_ : 0; }

void Charter::updateNoteLogic(double) {
  if (std::exchange(pressing_, false)) {  // pressed in the previous frame: only now is the hover state up to date
    pressedOnGrid_ = isOnGrid();
    pressedMarker_ = hoveredMarker();
    if (!pressedOnGrid_) gridActionType = Action::INVALID_DRAG;
  }
  updateSelectionLogic();
  FlxG::mouse->getWorldPosition(charterCamera, mousePos);
  const int button = gridActionType == Action::DELETE_SELECTION ? FlxMouseButtonID::RIGHT : FlxMouseButtonID::LEFT;
  if (!ui::UIUtil::isHeld(button) || (!gridBackdropDummy->hoveredByChild && !FlxG::mouse->pressed)) cancelGesture();
  selectionBox->visible = false;
  switch (gridActionType) {
    case Action::NONE: beginGesture(); break;
    case Action::BOX_SELECTION: drawBox(); break;
    case Action::NOTE_DRAG:
      selectionDragging = FlxG::mouse->pressed;
      selectionDragging ? dragNotes() : dropNotes();
      break;
    case Action::INVALID_DRAG: break;
    case Action::SUSTAIN_DRAG:
      selectionDragging = FlxG::mouse->pressed;
      selectionDragging ? dragSustains() : dropSustains();
      break;
    case Action::DELETE_SELECTION: deleteUnderMouse(); break;
  }
  updateAddEventButton();
  noteHoverer->showHoverer = gridBackdropDummy->hovered;
}

// Cancels the current drag, for example if the mouse button was released outside of the grid or in another window.
void Charter::cancelGesture() {
  const int action = std::exchange(gridActionType, Action::NONE);
  if (action == Action::DELETE_SELECTION) endDeleting();
  if (action != Action::NOTE_DRAG && action != Action::SUSTAIN_DRAG) return;
  selectionDragging = false;
  currentCursor = "arrow"_s;
  eachMovable<CharterNote>([](const Ref<CharterNote>& note) {
    note->snappedToStrumline = true;
    note->y = note->step * kSquare;
    note->tempSusLength = 0;
    note->__susInstaLerp = false;
    note->cursor = "button"_s;
  });
  eachMovable<CharterEvent>([](const Ref<CharterEvent>& event) {
    event->y = event->step * kSquare - kEventHalfHeight;
    event->cursor = "button"_s;
  });
}

void Charter::beginGesture() {
  const auto& mouse = FlxG::mouse;
  if (mouse->justPressed) {
    mouse->getWorldPosition(charterCamera, dragStartPos);
    pressedScroll_ = charterCamera->scroll.peek().y;
    pressedOnGrid_ = false;
    pressing_ = !subState;
    if (!pressing_) gridActionType = Action::INVALID_DRAG;
  } else if (mouse->justPressedRight && !mouse->pressed) {
    closeCurrentContextMenu();
    gridActionType = Action::DELETE_SELECTION;
  }
  if (!pressedOnGrid_ || gridActionType != Action::NONE) return;

  const double across = std::abs(mousePos->x - dragStartPos->x);
  const double down = std::abs(mousePos->y - scrolledSincePress() - dragStartPos->y);
  const auto moved = [&](double most) { return mouse->pressed && (across > most || down > most); };
  if (isPlaying() ? !pressedMarker_ : gridBackdropDummy->hovered) {
    if (moved(20)) gridActionType = Action::BOX_SELECTION;
    if (mouse->justReleased) addNote();
  } else if (gridBackdropDummy->hoveredByChild && mouse->pressed) {
    bool onSelected = false, onSustain = false;
    for (const Ref<ui::UISprite>& marker : selection) {
      onSelected |= isAimedAt(marker, marker->hovered);
      if (const Ref<CharterNote> note = marker.as<CharterNote>()) onSustain |= note->sustainDraggable;
    }
    if (!moved(onSustain ? 1 : 5)) return;
    if (onSustain)
      gridActionType = Action::SUSTAIN_DRAG;
    else if (onSelected)
      gridActionType = Action::NOTE_DRAG;
  }
}

void Charter::addNote() {
  pressedOnGrid_ = false;
  eachMarker(selection, [](auto&, ICharterSelectable& one) { one.select(false); });
  selection = Selected::make();
  const int column = static_cast<int>(std::floor(mousePos->x / kSquare));
  const double y = mousePos->y - scrolledSincePress();
  if (column < 0 || column >= 4 * strumLines->length || y <= 0 || y >= kSquare * __endStep) return;
  const double step = shift() ? (y - kSquare / 2) / kSquare : quantStep(y / kSquare);
  const double place = within(step, 0, __endStep - 1);
  // With a coarse snap, a click well below a note can snap to that note's position: then the click selects the note.
  if (const auto there = notesGroup->notesAt(place, column / 4, column % 4); !there.empty()) {
    selection = {there.back()};
    return;
  }
  auto note = make<CharterNote>();
  note->updatePos(place, column % 4, 0, noteType, strumLines->at(column / 4));
  notesGroup->add(note);
  selection = {note};
  undos->addToUndo(CharterChange::CCreateSelection(Selected{note}));
}

void Charter::drawBox() {
  if (!gridBackdropDummy->hoveredByChild) return;
  selectionBox->visible = true;
  if (FlxG::mouse->pressed) {
    selectionBox->x = std::min(mousePos->x, dragStartPos->x);
    selectionBox->y = std::min(mousePos->y, dragStartPos->y);
    selectionBox->bWidth = static_cast<int>(std::abs(mousePos->x - dragStartPos->x));
    selectionBox->bHeight = static_cast<int>(std::abs(mousePos->y - dragStartPos->y));
    return;
  }
  gridActionType = Action::NONE;
  auto boxed = Selected::make();
  for (const Ref<flixel::FlxTypedGroup>& group :
       {Ref<flixel::FlxTypedGroup>(notesGroup), Ref<flixel::FlxTypedGroup>(eventsGroup)})
    for (const Ref<ui::UISprite>& marker : group->members.as<Ref<ui::UISprite>>())
      if (ICharterSelectable* one = selectable(marker); one && one->handleSelection(selectionBox)) boxed.push(marker);
  if (shift())
    selection = without(selection, boxed);
  else
    selection = __fixSelection(FlxG::keys->pressed->CONTROL ? selection.concat(boxed) : boxed);
}

void Charter::dragNotes() {
  const double across = mousePos->x - dragStartPos->x, down = mousePos->y - dragStartPos->y;
  eachMovable<CharterNote>([&](const Ref<CharterNote>& note) {
    note->snappedToStrumline = false;
    note->x = within(kSquare * note->fullID + across, 0, kLineWidth * strumLines->length - kSquare);
    note->y = within(kSquare * note->step + down, 0, kSquare * __endStep - note->height);
    note->cursor = "hand"_s;
  });
  eachMovable<CharterEvent>([&](const Ref<CharterEvent>& event) {
    event->y = within(kSquare * event->step + down, 0, kSquare * __endStep) - kEventHalfHeight;
    event->cursor = "hand"_s;
  });
  currentCursor = "hand"_s;
}

// Returns the distance of the drag. If one dragged note reaches the left or right edge of the grid, all notes stop:
// otherwise several notes would end up in one lane.
Charter::DragDistance Charter::dragDistance() {
  const double start = std::floor(dragStartPos->x / kSquare) * kSquare;
  double rows = (mousePos->y - dragStartPos->y) / kSquare;
  if (std::abs(rows) < (shift() ? 0.5 / kSquare : kReach * 16 / quant)) rows = 0;
  int lanes = static_cast<int>(std::floor((mousePos->x - start) / kSquare));
  eachMovable<CharterNote>([&, last = 4 * strumLines->length - 1](const Ref<CharterNote>& note) {
    lanes = std::clamp(lanes, std::min(-note->fullID, 0), std::max(last - note->fullID, 0));
  });
  return {rows, lanes};
}

// Returns the step at which a dragged note or event is dropped: snapped to the grid, unless Shift is held. If it wasn't
// moved vertically, it keeps its step, even if this step is off the grid.
double Charter::droppedStep(double step, double rows) {
  if (rows == 0) return step;
  const double aim = shift() ? step + rows : quantStepRounded(step + rows, reach(rows));
  return within(aim, 0, std::max(__endStep - 1, 0.0));
}

void Charter::dropNotes() {
  const DragDistance way = dragDistance();
  auto drags = Array<Record>::make();
  auto moved = Selected::make();
  eachMarker(selection, [&](const Ref<ui::UISprite>& marker, ICharterSelectable& one) {
    const Ref<CharterNote> note = marker.as<CharterNote>();
    marker->cursor = "button"_s;
    if (note) note->snappedToStrumline = true;
    if (!one.mayBeDragged()) return;
    const double step = one.getStep();
    auto change = FlxPoint::get(droppedStep(step, way.rows) - step, note ? way.lanes : 0);
    // Undo needs the old position: handleDrag clamps to the grid, so moving by -change may not lead back.
    Record drag{{"selectable", marker}, {"change", change}, {"step", step}};
    if (note) {
      drag.set("id"_s, note->id);
      drag.set("strumLineID"_s, note->strumLineID.get());
    }
    one.handleDrag(change);
    if (change->x == 0 && change->y == 0) return;
    drags.push(drag);
    moved.push(marker);
  });
  gridActionType = Action::NONE;
  currentCursor = "arrow"_s;
  if (drags.isEmpty()) return;
  notesGroup->sortNotes();
  eventsGroup->sortEvents();
  Changes changes{CharterChange::CSelectionDrag(drags)};
  if (const Selected covered = coveredBy(drags); !covered.isEmpty()) {
    changes.push(carryOut(CharterChange::CDeleteSelection(covered)));
    selection = without(selection, covered);
  }
  record(changes.concat(mergeEvents(moved)));
}

// Returns the notes to delete because a dragged note was dropped on them. A coarse snap can also move two dragged notes
// to the same position: then one of them is deleted.
Selected Charter::coveredBy(const Array<Record>& drags) {
  const auto way = [](const Record& drag) { return drag.get<Ref<flixel::FlxBasePoint>>("change"_s); };
  std::unordered_map<const Object*, double> dragged;
  for (const Record& drag : drags) dragged[drag.get<Ref<ui::UISprite>>("selectable"_s).get()] = way(drag)->x;
  auto below = Selected::make();
  for (const Record& drag : drags) {
    const auto note = drag.get<Ref<CharterNote>>("selectable"_s);
    const double down = way(drag)->x;
    if (!note) continue;
    for (const Ref<CharterNote>& other : notesGroup->notesAt(note->step, note->strumLineID, note->id)) {
      const auto along = dragged.find(other.get());
      // Notes that were dragged equally far had the same position before, too: keep both.
      if (along == dragged.end() || along->second > down) below.push(other);
    }
  }
  return __fixSelection(below);
}

void Charter::dragSustains() {
  currentCursor = "button"_s;
  const double start = shift() ? dragStartPos->y.get() : quantStep(dragStartPos->y);
  eachMovable<CharterNote>([&](const Ref<CharterNote>& note) {
    const double longer = std::max((mousePos->y - start) / kSquare, -note->susLength);
    const double hold = note->susLength + longer;
    note->tempSusLength = (shift() ? hold : quantStepRounded(hold, reach(longer))) - note->susLength;
    note->__susInstaLerp = shift();
  });
}

void Charter::dropSustains() {
  auto changes = Array<Record>::make();
  eachMovable<CharterNote>([&](const Ref<CharterNote>& note) {
    const double before = note->susLength;
    const double after = std::max(before + std::exchange(note->tempSusLength, 0), 0.0);
    note->__susInstaLerp = false;
    if (after != before) changes.push({{"before", before}, {"after", after}, {"note", note}});
  });
  if (!changes.isEmpty()) undos->addToUndo(carryOut(CharterChange::CEditSustains(changes)));
  gridActionType = Action::NONE;
  currentCursor = "arrow"_s;
}

void Charter::deleteUnderMouse() {
  if (isOnGrid())
    notesGroup->visitSeen([&](CharterNote* seen) {
      const Ref<CharterNote> note(seen);
      if (!note->exists || !(note->hovered || note->sustainDraggable)) return;
      deletedNotes.push(note);
      deleteSingleSelection(note, false);
      selection.remove(note);
      fade(note);
    });
  if (!FlxG::mouse->justReleasedRight) return;
  gridActionType = Action::NONE;
  if (!deletedNotes.isEmpty()) return endDeleting();
  if (noteDeleteAnims->garbageIcon->alpha > 0.5) return;  // the player tried to delete notes, but hit none: no menu
  auto place = FlxG::mouse->getScreenPosition(uiCamera);
  closeCurrentContextMenu();
  constexpr int kEditMenu = 1;
  openContextMenu(topMenu[kEditMenu].childs(), {}, place->x, place->y);
  place->put();
}

void Charter::endDeleting() {
  const Selected deleted = std::exchange(deletedNotes, Selected::make());
  if (!deleted.isEmpty()) undos->addToUndo(CharterChange::CDeleteSelection(deleted));
}

void Charter::fade(const Ref<CharterNote>& note) {
  noteDeleteAnims->deleteNotes.push({{"note", note}, {"time", noteDeleteAnims->deleteTime}});
}

// Left of the grid, a button follows the mouse: it adds an event, or edits the events under the mouse.
void Charter::updateAddEventButton() {
  addEventSpr->selectable = !selectionBox->visible;
  const bool idle = gridActionType == Action::NONE || gridActionType == Action::INVALID_DRAG;
  const double x = mousePos->x, y = mousePos->y;
  const bool offered = idle && x < 0 && x > -addEventSpr->bWidth && y > 0 && y < kSquare * __endStep;
  addEventSpr->sprAlpha = lerp(addEventSpr->sprAlpha, offered ? 0.75 : 0, 0.25, true);
  if (!offered) return;
  addEventSpr->incorporeal = false;
  const bool clicking = FlxG::mouse->pressed || FlxG::mouse->justReleased;
  if (clicking && isPlaying() && addEventSpr->ownsPress()) return;  // don't move the button while it is being clicked
  const double step = shift() ? y / kSquare : quantStepRounded(y / kSquare);
  Ref<CharterEvent> event = getHoveredEvent(y);
  if (!event) event = getHoveredEvent(step * kSquare);
  event ? addEventSpr->updateEdit(event) : addEventSpr->updatePos(step);
}

}  // namespace jivo::editors::charter
