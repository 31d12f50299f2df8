// A song whose every moment the test chooses: a chart and scripts that it writes, small pictures, and music whose
// position it sets.
#pragma once

#include <sstream>

#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/Assets.h"
#include "jivo/backend/assets/AssetsLibraryList.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"
#include "jivo/options/Options.h"
#include "jivo/options/PlayerSettings.h"

namespace jivo::game {

using backend::MusicBeatState;
using backend::assets::Paths;
using backend::system::Conductor;
using flixel::FlxG;
using options::Options;

// Runs the game's own song screen on small assets written for each test, with the time of the
// music set by hand. The constructor lays out pictures, sounds, characters and notes; chart() adds
// the song, play() loads and opens it, and from then on at(), press() and release() each set the
// track's position and run one frame. The Conductor is updated at the start of that frame, so it
// follows the track and not the clock. Call chart() before play(), and play() before the rest, for
// song is null until then.
class SongTest : public AssetsTest {
 protected:
  // Plays where the test puts it.
  class Track : public flixel::sound::FlxSound {
   public:
    double at = 0;
    bool plays = false;
    double get_time() override { return at; }
    double set_time(double value) override { return at = value; }
    double get_length() override { return 60000; }
    bool get_playing() override { return plays; }
    // The arguments are ignored: neither a forced restart nor a start time moves the position that
    // the test has set. stop() keeps it, too, as it only pauses.
    Ref<FlxSound> play(bool, double, Null<double>) override { return plays = true, this; }
    Ref<FlxSound> pause() override { return plays = false, this; }
    Ref<FlxSound> stop() override { return pause(); }
    // Empty, so that no frame moves the position on by itself.
    void update(double) override {}
  };

  class Song : public PlayState {
   public:
    Ref<Track> track = make<Track>();
    void generateSong(const ChartData& chart) override {
      // The base goes first, so that whatever it leaves in inst gives way to the track that at()
      // moves.
      PlayState::generateSong(chart);
      inst = track;
    }
  };

  SongTest() {
    Paths::assetsTree = make<backend::assets::AssetsLibraryList>();
    openfl::utils::Assets::registerLibrary("default", Paths::assetsTree);
    options::PlayerSettings::init();
    FlxG::signals->preUpdate->add(clock_);
    picture("game/healthBar", 200, 10);
    picture("characters/singer", 20, 10);
    write("images/characters/singer.xml",
          "<TextureAtlas><SubTexture name='a0' x='0' y='0' width='20' height='10'/></TextureAtlas>");
    picture("icons/face", 300, 150);
    for (const char* name : {"score/sick", "score/good", "score/bad", "score/shit", "score/combo", "score/num0",
                             "score/num1", "score/num2", "ready", "set", "go"})
      picture(std::string("game/") + name, 8, 8);
    for (const char* name : {"sounds/missnote1", "sounds/missnote2", "sounds/missnote3", "sounds/intro1",
                             "sounds/intro2", "sounds/intro3", "sounds/introGo", "songs/test/song/Inst"}) {
      const std::string path = folder / (name + std::string(".ogg"));
      std::filesystem::create_directories(std::filesystem::path(path).parent_path());
      // This throws if the tone is missing. Its path is relative, so the tests must run from the
      // folder that holds tests/.
      std::filesystem::copy_file("tests/lime/tone.ogg", path);
    }
    for (const char* name : {"bf", "dad", "gf", "bf-dead"})
      write(std::string("data/characters/") + name + ".xml",
            "<character sprite='singer' icon='face'><anim name='idle' anim='a'/><anim name='singLEFT' "
            "anim='a'/></character>");
    write("data/stages/stage.xml", "<stage/>");
    // 24 names for one square of 50 by 50: four colours with three parts each, as "purple hold
    // end", and four lanes with three states each, as "arrowLEFT", "left press" and "left
    // confirm".
    std::string arrows = "<TextureAtlas>";
    for (const char* color : {"purple", "blue", "green", "red"})
      for (const char* part : {"0", " hold piece", " hold end"})
        arrows += std::string("<SubTexture name='") + color + part + "' x='0' y='0' width='50' height='50'/>";
    for (const char* lane : {"left", "down", "up", "right"}) {
      arrows += "<SubTexture name='arrow" + String(lane).toUpperCase().str() + "' x='0' y='0' width='50' height='50'/>";
      for (const char* state : {" press", " confirm"})
        arrows += std::string("<SubTexture name='") + lane + state + "' x='0' y='0' width='50' height='50'/>";
    }
    picture("game/notes/default", 50, 50);
    write("images/game/notes/default.xml", arrows + "</TextureAtlas>");
  }
  ~SongTest() override {
    FlxG::signals->preUpdate->remove(clock_);
    FlxG::sound->music = nullptr;
    // These are static and would reach into the next test, which shares the game with this one.
    PlayState::SONG = nullptr;
    PlayState::isStoryMode = PlayState::opponentMode = PlayState::coopMode = false;
    Options::ghostTapping = true;
    Conductor::reset();
  }

  struct Beat {
    double time;
    int lane;
    int length = 0;
  };
  using Part = std::vector<Beat>;
  // At 100 beats a minute: a step is 150 ms.
  void chart(const Part& opponent, const Part& player, const std::string& more = "") const {
    std::ostringstream text;
    text << R"({"vantorChart": true, "scrollSpeed": 1, "stage": "stage", "noteTypes": [], "strumLines": [)";
    for (bool isPlayer : {false, true}) {
      text << (isPlayer ? R"(, {"type": 1, "characters": ["bf"], "notes": [)"
                        : R"({"type": 0, "characters": ["dad"], "notes": [)");
      const char* comma = "";
      for (const Beat& beat : isPlayer ? player : opponent) {
        text << comma << R"({"time": )" << beat.time << R"(, "id": )" << beat.lane << R"(, "type": 0, "sLen": )"
             << beat.length << "}";
        comma = ", ";
      }
      text << "]}";
    }
    // What is in more lands behind the closed list of strum lines, within the outer braces, so it
    // must begin with a comma: , "events": [].
    write("songs/test/charts/normal.json", text.str() + "]" + more + "}");
    write("songs/test/meta.json", R"({"name": "Test", "bpm": 100, "needsVoices": false})");
  }

  // Opens the song and lets its music begin.
  void play(bool opponentMode = false, bool coopMode = false) {
    MusicBeatState::skipTransIn = MusicBeatState::skipTransOut = true;
    PlayState::loadSong("Test", "normal", opponentMode, coopMode);
    song = make<Song>();
    // Has to be set before start(), whose frames would otherwise go through a countdown first.
    song->introLength = 0;
    start(song);
    // A failure here leaves only play(); the test that called it goes on.
    ASSERT_FALSE(song->startingSong);
  }
  // A frame at that time of the song.
  void at(double time) {
    song->track->at = time;
    frame();
  }
  // Lanes are the keys a, s, w and d.
  void press(int lane, double time) {
    // The key changes before the frame runs, so the song meets it at this very time. It stays down
    // until release() is called for the same lane.
    key(lane, true);
    at(time);
  }
  void release(int lane, double time) {
    key(lane, false);
    at(time);
  }

  Ref<Song> song;

 private:
  // The lane is an index into these four letters, so it must be 0 to 3: lane 2 is w.
  void key(int lane, bool down) { stage->key("aswd"[lane], 0, down); }
  // One object for both add() and remove(), so that the destructor takes out the very listener
  // that the constructor put in.
  Function clock_{&Conductor::update};
};

}  // namespace jivo::game
