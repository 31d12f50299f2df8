// Creates, edits and deletes strum lines. Events refer to strum lines by index; fixEvents() updates these indices after
// each change.
#include "flixel/FlxSubState.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/utils/FlxInterpolateColor.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterStrumlineButton.h"
#include "jivo/editors/charter/CharterStrumlineScreen.h"

namespace jivo::editors::charter {

using backend::chart::ChartEvent;
using flixel::util::whileAlive;

// Looks the line up by its chart record, not by its head on the grid. Returns -1 if no head has
// this record, so a result used as an index needs a check first.
int Charter::getStrumlineID(const ChartStrumLine& strumLine) {
  for (int i = 0; i < strumLines->length; ++i)
    if (strumLines->at(i)->strumLine == strumLine) return i;
  return -1;
}

// Adds a head for the record at the given index. Callers that pass addToUndo as false must call
// linesChanged() themselves or refresh icons and waveforms in another way, as restoreLine() and
// loadSong() do.
void Charter::createStrumline(int strumLineID, const ChartStrumLine& strumLine, bool addToUndo, bool createNotes) {
  const auto heads = strumLines->members.as<Ref<CharterStrumline>>();
  // The old order has to be stored before the insertion, because fixEvents() needs it to translate
  // indices. Inserting at 1 into lines A and B, for example, moves B from index 1 to 2.
  strumLines->__pastStrumlines = heads.copy();
  auto head = make<CharterStrumline>(strumLine);
  heads.object()->insert(strumLineID, head);
  strumLines->snapStrums();
  strumLines->fixEvents();
  // Skipped when the caller brings its own note objects: loadSong() places them itself, and
  // restoreLine() puts the deleted ones back.
  if (createNotes)
    for (const ChartNote& record : strumLine.notes()) {
      auto note = make<CharterNote>();
      place(note, record, head);
      notesGroup->add(note);
    }
  if (!addToUndo) return;
  linesChanged();
  undos->addToUndo(CharterChange::CCreateStrumLine(strumLineID, strumLine));
}

void Charter::deleteStrumline(int strumLineID, bool addToUndo) {
  const Ref<CharterStrumline> head = strumLines->at(strumLineID);
  if (!head) return;
  removeStrumlineFromSelection(strumLineID);
  // Saves the state that isn't in the chart record. The waveform is an index into the current
  // waveform list, so it's read before linesChanged() rebuilds that list.
  lastRemovedLine_ = {nullptr,         Selected::make(),         Array<Record>::make(), head->selectedWaveform,
                      head->hitsounds, head->vocals->volume <= 0};
  // The notes are collected first and deleted afterwards, since deleting changes the group that
  // this loop goes through. buildNote() also brings each record up to date for the copy that undo
  // receives.
  auto notes = Array<Record>::make();
  for (const Ref<CharterNote>& note : notesGroup->members.as<Ref<CharterNote>>())
    if (note->strumLine == head) {
      notes.push(buildNote(note));
      lastRemovedLine_.notes.push(note);
    }
  // Has to run while the line is still in strumLines: each note stores its line's index here, and
  // createSelection() later finds the line by it. No separate undo entry, because the line's own
  // entry covers the notes.
  deleteSelection(lastRemovedLine_.notes, false);
  // Keeps copies of the parameters from before fixEvents() adjusts the indices, so that
  // restoreLine() can bring back the exact old values.
  for (const Ref<CharterEvent>& marker : eventsGroup->members.as<Ref<CharterEvent>>())
    for (const ChartEvent& event : marker->events)
      if (event.has("params"_s)) lastRemovedLine_.events.push({{"event", event}, {"params", event.params().copy()}});

  strumLines->__pastStrumlines = strumLines->members.as<Ref<CharterStrumline>>().copy();
  strumLines->members.remove(head);
  strumLines->snapStrums();
  strumLines->fixEvents();
  head->destroy();
  linesChanged();
  if (!addToUndo) return;
  ChartStrumLine copy = head->strumLine.copy();
  copy.set("notes"_s, notes);
  // The same change object goes into removedLines_ and the undo list. restoreLine() finds the
  // saved objects by comparing it.
  lastRemovedLine_.change = CharterChange::CDeleteStrumLine(strumLineID, copy);
  removedLines_.push_back(lastRemovedLine_);
  undos->addToUndo(lastRemovedLine_.change);
}

// Deletes a line for an existing change, without a new undo entry, and files the removed objects
// under that change.
void Charter::removeLine(const Ref<CharterChange>& change) {
  // Cleared first, so that "notes" stays null if deleteStrumline() finds no line and returns
  // early. Nothing is stored then.
  lastRemovedLine_ = {};
  deleteStrumline(change->get<int>(0), false);
  lastRemovedLine_.change = change;
  // Keeps at most one entry per change; the one from an earlier deletion is replaced.
  std::erase_if(removedLines_, [&](const RemovedLine& gone) { return gone.change == change; });
  if (lastRemovedLine_.notes) removedLines_.push_back(lastRemovedLine_);
}

// Puts a line back. If its removed objects are still stored under this change, the same notes
// return; otherwise createStrumline() makes new ones from the record.
void Charter::restoreLine(const Ref<CharterChange>& change) {
  const auto gone = std::find_if(removedLines_.begin(), removedLines_.end(),
                                 [&](const RemovedLine& one) { return one.change == change; });
  const bool known = gone != removedLines_.end();
  const RemovedLine with = known ? *gone : RemovedLine();
  createStrumline(change->get<int>(0), change->get<ChartStrumLine>(1), false, !known);
  if (known) {
    // Comes after createStrumline(), because the notes look up their line by index.
    createSelection(with.notes, false);
    // Overwrites what fixEvents() did during the insertion. The parameters are copied again, so
    // that later edits don't alter the stored ones.
    for (const Record& event : with.events)
      event.get<ChartEvent>("event"_s).set("params"_s, event.get<Array<Value>>("params"_s).copy());
  }
  linesChanged();
  const Ref<CharterStrumline> head = strumLines->at(change->get<int>(0));
  head->selectedWaveform = with.waveform;  // valid again: linesChanged() has restored the list of waveforms
  head->hitsounds = with.hitsounds;
  if (with.muted) head->vocals->volume = 0;
}

// Updates the event icons, which may show a strum line's character, and the waveforms, which include the strum lines'
// own vocals.
void Charter::linesChanged() {
  for (const Ref<CharterEvent>& event : eventsGroup->members.as<Ref<CharterEvent>>()) event->refreshEventIcons();
  updateWaveforms();
}

void Charter::deleteStrumlineFromData(const ChartStrumLine& strumLine) { deleteStrumline(getStrumlineID(strumLine)); }

void Charter::createStrumWithUI() {
  auto created = [this](const ChartStrumLine& strumLine) {
    if (!strumLine) return;
    createStrumline(strumLines->length, strumLine);
    strumlineAddButton->textTweenColor->color = 0xFF00FF00;
    strumlineAddButton->pressAnimation(true);
  };
  openSubState(make<CharterStrumlineScreen>(strumLines->length, nullptr, whileAlive(this, created)));
}

void Charter::editStrumline(const ChartStrumLine& strumLine) {
  const int id = getStrumlineID(strumLine);
  // The record has no head on the grid, so there is nothing to edit.
  if (id < 0) return;
  // "old" is a copy made before the dialog opens, so undo keeps the previous values even if the
  // record changes meanwhile. The head is looked up again when the dialog reports its result.
  auto edited = [this, id, old = ChartStrumLine(strumLine.copy())](const ChartStrumLine& now) {
    const Ref<CharterStrumline> head = strumLines->at(id);
    if (!now || !head) return;
    head->strumLine = now;
    head->updateInfo();
    linesChanged();
    undos->addToUndo(CharterChange::CEditStrumLine(id, old, now));
  };
  openSubState(make<CharterStrumlineScreen>(id, strumLine, whileAlive(this, edited)));
}

}  // namespace jivo::editors::charter
