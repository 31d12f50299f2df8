#include "jivo/editors/charter/CharterNoteGroup.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/Contain.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/SortedArrayUtil.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterBackdropGroup.h"

namespace jivo::editors::charter {

using flixel::FlxBasic;
using flixel::FlxG;

CharterNote* CharterNoteGroup::noteAt(int index) const {
  return dynamic_cast<CharterNote*>(members.object()->at(index).object());
}

int CharterNoteGroup::firstFrom(double step) const {
  int first = 0, end = members.length();
  while (first < end) {
    const int middle = first + (end - first) / 2;
    const CharterNote* note = noteAt(middle);
    if (note && note->step < step)
      first = middle + 1;
    else
      end = middle;
  }
  return first;
}

std::vector<Ref<CharterNote>> CharterNoteGroup::notesAt(double step, int strumLineID, int id) const {
  constexpr double kSame = 0.01;  // in steps; a smaller distance isn't visible
  std::vector<Ref<CharterNote>> found;
  for (int i = firstFrom(step - kSame); i < members.length(); ++i) {
    CharterNote* note = noteAt(i);
    if (note && note->step > step + kSame) break;
    if (note && note->id == id && note->strumLineID == strumLineID) found.emplace_back(note);
  }
  return found;
}

// Returns the note's index, or -1. Tries the cached index (ID) first, then searches by step.
int CharterNoteGroup::find(const CharterNote* note) const {
  if (noteAt(note->ID) == note) return note->ID;
  for (int i = firstFrom(note->step); i < members.length(); ++i) {
    const CharterNote* other = noteAt(i);
    if (other == note) return i;
    if (other && other->step > note->step) break;
  }
  return -1;
}

Ref<FlxBasic> CharterNoteGroup::add(const Ref<FlxBasic>& basic) {
  const Ref<CharterNote> note = basic.as<CharterNote>();
  if (!note || !members || find(note) >= 0) return basic;
  CharterNote::longestHold = std::max(CharterNote::longestHold, note->susLength);
  if (autoSort)
    members.insert(firstFrom(note->step), note);
  else
    members.push(note);
  return basic;
}

// Removes a note. The second argument is ignored, because the gap in "members" is always closed: at once if autoSort is
// true, otherwise in sortNotes().
Ref<FlxBasic> CharterNoteGroup::remove(const Ref<FlxBasic>& basic, bool) {
  const Ref<CharterNote> note = basic.as<CharterNote>();
  if (!note || !members) return nullptr;
  int index = find(note);
  if (index < 0) index = members.indexOf(note);  // the note's step has changed since the last sorting
  note->ID = -1;
  if (index < 0) return nullptr;
  if (autoSort)
    members.removeAt(index);
  else
    members.set(index, nullptr);
  if (memberRemoved_) memberRemoved_->dispatch(note);
  return note;
}

void CharterNoteGroup::sortNotes() {
  Value* const notes = members.object()->data();
  members.resize(static_cast<int>(
      std::remove_if(notes, notes + members.length(), [](const Value& note) { return note.isNull(); }) - notes));
  __lastSort = members.length();
  CharterNote::longestHold = 0;
  backend::utils::SortedArrayUtil::sort(members.object().get(), [](const Value& value) {
    const Ref<CharterNote> note = value.to<Ref<CharterNote>>();
    CharterNote::longestHold = std::max(CharterNote::longestHold, note->susLength);
    return std::tuple(note->step, note->fullID.get(), note->creationIndex);
  });
  updateNoteIDs();
}

void CharterNoteGroup::updateNoteIDs() {
  for (int i = 0; i < members.length(); ++i)
    if (CharterNote* note = noteAt(i)) note->ID = i;
}

void CharterNoteGroup::preallocate(int count) {
  members = Array<Ref<FlxBasic>>::make();
  members.resize(count);
}

double CharterNoteGroup::centre() const {
  const Ref<Charter> editor = Charter::instance;
  const auto& music = FlxG::sound->music;
  if ((music && music->playing) || !editor || !editor->gridBackdrops) return backend::system::Conductor::curStepFloat;
  return editor->gridBackdrops->conductorSprY / kSquare;
}

void CharterNoteGroup::gather(std::vector<Ref<CharterNote>>& notes, bool allSelected) {
  const Ref<flixel::FlxCamera> view = get_camera();
  max = FlxG::height / 70.0 / (view ? view->zoom.get() : 1);
  const double first = centre() - max, last = centre() + max;

  // Find selected notes by their y position, not by their step: while a note is dragged, the two differ.
  ++visits_;
  if (Charter::selection)
    for (const Ref<ui::UISprite>& marker : Charter::selection) {
      const Ref<CharterNote> note = marker.as<CharterNote>();
      if (!note) continue;
      note->visit_ = visits_;
      const double start = note->y / kSquare, end = start + note->susLength + note->tempSusLength;
      if (allSelected || (start <= last && end >= first)) notes.push_back(note);
    }
  const size_t selected = notes.size();
  for (int i = firstFrom(first - CharterNote::longestHold); i < members.length(); ++i) {
    CharterNote* note = noteAt(i);
    if (!note) continue;
    if (note->step > last) break;
    if (note->visit_ != visits_ && note->step + note->susLength >= first) notes.emplace_back(note);
  }
  std::rotate(notes.begin(), notes.begin() + selected, notes.end());  // selected notes last: drawn on top
}

void CharterNoteGroup::forEach(const Function& function, bool) {
  visit(true, [&](CharterNote* note) {
    __loopSprite = note;
    function(Ref(note));
  });
  __loopSprite = nullptr;
}

void CharterNoteGroup::destroy() {
  FlxTypedGroup::destroy();
  sharedSprite = nullptr;  // or its graphic would stay in the cache, and a changed image file would never be loaded
}

void CharterNoteGroup::update(double elapsed) {
  flixel::DefaultCameras own(cameras.value);
  if (autoSort && members.length() != __lastSort) sortNotes();
  const Array<Ref<flixel::FlxCamera>> view = get_cameras();
  visitSeen([&](CharterNote* note) {
    if (!note->exists || !note->active) return;
    note->cameras = view;
    // The hit test needs these cameras even before the note is first drawn.
    if (note->__lastDrawCameras.isEmpty()) note->__lastDrawCameras = view.copy();
    flixel::system::contain(note, "update", [&] { note->update(elapsed); });
  });
}

}  // namespace jivo::editors::charter
