// The end of a song: scores, the next song of a week, game over.
#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/FlxSave.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/scripting/Send.h"
#include "jivo/backend/scripting/events/GameOverEvent.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/game/Character.h"
#include "jivo/game/GameOverSubstate.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"
#include "jivo/game/cutscenes/Cutscene.h"
#include "jivo/menus/FreeplayState.h"
#include "jivo/menus/StoryMenuState.h"
#include "jivo/savedata/JivoSave.h"
#include "runtime/DateTools.h"
#include "runtime/Trace.h"

namespace jivo::game {

using backend::scripting::EventManager;
using backend::scripting::events::Delivery;
using backend::scripting::events::GameOverEvent;
using flixel::FlxG;
using flixel::sound::FlxSound;
using savedata::HighscoreChange;
using savedata::HighscoreEntry;
using savedata::JivoSave;

namespace {

void offerHighscore(const Ref<HighscoreEntry>& entry, int score, int misses, double accuracy) {
  const Record record{{"score", score},
                      {"misses", misses},
                      {"accuracy", accuracy},
                      {"hits", Map<String, int>::make()},
                      {"date", DateTools::format(Date::now(), "%Y-%m-%d %H:%M:%S")}};
  if (JivoSave::safeRegisterHighscore(entry, record)) JivoSave::flush();
}

// Adds a song to the week's score. After the last song, stores the week's score at once, because the player may close
// the window during the dialogue that follows.
void countForWeek(const PlayState& game) {
  if (!PlayState::isStoryMode || PlayState::chartingMode) return;
  // The playlist is empty if the last song was already counted: a script vetoed the switch to the next screen, and the
  // player played the song again.
  if (PlayState::storyPlaylist.isEmpty()) return;
  PlayState::campaignScore += game.songScore;
  PlayState::campaignMisses += game.misses;
  if (game.accuracy >= 0) {
    PlayState::campaignAccuracyTotal += game.accuracy;
    PlayState::campaignAccuracyCount += 1;
  }
  // There is no week if a script has set isStoryMode only to get the cutscenes.
  const bool ends = PlayState::storyWeek && PlayState::storyPlaylist.length() <= 1;
  if (ends && game.validScore)
    offerHighscore(HighscoreEntry::HWeekEntry(PlayState::storyWeek.get<String>("id", "").toLowerCase(),
                                              PlayState::difficulty.toLowerCase()),
                   PlayState::campaignScore, PlayState::campaignMisses, PlayState::campaignAccuracy);
}

Ref<flixel::FlxState> songMenu() {
  if (PlayState::isStoryMode) return make<menus::StoryMenuState>();
  return make<menus::FreeplayState>();
}

}  // namespace

Array<HighscoreChange> PlayState::getSongChanges() {
  auto changes = Array<HighscoreChange>::make();
  if (opponentMode) changes.push(HighscoreChange::COpponentMode);
  if (coopMode) changes.push(HighscoreChange::CCoopMode);
  return changes;
}

void PlayState::endSong() {
  if (_endSongCalled) return;
  _endSongCalled = endingSong = true;
  scripts->call("onSongEnd");
  canPause = false;
  eachTrack([](const Ref<FlxSound>& track) {
    track->volume = 0;
    track->pause();
  });
  if (validScore)
    offerHighscore(HighscoreEntry::HSongEntry(curSong, difficulty.toLowerCase(), getSongChanges()), songScore, misses,
                   accuracy);
  countForWeek(*this);
  startCutscene("end-", endCutscene, Function(this, &PlayState::nextSong));
  resetSongInfos();
}

void PlayState::nextSong() {
  if (chartingMode) return backToEditor();
  if (!isStoryMode) return backToMenu();

  if (!_endSongCalled) countForWeek(*this);  // a script called nextSong(), and endSong() hasn't counted the song
  storyPlaylist.shift();
  if (!storyPlaylist.isEmpty()) {
    const String next = storyPlaylist[0].toLowerCase();
    trace("LOADING NEXT SONG");
    trace(next + "," + difficulty);
    registerSmoothTransition();
    if (FlxG::sound->music) FlxG::sound->music->stop();
    __loadSong(next, difficulty);
    return FlxG::switchState(make<PlayState>());
  }

  backToMenu();
  if (FlxG::save) FlxG::save->flush();
}

void PlayState::backToMenu() {
  FlxG::switchState(songMenu());
  if (backend::MusicBeatTransition::isLeaving()) resetSongInfos();
}

void PlayState::leave() {
  const Function ended = afterCutscene_;
  if (!ended) {
    FlxG::game->_requestedState = chartingMode ? editors::charter::Charter::makeResumedEditor() : songMenu();
    return resetSongInfos();
  }
  // Ends only the cutscene, not the song. The callback is removed first, because the cutscene's script may call close()
  // in its "destroy", which would call "ended" a second time.
  if (const auto scene = subState.as<cutscenes::Cutscene>()) scene->__callback = nullptr;
  _requestedSubState = nullptr;
  FlxState::closeSubState();
  if (paused) resumeSong();
  ended();
}

void PlayState::gameOver(const Ref<Character>& character, const String& deathCharID, const String& gameOverSong,
                         const String& lossSFX, const String& retrySFX) {
  const Ref<Character> who = character ? character : opponentMode ? dad.get() : boyfriend.get();
  auto or_ = [](const String& given, const String& otherwise) { return given ? given : otherwise; };
  const auto event = EventManager::get<GameOverEvent>()->recycle(
      who ? who->x.get() : 0, who ? who->y.get() : 0, who, or_(deathCharID, who ? who->gameOverCharacter : "bf-dead"_s),
      !who || who->isPlayer, or_(gameOverSong, this->gameOverSong), or_(lossSFX, this->lossSFX),
      or_(retrySFX, this->retrySFX));
  if (!send(scripts, "onGameOver", event)) return;
  const Delivery delivery(event);
  if (!pauseUnderSubState(make<GameOverSubstate>(event->x, event->y, event->deathCharID, event->isPlayer,
                                                 event->gameOverSong, event->lossSFX, event->retrySFX),
                          false))
    return;
  dying_ = true;
  if (character) character->stunned = true;
  eachTrack([](const Ref<FlxSound>& track) { track->stop(); }, kVocals);
  if (auto& music = FlxG::sound->music) music->stop();
  scripts->event("onPostGameOver", event);
}

}  // namespace jivo::game
