/*
 * Runs the death scene as a chain of steps. create() offers the settings to a script, then drops
 * the character and plays the loss sound. update() reads the keys and starts the music once the
 * fall or the sound has ended. A retry passes through endBullshit(), a timer, fadeOut() and
 * restart(), while leave() goes back to the menu. isEnding and leaving_ keep these paths from
 * running twice or against each other, and onSwitchVetoed() clears both.
 */
#include "jivo/game/GameOverSubstate.h"

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/text/FlxText.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/FlxTimer.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/events/GameOverCreationEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/game/Character.h"
#include "jivo/game/KeyCap.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"

namespace jivo::game {

using backend::MusicBeatState;
using backend::MusicBeatSubstate;
using backend::assets::Paths;
using backend::scripting::events::CancellableEvent;
using backend::scripting::events::GameOverCreationEvent;
using backend::system::Conductor;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::tweens::FlxTween;

static bool musicPlays() {
  auto& music = FlxG::sound->music;
  return music && music->playing;
}
static void endMusic() {
  if (auto& music = FlxG::sound->music) music->stop();
  FlxG::sound->music = nullptr;
}

void GameOverSubstate::construct(double x, double y, const String& character, bool player, const String& gameOverSong,
                                 const String& lossSFX, const String& retrySFX) {
  MusicBeatSubstate::construct();
  game = PlayState::instance;
  this->x = x;
  this->y = y;
  characterName = character;
  this->player = player;
  this->gameOverSong = gameOverSong;
  lossSFXName = lossSFX;
  this->retrySFX = retrySFX;
}

void GameOverSubstate::create() {
  MusicBeatSubstate::create();
  if (auto& music = FlxG::sound->music) music->stop();

  gameoverScript = backend::scripting::chosenScript("GameOverSubstate", script);
  gameoverScript->setParent(this);
  gameoverScript->load();
  // The event carries the current settings to the script, and whatever the script leaves in it is
  // copied back below.
  auto event = backend::scripting::EventManager::get<GameOverCreationEvent>()->recycle(
      x, y, characterName, player, gameOverSong, gameOverSongBPM, lossSFXName, retrySFX);
  gameoverScript->call("create"_s, {event});
  x = event->x;
  y = event->y;
  characterName = event->character;
  player = event->player;
  gameOverSong = event->gameOverSong;
  gameOverSongBPM = event->bpm;
  lossSFXName = event->lossSFX;
  retrySFX = event->retrySFX;
  __cancelDefault = event->cancelled;
  // After a cancelled event, character, keyCaps and lossSFX stay null, so code that can still run
  // must check for that.
  if (__cancelDefault) return;

  ++PlayState::deathCounter;
  character = make<Character>(x, y, characterName, player);
  character->danceOnBeat = false;
  character->playAnim("firstDeath", {}, "LOCK");  // LOCK: the character doesn't dance after the fall
  add(character);
  // The point comes from a pool: put() gives it back, and it must not be used afterwards.
  auto view = character->getCameraPosition();
  add(camFollow = make<flixel::FlxObject>(view->x, view->y, 1, 1));
  view->put();
  FlxG::camera->target = camFollow;
  addKeyCaps();

  lossSFX = FlxG::sound->play(Paths::sound(lossSFXName));
  Conductor::changeBPM(gameOverSongBPM);
  // Without this entry, Conductor would switch back to the song's tempo in the next frame.
  if (gameOverSongBPM > 0)
    Conductor::bpmChangeMap.push(
        {{"stepTime", Conductor::curStepFloat}, {"songTime", Conductor::songPosition.get()}, {"bpm", gameOverSongBPM}});
  backend::utils::DiscordUtil::call("onGameOver");
  gameoverScript->call("postCreate"_s);
}

void GameOverSubstate::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  gameoverScript->call("update"_s, backend::scripting::OneArgument(elapsed));
  if (std::exchange(opening_, false) || leaving_) return;  // keys pressed in the first frame were meant for the song
  // Tested before __cancelDefault, so that the way back to the editor also works on a script's own
  // screen.
  if (PlayState::chartingMode && game->canAccessDebugMenus && FlxG::keys->justPressed->SEVEN) {
    leaving_ = true;
    return PlayState::backToEditor();
  }
  if (__cancelDefault) return;
  if (controls->ACCEPT) endBullshit();
  // BACK still works while a retry is under way: leave() sets leaving_, which makes fadeOut() and
  // restart() do nothing.
  if (controls->BACK) leave();
  if (isEnding || leaving_ || musicPlays()) return;
  const bool fallen = character && character->getAnimName() == "firstDeath"_s && character->isAnimFinished();
  // Whichever ends first starts the music. If the loss sound is missing or can't play, the music
  // doesn't wait for the fall.
  if (fallen || !lossSFX || !lossSFX->playing) startMusic();
}

void GameOverSubstate::loadScript() {
  MusicBeatSubstate::loadScript();
  if (postCreated) gameoverScript->reload();
}

// Adds pictures of the keys for retrying and leaving. They have a camera of their own, because the main camera moves.
void GameOverSubstate::addKeyCaps() {
  using options::Options;
  stillCamera_ = backend::overlayCamera();
  add(keyCaps = make<flixel::group::FlxTypedSpriteGroup>());
  auto show = [this](double middle, const Array<int>& bound, const char* meaning) {
    for (int key : bound) {
      if (key <= 0) continue;  // no key is assigned
      auto cap = make<KeyCap>(0, 582, key);
      // The cap's width depends on the key's name, so it can be centred only after it was made:
      // with middle 400 and width 80, x is 360.
      cap->x = middle - cap->width / 2;
      auto label = make<flixel::text::FlxText>(middle - 100, 646, 200, meaning);
      label->setFormat(Paths::font("vcr.ttf"), 20, 0xff8fb4c8, "center");
      keyCaps->add(cap);
      keyCaps->add(label);
      return;
    }
  };
  show(FlxG::width * 0.27, Options::get_SOLO_ACCEPT(), "TRY AGAIN");
  // P2_BACK comes first, because only the first key is shown, and P2_BACK is Escape by default.
  show(FlxG::width * 0.73, Options::P2_BACK.concat(Options::P1_BACK), "LEAVE");
  keyCaps->camera = stillCamera_;
  keyCaps->alpha = 0;
}

void GameOverSubstate::startMusic() {
  // A song that failed is tried again only after gameOverSong has changed or another song has
  // failed.
  if (missingSong_ == gameOverSong) return;
  if (keyCaps) FlxTween::tween(keyCaps, {{"alpha", 1}}, 0.5);
  CoolUtil::playMusic(Paths::music(gameOverSong), false, 1, true, 100);
  if (!musicPlays()) missingSong_ = gameOverSong;
  // Starts the loop at once instead of at the next beat. If the song failed, beatHit() leaves the
  // character's animation alone.
  beatHit(0);
}

void GameOverSubstate::beatHit(int curBeat) {
  MusicBeatSubstate::beatHit(curBeat);
  gameoverScript->call("beatHit"_s, {curBeat});
  // Restarts the loop on each beat. endBullshit() ends the music, so that later beats can't
  // replace "deathConfirm".
  if (!__cancelDefault && character && musicPlays()) character->playAnim("deathLoop", true, "DANCE");
}

void GameOverSubstate::stepHit(int curStep) {
  MusicBeatSubstate::stepHit(curStep);
  gameoverScript->call("stepHit"_s, {curStep});
}

void GameOverSubstate::endBullshit() {
  if (isEnding) return;
  // Set before the script is called, so that a call of endBullshit() from "onEnd" returns at once.
  // It stays set if the script cancels the event; the script must then continue by itself.
  isEnding = true;
  Ref<CancellableEvent> event = make<CancellableEvent>();
  gameoverScript->call("onEnd"_s, {event});
  if (event->cancelled) return;

  if (keyCaps) {
    // The fade-in from startMusic() may still be running and would change alpha at the same time.
    FlxTween::cancelTweensOf(keyCaps);
    FlxTween::tween(keyCaps, {{"alpha", 0}}, 0.2);
  }
  if (character) character->playAnim("deathConfirm", true, "LOCK");
  endMusic();
  const double length = FlxG::sound->play(Paths::sound(retrySFX))->length / 1000;
  // Wait and fade together last as long as the sound: 3 s give a wait of 0.7 s and a fade of 2.3
  // s. For 1 s, only 0.3 s would remain for the fade, so it starts at once and takes the whole
  // second.
  double wait = 0.7;
  fade_ = length - wait;
  if (fade_ < 0.5) {
    wait = 0;
    fade_ = length;
  }
  make<flixel::util::FlxTimer>()->start(wait, Function(this, &GameOverSubstate::fadeOut));
}

// Forces the fade, because it would be ignored while an earlier fade of the song is still running.
void GameOverSubstate::fadeOut() {
  if (!leaving_) FlxG::camera->fade(0xff000000, fade_, false, Function(this, &GameOverSubstate::restart), true);
}

void GameOverSubstate::restart() {
  // The player may have pressed BACK during the fade.
  if (leaving_) return;
  leaving_ = true;
  MusicBeatState::skipTransOut = true;
  FlxG::switchState(make<PlayState>());
}

void GameOverSubstate::leave() {
  // Returns before leaving_ is set and the music ends, so this screen stays usable while the
  // warning is open.
  if (PlayState::chartingMode && editors::SaveWarning::showWarning) return editors::SaveWarning::triggerWarning();
  leaving_ = true;
  endMusic();
  PlayState::backToMenu();
}

// Lets the player choose again between retrying and leaving. update() restarts the music.
void GameOverSubstate::onSwitchVetoed() {
  MusicBeatSubstate::onSwitchVetoed();
  leaving_ = isEnding = false;
  // Removes the black of a finished fade, which would otherwise keep covering the scene.
  FlxG::camera->stopFX();
}

void GameOverSubstate::destroy() {
  // A timer or fade that ends after this point then finds leaving_ set and doesn't switch the
  // screen.
  leaving_ = true;
  backend::scripting::endScript(gameoverScript);
  FlxG::cameras->remove(stillCamera_);
  MusicBeatSubstate::destroy();
}

}  // namespace jivo::game
