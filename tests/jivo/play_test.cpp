// A song from its first frame to its score.
#include <cmath>

#include "jivo/Song.h"
#include "jivo/backend/JivoText.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/game/Character.h"
#include "jivo/menus/FreeplayState.h"
#include "jivo/savedata/JivoSave.h"
#include "runtime/Std.h"

namespace jivo::game {
namespace {

class PlayTest : public SongTest {
 protected:
  // What the script of the song noted since the last call.
  std::string log() {
    // The array is the script's own, so clearing it makes the next call return just what was noted
    // in between. The script has to declare a variable named log.
    auto lines = song->scripts->get("log").to<Array<String>>();
    const String all = lines.join(", ");
    lines.clear();
    return all.str();
  }
};

// Distances of 50, 50.5, 187.6, 225.5 and 40 ms bring 300, 200, 100, 50 and 300 points. Accuracy
// is the mean of their weights 1, 0.75, 0.45, 0.25 and 1, thus 3.45 / 5 = 0.69. Early and late
// count alike, and health grows by 0.023 a hit whatever the rating.
TEST_F(PlayTest, JudgesByTheDistance) {
  chart({}, {{1000, 0}, {2000, 1}, {3000, 2}, {4000, 3}, {5000, 0}, {6000, 1}});
  play();
  const struct {
    int lane;
    double time;
    int score;
    double accuracy;
    const char* rating;
  } hits[] = {
      {0, 1050, 300, 1, "S++"},                             // on the edge it is still the best
      {1, 2050.5, 500, 0.875, "B"},                         // 200
      {2, 3187.6, 600, (1 + 0.75 + 0.45) / 3, "D"},         // 100
      {3, 4225.5, 650, (1 + 0.75 + 0.45 + 0.25) / 4, "E"},  // 50
      {0, 4960, 950, 3.45 / 5, "E"},                        // early
  };
  int combo = 0;
  for (const auto& hit : hits) {
    press(hit.lane, hit.time);
    release(hit.lane, hit.time + 1);
    EXPECT_EQ(song->songScore, hit.score) << hit.time;
    EXPECT_EQ(song->combo, ++combo);
    EXPECT_NEAR(song->accuracy, hit.accuracy, 1e-9);
    EXPECT_EQ(song->curRating->rating, hit.rating);
    EXPECT_NEAR(song->health, 1 + 0.023 * combo, 1e-9);
  }
  EXPECT_EQ(song->accuracyTxt->text, "Accuracy:69% - E");

  // The note at 6000 can be hit for 250 ms. One millisecond later it is a miss, which costs 10
  // points, the combo and 0.0475 of health, and later frames must not charge for it again.
  at(6250);  // the window's last moment
  EXPECT_EQ(song->misses, 0);
  at(6251);
  EXPECT_EQ(song->misses, 1);
  EXPECT_EQ(song->songScore, 940);
  EXPECT_EQ(song->combo, 0);
  EXPECT_NEAR(song->health, 1 + 0.023 * 5 - 0.0475, 1e-9);
  at(6300);
  EXPECT_EQ(song->misses, 1);
  EXPECT_EQ(song->missesTxt->text, "Misses:1");
}

// A hold of 450 ms has three pieces of 150. They bring health but no points: the head and three
// pieces give 4 x 0.023, while the score stays at 300.
TEST_F(PlayTest, HoldsCountInPiecesAndKeysWithoutNotesAsMisses) {
  chart({{59000, 0, 1000000000}}, {{1000, 0, 450}, {3000, 2}});
  Options::ghostTapping = false;
  play();
  EXPECT_EQ(song->player->notes->members.length(), 5) << "a head for each, and three pieces";
  // The length of a million seconds is cut where the song ends, which leaves a head and seven
  // pieces. Otherwise millions of notes would be made.
  EXPECT_EQ(song->cpu->notes->members.length(), 8) << "until the song ends";
  press(0, 1000);
  EXPECT_EQ(song->songScore, 300);
  for (double time : {1100, 1200, 1400}) at(time);
  EXPECT_NEAR(song->health, 1 + 0.023 * 4, 1e-9);
  release(0, 1500);
  at(1700);
  EXPECT_EQ(song->songScore, 300);
  EXPECT_EQ(song->misses, 0);
  EXPECT_EQ(song->player->notes->members.length(), 1) << "pieces leave when they have passed";

  // No note is near in this lane. With ghost tapping off the key alone is a miss, for 0.04 instead
  // of 0.0475, and the label reads Combo Breaks instead of Misses.
  press(1, 2000);
  EXPECT_EQ(song->misses, 1);
  EXPECT_NEAR(song->health, 1 + 0.023 * 4 - 0.04, 1e-9);
  EXPECT_EQ(song->missesTxt->text, "Combo Breaks:0") << "written in the next frame";
  at(2001);
  EXPECT_EQ(song->missesTxt->text, "Combo Breaks:1");
}

// Both sides have the same note, and one key is pressed. What the computer hits moves neither
// score nor health, so health changes by 0.023 in each mode, downwards when the player is the
// opponent. In co-op nobody plays for dad and his key isn't pressed, so he stays silent, and
// neither side can die.
TEST_F(PlayTest, BothSidesSing) {
  const struct {
    bool opponentMode, coopMode;
    int score;      // for hitting everything
    double health;  // the opponent's hits pull the other way
    bool canDie, canDadDie;
  } modes[] = {{false, false, 300, 1.023, true, false},
               {true, false, 300, 0.977, false, true},
               {false, true, 300, 1.023, false, false}};
  chart({{1000, 0}}, {{1000, 0}});
  for (const auto& mode : modes) {
    play(mode.opponentMode, mode.coopMode);
    EXPECT_EQ(song->canDie, mode.canDie);
    EXPECT_EQ(song->canDadDie, mode.canDadDie);
    press(0, 1000);
    at(1001);
    EXPECT_EQ(song->songScore, mode.score);
    EXPECT_NEAR(song->health, mode.health, 1e-9);
    EXPECT_EQ(song->dad->getAnimName() == "singLEFT"_s, !mode.coopMode);
    EXPECT_EQ(song->boyfriend->getAnimName(), "singLEFT");
    release(0, 1100);
  }
}

// Follows one song through its calls. Note events come in a fixed order: first the side's own
// function, then onNoteHit, then the rating. Cancelling takes away score, combo and rating but not
// the note's departure, and changed values such as a score of 5 are what counts afterwards.
TEST_F(PlayTest, ScriptsHearOfAllInOrderAndChangeIt) {
  chart({{1000, 0}}, {{1000, 1}, {2000, 2}, {3000, 3}, {4000, 0}},
        R"(, "events": [{"time": 3500, "name": "Own Event", "params": [7]},
                        {"time": 3600, "name": "Scroll Speed Change", "params": [false, 3]},
                        {"time": 3700, "name": "Scroll Speed Change", "params": [false, 4]}])");
  write("songs/test/scripts/a.hx", R"(
    var log = [];
    function say(what) log.push(what);
    function create() say("create " + strumLines.members.length + " " + player.members.length);
    function onPreGenerateStrums(e) say("strums " + e.amount);
    function onPostGenerateStrums(e) say("strummed " + player.members.length);
    function postCreate() say("postCreate " + player.notes.members.length);
    function onStartCountdown(e) say("countdown");
    function onSongStart() say("start");
    function onStartSong() say("started");
    function onPlayerHit(e) { say("hit " + e.direction + " " + e.rating + " " + e.score); if (e.direction == 2) e.score = 5; }
    function onDadHit(e) say("dad " + e.direction + " " + e.player);
    function onNoteHit(e) { say("note"); if (e.direction == 3) e.cancel(); }
    function onPlayerMiss(e) { say("miss " + e.direction + " " + e.healthGain); e.healthGain = -0.5; }
    function onRatingUpdate(e) say("rating " + e.rating.rating);
    function onEvent(e) { say(e.event.name + " " + e.event.params[0]); if (e.event.params[1] == 4) e.cancel(); }
    function beatHit(beat) if (beat == 2) say("beat");
    function onGameOver(e) { say("over " + e.deathCharID); e.cancel(); })");
  // This script fails at each hit because the function doesn't exist. The calls to the other
  // script and the hit itself must go on regardless.
  write("songs/test/scripts/b.hx", "function onNoteHit(e) nothing();");
  play();
  EXPECT_EQ(log(), "create 2 0, strums 4, strummed 4, countdown, postCreate 4, start, started");
  at(1001);
  press(1, 1001);
  EXPECT_EQ(log(), "dad 0 false, note, hit 1 sick 300, note, rating S++");
  // The beat comes at 1200, two beats of 600 ms.
  at(1201);
  press(2, 2000);
  EXPECT_EQ(log(), "beat, hit 2 sick 300, note, rating S++");
  EXPECT_EQ(song->songScore, 305);
  const int combo = song->combo;
  press(3, 3000);
  EXPECT_EQ(log(), "hit 3 sick 300, note");
  EXPECT_EQ(song->songScore, 305);
  EXPECT_EQ(song->combo, combo);
  EXPECT_EQ(song->player->notes->members.length(), 1) << "gone all the same";
  // All three events are heard, but the last one is cancelled, so the speed stays at 3 and doesn't
  // become 4.
  at(3800);
  EXPECT_EQ(log(), "Own Event 7, Scroll Speed Change false, Scroll Speed Change false");
  EXPECT_EQ(song->scrollSpeed, 3);
  // The note at 4000 was lost at 4250. The script hears the usual cost of 0.0475 and replaces it
  // with 0.5. Two full hits and a miss make 2 / 3, which is rated E.
  at(4300);
  EXPECT_EQ(log(), "miss 0 -0.0475, rating E");
  EXPECT_NEAR(song->health, 1 + 0.023 * 2 - 0.5, 1e-9);
  // Without health the song would be over. The script cancels that, so play isn't paused.
  song->health = 0;
  at(4400);
  EXPECT_EQ(log(), "over bf-dead");
  EXPECT_FALSE(song->paused);
}

// The miss at 1250 mutes both the common voices and those of the player's line, and the hit has to
// bring both back.
TEST_F(PlayTest, AMissSilencesTheSingerUntilTheNextHit) {
  chart({}, {{1000, 0}, {2000, 1}});
  play();
  const auto expectVolume = [this](double volume) {
    EXPECT_EQ(song->vocals->volume, volume) << "of all singers";
    EXPECT_EQ(song->player->vocals->volume, volume) << "of this one";
  };
  at(1300);
  expectVolume(0);
  press(1, 2000);
  expectVolume(1);
}

// Frames that pass during the pause must not move the song, or the note at 1000 would no longer be
// hit exactly after it.
TEST_F(PlayTest, StandsStillWhilePaused) {
  chart({}, {{1000, 0}});
  play();
  at(900);
  song->pauseGame();
  EXPECT_FALSE(song->track->plays);
  for (int i = 0; i < 20; ++i) frame();
  ASSERT_TRUE(song->subState);
  EXPECT_EQ(Conductor::songPosition, 900);
  song->subState->close();
  frame();
  EXPECT_FALSE(song->paused);
  EXPECT_TRUE(song->track->plays);
  press(0, 1000);
  EXPECT_EQ(song->songScore, 300);
}

// The pause comes from inside the start of the song. The start must not set the music going after
// the script has stopped it, and closing the pause has to start it then.
TEST_F(PlayTest, AScriptMayPauseTheSongAsItBegins) {
  chart({}, {{1000, 0}});
  write("songs/test/scripts/begin.hx", "function onSongStart() pauseGame();");
  play();
  frame();
  ASSERT_TRUE(song->subState);
  EXPECT_FALSE(song->track->plays);
  song->subState->close();
  frame();
  EXPECT_TRUE(song->track->plays);
}

// The 0 key would mute the sound, but as a lane's key it belongs to the song. The minus key
// belongs to no lane and still lowers the volume.
TEST_F(PlayTest, ALanesKeyDoesNotChangeTheVolume) {
  chart({}, {});
  Options::P1_NOTE_LEFT = {'0'};
  play();
  // Press and release each get a frame of their own, since a key that goes down and up within one
  // frame might not be seen.
  const auto tap = [&](int key) {
    for (bool down : {true, false}) {
      stage->key(key, 0, down);
      frame();
    }
    frame();
  };
  tap('0');
  EXPECT_FALSE(FlxG::sound->muted);
  EXPECT_EQ(song->misses, 0);
  tap('-');
  EXPECT_EQ(FlxG::sound->volume, 0.9) << "others do";
  // Volume and key are static and outlive the song, so they are put back. The checks above don't
  // return when they fail, so this is reached in any case.
  FlxG::sound->volume = 1;
  Options::P1_NOTE_LEFT = {'A'};
}

// Mods with a bar of their own take away what the engine shows.
TEST_F(PlayTest, GoesOnWithoutWhatOnlyDecorates) {
  chart({}, {{1000, 0}, {2000, 1}});
  for (const char* script :
       {"remove(iconP1); iconP1.destroy();", "iconP2 = null;", "healthBar = null;", "accuracyTxt = null;",
        "remove(scoreTxt); scoreTxt.destroy(); comboGroup = null;", "splashHandler = null;", "camFollow = null;",
        "playerStrums.characters = null;", "boyfriend.destroy();"}) {
    write("songs/test/scripts/a.hx", std::string("function postCreate() { ") + script + " }");
    // The capture has to be ended in the same round, so nothing up to there may leave the loop
    // early.
    testing::internal::CaptureStdout();
    play();
    press(0, 1000);
    release(0, 1300);
    at(1900);
    press(1, 2000);
    release(1, 2100);
    EXPECT_EQ(song->songScore, 600) << script;
    EXPECT_EQ(song->player->notes->members.length(), 0) << script;
    // Health above the maximum has to be brought down even if the bar that shows it is gone, and
    // the pause must still open.
    song->health = 5;
    stage->key('\r', 0, true);
    frame();
    stage->key('\r', 0, false);
    EXPECT_TRUE(song->subState) << script;
    EXPECT_EQ(song->health, song->maxHealth) << script;
    // First and last find are the same if there is one message or none. A part that is missing may
    // be reported once, not in each frame.
    const std::string log = testing::internal::GetCapturedStdout();
    EXPECT_EQ(log.find("game.PlayState."), log.rfind("game.PlayState.")) << script << "\n" << log;
  }
}

// A script may refuse that a missed note counts or that a passed note is deleted. Such a note
// stays in the list, scrolls on and must not raise the same question in each frame.
TEST_F(PlayTest, WhatScriptsKeepIsAskedAboutOnceAndGoesOnItsWay) {
  chart({{500, 1, 300}}, {{1000, 0}, {1100, 1, 300}});
  for (const char* keep :
       {"function onPlayerMiss(event) { asked++; event.cancel(); }",
        "function postCreate() for (line in strumLines.members) line.onNoteDelete.add(function(event) { asked++; "
        "event.cancel(); });"}) {
    write("songs/test/scripts/a.hx", std::string("var asked = 0; ") + keep);
    play();
    // The last hold ends at 1400, so by 2950 all questions have been asked, and the frame at 3100
    // may not add one.
    for (double time = 0; time < 3000; time += 50) at(time);
    const int asked = song->scripts->get("asked").toInt();
    const Ref<Note> first = song->player->notes->get(0);
    const double y = first->y;
    at(3100);
    EXPECT_LT(first->y, y) << keep;
    EXPECT_GT(asked, 0);
    EXPECT_EQ(song->scripts->get("asked").toInt(), asked) << keep;
  }
}

// A key without a note reports the line's ID, which the script has set to 7, while a missed note
// reports the line's place in the list, 1. By clearing tooLate and moving the note from 1000 to
// 2000 the script lets it be missed a second time, after 2250.
TEST_F(PlayTest, MissesNameTheirLineAndComeAgainAfterASecondChance) {
  chart({}, {{1000, 0}});
  Options::ghostTapping = false;
  write("songs/test/scripts/a.hx", R"(
    var log = [];
    function create() player.ID = 7;
    function onPlayerMiss(event) {
      log.push(event.playerID + " " + event.character.curCharacter);
      if (event.ghostMiss) return;
      event.cancel();
      event.note.strumTime += 1000;
      event.note.tooLate = false;
    })");
  play();
  press(2, 500);
  release(2, 600);
  EXPECT_EQ(log(), "7 bf") << "a key without a note";
  // Lost by 1300, not again at 1400, and at 2200 still within the 250 ms of its new time.
  for (double time : {1300, 1400, 2200}) at(time);
  EXPECT_EQ(log(), "1 bf");
  for (double time : {2300, 2400}) at(time);
  EXPECT_EQ(log(), "1 bf");
}

// The third line is added in create, so it exists when receptors are about to be made. Preventing
// the default leaves the engine's two lines empty, and the script's own call gives three receptors
// to its line.
TEST_F(PlayTest, ScriptsBuildTheirOwnReceptors) {
  chart({}, {});
  write("songs/test/scripts/a.hx", R"(
    var log = [];
    function create() {
      PlayState.campaignAccuracy = 1;  // has no effect
      strumLines.add(new StrumLine([], FlxPoint.get(), 1));
    }
    function onPreGenerateStrums(event) {
      event.preventDefault();
      strumLines.members[2].generateStrums(3);
    }
    function onPostGenerateStrums(event) for (line in strumLines.members) log.push(line.members.length);)");
  play();
  EXPECT_EQ(log(), "0, 0, 3");
}

// Null means what the engine put in, and what is no number is passed over.
TEST_F(PlayTest, NonsenseInAnEventChangesNothing) {
  chart({}, {{1000, 0}, {1500, 1}}, R"(, "events": [{"time": 0, "name": "Camera Movement", "params": [1]}])");
  const char* const scripts[] = {
      "",
      "function onPlayerHit(e) { e.animSuffix = e.rating = e.ratingPrefix = e.score = null; e.accuracy = 0 / 0; }",
      "function onPlayerHit(e) { e.healthGain = 0 / 0; e.characters[0].x += 0; }",
      "function onPlayerMiss(e) { e.animSuffix = e.missSound = null; e.healthGain = e.accuracy = 0 / 0; }",
      "function onNoteCreation(e) e.noteSprite = null;",
      "function onStrumCreation(e) { e.sprite = null; e.animPrefix = null; }",
      "function onCameraMove(e) if (Conductor.songPosition > 900) e.position.x = 0 / 0;",
      "function onPreGenerateStrums(e) e.amount = null;",
      "function create() introSounds = introSprites = comboRatings = null; function postCreate() vocals = events = "
      "null;"};
  std::string plain;
  for (const char* script : scripts) {
    write("songs/test/scripts/a.hx", script);
    play();
    press(0, 1000);
    // Read before the second note is missed, since that miss changes the pose.
    const std::string sung = song->boyfriend->getAnimName().str();
    release(0, 1100);
    for (double time : {1800, 1900}) at(time);
    std::ostringstream now;
    now << sung << " " << song->songScore << " " << song->health << " " << song->accuracy.get() << " " << song->misses
        << " " << song->player->members.as<Ref<Strum>>()[0]->width.get() << " " << std::isfinite(song->camFollow->x);
    if (plain.empty()) plain = now.str();
    EXPECT_EQ(now.str(), plain) << script;
  }
  // A hit for 300 and a miss for 10 make 290, so the measure itself comes from a song that was
  // really played.
  EXPECT_TRUE(plain.starts_with("singLEFT 290 ")) << plain;
}

// The receptor that lights up follows the note put into the event, lane 1 with its time 1200,
// although the key was for lane 2. A miss keeps the lane of its note: the changed direction is
// ignored, while the emptied suffix gives the plain singing pose.
TEST_F(PlayTest, EventsChooseTheNoteThatShinesAndNotWhatWasMissed) {
  chart({}, {{1000, 2}, {1200, 1}, {2000, 0}});
  write("songs/test/scripts/a.hx", R"(
    function onPlayerHit(e) e.note = player.notes.get(1);
    function onPlayerMiss(e) { e.direction = 1; e.animSuffix = ""; })");
  play();
  at(900);
  press(2, 1000);
  auto shown = [&](int lane) { return song->player->members.as<Ref<Strum>>()[lane]->lastHit; };
  EXPECT_EQ(shown(1), 1200);
  EXPECT_LT(shown(2), 0);
  release(2, 1100);
  // Deleted by hand, this note is never judged, which leaves the one at 2000 as the only miss.
  song->player->deleteNote(song->player->notes->get(0));
  at(2300);
  EXPECT_EQ(song->misses, 1);
  EXPECT_EQ(song->boyfriend->getAnimName(), "singLEFT");
}

// Without the music file nothing but the song's own clock can tell when it ends. It has to run
// through the countdown, keep its position when voices are synchronised, and end the song once,
// 2000 ms behind the note at 1000.
TEST_F(PlayTest, EndsOnceAndWithoutItsMusicToo) {
  chart({}, {{1000, 0}});
  std::filesystem::remove(folder / "songs/test/song/Inst.ogg");
  write("songs/test/scripts/a.hx", "var log = []; function onSongEnd() log.push(Conductor.songPosition);");
  MusicBeatState::skipTransIn = MusicBeatState::skipTransOut = true;
  PlayState::loadSong("Test");
  Ref<PlayState> silent = make<PlayState>();
  start(silent);
  for (int i = 0; i < 150 && silent->startingSong; ++i) frame();  // the countdown's five beats
  EXPECT_FALSE(silent->startingSong);
  for (int i = 0; i < 20; ++i) frame();
  for (double offset : {60, 0}) {
    // The offset must not leak into the position, or each return from a pause would shift the
    // song.
    Options::songOffset = offset;
    const double before = Conductor::songPosition;
    silent->resyncVocals();
    EXPECT_EQ(Conductor::songPosition, before) << "after a pause it goes on from where it was";
  }
  // Fetched before the end, because the state and its scripts are replaced then. The array lives
  // on through this reference.
  Array<String> log = silent->scripts->get("log").to<Array<String>>();
  for (int i = 0; i < 400 && FlxG::state == silent; ++i) frame();
  ASSERT_EQ(log.length(), 1);
  EXPECT_NEAR(Std::parseFloat(log[0]), 3000, 30) << "two seconds behind the last note";
  EXPECT_TRUE(FlxG::state.get().as<menus::FreeplayState>());

  using editors::charter::Charter;
  // Started from the editor, the song has to begin at the chosen 700 ms instead of 0. The flags
  // are static and are taken back below.
  PlayState::chartingMode = Charter::startHere = true;
  Charter::startTime = 700;
  MusicBeatState::skipTransIn = MusicBeatState::skipTransOut = true;
  start(silent = make<PlayState>());
  for (int i = 0; i < 150 && silent->startingSong; ++i) frame();
  EXPECT_NEAR(Conductor::songPosition, 700, 30) << "a trial from the middle";
  PlayState::chartingMode = Charter::startHere = false;
}

// Plays a week of two songs by setting their results and ending them. Scores and misses are summed
// over the week, and accuracy is averaged over the songs that have one.
TEST_F(PlayTest, AWeekGoesFromSongToSongAndStoresItsScores) {
  chart({}, {{1000, 0}});
  for (const char* file : {"charts/normal.json", "song/Inst.ogg"}) {
    std::filesystem::create_directories((folder / "songs/second" / file).parent_path());
    std::filesystem::copy_file(folder / "songs/test" / file, folder / "songs/second" / file);
  }
  write("songs/second/meta.json", R"({"name": "Second", "bpm": 100, "needsVoices": false})");
  const Record week{
      {"id", "Week"}, {"name", "A Week"}, {"songs", Array<Record>{{{"name", "Test"}}, {{"name", "Second"}}}}};
  // Even an empty script counts as a cutscene, so the week's last song doesn't leave at once when
  // it ends.
  write("songs/second/end-cutscene.hx", "");
  savedata::JivoSave::highscores.clear();
  PlayState::loadWeek(week, "Normal");

  for (int points : {300, 500}) {
    MusicBeatState::skipTransIn = MusicBeatState::skipTransOut = true;
    start(song = make<Song>());
    song->songScore = points;
    song->misses = 2;
    if (points == 300) song->accuracy = 0.5;  // of the second song nothing was rated
    // Ending a song twice must count once: a second count would make the week's score more than
    // 300 + 500 and its misses more than 2 + 2.
    song->endSong();
    song->endSong();
  }
  auto best = [](const Ref<savedata::HighscoreEntry>& entry) { return savedata::JivoSave::safeGetHighscore(entry); };
  using savedata::HighscoreEntry;
  EXPECT_EQ(best(HighscoreEntry::HSongEntry("test", "normal", PlayState::getSongChanges())).score(), 300);
  // The second song keeps -1, meaning that nothing was rated. Averaged in, it would turn the
  // week's 0.5 into -0.25.
  EXPECT_EQ(best(HighscoreEntry::HSongEntry("second", "normal", PlayState::getSongChanges())).accuracy(), -1);
  const auto all = best(HighscoreEntry::HWeekEntry("week", "normal"));
  EXPECT_EQ(all.score(), 800);
  EXPECT_EQ(all.misses(), 4);
  EXPECT_EQ(all.accuracy(), 0.5);
  // The scores above were read while the cutscene was still to come, so they are stored before it
  // and not by nextSong.
  frame();
  EXPECT_TRUE(song->subState) << "somebody may close the window while this lasts";
  song->nextSong();
  EXPECT_EQ(PlayState::campaignScore, 800);
}

}  // namespace
}  // namespace jivo::game
