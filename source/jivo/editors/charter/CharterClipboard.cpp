// Copied notes and events are values: whatever happens to those on the grid, they stay as they were.
#include "jivo/backend/system/Conductor.h"
#include "jivo/editors/charter/ChartFiles.h"
#include "jivo/editors/charter/Charter.h"

namespace jivo::editors::charter {

using backend::chart::ChartEvent;

static Array<ChartEvent> copyEvents(const Array<ChartEvent>& events) {
  auto copies = Array<ChartEvent>::make();
  for (const ChartEvent& event : events) {
    ChartEvent copy = event.copy();
    if (const auto params = event.get<Array<Value>>("params"_s)) copy.set("params"_s, params.copy());
    ChartFiles::makeOwn(copy);
    copies.push(copy);
  }
  return copies;
}

void Charter::_edit_copy(const Value&) {
  if (!selection || selection.isEmpty()) return;
  double first = selectable(selection[0])->place();
  for (const Ref<ui::UISprite>& marker : selection) first = std::min(first, selectable(marker)->place());
  clipboard = copiedTo_ = Array<Ref<CharterCopyboardObject>>::make();
  copiedNotes_ = Array<Record>::make();
  for (const Ref<ui::UISprite>& marker : selection) {
    if (const Ref<CharterNote> note = marker.as<CharterNote>()) {
      clipboard.push(
          CharterCopyboardObject::CNote(note->step - first, note->id, note->strumLineID, note->susLength, note->type));
      copiedNotes_.push(note->note ? note->note.copy() : Record());
    } else if (const Ref<CharterEvent> event = marker.as<CharterEvent>()) {
      clipboard.push(CharterCopyboardObject::CEvent(event->step - first, copyEvents(event->events)));
      copiedNotes_.push(nullptr);
    }
  }
}

void Charter::_edit_paste(const Value&) {
  if (selectionDragging || !clipboard || clipboard.isEmpty() || !strumLines->length) return;
  const double start = backend::system::Conductor::curStep;
  auto pasted = Selected::make();
  bool events = false;
  notesGroup->autoSort = false;
  for (int i = 0; i < clipboard.length(); ++i) {
    const Ref<CharterCopyboardObject> copied = clipboard[i];
    if (!copied) continue;
    const double step = start + copied->get<double>(0);
    if (copied->index() == CharterCopyboardObject::kNote) {
      auto note = make<CharterNote>();
      if (copiedTo_ == clipboard && copiedNotes_[i]) note->note = copiedNotes_[i].copy();
      const int line = std::clamp(copied->get<int>(2), 0, strumLines->length - 1);
      note->updatePos(step, copied->get<int>(1), copied->get<double>(3), copied->get<int>(4), strumLines->at(line));
      notesGroup->add(note);
      pasted.push(note);
    } else {
      auto event = make<CharterEvent>(step, copyEvents(copied->get<Array<ChartEvent>>(1)));
      event->refreshEventIcons();
      eventsGroup->add(event);
      pasted.push(event);
      events = true;
    }
  }
  notesGroup->sortNotes();
  notesGroup->autoSort = true;
  selection = pasted;
  if (events) updateBPMEvents();
  undos->addToUndo(CharterChange::CCreateSelection(pasted.copy()));
}

void Charter::_edit_cut(const Value&) {
  if (!selection || selection.isEmpty()) return;
  _edit_copy();
  selection = deleteSelection(selection);
}

}  // namespace jivo::editors::charter
