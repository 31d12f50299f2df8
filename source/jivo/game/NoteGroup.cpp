/*
 * Keeps notes in the order of SortKey and lets loops run while that list changes. addNotes() adds
 * a batch and sorts once; addInOrder() depends on the resulting order for its binary search.
 * update(), draw() and forEach() share walk(), whose Cursor links itself to the loop around it
 * through cursor_. addInOrder() and a splicing remove() pass index changes to that chain, so that
 * running loops keep their place.
 */
#include "jivo/game/NoteGroup.h"

#include <cmath>
#include <limits>

#include "flixel/FlxCamera.h"
#include "jivo/backend/system/Conductor.h"

namespace jivo::game {

using backend::system::Conductor;

// The initialisers save cursor_ and "i" before the body overwrites them. An empty group gives -1,
// which ends the loop at once.
NoteGroup::Cursor::Cursor(NoteGroup* group) : group_(group), outer_(group->cursor_), next_(group->i) {
  group->cursor_ = this;
  group->i = group->get_length() - 1;
  group->__loopSprite = nullptr;
  group->__time = group->__getSongPos();
}

NoteGroup::Cursor::~Cursor() {
  group_->cursor_ = outer_;
  if (outer_) group_->i = next_;
}

// walk() lowers "i" before it visits a note. While note 5 is visited, "i" is 4: removing note 5
// changes nothing, but removing note 2 makes it 3, where the next note now is.
void NoteGroup::Cursor::shift(int from, int by) {
  if (from <= group_->i) group_->i += by;
  // An outer loop's position is saved in the cursor nested in it. The outermost cursor is left
  // out, since its next_ belongs to no running loop.
  for (Cursor* cursor = this; cursor->outer_; cursor = cursor->outer_)
    if (from <= cursor->next_) cursor->next_ += by;
}

double NoteGroup::__getSongPos() { return __forcedSongPos ? *__forcedSongPos : Conductor::songPosition.get(); }

void NoteGroup::preallocate(int count) {
  members = Array<Ref<FlxBasic>>::make();
  members.resize(count);
}

void NoteGroup::addNotes(const Array<Ref<Note>>& notes) {
  for (Ref<Note> note : notes) add(note);
  sortNotes();
}

namespace {

// Order of the notes in the group: latest first; of notes with the same time, heads before pieces of hold notes. Empty
// slots come before all notes, because loops start at the end and seldom reach the beginning.
struct SortKey {
  explicit SortKey(const Value& slot) {
    auto* note = objectAs<Note>(slot.object());
    if (!note) return;
    // NaN has no place in an ordering, which the sort needs, so such a note keeps infinity and
    // sorts with the empty slots.
    if (!std::isnan(note->strumTime)) time = note->strumTime;
    piece = note->isSustainNote;
  }
  friend bool operator<(const SortKey& a, const SortKey& b) {
    return a.time != b.time ? a.time > b.time : a.piece < b.piece;
  }
  double time = std::numeric_limits<double>::infinity();
  bool piece = false;
};

}  // namespace

void NoteGroup::sortNotes() {
  if (!members) return;
  Value *first = members.object()->data(), *last = first + members.length();
  std::vector<std::pair<SortKey, Value>> sorted;
  sorted.reserve(last - first);
  // Computes each key once, not in every comparison.
  for (Value* slot = first; slot != last; ++slot) sorted.emplace_back(SortKey(*slot), *slot);
  std::stable_sort(sorted.begin(), sorted.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  for (auto& [place, note] : sorted) *first++ = std::move(note);
}

void NoteGroup::addInOrder(const Ref<Note>& note) {
  if (!members) return;
  const Value *first = members.object()->data(), *last = first + members.length();
  const auto before = [](const SortKey& place, const Value& slot) { return place < SortKey(slot); };
  // The place is behind notes with an equal key: a head at 500 added to heads at 900, 500 and 100
  // gets index 2.
  const int place = static_cast<int>(std::upper_bound(first, last, SortKey(note), before) - first);
  const int count = get_length();
  insert(place, note);
  // Cursors move only if the list has grown, because otherwise the later notes have kept their
  // indices.
  if (cursor_ && get_length() > count) cursor_->shift(place, 1);
}

void NoteGroup::update(double elapsed) {
  walk([](Note* note) { return note->active.value; }, [&](const Ref<Note>& note) { note->update(elapsed); });
}

void NoteGroup::draw() {
  flixel::DefaultCameras own(cameras.value);
  Looping looping(this);
  walk([](Note* note) { return note->visible.value; }, [](const Ref<Note>& note) { note->draw(); });
}

// Doesn't reach the whole group: walk() skips notes that don't exist and stops at the limit. With
// __time 10000 and limit 1500, a note at 11500 is visited, and one at 11501 ends the loop.
void NoteGroup::forEach(const Function& function, bool) {
  Looping looping(this);
  walk([](Note*) { return true; }, [&](const Ref<Note>& note) { function(note); });
}

void NoteGroup::forEachAlive(const Function& function, bool recurse) {
  forEach(
      [&](Ref<Note> note) {
        if (note->alive) function(note);
      },
      recurse);
}

// Counts from the end, empty slots included: with 10 slots, id 2 reads index 7.
Ref<Note> NoteGroup::get(int id) {
  return members ? members.object()->at(members.length() - 1 - id).to<Ref<Note>>() : nullptr;
}

// Searches from the end, because notes that were just hit are near the end.
Ref<FlxBasic> NoteGroup::remove(const Ref<FlxBasic>& note, bool splice) {
  if (!members || !note) return nullptr;
  ArrayObject& list = *members.object();
  int index = list.length() - 1;
  while (index >= 0 && list.data()[index].object() != note.get()) --index;
  if (index < 0) return nullptr;
  Ref<FlxBasic> removed(note);  // the argument may refer to the slot that is cleared below
  if (splice) {
    if (cursor_) cursor_->shift(index, -1);
    list.removeAt(index);
  } else {
    // Emptying the slot leaves all other indices as they were, so no cursor has to move.
    list.set(index, Value());
  }
  if (memberRemoved_) memberRemoved_->dispatch(removed);
  return removed;
}

}  // namespace jivo::game
