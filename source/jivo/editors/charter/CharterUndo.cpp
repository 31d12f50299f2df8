// Undo and redo. Changes are undone and redone strictly in order. So each change finds the chart as it was when the
// change was made, and needs only its own data to be replayed.
#include "flixel/FlxSubState.h"
#include "flixel/math/FlxPoint.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/ui/UIContextMenu.h"

namespace jivo::editors::charter {

using backend::chart::ChartEvent;
using flixel::math::FlxPoint;

bool Charter::mayEdit() const {
  // INVALID_DRAG counts as idle, too: a click on a menu sets it, and it is still set when the menu's command runs.
  const bool idle =
      gridActionType == CharterGridActionType::NONE || gridActionType == CharterGridActionType::INVALID_DRAG;
  const bool isDialog = subState && !subState.as<ui::UIContextMenu>() && !subState.as<backend::MusicBeatTransition>();
  return undos && idle && !strumLines->draggingObj && !isDialog;
}

void Charter::_edit_undo(const Value&) {
  if (!mayEdit()) return;
  selection = Selected::make();
  replay(undos->undo().to<Ref<CharterChange>>(), true);
}

void Charter::_edit_redo(const Value&) {
  if (!mayEdit()) return;
  selection = Selected::make();
  replay(undos->redo().to<Ref<CharterChange>>(), false);
}

Ref<CharterChange> Charter::carryOut(const Ref<CharterChange>& change) {
  replay(change, false);
  return change;
}

// Adds the changes as one undo step. An empty list adds no step, because a new step would clear the redo list.
void Charter::record(const Changes& changes) {
  if (changes.length() > 0) undos->addToUndo(changes.length() > 1 ? CharterChange::CTogether(changes) : changes[0]);
}

void Charter::replay(const Ref<CharterChange>& change, bool undone) {
  using enum CharterChange::Kind;
  if (!change) return;
  // Index of the change's parameter with the value to set: 1 for the old value, 2 for the new one. In changes that have
  // only these two parameters, the index is one less.
  const int valueIndex = undone ? 1 : 2;
  switch (change->index()) {
    case kCreateStrumLine: return undone ? removeLine(change) : restoreLine(change);
    case kDeleteStrumLine: return undone ? restoreLine(change) : removeLine(change);
    case kEditStrumLine:
      if (const Ref<CharterStrumline> head = strumLines->at(change->get<int>(0))) {
        head->strumLine = change->get<ChartStrumLine>(valueIndex);
        head->updateInfo();
        linesChanged();
      }
      return;
    case kOrderStrumLine: {
      const Ref<CharterStrumline> head = strumLines->at(change->get<int>(0));
      if (!head) return;
      strumLines->orderStrumline(head, change->get<int>(valueIndex));
      // The next redo or undo finds the strum line by its current index, so the change must contain this index.
      (undone ? undos->redoList : undos->undoList)
          .set(0, CharterChange::COrderStrumLine(strumLines->members.indexOf(head), change->get<int>(1),
                                                 change->get<int>(2)));
      return;
    }
    case kCreateSelection:
    case kDeleteSelection: {
      const Selected markers = change->get<Selected>(0);
      if ((change->index() == kCreateSelection) == undone)
        deleteSelection(markers, false);
      else
        createSelection(markers, false);
      return;
    }
    case kSelectionDrag: return replayDrag(change->get<Array<Record>>(0), undone);
    case kEditSustains:
      for (const Record& edit : change->get<Array<Record>>(0))
        if (const Ref<CharterNote> note = edit.get<Ref<CharterNote>>("note"_s))
          note->updatePos(note->step, note->id, edit.get<double>(undone ? "before"_s : "after"_s), note->type);
      return;
    case kEditEvent: replayEvent(change, undone); return updateBPMEvents();
    case kEditChartData: {
      const Record data = change->get<Record>(valueIndex - 1);
      ChartData song = chart;
      song.set("stage"_s, data["stage"_s]);
      song.set("scrollSpeed"_s, data["speed"_s]);
      if (const auto speeds = data.get<Array<Value>>("speeds"_s))
        for (int i = 0; i < strumLines->length; ++i) {
          ChartStrumLine line = strumLines->at(i)->strumLine;
          if (line["scrollSpeed"_s] != speeds[i]) line.set("scrollSpeed"_s, speeds[i]);
        }
      return;
    }
    case kEditNoteTypes:
      noteTypes = change->get<Array<String>>(valueIndex - 1);
      noteType = std::clamp(noteType, 0, noteTypes.length());
      buildNoteTypesUI();
      return;
    case kEditSpecNotesType: {
      const auto notes = change->get<Array<Ref<CharterNote>>>(0);
      const auto types = change->get<Array<int>>(valueIndex);
      for (int i = 0; i < notes.length(); ++i) {
        // Undo runs backwards, because a note may be listed twice: its first entry contains the original type.
        const int index = undone ? notes.length() - 1 - i : i;
        if (const Ref<CharterNote> note = notes[index])
          note->updatePos(note->step, note->id, note->susLength, types[index]);
      }
      return;
    }
    case kTogether: {
      const auto parts = change->get<Changes>(0);
      for (int i = 0; i < parts.length(); ++i) {
        const Ref<CharterChange> part = parts[undone ? parts.length() - 1 - i : i];
        part->index() == kEditEvent ? replayEvent(part, undone) : replay(part, undone);
      }
      return updateBPMEvents();
    }
  }
}

void Charter::replayEvent(const Ref<CharterChange>& change, bool undone) {
  const Ref<CharterEvent> event = change->get<Ref<CharterEvent>>(0);
  if (!event) return;
  event->events = change->get<Array<ChartEvent>>(undone ? 1 : 2).copy();
  if (!event->exists && !event->events.isEmpty()) {  // the marker was removed when it became empty
    event->revive();
    eventsGroup->add(event);
  }
  event->refreshEventIcons();
}

void Charter::replayDrag(const Array<Record>& drags, bool undone) {
  for (const Record& drag : drags) {
    const Ref<ui::UISprite> marker = drag.get<Ref<ui::UISprite>>("selectable"_s);
    ICharterSelectable* const one = selectable(marker);
    if (!one) continue;
    if (undone) selection.push(marker);  // selected as before the drag; redo selects nothing
    const auto change = drag.get<Ref<flixel::FlxBasePoint>>("change"_s);
    if (!one->mayBeDragged() || !change) continue;
    if (!undone) {
      one->handleDrag(change);
      continue;
    }
    auto back =
        FlxPoint::get(drag.has("step"_s) ? drag.get<double>("step"_s) - one->getStep() : -change->x, -change->y);
    const Ref<CharterNote> note = marker.as<CharterNote>();
    if (note && drag.has("id"_s))
      note->updatePos(drag.get<double>("step"_s), drag.get<int>("id"_s), note->susLength, note->type,
                      strumLines->at(drag.get<int>("strumLineID"_s)));
    else
      one->handleDrag(back);
    back->put();
  }
  notesGroup->sortNotes();
  eventsGroup->sortEvents();
}

// Returns the same object, because after a playtest the new editor continues with the same notes and events.
Ref<ui::UISprite> Charter::__relinkSingleSelection(const Ref<ui::UISprite>& selected) {
  return selectable(selected) ? selected : nullptr;
}

Selected Charter::__relinkSelection(const Selected& markers) {
  auto now = Selected::make();
  for (const Ref<ui::UISprite>& marker : markers) now.push(__relinkSingleSelection(marker));
  return now;
}

void Charter::__relinkUndos() {
  auto there = Selected::make();
  if (selection)
    for (const Ref<ui::UISprite>& marker : __relinkSelection(selection))
      if (marker && marker->exists) there.push(marker);
  selection = there;
}

}  // namespace jivo::editors::charter
