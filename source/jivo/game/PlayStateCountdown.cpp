// The start of a song: the cutscene, the countdown, and the synchronized start of all tracks.
#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/sound/SyncedStart.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxTimer.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/Send.h"
#include "jivo/backend/scripting/events/CountdownEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"
#include "jivo/game/cutscenes/DialogueCutscene.h"
#include "jivo/game/cutscenes/ScriptedCutscene.h"
#include "jivo/game/cutscenes/VideoCutscene.h"
#include "openfl/utils/Assets.h"

namespace jivo::game {

using backend::assets::Paths;
using backend::scripting::EventManager;
using backend::scripting::events::CancellableEvent;
using backend::scripting::events::CountdownEvent;
using backend::scripting::events::Delivery;
using backend::system::Conductor;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::sound::FlxSound;
using flixel::tweens::FlxTween;
using flixel::util::whileAlive;
using openfl::utils::Assets;

void PlayState::startCutscene(const String& prefix, const String& cutsceneScriptPath, const Function& callback,
                              bool checkSeen) {
  // Starts the countdown after the cutscene, unless a script has started it meanwhile.
  const Function next = callback ? callback : Function([this, begun = startedCountdown] {
    if (startedCountdown == begun) startCountdown();
  });
  if ((checkSeen && seenCutscene) || !playCutscenes) return (void)next();
  const String name = SONG.meta().name(), song = name ? name.toLowerCase() : ""_s, folder = "songs/"_s + song + "/";
  const String script = cutsceneScriptPath ? cutsceneScriptPath : Paths::script(folder + prefix + "cutscene");
  const String dialogue = Paths::file(folder + prefix + "dialogue.xml");
  inCutscene = persistentUpdate = true;
  const Function ended = afterCutscene_ = whileAlive(this, [this, next, checkSeen] {
    afterCutscene_ = nullptr;
    // Ignores the pause key for a moment: this key also advances a dialogue, and the player may press it once too
    // often.
    pausesFrom_ = FlxG::game->ticks + 800;
    if (checkSeen) seenCutscene = true;
    next();
  });
  if (const auto own = Assets::exists(script) ? make<cutscenes::ScriptedCutscene>(script, ended) : nullptr;
      own && !backend::scripting::isBlank(own->script)) {
    own->play(this);
  } else if (Assets::exists(dialogue)) {
    make<cutscenes::DialogueCutscene>(dialogue, ended)->play(this);
  } else if (const String own = Paths::file(folder + prefix + "cutscene.mp4"),
             shared = Paths::video(song + "-" + prefix + "cutscene");
             Assets::exists(own) || Assets::exists(shared)) {
    if (make<cutscenes::VideoCutscene>(Assets::exists(own) ? own : shared, ended)->play(this))
      persistentUpdate = persistentDraw = false;
  } else {
    afterCutscene_ = nullptr;
    next();
  }
}

void PlayState::startCountdown() {
  if (!_startCountdownCalled) {
    _startCountdownCalled = true;
    inCutscene = false;
    afterCutscene_ = nullptr;
    persistentDraw = true;  // was off during a video cutscene
    if (!send(scripts, "onStartCountdown", make<CancellableEvent>())) return;
  }
  startedCountdown = true;
  // While music plays, songPosition returns the music's time minus twice songOffset. The countdown uses the same
  // offset, or the notes would jump when the music starts.
  Conductor::songPosition = -introLength * Conductor::crochet - Conductor::songOffset;
  if (introLength > 0) {
    startTimer = make<flixel::util::FlxTimer>();
    startTimer->start(
        Conductor::crochet / 1000,
        whileAlive(this, [this](Ref<flixel::util::FlxTimer> timer) { countdown(timer->elapsedLoops - 1); }),
        introLength);
  }
  scripts->call("onPostStartCountdown");
}

void PlayState::countdown(int swagCounter) {
  auto given = [swagCounter](const Array<String>& list) { return list ? list[swagCounter] : String(); };
  auto event = EventManager::get<CountdownEvent>()->recycle(swagCounter, 1, given(introSounds), given(introSprites));
  Ref<FlxSprite> sprite;
  Ref<FlxTween> tween;
  Ref<FlxSound> sound;
  const Delivery delivery(event);
  if (send(scripts, "onCountdown", event)) {
    if (event->spritePath) {
      const String path = Assets::exists(event->spritePath) ? event->spritePath : Paths::image(event->spritePath);
      sprite = CoolUtil::loadAnimatedGraphic(make<FlxSprite>(), path);
      sprite->scrollFactor->set(0, 0);
      sprite->scale->set(event->scale, event->scale);
      sprite->updateHitbox();
      sprite->screenCenter();
      sprite->antialiasing = event->antialiasing;
      add(sprite);
      tween = FlxTween::tween(
          sprite, {{"y", sprite->y + 100}, {"alpha", 0}}, Conductor::crochet / 1000,
          {{"ease", Function(flixel::tweens::FlxEase::cubeInOut)}, {"onComplete", whileAlive(this, [this, sprite] {
                                                                      remove(sprite, true);
                                                                      sprite->destroy();
                                                                    })}});
    }
    if (event->soundPath) {
      const String path = Assets::exists(event->soundPath) ? event->soundPath : Paths::sound(event->soundPath);
      sound = FlxG::sound->play(path, event->volume);
    }
  }
  event->sprite = sprite;
  event->spriteTween = tween;
  event->sound = sound;
  event->cancelled = false;
  scripts->event("onPostCountdown", event);
}

void PlayState::startSong() {
  scripts->call("onSongStart");
  startingSong = false;
  inst->onComplete = Function(this, &PlayState::endSong);
  FlxG::sound->list->remove(inst, true);
  FlxG::sound->music = inst;
  const double start = playtestStart().value_or(0);
  {
    const flixel::sound::SyncedStart together;
    eachTrack([start](const Ref<FlxSound>& track) { track->play(true, start); });
  }
  // Without an instrumental, the song clock doesn't get the start time from the music, so the clock is set here.
  if (inst->length <= 0) Conductor::songPosition = Conductor::songPosition + Conductor::songOffset + start;
  // A script may have paused or ended the song in "onSongStart".
  if (paused || _endSongCalled) eachTrack([](const Ref<FlxSound>& track) { track->pause(); });
  updatePresence();
  scripts->call("onStartSong");
}

// Restarts the vocals at the position of the instrumental. The instrumental is restarted, too: the audio device has
// already buffered some of it, so vocals that are restarted alone would be late.
void PlayState::resyncVocals() {
  if (_endSongCalled) return;
  const Ref<FlxSound> music = FlxG::sound->music;
  eachTrack([](const Ref<FlxSound>& track) { track->pause(); }, kVocals);
  music->pause();
  // Without an instrumental, the song continues at the position of the song clock.
  const double time = music->length > 0 ? music->time : Conductor::songPosition + Conductor::songOffset * 2;
  Conductor::songPosition = time - Conductor::songOffset;
  {
    const flixel::sound::SyncedStart together;
    music->play(false, 0, music->endTime);
    eachTrack(
        [&](const Ref<FlxSound>& track) {
          if (time < track->length)
            track->play(true, time, track->endTime);
          else
            track->time = time;
        },
        kVocals);
  }
  scripts->call("onVocalsResync");
}

}  // namespace jivo::game
