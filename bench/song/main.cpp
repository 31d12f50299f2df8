// Frame times of a song that is larger than any real one: 20,000 notes on four strum lines in three minutes, a tenth of
// them hold notes of one beat. It runs in the complete play state at 120 frames a second.
//
//   bench-song          frame times without scripts, then with a script that has callbacks for every note and frame
//   bench-song restart  memory after 5 and after 200 restarts
//
// Run it in the folder that holds "assets".
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <vector>

#include "../Game.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/game/NoteGroup.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"
#include "lime/utils/Log.h"

using namespace jivo;
using backend::system::Conductor;
using game::Note;
using game::PlayState;
using game::Strum;
using game::StrumLine;

namespace {

constexpr int kNotes = 20000, kLines = 4, kSeconds = 180, kRate = 120;
constexpr double kBeat = 500;

const char* const kListener = R"(
var seen = 0;
function onNoteCreation(event) seen++;
function onPostNoteCreation(event) seen++;
function onPlayerHit(event) seen++;
function onDadHit(event) seen++;
function onNoteHit(event) seen++;
function onPlayerMiss(event) seen++;
function onInputUpdate(event) seen++;
function onPostInputUpdate() seen++;
function onCameraMove(event) seen++;
function onRatingUpdate(event) seen++;
function stepHit(step) seen++;
function beatHit(beat) seen++;
function update(elapsed) seen++;
function postUpdate(elapsed) seen++;
function draw(event) seen++;
function postDraw(event) seen++;
function postCreate()
  for (line in strumLines.members) {
    line.onNoteUpdate.add(function(event) seen++);
    line.onNoteDelete.add(function(event) seen++);
    line.onHit.add(function(event) seen++);
    line.onMiss.add(function(event) seen++);
  }
)";

// One strum line for the opponent, one for the player and two additional ones, each with a quarter of the notes.
void writeSong(const std::filesystem::path& folder, bool scripted) {
  std::filesystem::create_directories(folder / "charts");
  std::ofstream(folder / "meta.json") << R"({"bpm":120,"needsVoices":false,"difficulties":["normal"]})";
  std::ofstream chart(folder / "charts/normal.json");
  chart << R"({"vantorChart":true,"stage":"stage","scrollSpeed":2.5,"noteTypes":[],"events":[],"strumLines":[)";
  for (int line = 0; line < kLines; ++line) {
    chart << (line ? "," : "") << R"({"characters":[")" << (line == 1 ? "bf" : "dad") << R"("],"type":)"
          << (line < 2 ? line : 2) << R"(,"strumLinePos":)" << 0.2 + 0.2 * line << R"(,"notes":[)";
    for (int i = 0; i < kNotes / kLines; ++i)
      chart << (i ? "," : "") << R"({"time":)" << (i + line * 0.25) * kSeconds * 1000 * kLines / kNotes << R"(,"id":)"
            << i * 7 % 4 << R"(,"type":0,"sLen":)" << (i % 10 == 0 ? kBeat : 0) << "}";
    chart << "]}";
  }
  chart << "]}";
  if (!scripted) return;
  std::filesystem::create_directories(folder / "scripts");
  std::ofstream(folder / "scripts/listener.hx") << kListener;
}

bench::Game* program;

// Loads a song and opens it. Returns the milliseconds until its first frame is complete.
double enter(const char* song) {
  const double before = bench::wallTime();
  PlayState::loadSong(song);
  program->open(make<PlayState>());
  program->frame(8);
  return bench::wallTime() - before;
}

// Simulates a player who hits every note in time, so that the times include judging, ratings and splashes.
void playItself(const Ref<StrumLine>& line) {
  for (const Ref<Strum>& strum : line->members.as<Ref<Strum>>()) {
    strum->getPressed = Function([] { return true; });
    strum->getJustPressed = Function([line = line.get(), lane = strum->ID] {
      for (int i = 0; i < 20; ++i) {
        const Ref<Note> note = line->notes->get(i);
        if (!note || note->strumTime > Conductor::songPosition) return false;
        if (note->strumID == lane && !note->isSustainNote && !note->wasGoodHit) return true;
      }
      return false;
    });
  }
}

// Keeps the shortest time of each frame over several runs, because other load on the machine can only add time.
void play(const char* song) {
  constexpr int kPlays = 3;
  double first = 1e9;
  std::vector<double> frames(kSeconds * kRate, 1e9);
  int score = 0, callbacks = 0;
  for (int play = 0; play < kPlays; ++play) {
    for (int i = 0; i < 3; ++i) first = std::min(first, enter(song));
    playItself(PlayState::instance->playerStrums);
    for (size_t i = 0; i < frames.size(); ++i)
      frames[i] = std::min(frames[i], program->frame((i + 1) * 1000 / kRate - i * 1000 / kRate));
    score = PlayState::instance->songScore;
    callbacks = PlayState::instance->scripts->get("seen").toInt();
  }
  std::sort(frames.begin(), frames.end());
  auto share = [&](double part) { return frames[static_cast<size_t>(part * (frames.size() - 1))]; };
  std::printf(
      "%-9s file to first frame %4.0f ms; a frame: median %.2f ms, 99 %% below %.2f ms, slowest %.2f ms; score %d, %d "
      "script callbacks\n",
      song, first, share(0.5), share(0.99), share(1), score, callbacks);
  std::fflush(stdout);
}

double megabytes() {
  std::ifstream file("/proc/self/statm");
  long size, resident;
  file >> size >> resident;
  return resident * 4096.0 / (1 << 20);
}

void restart(const char* song) {
  for (int i = 1; i <= 200; ++i) {
    enter(song);
    for (int k = 0; k < 10; ++k) program->frame(8);
    if (i == 5 || i % 50 == 0)
      std::printf("after %3d restarts %zu objects, %.1f MB in them, %.1f MB in all\n", i, Heap::objects(),
                  Heap::bytes() / 1048576.0, megabytes());
  }
}

}  // namespace

int main(int argc, char** argv) {
  lime::utils::Log::level = lime::utils::LogLevel::NONE;  // these songs have no music, which would be logged each time
  bench::Game game([](const std::filesystem::path& mod) {
    writeSong(mod / "songs/plain", false);
    writeSong(mod / "songs/scripted", true);
  });
  program = &game;
  if (argc > 1 && !std::strcmp(argv[1], "restart")) {
    restart("plain");
  } else {
    play("plain");
    play("scripted");
  }
}
