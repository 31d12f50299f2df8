// Hits and misses: score, health and accuracy, and their pictures and sounds.
#include "flixel/FlxG.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/text/FlxTextFormat.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/Send.h"
#include "jivo/backend/scripting/events/NoteHitEvent.h"
#include "jivo/backend/scripting/events/NoteMissEvent.h"
#include "jivo/backend/scripting/events/RatingUpdateEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/RotatingSpriteGroup.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/game/Character.h"
#include "jivo/game/Note.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/SplashHandler.h"
#include "jivo/game/Strum.h"
#include "jivo/game/StrumLine.h"
#include "jivo/options/Options.h"
#include "openfl/text/TextFormat.h"

namespace jivo::game {

using backend::assets::Paths;
using backend::scripting::EventManager;
using backend::scripting::events::Delivery;
using backend::scripting::events::NoteHitEvent;
using backend::scripting::events::NoteMissEvent;
using backend::scripting::events::RatingUpdateEvent;
using backend::system::Conductor;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::sound::FlxSound;
using flixel::system::contain;
using flixel::util::whileAlive;
using options::Options;

namespace {

// Table row that judge() reads from worst to best. The accuracy is a share from 0 to 1, which
// addAccuracy() sums up.
struct Judgement {
  double minWindowShare;  // minimum distance from the note's time, as a share of the hit window
  String name;
  int score;
  double accuracy;
};

// Returns the first row whose limit the distance exceeds, so the rows must stay ordered from the
// largest share to the smallest. With a window of 160 the limits are 144, 120 and 32: a distance
// of 50 is "good", and exactly 32 is still "sick", because the comparison is strict. The reference
// stays valid because the table is static.
const Judgement& judge(double distance, double hitWindow) {
  static const Judgement kWorstFirst[] = {
      {0.9, "shit", 50, 0.25}, {0.75, "bad", 100, 0.45}, {0.2, "good", 200, 0.75}, {-1, "sick", 300, 1}};
  for (const Judgement& judgement : kWorstFirst)
    if (distance > judgement.minWindowShare * hitWindow) return judgement;
  // Reached if no comparison holds, such as a distance of 0 with a window of 0, where even the
  // last row fails on 0 > 0.
  return std::end(kWorstFirst)[-1];
}

// The note's own suffix goes first, then that of the strum in its lane. The line's suffix counts
// only if that lane has no strum: a strum without a suffix doesn't fall back to the line.
String suffixFor(const Ref<Note>& note, const Ref<StrumLine>& line) {
  if (note->animSuffix) return note->animSuffix;
  if (Ref<Strum> strum = line->members.as<Ref<Strum>>()[note->strumID]) return strum->animSuffix;
  return line->animSuffix;
}

// The delay is counted in beats of the current tempo: with a crochet of 500 ms, 2 beats give a
// delay of 1 second before the fade of 0.2 seconds.
void fadeAway(const Ref<FlxSprite>& sprite, double beats) {
  flixel::tweens::FlxTween::tween(
      sprite, {{"alpha", 0}}, 0.2,
      {{"startDelay", Conductor::crochet * 0.001 * beats},
       {"onComplete", whileAlive(sprite.get(), [faded = sprite.get()] { faded->kill(); })}});
}

// Sets a text only if it has changed, because each new text must be rendered.
template <class... Args>
void setText(const Ref<backend::JivoText>& label, const char* format, Args... arguments) {
  char words[256];
  const int length = std::snprintf(words, sizeof words, format, arguments...);
  // snprintf() returns the length that the whole text would need, even if it was cut off. For a
  // text of 300 characters the view must end at 255, or it would read past the buffer.
  const std::string_view said(words, std::min<size_t>(length, sizeof words - 1));
  if (String shown = label->text; !shown || shown.view() != said) label->text = String(said);
}

}  // namespace

// Judges the hit, lets scripts change the result through the event, and then applies what the
// event says. Code after the dispatch must therefore read the event and not the local judgement.
void PlayState::goodNoteHit(const Ref<StrumLine>& strumLine, const Ref<Note>& note) {
  if (!note || note->wasGoodHit) return;
  Ref<StrumLine> line = strumLine ? strumLine : note->strumLine.get();
  if (!line) return;
  // Set before the scripts run, so that a script that hits the same note again returns at the
  // check above instead of scoring it twice.
  note->wasGoodHit = true;

  const bool byPlayer = !line->cpu, isHead = !note->isSustainNote;
  const Judgement& judgement = judge(std::abs(Conductor::songPosition - note->strumTime), hitWindow);
  // A long note scores once, at its head. Its sustain pieces still change the health and make the
  // characters sing.
  const bool counts = byPlayer && isHead;
  auto event = EventManager::get<NoteHitEvent>()->recycle();
  event->note = note;
  event->noteType = note->noteType;
  event->direction = note->strumID;
  event->characters = line->characters;
  event->animSuffix = suffixFor(note, line);
  event->player = byPlayer;
  event->misses = false;
  event->countAsCombo = event->countScore = counts;
  event->rating = judgement.name;
  event->ratingPrefix = "game/score/"_s;
  event->showSplash = counts && Options::splashesEnabled && judgement.name == "sick"_s;
  if (counts) event->accuracy = judgement.accuracy;
  if (byPlayer) {
    event->score = judgement.score;
    event->healthGain = 0.023;
  }
  // Marks the event as in use, because it is read below: if a script hits another note meanwhile, that hit would reuse
  // the event.
  const Delivery delivery(event);
  // The side's own callback comes first, then the line's listeners, then "onNoteHit", so the last
  // one sees the changes of the others and has the final say.
  scripts->event(byPlayer ? "onPlayerHit"_s : "onDadHit"_s, event);
  line->onHit->dispatch(event);
  scripts->event("onNoteHit"_s, event);

  // Cancelling skips score, rating, health, singing and strum effects, but not the steps after
  // this block: vocals, camera zooming and deletion still follow their own fields.
  if (!event->cancelled) {
    if (isHead) {
      if (event->countScore) songScore += event->score;
      if (event->accuracy) addAccuracy(*event->accuracy);
      if (event->countAsCombo) ++combo;
      // Unless a script has decided, ratings appear for the player's hits only.
      if (event->showRating.value_or(event->player)) {
        contain(this, "comboGroup", [&] {
          displayCombo(event);
          displayRating(event->rating, event);
        });
        ++ratingNum;
      }
    }
    line->addHealth(event->healthGain);
    if (!event->animCancelled && event->characters)
      for (const Ref<Character>& character : event->characters)
        if (character) character->playSingAnim(event->direction, event->animSuffix, "SING"_s, event->forceAnim);
    // Read from the event again, because a script may have replaced or removed the note. The
    // deletion below still applies to the note that was hit.
    const Ref<Note> shown = event->note;
    if (Ref<Strum> strum = shown ? shown->__strum : nullptr) {
      if (!event->strumGlowCancelled) strum->press(shown->strumTime);
      if (event->showSplash) contain(this, "splashHandler", [&] { splashHandler->showSplash(shown->splash, strum); });
    }
  }
  if (event->unmuteVocals) setVoices(line, 1);
  if (event->enableCamZooming) camZooming = true;
  if (event->autoHitLastSustain && note->nextSustain && !note->nextSustain->nextSustain) note->wasGoodHit = true;
  // Only heads are deleted here; a sustain piece that was hit stays in the line.
  if (event->deleteNote && isHead) line->deleteNote(note);
}

// Sets the shared vocals and the line's own track. Without a line, only the shared vocals change.
// A miss mutes them with 0, and a later hit brings them back with 1.
void PlayState::setVoices(const Ref<StrumLine>& line, double volume) {
  for (const Ref<FlxSound>& voice : {vocals, line ? line->vocals : nullptr})
    if (voice) voice->volume = volume;
}

// Handles a missed note and also a key press without a note, a ghost miss, for which the caller
// must pass direction and player. For a note both are derived, and a line that isn't in strumLines
// ends the call. If no line is passed, the characters come from the player's index, but no line
// gets a health change, an onMiss dispatch or a deletion.
void PlayState::noteMiss(const Ref<StrumLine>& strumLine, const Ref<Note>& note, Null<int> direction,
                         Null<int> player) {
  if (note) {
    direction = note->strumID;
    player = strumLines->members.indexOf(strumLine);
  }
  if (!direction || !player || (note && *player < 0)) return;
  // The line's ID needn't be its index: scripts add and remove lines.
  const Ref<StrumLine> missed = strumLine ? strumLine : lineAt(*player);
  if (!missed) return;

  auto event = EventManager::get<NoteMissEvent>()->recycle();
  event->note = note;
  if (note) event->noteType = note->noteType;
  event->ghostMiss = !note;
  event->direction = *direction;
  event->playerID = *player;
  event->characters = missed->characters;
  event->animSuffix = "miss"_s;
  event->forceAnim = true;
  event->score = -10;
  event->misses = 1;
  // Zero isn't the same as null: it still counts as a judged note and lowers the average. One
  // "sick" and one miss give (1 + 0) / 2 = 0.5.
  event->accuracy = 0;
  event->healthGain = note ? -0.0475 : -0.04;
  event->muteVocals = muteVocalsOnMiss;
  event->missSound = Paths::soundRandom("missnote", 1, 3);
  event->missVolume = FlxG::random->float_(0.1, 0.2);
  // Must be read before the combo is reset below. A lost combo of 6 triggers the reaction, one of
  // 5 doesn't.
  event->gfSad = combo > 5;
  event->gfSadAnim = "sad"_s;
  event->forceGfAnim = true;
  const Delivery delivery(event);
  scripts->event("onPlayerMiss"_s, event);
  if (strumLine) strumLine->onMiss->dispatch(event);
  // Unlike in goodNoteHit(), cancelling stops everything, including the muting of the vocals and
  // the deletion of the note.
  if (event->cancelled) return;

  if (strumLine) strumLine->addHealth(event->healthGain);
  if (Ref<Character> friendly = gf; friendly && event->gfSad && friendly->hasAnimation(event->gfSadAnim))
    friendly->playAnim(event->gfSadAnim, event->forceGfAnim, "MISS"_s);
  if (event->resetCombo) combo = 0;
  songScore += event->score;
  misses += event->misses;
  if (event->playMissSound) FlxG::sound->play(event->missSound, event->missVolume);
  if (event->muteVocals) setVoices(strumLine, 0);
  if (event->accuracy) addAccuracy(*event->accuracy);
  if (!event->animCancelled && event->characters) {
    for (const Ref<Character>& character : event->characters) {
      if (!character) continue;
      if (event->stunned) character->stunned = true;
      character->playSingAnim(*direction, event->animSuffix, "MISS"_s, event->forceAnim);
    }
  }
  if (event->deleteNote && strumLine && note) strumLine->deleteNote(note);
}

void PlayState::deleteNote(const Ref<Note>& note) {
  if (note && note->strumLine) note->strumLine->deleteNote(note);
}

// Takes a sprite from comboGroup and places it relative to the group. The picture's path is joined
// from the event's prefix, the name and the suffix, such as "game/score/" and "sick". The caller
// adds the motion and the fade.
Ref<FlxSprite> PlayState::popUp(const String& picture, double x, double y, const Ref<NoteHitEvent>& event,
                                bool isDigit) {
  auto sprite = comboGroup->recycleLoop(classOf<FlxSprite>());
  CoolUtil::resetSprite(sprite, comboGroup->x + x, comboGroup->y + y);
  const String prefix = event ? event->ratingPrefix : ""_s, suffix = event ? event->ratingSuffix : ""_s;
  CoolUtil::loadAnimatedGraphic(sprite, Paths::image(prefix + picture + suffix));
  if (event) {
    const double scale = isDigit ? event->numScale : event->ratingScale;
    sprite->scale->set(scale, scale);
    sprite->antialiasing = isDigit ? event->numAntialiasing : event->ratingAntialiasing;
  }
  // Has to follow the new graphic and scale, because the hitbox is computed from both.
  sprite->updateHitbox();
  return sprite;
}

void PlayState::displayRating(const String& rating, const Ref<NoteHitEvent>& event) {
  Ref<FlxSprite> sprite = popUp(rating, -40, -60, event, false);
  sprite->acceleration->y = 550;
  // The y axis points down, so a negative speed throws the sprite up and the acceleration pulls it
  // back: at 165 pixels per second it turns after 165 / 550 = 0.3 seconds.
  sprite->velocity->set(-FlxG::random->int_(0, 10), -FlxG::random->int_(140, 175));
  fadeAway(sprite, 1);
}

// A combo from 1 to 9 shows nothing, and from 10 on the word appears with the digits. A combo of 0
// still shows digits, which happens if the hit didn't count towards the combo.
void PlayState::displayCombo(const Ref<NoteHitEvent>& event) {
  if (combo > 0 && combo < 10) return;
  if (combo >= 10) {
    Ref<FlxSprite> sprite = popUp("combo"_s, 0, 0, event, false);
    sprite->acceleration->y = 600;
    sprite->velocity->set(FlxG::random->int_(1, 10), -150);
    fadeAway(sprite, 1);
  }
  const String digits = CoolUtil::addZeros(Value(combo).toString(), 3);
  for (int i = 0; i < digits.length(); ++i) {
    // Digits stand 43 pixels apart, so three of them start at -90, -47 and -4. Longer combos grow
    // to the right.
    Ref<FlxSprite> sprite = popUp("num"_s + digits.charAt(i), 43 * i - 90, 80, event, true);
    sprite->acceleration->y = FlxG::random->int_(200, 300);
    sprite->velocity->set(FlxG::random->float_(-5, 5), -FlxG::random->int_(140, 160));
    fadeAway(sprite, 2);
  }
}

// Average share of the judged notes; -1 means that none has been judged yet, which
// updateAccuracyText() shows as a dash. A "sick" and a "bad" give (1 + 0.45) / 2 = 0.725.
double PlayState::get_accuracy() { return accuracyPressedNotes > 0 ? totalAccuracyAmount / accuracyPressedNotes : -1; }

// Keeps the number of notes and adjusts the total to match: 0.5 over 4 notes stores 2. Without
// notes it counts one, or the getter would go on returning -1.
double PlayState::set_accuracy(double value) {
  if (!(accuracyPressedNotes > 0)) accuracyPressedNotes = 1;
  return totalAccuracyAmount = accuracyPressedNotes * value;
}

// Count and total must change together, and before updateRating(), which reads the average made
// from them.
void PlayState::addAccuracy(double share) {
  accuracyPressedNotes += 1;
  totalAccuracyAmount += share;
  updateRating();
}

// Picks the row with the highest percent that isn't above the accuracy, so the rows need no order:
// of 0, 0.5 and 0.9, an accuracy of 0.725 selects 0.5. If a script cancels the event, the current
// rating stays.
void PlayState::updateRating() {
  const double now = accuracy;
  Ref<ComboRating> best;
  for (int i = 0; comboRatings && i < comboRatings.length(); ++i)
    if (const Ref<ComboRating> row = comboRatings[i];
        row && row->percent <= now && (!best || row->percent > best->percent))
      best = row;
  if (auto event = send(scripts, "onRatingUpdate"_s, EventManager::get<RatingUpdateEvent>()->recycle(best, curRating)))
    curRating = event->rating;
}

// Runs in every frame from update(), so it relies on setText() to leave unchanged labels alone.
void PlayState::updateRatingStuff() {
  // updateAccuracyText() reads curRating without a check, so there must be a rating before the
  // first note is judged.
  if (!curRating) curRating = make<ComboRating>(0, "[N/A]", 0xff888888);
  contain(this, "scoreTxt", [&] { setText(scoreTxt, "Score:%d", songScore); });
  contain(this, "missesTxt", [&] { setText(missesTxt, comboBreaks ? "Combo Breaks:%d" : "Misses:%d", misses); });
  contain(this, "accuracyTxt", [&] { updateAccuracyText(); });
}

// Rounds to two decimals: 0.72543 becomes 72.543, then 7254 hundredths, and is shown as 72.54. The
// format drops trailing zeros, so 72.5 stays "72.5".
void PlayState::updateAccuracyText() {
  const double percent = accuracy * 100;
  const std::string rating(curRating->rating ? curRating->rating.view() : "null");
  if (percent < 0)
    setText(accuracyTxt, "Accuracy:-%% - %s", rating.c_str());
  else
    setText(accuracyTxt, "Accuracy:%.15g%% - %s", std::floor(percent * 100 + 0.5) / 100, rating.c_str());

  accFormat->format->color = curRating->color;
  if (accuracyTxt->_formatRanges.isEmpty()) return;
  // Moves the coloured range to the rating at the end of the text, whose position shifts with the
  // number before it. In "Accuracy:72.5% - Good" it covers 17 to 21.
  const int end = accuracyTxt->text.length();
  Record letter = accuracyTxt->_formatRanges[0]->range;
  letter.set("start"_s, end - curRating->rating.length());
  letter.set("end"_s, end);
}

}  // namespace jivo::game
