// Times of the chart editor with 20,000 notes: opening it, frames while scrolling, zooming and playing, and pasting and
// undoing 5,000 notes.
#include <algorithm>
#include <cstdio>
#include <vector>

#include "../Game.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/editors/charter/Charter.h"

namespace {

using flixel::FlxG;
using jivo::backend::system::Conductor;
using jivo::editors::charter::Charter;
using jivo::editors::charter::Selected;
using jivo::editors::ui::UISprite;

constexpr int kNotes = 20000;
constexpr double kLength = 90000;

// Game's constructor calls this with a relative path, after it has moved to the temporary folder
// and linked "assets" there.
void writeSong(const std::filesystem::path& mod) {
  const auto folder = mod / "songs/long";
  std::filesystem::create_directories(folder / "song");
  std::filesystem::create_directories(folder / "charts");
  // The target must be absolute, because a relative one would be resolved from the folder of the
  // link.
  std::filesystem::create_symlink(std::filesystem::absolute("assets/songs/dusty wings/song/Inst.ogg"),
                                  folder / "song/Inst.ogg");
  std::ofstream(folder / "meta.json") << R"({"name":"long","bpm":150,"needsVoices":false})";
  std::ofstream chart(folder / "charts/normal.json");
  chart << R"({"vantorChart":true,"noteTypes":[],"events":[],"strumLines":[)";
  for (int line = 0; line < 2; ++line) {
    chart << (line ? R"(,{"type":1,"characters":["bf"],"notes":[)" : R"({"type":0,"characters":["dad"],"notes":[)");
    // Notes of a line are 9 ms apart (90000 / 10000), so the last one is at 89991 ms. Lanes cycle
    // through 0 to 3, and each tenth note has a length of 300.
    for (int i = 0; i < kNotes / 2; ++i)
      chart << (i ? "," : "") << R"({"time":)" << i * kLength / (kNotes / 2) << R"(,"id":)" << i % 4
            << R"(,"type":0,"sLen":)" << (i % 10 ? 0 : 300) << "}";
    chart << "]}";
  }
  chart << "]}";
}

// Takes a copy, so sorting doesn't disturb the caller's frame order. With 300 frames the median is
// the element at index 150, and the list must not be empty.
void report(const char* what, std::vector<double> frames) {
  std::sort(frames.begin(), frames.end());
  std::printf("%-32s median %.2f ms, slowest %.2f ms\n", what, frames[frames.size() / 2], frames.back());
}

// Keeps the shortest time of each frame over several rounds, because other load on the machine can only add time.
template <class Step>
void measure(bench::Game& game, const char* what, Step step) {
  std::vector<double> frames(300, 1e9);
  for (int round = 0; round < 3; ++round)
    for (size_t i = 0; i < frames.size(); ++i) {
      // The step runs before game.frame starts its clock, so only the work it causes in the frame
      // is counted. It gets the same index in each round, which makes the rounds comparable.
      step(static_cast<int>(i));
      frames[i] = std::min(frames[i], game.frame(8));
    }
  report(what, frames);
}

}  // namespace

int main() {
  bench::Game game(writeSong);
  Ref<Charter> editor;
  double best = 1e9;
  for (int i = 0; i < 4; ++i) {
    // An empty state replaces the editor of the previous round first, outside the measured time.
    // open() only stores the request, so a frame has to follow it.
    game.open(make<flixel::FlxState>());
    game.frame(8);
    jivo::backend::MusicBeatState::skipTransIn = true;
    // Wall time, unlike the CPU time that frame() returns, also includes waiting for files or
    // other threads.
    const double before = bench::wallTime();
    game.open(editor = make<Charter>("long", "normal"));
    game.frame(8);
    best = std::min(best, bench::wallTime() - before);
  }
  std::printf("%-32s %.0f ms\n", "Opening the editor", best);
  for (int i = 0; i < 200; ++i) game.frame(8);  // until the waveform is ready

  // The last step is at 299 * 250 = 74750 ms, still within the 90 seconds of notes.
  measure(game, "A frame while scrolling", [](int i) { Conductor::songPosition = i * 250.0; });
  // Fifty frames in one direction and fifty in the other, so the zoom doesn't drift to one end
  // over the 300 frames.
  measure(game, "A frame while zooming",
          [&](int i) { i % 100 < 50 ? editor->_view_zoomout() : editor->_view_zoomin(); });
  editor->_view_zoomreset();
  editor->_song_start();
  editor->_playback_play();
  measure(game, "A frame while it plays", [](int) {});
  editor->_playback_play();

  editor->_song_start();
  double pasting = 1e9, undoing = 1e9;
  // Each round cuts the notes, pastes them, undoes the paste and then undoes the cut. Only the
  // paste and its undo are timed, each with the frame that follows, so that work left to the frame
  // counts too.
  for (int i = 0; i < 3; ++i) {
    Charter::selection = Selected::make();
    for (int k = 0; k < 5000; ++k) Charter::selection.push(editor->notesGroup->members[k].as<UISprite>());
    editor->_edit_cut();  // not copied, because pasting skips notes that already exist
    game.frame(8);
    double before = bench::processorTime();
    editor->_edit_paste();
    game.frame(8);
    pasting = std::min(pasting, bench::processorTime() - before);
    before = bench::processorTime();
    editor->_edit_undo();
    game.frame(8);
    undoing = std::min(undoing, bench::processorTime() - before);
    // Takes back the cut, so that the next round starts with all notes again.
    editor->_edit_undo();
  }
  std::printf("%-32s %.0f ms, undoing it %.0f ms\n", "Pasting 5,000 notes", pasting, undoing);
}
