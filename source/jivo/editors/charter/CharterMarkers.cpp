// The selection; adding notes and events to the grid, and deleting them. Deleted notes and events aren't destroyed,
// because undo puts the same objects back.
#include <cmath>
#include <unordered_set>

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/editors/charter/Charter.h"

namespace jivo::editors::charter {

using backend::chart::ChartEvent;
using backend::system::Conductor;
using flixel::FlxG;

using Objects = std::unordered_set<const Object*>;

// Returns a new list without nulls and duplicates, in the order of first appearance: {a, b, null,
// a} becomes {a, b}. insert() reports true only the first time it sees a marker.
Selected Charter::__fixSelection(const Selected& from) {
  Objects seen;
  auto once = Selected::make();
  for (const Ref<ui::UISprite>& marker : from)
    if (marker && seen.insert(marker.get()).second) once.push(marker);
  return once;
}

// Returns the markers of "from" that aren't in "others", in the same order and without nulls.
// Neither input is changed.
Selected Charter::without(const Selected& from, const Selected& others) {
  Objects leaving;
  for (const Ref<ui::UISprite>& marker : others) leaving.insert(marker.get());
  auto rest = Selected::make();
  for (const Ref<ui::UISprite>& marker : from)
    if (marker && !leaving.contains(marker.get())) rest.push(marker);
  return rest;
}

void Charter::updateSelectionLogic() {
  // A click counts when the button is released, and only if the press began on the grid and didn't
  // turn into a drag or another action.
  const bool clicked = gridActionType == CharterGridActionType::NONE && pressedOnGrid_ && FlxG::mouse->justReleased;
  auto click = [&](const Ref<ui::UISprite>& marker) {
    if (FlxG::keys->pressed->CONTROL)
      selection.push(marker);
    else if (FlxG::keys->pressed->SHIFT)
      selection.remove(marker);
    else
      selection = {marker};
  };
  notesGroup->visitSeen([&](CharterNote* note) {
    // The flag is only a reflection of the selection list: it's cleared here and set again at the
    // end for the markers in the list.
    note->selected = false;
    if (clicked && isAimedAt(note, note->hovered || note->sustainDraggable)) click(note);
  });
  for (const Ref<CharterEvent>& event : eventsGroup->members.as<Ref<CharterEvent>>()) {
    if (!event) continue;
    event->selected = false;
    if (clicked && isAimedAt(event, event->hovered)) click(event);
  }
  if (clicked || selection.contains(nullptr)) selection = __fixSelection(selection);
  eachMarker(selection, [](auto&, ICharterSelectable& one) { one.select(true); });
}

// Moves events that were dragged or pasted onto a step into the marker that is already there, so that each step has one
// marker, as after opening a chart. The old marker stays, not the new one: it may contain a tempo change, and markers
// with a tempo change can't be dragged.
Charter::Changes Charter::mergeEvents(const Selected& markers) {
  auto changes = Changes::make();
  // Records the lists from before and after, then applies the change through replayEvent(). The
  // caller gets these changes back; nothing is added to the undo list here.
  const auto edit = [&](const Ref<CharterEvent>& event, const Array<ChartEvent>& events) {
    changes.push(CharterChange::CEditEvent(event, event->events, events));
    replayEvent(changes[changes.length() - 1], false);
  };
  auto emptied = Selected::make(), joined = Selected::make();
  for (const Ref<ui::UISprite>& marker : markers) {
    const Ref<CharterEvent> event = marker.as<CharterEvent>();
    if (!event) continue;
    for (const Ref<CharterEvent>& other : eventsGroup->markersAt(event->step)) {
      // Skipping emptied markers matters when two moved markers share a step: the first is merged
      // into the second, and the second must not be merged back into the first.
      if (other == event || other->events.isEmpty()) continue;
      // The order of these two edits matters, because emptying the moved marker first would lose
      // its events. With {A} on the step and {B} moved there, the old marker gets {A, B} and the
      // moved one an empty list.
      edit(other, other->events.concat(event->events));
      edit(event, Array<ChartEvent>::make());
      emptied.push(event);
      joined.push(other);
      break;
    }
  }
  if (changes.isEmpty()) return changes;
  // Selects the markers that took over the events in place of the emptied ones. Several may have
  // joined the same marker, hence the removal of duplicates.
  selection = __fixSelection(without(selection.concat(joined), emptied));
  updateBPMEvents();
  return changes;
}

// Puts markers on the grid, whether new or deleted earlier. Returns an empty selection.
Selected Charter::createSelection(const Selected& markers, bool addToUndo) {
  if (!markers || markers.isEmpty()) return Selected::make();
  bool events = false;
  // Sorting is off during the loop, so that the group is sorted once at the end and not for each
  // note.
  notesGroup->autoSort = false;
  for (const Ref<ui::UISprite>& marker : markers) {
    if (!marker) continue;
    if (const Ref<CharterNote> note = marker.as<CharterNote>()) {
      // A deleted note has lost its strum line but kept the index, so the line must be back at
      // that index before its notes are restored.
      if (!note->strumLine) note->strumLine = strumLines->at(note->strumLineID);
      note->revive();
      notesGroup->add(note);
    } else if (const Ref<CharterEvent> event = marker.as<CharterEvent>()) {
      event->revive();
      eventsGroup->add(event);
      event->refreshEventIcons();
      events = true;
    }
  }
  notesGroup->sortNotes();
  notesGroup->autoSort = true;
  // The tempo map is built from the events on the grid, so it's only out of date if events were
  // added.
  if (events) updateBPMEvents();
  // A copy, so that later changes to the caller's list don't alter the undo entry.
  if (addToUndo) undos->addToUndo(CharterChange::CCreateSelection(markers.copy()));
  return Selected::make();
}

Ref<ui::UISprite> Charter::deleteSingleSelection(const Ref<ui::UISprite>& marker, bool addToUndo) {
  // A marker that is already deleted is ignored and gets no undo entry.
  if (!marker || !marker->exists) return nullptr;
  if (const Ref<CharterNote> note = marker.as<CharterNote>()) {
    note->strumLineID = note->strumLineID.get();  // stores the index, by which undo finds the strum line again
    note->strumLine = nullptr;
    notesGroup->remove(note, true);
    note->kill();
  } else if (const Ref<CharterEvent> event = marker.as<CharterEvent>()) {
    eventsGroup->remove(event, true);
    event->kill();
  }
  if (addToUndo) undos->addToUndo(CharterChange::CDeleteSelection(Selected{marker}));
  return nullptr;
}

// Deletes the markers with one undo entry for all of them. The empty list it returns lets callers
// clear the selection by assigning the result, as _edit_delete() does.
Selected Charter::deleteSelection(const Selected& markers, bool addToUndo) {
  if (!markers || markers.isEmpty()) return Selected::make();
  bool events = false;
  notesGroup->autoSort = false;
  for (const Ref<ui::UISprite>& marker : markers) {
    events |= marker.as<CharterEvent>() != nullptr;
    deleteSingleSelection(marker, false);
  }
  notesGroup->sortNotes();
  notesGroup->autoSort = true;
  if (events) updateBPMEvents();
  if (addToUndo) undos->addToUndo(CharterChange::CDeleteSelection(markers.copy()));
  return Selected::make();
}

void Charter::_edit_delete(const Value&) {
  if (!selection || selection.isEmpty()) return;
  // Has to come before the deletion, which kills the notes and clears their strum line.
  for (const Ref<ui::UISprite>& marker : selection)
    if (const Ref<CharterNote> note = marker.as<CharterNote>(); note && note->draggable) fade(note);
  selection = deleteSelection(selection);
}

void Charter::_note_selectall(const Value&) {
  // Selects notes but not events. The copy keeps later changes to the selection from changing the
  // group's own member list.
  if (mayEdit()) selection = notesGroup->members.as<Ref<ui::UISprite>>().copy();
}

void Charter::_note_selectmeasure(const Value&) {
  if (!mayEdit()) return;
  // Both values are in steps. With 16 steps per measure and a position of 2.5 measures, start is
  // 32: steps from 32 up to but not including 48 are selected.
  const double length = Conductor::getMeasureLength(), start = length * std::floor(Conductor::curMeasureFloat);
  selection = Selected::make();
  for (const Ref<CharterNote>& note : notesGroup->members.as<Ref<CharterNote>>())
    if (note->step >= start && note->step < start + length) selection.push(note);
}

// Compares indices, so it must run before the line is removed and the indices shift. Selected
// events stay selected.
void Charter::removeStrumlineFromSelection(int strumLineID) {
  if (!selection) return;
  auto rest = Selected::make();
  for (const Ref<ui::UISprite>& marker : selection) {
    const Ref<CharterNote> note = marker.as<CharterNote>();
    if (!note || note->strumLineID != strumLineID) rest.push(marker);
  }
  selection = rest;
}

}  // namespace jivo::editors::charter
