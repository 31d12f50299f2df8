// Update of a frame. Every script called here may open a screen, leave the song or delete objects that are used next.
#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/ui/FlxBar.h"
#include "flixel/util/FlxTimer.h"
#include "jivo/backend/scripting/OneArgument.h"
#include "jivo/backend/scripting/Send.h"
#include "jivo/backend/scripting/events/CamMoveEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/game/Character.h"
#include "jivo/game/HealthIcon.h"
#include "jivo/game/HudCamera.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"
#include "jivo/options/Options.h"
#include "jivo/options/PlayerSettings.h"

namespace jivo::game {

using backend::scripting::EventManager;
using backend::scripting::OneArgument;
using backend::scripting::events::CamMoveEvent;
using backend::system::Conductor;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::ConsoleColor;
using flixel::FlxG;
using flixel::sound::FlxSound;
using flixel::system::contain;
using options::Options;

void PlayState::loadScript() {
  MusicBeatState::loadScript();
  if (!postCreated || !canAccessDebugMenus) return;
  Logs::trace("Reloading scripts...", Level::WARNING, ConsoleColor::YELLOW);
  scripts->reload();
  Logs::trace("Song scripts successfully reloaded.", Level::WARNING, ConsoleColor::GREEN);
}

void PlayState::update(double elapsed) {
  // Read before the scripts run: the key press with which a script starts the song must not pause it, too.
  const bool hadStarted = startedCountdown && !inCutscene;
  scripts->call("update"_s, OneArgument(elapsed));
  if (inCutscene) {
    // If a script has opened another sub-state instead of the cutscene, nothing else calls the callback: call it when
    // that sub-state has closed.
    if (const Function ended = afterCutscene_; ended && !subState && !_requestedSubState) ended();
    MusicBeatState::update(elapsed);
    scripts->call("postUpdate"_s, OneArgument(elapsed));
    return;
  }
  dying_ = dying_ && _requestedSubState;
  if (controls->PAUSE && hadStarted && canPause && (!startingSong || FlxG::game->ticks >= pausesFrom_)) pauseGame();
  if (canAccessDebugMenus && chartingMode && FlxG::keys->justPressed->SEVEN) backToEditor();
  updateRatingStuff();
  if (doIconBop)
    eachIcon([&](HealthIcon& icon, bool) {
      icon.scale->set(lerp(icon.scale->x, 1, 0.33), lerp(icon.scale->y, 1, 0.33));
      icon.updateHitbox();
    });
  updateIconPositions();
  followMusic(elapsed);
  runDueEvents();
  contain(this, "moveCamera", [&] { moveCamera(); });

  if (startedCountdown && controls->RESET) gameOver();
  if (!dying_) {
    if (health <= 0 && canDie)
      gameOver(boyfriend);
    else if (health >= maxHealth && canDadDie)
      gameOver(dad);
  }
  if (!inCutscene && !dying_) keyShit();
  MusicBeatState::update(elapsed);
  scripts->call("postUpdate"_s, OneArgument(elapsed));
}

// Prevents a key that is bound to a lane from changing the volume as well. The settings may name the same key
// differently (by key code or by letter), so this function compares the keys pressed in this frame, not the
// settings.
static void keepVolume() {
  const auto isStruck = [](const auto&... keys) { return (FlxG::keys->anyJustPressed(keys) || ...); };
  const auto& sound = FlxG::sound;
  if (isStruck(sound->muteKeys, sound->volumeUpKeys, sound->volumeDownKeys) &&
      isStruck(Options::get_SOLO_NOTE_LEFT(), Options::get_SOLO_NOTE_DOWN(), Options::get_SOLO_NOTE_UP(),
               Options::get_SOLO_NOTE_RIGHT()))
    sound->ignoreHeldKeys();
}

void PlayState::keyShit() {
  keepVolume();
  auto lines = strumLines->members.as<Ref<StrumLine>>();
  for (int i = 0; i < lines.length(); ++i)
    if (Ref<StrumLine> line = lines[i]) contain(line, "updateInput", [&] { line->updateInput(i); });
}

void PlayState::updateIconPositions() {
  constexpr double kOverlap = 26;
  health = std::clamp<double>(health, 0, std::max<double>(maxHealth, 0));
  contain(this, "healthBar", [&] {
    const double percent = healthBar->percent / 100;
    const double border = healthBar->x + healthBar->width * (1 - percent);
    eachIcon([&](HealthIcon& icon, bool isPlayers) {
      icon.x = border - (isPlayers ? kOverlap : icon.width - kOverlap);
      icon.health = isPlayers ? percent : 1 - percent;
    });
  });
}

void PlayState::followMusic(double elapsed) {
  if (startingSong) {
    if (!startedCountdown) return;
    Conductor::songPosition = Conductor::songPosition + Conductor::songOffset + elapsed * 1000;
    // If the game was paused in this frame, the song starts after the pause.
    if (Conductor::songPosition + Conductor::songOffset * 2 >= 0 && !paused) startSong();
    return;
  }
  auto& music = FlxG::sound->music;
  if (!music || _endSongCalled) return;
  if (music == inst && inst->length <= 0) return runSilently(elapsed);

  // The positions of tracks that play in sync still differ slightly in most frames (jitter), so there is a tolerance.
  // Tracks that have ended aren't compared.
  constexpr double kToleranceMs = 20, kMaxSecondsOff = 25;
  const double time = music->time;
  bool isOff = false;
  eachTrack(
      [&](const Ref<FlxSound>& track) { isOff |= track->playing && std::abs(track->time - time) >= kToleranceMs; },
      kVocals);
  __vocalOffsetViolation = std::max(0.0, __vocalOffsetViolation + (isOff ? elapsed : -elapsed / 2));
  if (__vocalOffsetViolation <= kMaxSecondsOff) return;
  resyncVocals();
  __vocalOffsetViolation = 0;
}

// Without an instrumental, the song position advances by the elapsed time, and the song ends shortly after its last
// note and its vocals.
void PlayState::runSilently(double elapsed) {
  constexpr double kAfterwards = 2000;
  Conductor::songPosition = Conductor::songPosition + Conductor::songOffset + elapsed * 1000;
  if (vocals) silentEnd_ = std::max<double>(silentEnd_, vocals->length);
  for (const Ref<StrumLine>& line : strumLines->members.as<Ref<StrumLine>>())
    if (Ref<Note> latest = line ? line->notes->members.as<Ref<Note>>()[0] : nullptr)
      silentEnd_ = std::max<double>(silentEnd_, latest->strumTime + latest->sustainLength);
  if (Conductor::songPosition > silentEnd_ + kAfterwards) endSong();
}

void PlayState::runDueEvents() {
  while (events && !events.isEmpty()) {
    const ChartEvent event = events.last();
    if (event && event.time() > Conductor::songPosition) return;
    events.pop();
    contain(this, "executeEvent", [&] { executeEvent(event); });
  }
}

void PlayState::moveCamera() {
  if (camZooming) {
    FlxG::camera->zoom = lerp(FlxG::camera->zoom, defaultCamZoom, camGameZoomLerp);
    camHUD->zoom = lerp(camHUD->zoom, defaultHudZoom, camHUDZoomLerp);
  }
  Ref<StrumLine> line = generatedMusic ? lineAt(curCameraTarget) : nullptr;
  if (!line || !line->characters) return;
  Ref<flixel::FlxBasePoint> middle = flixel::math::FlxPoint::get();
  int focused = 0;
  for (const Ref<Character>& character : line->characters) {
    if (!character || !character->visible) continue;
    Ref<flixel::FlxBasePoint> place = character->getCameraPosition();
    middle->add(place->x, place->y);
    place->put();
    ++focused;
  }
  if (focused > 0) {
    middle->scale(1.0 / focused);
    const Ref<CamMoveEvent> event = EventManager::get<CamMoveEvent>()->recycle(middle, line, focused);
    const bool moves = send(scripts, "onCameraMove"_s, event) != nullptr;
    event->position = nullptr;  // releases the point, or put() couldn't return it to the pool
    if (moves && std::isfinite(middle->x) && std::isfinite(middle->y)) camFollow->setPosition(middle->x, middle->y);
  }
  middle->put();
}

}  // namespace jivo::game
