// Loads the chosen song or week, and creates strum lines, chart events, tempo map and tracks from its chart.
#include "flixel/FlxG.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/game/Character.h"
#include "jivo/game/HudCamera.h"
#include "jivo/game/Note.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/Stage.h"
#include "jivo/game/StrumLine.h"
#include "jivo/options/PlayerSettings.h"

namespace jivo::game {

using backend::assets::Paths;
using backend::chart::Chart;
using backend::chart::ChartMetaData;
using backend::chart::ChartStrumLine;
using backend::chart::ChartStrumLineType;
using backend::system::Conductor;
using flixel::FlxG;
using options::PlayerSettings;

// Additional lines are played by the computer in every mode. In coop mode people play all others;
// otherwise opponentMode decides which single type is left to the player.
static bool isPlayedByComputer(int type) {
  if (type == ChartStrumLineType::ADDITIONAL) return true;
  if (PlayState::coopMode) return false;
  return type != (PlayState::opponentMode ? ChartStrumLineType::OPPONENT : ChartStrumLineType::PLAYER);
}

// The parameters hide the static fields of the same name, so the assignments need the class name
// in front.
void PlayState::loadSong(const String& name, const String& difficulty, bool opponentMode, bool coopMode) {
  isStoryMode = false;
  PlayState::opponentMode = opponentMode;
  chartingMode = false;
  PlayState::coopMode = coopMode;
  resetSongInfos();
  __loadSong(name, difficulty);
}

// Starts a week with its first song. The campaign totals restart at zero, and the modes of an
// earlier loadSong() are switched off, because they are static and would otherwise carry over.
void PlayState::loadWeek(const Record& week, const String& difficulty) {
  storyWeek = week;
  storyPlaylist = Array<String>::make();
  if (auto songs = week ? week.get<Array<Record>>("songs") : nullptr)
    for (const Record& song : songs) storyPlaylist.push(song.get<String>("name"));
  isStoryMode = true;
  campaignScore = campaignMisses = 0;
  campaignAccuracyTotal = campaignAccuracyCount = 0;
  chartingMode = opponentMode = coopMode = false;
  resetSongInfos();
  __loadSong(storyPlaylist[0], difficulty);
}

// SONG must be parsed before fromMods is read from it.
void PlayState::__loadSong(const String& name, const String& difficulty) {
  PlayState::difficulty = difficulty;
  SONG = Chart::parse(name, difficulty);
  fromMods = SONG.fromMods();
}

void PlayState::resetSongInfos() {
  deathCounter = 0;
  seenCutscene = false;
}

// Returns 0 before any song has counted, which also avoids dividing by zero.
double PlayState::get_campaignAccuracy() {
  return campaignAccuracyCount == 0 ? 0 : campaignAccuracyTotal / campaignAccuracyCount;
}

// Needs the stage and strumLine to exist already, because they supply the places of the characters
// and the default height.
void PlayState::buildStrumLines() {
  const auto entries = SONG.strumLines();
  for (int i = 0; i < entries.length(); ++i) {
    const ChartStrumLine entry = entries[i];
    if (!entry) continue;
    const int type = entry.type();
    const bool isPlayers = type == ChartStrumLineType::PLAYER;
    const String place = entry.position();
    const auto names = entry.characters();
    auto singers = Array<Ref<Character>>::make();
    for (int k = 0; k < names.length(); ++k) {
      auto character = make<Character>(0, 0, names[k], stage->isCharFlipped(place, isPlayers));
      stage->applyCharStuff(character, place, k);
      singers.push(character);
    }

    const double scale = entry.strumScale();
    // Two lane widths to the left of the chosen point, which centres four lanes on it. With a
    // width of 1280, a position of 0.25, a scale of 1 and lanes of 112, x is 320 - 224 = 96.
    double x = FlxG::width * entry.strumLinePos() - Note::swagWidth * scale * 2, y = strumLine->y;
    if (auto position = entry.strumPos()) {
      // An x of 0 keeps the computed position, whereas y is taken from the chart even if it is 0.
      if (position[0] != 0) x = position[0];
      y = position[1];
    }
    // Outside coop mode every line gets the solo controls. In coop mode the first player has the
    // PLAYER lines and the second all others.
    const auto& who = !coopMode ? PlayerSettings::solo : isPlayers ? PlayerSettings::player1 : PlayerSettings::player2;
    auto line = make<StrumLine>(singers, flixel::math::FlxPoint::get(x, y), scale, isPlayedByComputer(type), !isPlayers,
                                who->controls, entry.vocalsSuffix());
    line->camera = camHUD;
    line->data = entry;
    line->visible = entry.visible();
    line->vocals->group = FlxG::sound->defaultMusicGroup;
    // The index in the chart, not in the group: the two differ as soon as an empty entry has been
    // skipped.
    line->ID = i;
    strumLines->add(line);
  }
}

void PlayState::generateSong(const ChartData& songData) {
  const ChartData song = songData ? songData : SONG;
  // A copy, because the list is sorted below and runDueEvents() removes entries from it; the chart
  // keeps its own list.
  events = song.events().copy();
  // Runs an initial camera event now, so that the camera shows its target already during the countdown.
  for (const ChartEvent& event : events) {
    if (!event) continue;
    if (event.time() > 10) break;
    if (event.name() != "Camera Movement"_s) continue;
    // The event stays in the list, so it runs again when the song reaches its time.
    executeEvent(event);
    break;
  }
  // Latest first, so that runDueEvents() can take the next event from the end: 0, 500 and 1000
  // become 1000, 500 and 0. Empty entries count as time 0.
  events.sort([](const ChartEvent& a, const ChartEvent& b) { return (a ? a.time() : 0) > (b ? b.time() : 0); });

  const ChartMetaData meta = song.meta();
  camZoomingInterval = static_cast<int>(meta.beatsPerMeasure());
  Conductor::changeBPM(meta.bpm(), meta.beatsPerMeasure(), meta.stepsPerBeat());
  // Needed before the tracks are loaded, because their paths are built from this name.
  curSong = meta.name() ? meta.name().toLowerCase() : ""_s;

  inst = FlxG::sound->load(Paths::inst(curSong, difficulty));
  vocals = FlxG::sound->load(Chart::sharedVoices(song, curSong, difficulty));
  for (const auto& track : {inst, vocals}) {
    track->group = FlxG::sound->defaultMusicGroup;
    track->persist = false;
  }
  // From now on moveCamera() follows the targeted line.
  generatedMusic = true;
}

void PlayState::generateStrums(int amount) {
  for (const Ref<StrumLine>& line : strumLines->members.as<Ref<StrumLine>>())
    if (line) line->generateStrums(amount);
}

// Ids start at 1, so id 1 is the first entry of the list. An id of 0 or less has no type and gives
// null.
String PlayState::getNoteType(int id) { return id > 0 ? SONG.noteTypes()[id - 1] : String(); }

// Orders notes by ascending time: 500 against 700 gives -1. Neither note may be null.
int PlayState::sortByShit(const Ref<Note>& a, const Ref<Note>& b) {
  return a->strumTime < b->strumTime ? -1 : a->strumTime > b->strumTime ? 1 : 0;
}

}  // namespace jivo::game
