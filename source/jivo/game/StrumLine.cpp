/*
 * Runs a row of receptors and its notes from creation to removal. generate() turns chart entries
 * into notes, and createStrum() places the receptors as members of this group; the notes live in a
 * group of their own. For each frame of play, updateInput() first calls updateNotes(), which
 * refreshes the hit state of the notes, then collects the keys and passes the notes to the two
 * input handlers. The handlers and updateInput() share the key lists and __notePerStrum, which are
 * indexed by lane. Hits and misses go to the play state, and deleteNote() takes a note out.
 */
#include "jivo/game/StrumLine.h"

#include <cmath>
#include <limits>
#include <utility>

#include "flixel/FlxG.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/FlxTween.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/ScriptPack.h"
#include "jivo/backend/scripting/events/InputSystemEvent.h"
#include "jivo/backend/scripting/events/NoteUpdateEvent.h"
#include "jivo/backend/scripting/events/SimpleNoteEvent.h"
#include "jivo/backend/scripting/events/StrumCreationEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/game/Character.h"
#include "jivo/game/PlayState.h"

namespace jivo::game {

using backend::MusicBeatState;
using backend::assets::Paths;
using backend::scripting::EventManager;
using backend::scripting::events::Delivery;
using backend::scripting::events::InputSystemEvent;
using backend::scripting::events::SimpleNoteEvent;
using backend::scripting::events::StrumCreationEvent;
using backend::system::Conductor;
using backend::system::Level;
using backend::system::Logs;
using flixel::FlxG;
using flixel::sound::FlxSound;
using flixel::tweens::FlxEase;
using flixel::tweens::FlxTween;

void StrumLine::construct(const Array<Ref<Character>>& characters, const Ref<FlxBasePoint>& startingPos,
                          double strumScale, bool cpu, bool opponentSide, const Ref<Controls>& controls,
                          const String& vocalPrefix) {
  FlxTypedGroup::construct();
  this->characters = characters;
  this->startingPos = startingPos;
  this->strumScale = strumScale;
  this->cpu = cpu;
  this->opponentSide = opponentSide;
  this->controls = controls;
  notes = make<NoteGroup>();
  updateNote_ = Function(this, &StrumLine::updateNote);
  runQueued_ = Function(this, &StrumLine::runQueued);
  processPressed_ = Function(this, &StrumLine::__inputProcessPressed);
  processJustPressed_ = Function(this, &StrumLine::__inputProcessJustPressed);
  // Without a prefix, vocals is still a sound object, but with nothing loaded, so the write to
  // persist below needs no null check.
  if (vocalPrefix.isEmpty()) {
    vocals = make<FlxSound>();
  } else {
    const String& difficulty = PlayState::difficulty;
    vocals = FlxG::sound->load(Paths::voices(PlayState::SONG.get<Record>("meta"_s).get<String>("name"_s),
                                             difficulty ? difficulty : "normal"_s, vocalPrefix));
  }
  vocals->persist = false;
}

// The strum line owns the point passed to construct() and returns it to the pool here, so the
// caller must not put it back as well. Clearing the pointer keeps a second destroy() from
// returning it twice.
void StrumLine::destroy() {
  FlxTypedGroup::destroy();
  if (startingPos) startingPos->put();
  startingPos = nullptr;
}

void StrumLine::update(double elapsed) {
  FlxTypedGroup::update(elapsed);
  notes->update(elapsed);
}

// The notes are not members of this group, so they need their own draw call and the cameras of the
// strum line. They are drawn second and so appear over the receptors.
void StrumLine::draw() {
  FlxTypedGroup::draw();
  notes->cameras = cameras;
  notes->draw();
}

template <class Change>
static void eachStrum(const StrumLine& line, Change change) {
  for (const Ref<Strum>& strum : line.members.as<Ref<Strum>>())
    if (strum) change(*strum);
}

// Every receptor holds its own copy of the flag. Receptors created later take it from cpu in
// createStrum().
bool StrumLine::set_cpu(bool value) {
  eachStrum(*this, [&](Strum& strum) { strum.cpu = value; });
  return cpu.value = value;
}

String StrumLine::set_animSuffix(const String& value) {
  eachStrum(*this, [&](Strum& strum) { strum.animSuffix = value; });
  return animSuffix.value = value;
}

// Assigning animSuffix runs its setter, which passes the suffix on to the receptors. False clears
// whatever suffix was set, not just "-alt".
bool StrumLine::set_altAnim(bool value) {
  animSuffix = value ? "-alt"_s : ""_s;
  return value;
}

// The first test asks whether a value was set, not whether it is true: an explicit false wins over
// the play state's setting. Without a play state the result is false.
Null<bool> StrumLine::get_ghostTapping() {
  if (ghostTapping.value) return ghostTapping.value;
  return PlayState::instance && PlayState::instance->ghostTapping;
}

// On the opponent's side the sign flips: addHealth(0.02) lowers the health by 0.02, and a negative
// amount raises it.
void StrumLine::addHealth(double health) { PlayState::instance->health += opponentSide ? -health : health; }

// ---- Receptors

void StrumLine::generateStrums(int amount) {
  for (int i = 0; i < amount; ++i) add(createStrum(i));
}

Ref<Strum> StrumLine::createStrum(int i, const String& animPrefix) {
  const Ref<PlayState> game = PlayState::instance;
  String prefix = animPrefix;
  // The prefixes repeat when there are more lanes than names: with four names, lane 5 gets entry 5
  // % 4 = 1, "down".
  if (!prefix && !strumAnimPrefix.isEmpty()) prefix = strumAnimPrefix[i % strumAnimPrefix.length()];
  Ref<Strum> strum = make<Strum>(startingPos->x + Note::swagWidth * strumScale * i, startingPos->y);
  strum->ID = i;
  if (data) strum->scrollSpeed = data.get<Null<double>>("scrollSpeed"_s);

  auto event =
      EventManager::get<StrumCreationEvent>()->recycle(strum, game->strumLines->members.indexOf(this), i, prefix);
  event->__doAnimation = !MusicBeatState::skipTransIn && game->introLength > 0;
  const Delivery delivery(event);
  game->scripts->event("onStrumCreation"_s, event);
  // A script that cancels the event must supply the frames and the animations itself, because the
  // steps after this block still run and play "static".
  if (!event->cancelled) {
    strum->frames = Paths::getFrames(event->sprite);
    strum->animation->addByPrefix("green"_s, "arrowUP"_s);
    strum->animation->addByPrefix("blue"_s, "arrowDOWN"_s);
    strum->animation->addByPrefix("purple"_s, "arrowLEFT"_s);
    strum->animation->addByPrefix("red"_s, "arrowRIGHT"_s);
    strum->antialiasing = true;
    // A frame 200 pixels wide becomes 140 wide at a strumScale of 1. This changes the scale but
    // not the hitbox, hence updateHitbox() further down.
    strum->setGraphicSize(static_cast<int>(strum->width * 0.7 * strumScale));
    const String& name = event->animPrefix;
    strum->animation->addByPrefix("static"_s, "arrow"_s + name.toUpperCase());
    strum->animation->addByPrefix("pressed"_s, name + " press"_s, 24, false);
    strum->animation->addByPrefix("confirm"_s, name + " confirm"_s, 24, false);
  }
  strum->cpu = cpu;
  strum->updateHitbox();
  strum->scrollFactor->set();
  // Read after the event, so scripts can switch the intro on or off. The receptor starts 10 pixels
  // higher and invisible, then returns to its place within a second. Lane 0 starts after 0.5 s,
  // lane 3 after 0.5 + 0.2 * 3 = 1.1 s.
  if (event->__doAnimation) {
    strum->y -= 10;
    strum->alpha = 0;
    FlxTween::tween(strum, {{"y", strum->y + 10}, {"alpha", 1}}, 1,
                    {{"ease", Function(FlxEase::circOut)}, {"startDelay", 0.5 + 0.2 * i}});
  }
  strum->playAnim("static"_s);
  // The index in members must equal the lane, because updateNote() finds a note's receptor by its
  // noteData.
  insert(i, strum);
  game->scripts->event("onPostStrumCreation"_s, event);
  return strum;
}

// ---- Notes

namespace {

// Splits hold notes into pieces of one step. A remainder of 10 ms or less is dropped. A hold note ends with the song at
// the latest, and the number of pieces is limited: a wrong length in the chart must not use up the memory.
class HoldSplitter {
 public:
  // The limit is shared out among the strum lines: with four of them, each splitter may make 50000
  // pieces. The maximum with 1 avoids a division by zero while the list is empty.
  HoldSplitter() {
    const Ref<PlayState> game = PlayState::instance;
    if (!game) return;
    if (game->inst && game->inst->length > 0) end_ = game->inst->length;
    piecesLeft_ /= std::max(game->strumLines->members.length(), 1);
  }
  // Calls visit with the offset and the length of each piece. With a step of 150 ms, a hold of 400
  // ms gives (0, 150), (150, 150) and (300, 100). A hold of at most 0.75 steps, here 112.5 ms,
  // gives none. The budget of pieces runs down over all calls on the same object.
  template <class Visit>
  void cut(const Record& note, Visit visit) {
    constexpr double kLeast = 10;
    const double step = Conductor::stepCrochet;
    const double whole = std::min(note.get<double>("sLen"_s), end_ - note.get<double>("time"_s));
    // The comparisons are negated so that NaN, which fails every comparison, is rejected too.
    if (!(step > 0) || !std::isfinite(step) || !std::isfinite(whole) || !(whole > 0.75 * step)) return;
    for (double left = whole, piece; left > kLeast && piecesLeft_ > 0; left -= piece, --piecesLeft_) {
      piece = std::min(left, step);
      visit(whole - left, piece);
    }
  }
  bool isFull() const { return piecesLeft_ == 0; }

 private:
  double end_ = std::numeric_limits<double>::infinity();
  int piecesLeft_ = 200000;  // more than the longest songs have
};

}  // namespace

// Goes over the chart twice: the first pass counts notes and hold pieces so that the list can be
// allocated at once, the second creates them. Slots are filled from the back, so of three notes
// the first takes slot 2 and the last slot 0.
void StrumLine::generate(const Record& strumLine, Null<double> startTime) {
  const Array<Record> all = strumLine ? strumLine.get<Array<Record>>("notes"_s) : nullptr;
  constexpr double kTolerance = 0.01;  // charts have rounded times: a note at startTime must be included
  auto each = [&](auto visit) {
    for (int i = 0; all && i < all.length(); ++i)
      if (const Record note = all[i]; note && !(startTime && note.get<double>("time"_s) < *startTime - kTolerance))
        visit(note);
  };
  int count = 0;
  // Two splitters, because each uses up its own budget: both passes then cut the holds in the same
  // way, and the count matches.
  HoldSplitter counter, cutter;
  each([&](const Record& note) {
    ++count;
    counter.cut(note, [&](double, double) { ++count; });
  });
  if (counter.isFull())
    Logs::trace("The holds of strumline "_s + Value(ID).toString() + " are too long: some are cut off"_s,
                Level::WARNING);
  notes->preallocate(count);
  Ref<Note> last;
  auto put = [&](const Ref<Note>& note) {
    // A script may already have moved the note to another strum line.
    if (--count >= 0 && note->strumLine.get().get() == this) notes->members.set(count, note);
    last = note;
  };
  each([&](const Record& note) {
    put(make<Note>(this, note, false, 0, 0, last));
    cutter.cut(note, [&](double offset, double length) { put(make<Note>(this, note, true, length, offset, last)); });
  });
  // The chart order is not enough: the piece at offset 300 of a hold at 1000 is put before a note
  // at 1100.
  notes->sortNotes();
}

// Listeners of onNoteDelete can cancel the event and so keep the note. Callers therefore check
// "exists" afterwards instead of assuming that the note is gone.
void StrumLine::deleteNote(const Ref<Note>& note) {
  if (!note) return;
  auto event = EventManager::get<SimpleNoteEvent>()->recycle(note);
  const Delivery delivery(event);
  onNoteDelete->dispatch(event);
  if (event->cancelled) return;
  note->kill();
  notes->remove(note, true);
  note->destroy();
}

// ---- Update

void StrumLine::updateNotes() {
  // Read once, so that all notes of this pass are judged against the same time.
  __updateNote_songPos = Conductor::songPosition;
  if (!__updateNote_event) __updateNote_event = PlayState::instance->__updateNote_event;
  notes->forEach(updateNote_);
}

// Updates a nearby note. Every event that is sent here may delete the note, so "exists" is checked again each time.
void StrumLine::updateNote(const Ref<Note>& note) {
  const Ref<PlayState> game = PlayState::instance;
  const double now = __updateNote_songPos, window = game->hitWindow;
  __updateNote_strum = members.object()->at(note->noteData).to<Ref<Strum>>();
  if (!__updateNote_strum) return;
  const Ref<backend::scripting::events::NoteUpdateEvent> event = __updateNote_event;
  event->recycle(note, FlxG::elapsed, __updateNote_strum);
  onNoteUpdate->dispatch(event);
  if (event->cancelled || !note->exists) return;
  // With a hitWindow of 160 and press factors of 0.5 (early) and 1 (late), a note at 5000 can be
  // hit between 4920 and 5160. The factors do not affect tooLate, which is set once the time
  // passes 5160.
  if (event->__updateHitWindow) {
    note->canBeHit = note->strumTime > now - note->latePressWindow * window &&
                     note->strumTime < now + note->earlyPressWindow * window;
    if (note->strumTime < now - window && !note->wasGoodHit) note->tooLate = true;
  }
  const Ref<Strum> strum = event->strum;  // the calls below may reuse the event
  const bool place = event->__reposNote;
  if (cpu && event->__autoCPUHit && !note->avoid && !note->wasGoodHit && note->strumTime < now) {
    game->goodNoteHit(this, note);
    if (!note->exists) return;
  }
  // A piece of a hold that was hit stays until its end has passed: one at 1000 with a length of
  // 150 goes after 1150.
  const bool isPlayed = note->wasGoodHit && note->isSustainNote && note->strumTime + note->sustainLength < now;
  const bool isMissed = note->tooLate && !note->wasGoodHit;
  // Acts only in the frame in which the note becomes done. If a script keeps the note, the miss or
  // the deletion is not repeated in the next frame.
  const bool wasDone = std::exchange(note->isDone_, isPlayed || isMissed);
  if (note->isDone_ && !wasDone) {
    // For the computer a note that went by, such as one with "avoid" set, is deleted without a
    // miss.
    if (isMissed && !cpu)
      game->noteMiss(this, note);
    else
      deleteNote(note);
    if (!note->exists) return;
  }
  if (!strum) return;
  if (place) strum->updateNotePosition(note);
  if (note->isSustainNote) note->updateSustain(strum);
}

// Copies the items instead of sharing the list: the event's list may belong to a script, and updateInput() would clear
// it in the next frame.
static void copyItems(const Array<bool>& from, const Array<bool>& to) {
  // Clearing the target would also empty the source if both are the same list. A null source
  // leaves the target empty.
  if (from == to) return;
  to.object()->clear();
  for (int i = 0; from && i < from.length(); ++i) to.object()->push(from[i]);
}

// ---- Input

// Updates the notes and handles the player's keys: fills the lists of pressed keys, which scripts may change, then
// passes every nearby note to the handlers for held keys and for newly pressed keys.
void StrumLine::updateInput(int id) {
  // Must come first: the handlers below rely on the canBeHit that this sets for the current time.
  updateNotes();
  if (cpu) return;
  const Ref<PlayState> game = PlayState::instance;
  const Ref<StrumLine> self(this);
  __funcsToExec.clear();
  for (Array<bool>* list : {&__pressed, &__justPressed, &__justReleased}) list->clear();
  eachStrum(*this, [&](Strum& strum) {
    __pressed.push(strum.__getPressed(self));
    __justPressed.push(strum.__getJustPressed(self));
    __justReleased.push(strum.__getJustReleased(self));
  });

  auto event = EventManager::get<InputSystemEvent>()->recycle(__pressed, __justPressed, __justReleased, self, id);
  game->scripts->event("onInputUpdate"_s, event);
  // Cancelling also skips the receptors' key display and onPostInputUpdate.
  if (event->cancelled) return;
  copyItems(event->pressed, __pressed);
  copyItems(event->justPressed, __justPressed);
  copyItems(event->justReleased, __justReleased);

  __notePerStrum.clear();
  __notePerStrum.resize(members.length());
  if (__pressed.contains(true)) {
    if (characters)
      for (const Ref<Character>& character : characters)
        if (character && !(character->lastAnimContext == "DANCE"_s)) character->__lockAnimThisFrame = true;
    __funcsToExec.push(processPressed_);
  }
  if (__justPressed.contains(true)) __funcsToExec.push(processJustPressed_);
  if (!__funcsToExec.isEmpty()) notes->forEach(runQueued_);

  // Without ghost tapping, a new press that found no note in its lane is a miss with a null note.
  if (!get_ghostTapping().value_or(false))
    for (int i = 0; i < __justPressed.length(); ++i)
      if (__justPressed[i] && !__notePerStrum[i]) game->noteMiss(this, nullptr, i, ID);
  // The hits wait until the pass over the notes is complete, since a later note in the list may
  // replace the choice. A script called for a miss or an earlier hit may have deleted the note,
  // hence the check.
  for (int i = 0; i < __notePerStrum.length(); ++i)
    if (const Ref<Note> note = __notePerStrum[i]; note && note->exists) game->goodNoteHit(this, note);
  // The receptors ask for the keys again, so changes that scripts made to the lists affect the
  // hits but not this call.
  eachStrum(*this, [&](Strum& strum) {
    strum.updatePlayerInput(strum.__getPressed(self), strum.__getJustPressed(self), strum.__getJustReleased(self));
  });
  game->scripts->call("onPostInputUpdate"_s);
}

// The first handler may hit or delete the note, so its state is checked before each call.
void StrumLine::runQueued(const Ref<Note>& note) {
  for (int i = 0; i < __funcsToExec.length() && note->exists && note->alive; ++i) __funcsToExec[i](note);
}

// Holding a key is enough for the pieces of a hold; other notes need a new press.
void StrumLine::__inputProcessPressed(const Ref<Note>& note) {
  if (note->isSustainNote && note->canBeHit && !note->wasGoodHit && __pressed[note->strumID])
    PlayState::instance->goodNoteHit(this, note);
}

// Chooses the earliest of the lane's notes that can be hit. Notes at almost the same time count as one note, so all but
// the first are deleted.
void StrumLine::__inputProcessJustPressed(const Ref<Note>& note) {
  if (note->isSustainNote || !note->canBeHit || note->wasGoodHit || !__justPressed[note->strumID]) return;
  // With a chosen note at 1000, one at 1001 is deleted, one at 990 takes its place, and one at
  // 1010 is left for another press.
  const Ref<Note> chosen = __notePerStrum[note->strumID];
  if (!chosen)
    __notePerStrum.set(note->strumID, note);
  else if (std::abs(chosen->strumTime - note->strumTime) <= 2)
    deleteNote(note);
  else if (note->strumTime < chosen->strumTime)
    __notePerStrum.set(note->strumID, note);
}

}  // namespace jivo::game
