// The song clock: what it makes of the music, and whom it tells.
#include "jivo/backend/system/Conductor.h"

#include <limits>

#include "flixel/Game.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/Game.h"
#include "jivo/backend/system/interfaces/IBeatReceiver.h"
#include "jivo/options/Options.h"

namespace jivo::backend::system {
namespace {

using flixel::FlxG;

std::string heard;  // what was told, in order
// Appends a name, a number and a space, so one string holds both who was told and in which order:
// step 4 followed by beat 1 gives "s4 b1 ".
void hear(const char* who, int number) { heard += who + std::to_string(number) + " "; }

// Music whose position the test sets.
class Track : public flixel::sound::FlxSound {
 public:
  double at = 0;
  bool plays = true;
  double get_time() override { return at; }
  // With the last tempo change at 6000 ms and steps of 125 ms after it, the remaining 10000 ms
  // make the 80 steps that the measure count below adds to 32.
  double get_length() override { return 16000; }
  bool get_playing() override { return plays; }
  // Does nothing, so neither a frame nor a real sound device can move the position that the test
  // has set.
  void update(double) override {}
};

class Screen : public flixel::FlxSubState, public interfaces::IBeatReceiver {
 public:
  void construct(const char* name) {
    FlxSubState::construct();
    name_ = name;
  }
  void stepHit(int step) override { hear((name_ + ".s").c_str(), step); }
  void beatHit(int beat) override { hear((name_ + ".b").c_str(), beat); }
  void measureHit(int measure) override { hear((name_ + ".m").c_str(), measure); }
  bool holdsConductor() const override { return holds; }
  bool holds = false;

 private:
  std::string name_;
};

class ConductorTest : public flixel::GameTest {
 protected:
  // The clock runs from the preUpdate signal here, so a single frame() is enough to move it. Its
  // state is static and outlives a test, which is why it is cleared both before and after.
  ConductorTest() {
    FlxG::signals->preUpdate->add(update_);
    Conductor::reset();
    Conductor::curMeasure = 0;
  }
  ~ConductorTest() override {
    FlxG::signals->preUpdate->remove(update_);
    FlxG::sound->music = nullptr;
    options::Options::songOffset = 0;
    Conductor::reset();
  }
  // What one frame at this position tells.
  std::string at(double position) {
    heard.clear();
    Conductor::songPosition = position;
    frame();
    return heard;
  }
  Ref<Track> playTrack() {
    auto track = make<Track>();
    FlxG::sound->music = track;
    return track;
  }
  static Record song(double bpm, std::initializer_list<std::pair<double, Value>> changes = {}) {
    auto events = Array<Record>::make();
    for (auto& [time, tempo] : changes)
      events.push({{"name", "BPM Change"}, {"time", time}, {"params", Array<Value>{tempo}}});
    return {{"meta", Record{{"bpm", bpm}, {"beatsPerMeasure", 3}}}, {"events", events}};
  }

 private:
  Function update_ = Function(&Conductor::update);
};

TEST_F(ConductorTest, TellsEveryNumberThatWasCrossed) {
  std::pair<Ref<flixel::util::FlxTypedSignal>, Function> listeners[] = {
      {Conductor::onStepHit, [](int step) { hear("s", step); }},
      {Conductor::onBeatHit, [](int beat) { hear("b", beat); }},
      {Conductor::onMeasureHit, [](int measure) { hear("m", measure); }}};
  for (auto& [signal, listener] : listeners) signal->add(listener);
  Ref<Screen> screen = make<Screen>("play"), menu = make<Screen>("menu");
  start(screen);
  EXPECT_EQ(at(-600), "") << "no tempo, no steps";
  Conductor::changeBPM(100);  // a step takes 150 ms
  // Nothing is told on the way down to a negative step, yet the counters follow: -600 / 150 is
  // step -4, and that is beat -1.
  EXPECT_EQ(at(-600), "");
  EXPECT_EQ(Conductor::curStep, -4);
  EXPECT_EQ(Conductor::curBeat, -1);
  // -75 ms is step -0.5, rounded down to -1. The signals hear the whole run of steps before the
  // screen hears its first, and beat -1 has not changed.
  EXPECT_EQ(at(-75), "s-3 s-2 s-1 play.s-3 play.s-2 play.s-1 ");
  EXPECT_EQ(at(30), "s0 b0 m0 play.s0 play.b0 play.m0 ");
  EXPECT_EQ(at(3.9 * 150), "s1 s2 s3 play.s1 play.s2 play.s3 ");

  screen->openSubState(menu);
  frame();
  EXPECT_EQ(at(5.2 * 150), "s4 s5 b1 menu.s4 menu.s5 menu.b1 ") << "the screen below stands still";
  screen->persistentUpdate = true;
  EXPECT_EQ(at(6.5 * 150), "s6 play.s6 menu.s6 ");

  EXPECT_EQ(at(5.99 * 150), "") << "the audio clock was corrected";
  // The fall to 5.99 set the step back to 5, so step 6 is told a second time.
  EXPECT_EQ(at(40.5 * 150).substr(0, 10), "s6 s7 s8 s");
  EXPECT_EQ(at(12.5 * 150), "") << "somebody sought back";
  EXPECT_EQ(Conductor::curBeat, 3);
  EXPECT_EQ(Conductor::curMeasure, 0);

  screen->holds = true;
  EXPECT_EQ(at(20 * 150), "");
  screen->holds = false;
  // Step 13 counts as crossed because the position of step 20 was not taken over while the screen
  // held the clock: the step was still 12.
  EXPECT_EQ(at(13 * 150), "s13 play.s13 menu.s13 ");
  for (auto& [signal, listener] : listeners) signal->remove(listener);
}

TEST_F(ConductorTest, FollowsTheAudioAndRunsOnBetweenItsReports) {
  start(make<Screen>("play"));
  Ref<Track> track = playTrack();
  Conductor::songPosition = -500;  // a countdown, and the sound device takes its time
  // The track plays but stays at 0, so the clock adds the 20 ms of the frame instead of jumping to
  // the track's position.
  frame(20);
  EXPECT_DOUBLE_EQ(Conductor::songPosition, -480);
  track->at = 40;
  frame(20);
  EXPECT_DOUBLE_EQ(Conductor::songPosition, 40);
  frame(10);
  EXPECT_DOUBLE_EQ(Conductor::songPosition, 50);
  track->at = 45;
  frame(10);
  EXPECT_DOUBLE_EQ(Conductor::songPosition, 50) << "notes wait for the music, but never run backwards";
  track->plays = false;
  frame(10);
  EXPECT_DOUBLE_EQ(Conductor::songPosition, 50);

  track->plays = true;
  options::Options::songOffset = 25;
  // The offset is taken off on reading: 50 is stored, and 25 comes out before another frame has
  // run.
  EXPECT_DOUBLE_EQ(Conductor::songPosition, 25);
  track->at = 1000;
  frame(10);
  EXPECT_DOUBLE_EQ(Conductor::songPosition, 950) << "as players have set it until today: it counts twice";
}

TEST_F(ConductorTest, KnowsWhereTheTempoChanges) {
  // Those that other difficulties share stand behind the chart's own.
  Conductor::setupSong(song(120, {{4000, 60}, {5000, "fast"}, {6000, 120.0}, {2000, 60}, {7000, 0}, {8000, true}}));
  // Sorted by time, the change at 4000 repeats the 60 of 2000 and drops out, as do a text, a zero
  // and a boolean. Steps last 125 ms up to 2000, which gives 16, then 250 ms up to 6000, which
  // gives 16 more.
  EXPECT_EQ(Value(Conductor::bpmChangeMap).toString(),
            "[{stepTime: 0, songTime: 0, bpm: 120},{stepTime: 16, songTime: 2000, bpm: 60},"
            "{stepTime: 32, songTime: 6000, bpm: 120}]");
  EXPECT_EQ(Conductor::getMeasureLength(), 12);
  for (auto [time, step] : {std::pair{-500.0, -4.0}, {2000, 16}, {3000, 20}, {6000, 32}, {6125, 33}}) {
    EXPECT_DOUBLE_EQ(Conductor::getStepForTime(time), step);
    EXPECT_DOUBLE_EQ(Conductor::getTimeForStep(step), time);
  }
  playTrack()->plays = false;
  EXPECT_DOUBLE_EQ(Conductor::getMeasuresLength(), (32 + 80) / 12.0);

  start(make<Screen>("play"));
  at(3000);
  EXPECT_EQ(Conductor::bpm, 60);
  EXPECT_EQ(Conductor::curStep, 20);
  at(0);
  EXPECT_EQ(Conductor::bpm, 120);

  Conductor::setupSong(Record{{"meta", Record{{"beatsPerMeasure", "many"}, {"stepsPerBeat", "3"}}}});
  EXPECT_EQ(Conductor::getMeasureLength(), 12) << "4 * 3";
}

// Data files may say anything; the game must neither freeze nor end for it.
TEST_F(ConductorTest, SurvivesImpossibleTempos) {
  start(make<Screen>("play"));
  constexpr double inf = std::numeric_limits<double>::infinity(), nan = std::numeric_limits<double>::quiet_NaN();
  for (auto [bpm, beats, steps] : {std::array{inf, 4.0, 4.0},
                                   {nan, 4, 4},
                                   {-100, 4, 4},
                                   {1e300, 4, 4},
                                   {100, 0, 0},
                                   {100, 4, inf},
                                   {100, -3, -1},
                                   {0, 4, 4}}) {
    Conductor::reset();
    Conductor::changeBPM(bpm, beats, steps);
    at(1000);
    at(-1e12);
    // At 150 ms a step this jump would cross some 13 billion steps, and telling them one after
    // another would freeze the game. The length of the text shows that a jump is cut short.
    EXPECT_LT(at(1e12).size(), 10000u) << bpm << " " << beats << " " << steps;
  }
}

TEST(ConductorOfMods, ScriptsHearTheBeat) {
  Game game;
  // At 600 beats a minute a step lasts 25 ms, so the 100 ms added in a frame cross four steps and
  // one beat.
  game.write("mods/A/data/global.hx", R"(
    function preUpdate(elapsed) {
      if (Conductor.bpm == 0) Conductor.changeBPM(600);
      Conductor.songPosition += 100;
    }
    function beatHit(beat) trace("beat " + beat);
    function stepHit(step) trace("step " + step);
  )");
  game.run("-mod A -nocolor");
  size_t last = 0;
  for (const char* hit : {"step 1", "step 4", "beat 1", "step 8", "beat 2"}) {
    last = game.output.find(hit, last);
    ASSERT_NE(last, std::string::npos) << hit << "\n" << game.output;
  }
}

}  // namespace
}  // namespace jivo::backend::system
