// The clipboard contains copies, which later changes on the grid don't affect. Pasting skips a note if its position is
// occupied, and an event if the step already has the same event.
#include <cmath>
#include <unordered_set>

#include "jivo/backend/system/Conductor.h"
#include "jivo/editors/charter/ChartFiles.h"
#include "jivo/editors/charter/Charter.h"
#include "runtime/Json.h"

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

static std::string textOf(const ChartEvent& event) {
  return event.name().str() + Json::stringify(event["params"_s]).str();
}

void Charter::_edit_copy(const Value&) {
  if (!selection || selection.isEmpty()) return;
  double first = HUGE_VAL;
  eachMarker(selection, [&](auto&, const ICharterSelectable& one) { first = std::min(first, one.getStep()); });
  clipboard = copiedTo_ = Array<Ref<CharterCopyboardObject>>::make();
  copiedNotes_ = Array<Record>::make();
  copiedTypes_ = noteTypes.copy();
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
  if (!mayEdit() || !clipboard || clipboard.isEmpty() || !strumLines->length) return;
  const double start = backend::system::Conductor::curStep;
  // Returns the current number of a copied note's type: the types may have been renumbered since the note was copied.
  const auto typeNow = [&](int type) {
    const String name = copiedTo_ == clipboard && type > 0 ? copiedTypes_[type - 1] : String();
    if (!name || noteTypes[type - 1] == name) return type;
    if (const int place = noteTypes.indexOf(name); place >= 0) return place + 1;
    // The old name is gone. If the number of types is the same, the type was renamed; otherwise it was deleted.
    return noteTypes.length() == copiedTypes_.length() ? type : 0;
  };
  // Returns only the events that the step doesn't have yet: a duplicate would take effect twice.
  const auto newAt = [&](double step, const Array<ChartEvent>& events) {
    std::unordered_set<std::string> there;
    for (const Ref<CharterEvent>& marker : eventsGroup->markersAt(step))
      for (const ChartEvent& event : marker->events) there.insert(textOf(event));
    auto news = Array<ChartEvent>::make();
    for (const ChartEvent& event : events)
      if (!there.contains(textOf(event))) news.push(event);
    return news;
  };
  auto pasted = Selected::make();
  for (int i = 0; i < clipboard.length(); ++i) {
    const Ref<CharterCopyboardObject> copied = clipboard[i];
    if (!copied) continue;
    const double step = start + copied->get<double>(0);
    if (copied->index() == CharterCopyboardObject::kNote) {
      const int line = std::clamp(copied->get<int>(2), 0, strumLines->length - 1), lane = copied->get<int>(1);
      if (!notesGroup->notesAt(step, line, lane).empty()) continue;
      auto note = make<CharterNote>();
      if (copiedTo_ == clipboard && copiedNotes_[i]) note->note = copiedNotes_[i].copy();
      note->updatePos(step, lane, copied->get<double>(3), typeNow(copied->get<int>(4)), strumLines->at(line));
      pasted.push(note);
    } else if (const auto news = newAt(step, copied->get<Array<ChartEvent>>(1)); !news.isEmpty()) {
      pasted.push(make<CharterEvent>(step, copyEvents(news)));
    }
  }
  selection = pasted.copy();
  if (pasted.isEmpty()) return;
  Changes changes{carryOut(CharterChange::CCreateSelection(pasted))};
  record(changes.concat(mergeEvents(pasted)));
}

void Charter::_edit_cut(const Value&) {
  if (!selection || selection.isEmpty()) return;
  _edit_copy();
  selection = deleteSelection(selection);
}

}  // namespace jivo::editors::charter
