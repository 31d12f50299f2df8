// What plays before a song and after it, always ends in what comes next.
#include <SDL2/SDL_keycode.h>

#include "flixel/FlxSubState.h"
#include "flixel/sound/FlxSound.h"
#include "jivo/Song.h"
#include "jivo/game/cutscenes/DialogueCutscene.h"
#include "jivo/game/cutscenes/ScriptedCutscene.h"
#include "jivo/game/cutscenes/dialogue/DialogueBox.h"
#include "jivo/game/cutscenes/dialogue/DialogueCharacter.h"

namespace jivo::game {
namespace {

using cutscenes::DialogueCutscene;
using cutscenes::ScriptedCutscene;
using cutscenes::dialogue::DialogueBox;
using cutscenes::dialogue::DialogueCharacter;

constexpr const char* kText = "<text size='20' width='600' x='10' y='100'/>";

class CutsceneTest : public SongTest {
 protected:
  // Counts how often the song is begun and left. Beginning goes on into the real countdown, while
  // nextSong stops at the count, so the test keeps its song.
  struct Watched : Song {
    int started = 0, left = 0;
    void startCountdown() override {
      ++started;
      Song::startCountdown();
    }
    void nextSong() override { ++left; }
  };

  // A complete and working set of files, which a test then breaks or replaces where it needs to.
  // The dad has animations for coming and going and boyfriend has none, so both ways of showing a
  // portrait occur.
  CutsceneTest() {
    chart({}, {});
    sheet("dialogue/boxes/default", 4);
    sheet("dialogue/characters/boyfriend", 4);
    sheet("dialogue/characters/dad", 4);
    box("");
    write("data/dialogue/characters/boyfriend.xml",
          "<c x='3' y='2' textSound='blip'><anim name='normal' anim='move'/></c>");
    write("data/dialogue/characters/dad.xml",
          "<c><anim name='normal' anim='move'/><anim name='show' anim='move'/><anim name='hide' anim='move'/></c>");
    talk("<line>One</line>");
  }
  // Whatever animations a test asks for, both positions are written, because characters are placed
  // by them. Speakers on the left also flip the bubble.
  void box(const std::string& animations, const std::string& text = kText) const {
    write("data/dialogue/boxes/default.xml",
          "<box><charpos name='default' x='5' y='50'/><charpos name='left' x='-90' y='50' flipBubble='true'/>" +
              animations + text + "</box>");
  }
  void talk(const std::string& lines, const std::string& root = "<dialogue>") const {
    write("songs/test/dialogue.xml",
          root + "<char name='boyfriend'/><char name='dad' position='left'/>" + lines + "</dialogue>");
  }
  // Starts the song in story mode with its cutscene still unseen. The result is null when
  // something other than a dialogue opened, or when the song began at once.
  Ref<DialogueCutscene> enter() {
    MusicBeatState::skipTransIn = MusicBeatState::skipTransOut = true;
    PlayState::loadSong("Test", "normal");
    PlayState::isStoryMode = true;
    PlayState::seenCutscene = false;
    song = make<Watched>();
    begin();
    return song->subState.as<DialogueCutscene>();
  }
  void begin() {
    start(song);
    for (int i = 0; i < 5 && !song->subState && !watched()->started; ++i) frame();
  }
  // Valid while song was made as a Watched, since the cast is not checked. The portrait test makes
  // a plain Song and must not call it.
  Watched* watched() { return static_cast<Watched*>(song.get()); }
  // One press and one release with a frame after each, so that the next call counts as a new
  // press. While a line is being typed this completes it; after that it leads to the next.
  void accept() {
    stage->key(SDLK_RETURN, 0, true);
    frame();
    stage->key(SDLK_RETURN, 0, false);
    frame();
  }
  void frames(int count) {
    while (count-- > 0) frame();
  }
};

TEST_F(CutsceneTest, ADialogueEndsInTheSongWhateverIsMissingOrBroken) {
  const std::string dialogue = "songs/test/dialogue.xml", boxFile = "data/dialogue/boxes/default.xml",
                    boxScript = "data/dialogue/boxes/default.hx", script = "songs/test/dialogue.hx";
  const std::string opening = "<anim name='normal-open' anim='move' loop='",
                    closing = "<anim name='normal-close' anim='move' loop='";
  const struct {
    const char* what;
    std::string file, text;
  } cases[] = {
      {"nothing is wrong", script, ""},
      {"no XML", dialogue, "<dialogue"},
      {"an empty file", dialogue, ""},
      {"no lines", dialogue, "<dialogue/>"},
      {"unknown speaker, sounds, music, bubble, box", dialogue,
       "<d box='none'><char/><char name='nobody'/><line char='nobody' playSound='x' nextSound='x' textSound='x' "
       "changeMusic='x' bubble='x' speed='x' callback='x'>One</line></d>"},
      {"a box without XML", boxFile, "<box"},
      {"a box without text", boxFile, "<box/>"},
      {"a text without size", boxFile, "<box>" + opening + "false'/>" + closing + "false'/><text/></box>"},
      {"animations that never end", boxFile, "<box>" + opening + "true'/>" + closing + "true'/>" + kText + "</box>"},
      {"a box's script that builds nothing", boxScript, "function create(event) event.cancel();"},
      {"a box's script that plays nothing", boxScript, "function onPlayAnim(event) event.cancel();"},
      {"a box's script that types nothing", boxScript, "function startText(event) event.cancel();"},
      {"a box's script that shows no bubble", boxScript, "function playBubbleAnim(event) event.cancel();"},
      {"a script that holds it for once", script, R"(import jivo.backend.scripting.EventManager;
       import jivo.backend.scripting.events.DynamicEvent;
       var lines = 0; function next(first) if (++lines == 1) EventManager.get(DynamicEvent).cancel();)"},
      {"a script that fails", script, "function next(first) nothing(); function close(event) nothing();"},
      {"a script that takes all lines away", script, "function postNext(first) dialogueLines = null;"},
      {"a script that sends all away", script, "function postNext(first) charMap = null;"},
      {"a script that sends one away", script, "function postNext(first) charMap.set('boyfriend', null);"},
  };
  for (const auto& [what, file, text] : cases) {
    SCOPED_TRACE(what);
    write(file, text);
    enter();
    // A dialogue that cannot be shown may already have given way to the song, so either state will
    // do here.
    EXPECT_TRUE(song->inCutscene || watched()->started);
    // One line needs two presses, one to complete it and one to close. The rest is spare for
    // scripts that refuse a step.
    for (int i = 0; i < 8 && !watched()->started; ++i) accept();
    // Waits past the end, so that a second start of the countdown would be counted too.
    frames(20);
    EXPECT_EQ(watched()->started, 1);
    EXPECT_FALSE(song->inCutscene);
    EXPECT_FALSE(song->subState);
    EXPECT_TRUE(PlayState::seenCutscene);
    EXPECT_FALSE(DialogueCutscene::cutscene);
    // Puts back the working files, or the next case would have two faults at once.
    std::filesystem::remove(folder / script);
    std::filesystem::remove(folder / boxScript);
    box("");
    talk("<line>One</line>");
  }
}

TEST_F(CutsceneTest, LinesAreTypedOneByOneWhileTheirSpeakerStandsThere) {
  box("<anim name='normal' anim='move'/><anim name='normal-open' anim='move' fps='50' loop='false'/>"
      "<anim name='normal-firstOpen' anim='move' fps='50' loop='false'/>"
      "<anim name='normal-close' anim='move' fps='50' loop='false'/>");
  // The indentation and the outer line breaks do not count as text, while the break before "word"
  // does. That leaves 12 characters, so a length between 0 and 12 means that typing is under way.
  talk(
      "<line>\n  One <format color='#FF0000'>red</format>\n  word\n</line>"
      "<line char='dad' changeMusic='hum' musicVolume='0.5' changeDefAnim='gone'>Two</line>"
      "<line musicVolume='loud'>Three</line>");
  std::filesystem::create_directories(folder / "music");
  std::filesystem::copy_file("tests/lime/tone.ogg", folder / "music/hum.ogg");

  Ref<DialogueCutscene> scene = enter();
  ASSERT_TRUE(scene);
  DialogueBox& box = *scene->dialogueBox;
  DialogueCharacter &boyfriend = *scene->charMap->get("boyfriend"), &dad = *scene->charMap->get("dad");
  EXPECT_EQ(box.getAnimName(), "normal-firstOpen"_s);
  EXPECT_EQ(box.text->text, ""_s);
  EXPECT_FALSE(song->startedCountdown);
  frames(12);
  EXPECT_EQ(box.getAnimName(), "normal"_s);
  EXPECT_FALSE(box.dialogueEnded);
  EXPECT_TRUE(boyfriend.visible);
  EXPECT_EQ(boyfriend.x, 325);
  EXPECT_EQ(boyfriend.y, 310);
  EXPECT_EQ(boyfriend.offset->y, 12);
  EXPECT_FALSE(dad.visible);
  const String typed = box.text->text;
  EXPECT_GT(typed.length(), 0);
  EXPECT_LT(typed.length(), 12);

  accept();  // first the whole line, then the next
  EXPECT_EQ(box.text->text, "One red\nword"_s);
  EXPECT_TRUE(box.dialogueEnded);
  // A line leaves the list when it is shown, so two of the three remain.
  EXPECT_EQ(scene->dialogueLines.length(), 2);
  accept();
  EXPECT_EQ(scene->curLine->speaker(), "dad"_s);
  EXPECT_EQ(box.getAnimName(), "normal-open"_s);
  EXPECT_TRUE(box.flipX);
  EXPECT_EQ(dad.getAnimName(), "show"_s);
  // The dad plays his show animation and is opaque at once, whereas boyfriend has no hide
  // animation and must fade, which the frames below give him time for.
  EXPECT_EQ(dad.alpha, 1);
  EXPECT_EQ(dad.defaultAnim, "gone"_s);
  const Ref<flixel::sound::FlxSound> music = scene->curMusic;
  frames(10);
  EXPECT_EQ(boyfriend.alpha, 0);
  EXPECT_GT(music->volume, 0);
  EXPECT_LT(music->volume, 0.4);

  accept();
  accept();  // in the midst of the fade
  frames(60);
  // The third line's volume cannot be read and stands for 0.8. The fade towards the second line's
  // 0.5 was still running and must give way to it.
  EXPECT_EQ(music->volume, 0.8);
  accept();
  EXPECT_EQ(box.getAnimName(), "normal-close"_s);
  EXPECT_EQ(watched()->started, 0);
  frames(12);
  EXPECT_EQ(watched()->started, 1);
}

TEST_F(CutsceneTest, APortraitThatIsCalledBackWhileItLeavesStays) {
  PlayState::loadSong("Test", "normal");
  start(song = make<Song>());
  for (const char* coming : {"", "<anim name='show' anim='move'/>"}) {
    write("data/dialogue/characters/dad.xml", "<c><anim name='normal' anim='move'/>"_s.str() + coming + "</c>");
    auto portrait = make<DialogueCharacter>("dad", "left");
    song->add(portrait);
    portrait->show(10, 20);
    frames(15);
    portrait->hide();
    frames(5);
    // Five frames into the leaving, whose end must no longer hide the portrait or move it away
    // from y 20.
    portrait->show(10, 20);
    frames(15);
    EXPECT_EQ(portrait->alpha, 1);
    EXPECT_EQ(portrait->y, 20);
  }
}

TEST_F(CutsceneTest, TheScriptOfADialogueSeesAndChangesEveryStep) {
  talk("<line callback='wave'>One</line>");
  write("songs/test/dialogue.hx", R"(
    import Xml;
    var log = [];
    function structureLoaded(event) {
      log.push("structure");
      event.dialogueData.addChild(Xml.parse("<line char='dad'>Two</line>").firstElement());
    }
    function next(first) log.push("next " + first + " " + (curLine == null ? "none" : curLine.text));
    function wave(first) log.push("wave");
    function postNext(first) log.push("postNext " + curLine.text);
    function postCreate() { log.push("postCreate"); canProceed = false; }
    var refused = false;
    function close(event) { log.push("close"); if (!refused) event.cancel(); refused = true; })");
  write("data/dialogue/boxes/default.hx", R"(
    function popupChar(event) if (event.char.positionName == "left") event.char = cutscene.charMap.get("boyfriend");
    function startText(event) event.text = event.text.toUpperCase();)");
  Ref<DialogueCutscene> scene = enter();
  ASSERT_TRUE(scene);
  // Reads the script's own array and empties it in place, so a call returns what happened since
  // the one before.
  auto log = [&] {
    Array<Value> lines = scene->dialogueScript->get("log").to<Array<Value>>();
    const String text = lines.join("; ");
    lines.resize(0);
    return text;
  };
  EXPECT_EQ(log(), "structure; next true none; wave; postNext One; postCreate"_s);
  // The first press completes the line. The second calls next, but canProceed is false, so
  // postNext does not follow and the line stays.
  accept();
  accept();
  EXPECT_EQ(log(), "next false One"_s);
  scene->canProceed = true;
  accept();
  EXPECT_EQ(log(), "next false One; postNext Two"_s);
  accept();
  EXPECT_EQ(scene->dialogueBox->text->text, "TWO"_s);
  EXPECT_FALSE(scene->charMap->get("dad")->visible);
  EXPECT_TRUE(scene->charMap->get("boyfriend")->visible);
  accept();
  // After the last line next leads to close and not to postNext. The script refuses the first
  // close, so the scene stays until another press asks again.
  EXPECT_EQ(log(), "next false Two; close"_s);
  frames(3);
  EXPECT_EQ(watched()->started, 0);
  EXPECT_EQ(song->subState, scene);
  accept();
  frames(3);
  EXPECT_EQ(watched()->started, 1);
}

TEST_F(CutsceneTest, AScriptPlaysOneDialogueAfterAnotherAndSharesTheSongsVariables) {
  write("songs/test/scripts/song.hx", "public var friend = 'Oona';");
  // The second dialogue opens from the end of the first. The missing dialogue and the missing
  // video call their callbacks all the same, and by this the chain reaches close.
  write("songs/test/cutscene.hx", R"(
    public var log = friend;
    function talk(next) startDialogue(Paths.file("songs/test/dialogue.xml"), next);
    function create() talk(function() { log += " 1"; talk(function() { log += " 2"; startDialogue("nowhere", function() startVideo("nowhere", close)); }); });
    function destroy() log += " gone";)");
  // The result of enter is null here, as the substate is a scripted scene and the dialogue lies
  // one level below it.
  enter();
  Ref<ScriptedCutscene> scene = song->subState.as<ScriptedCutscene>();
  ASSERT_TRUE(scene);
  frame();
  EXPECT_TRUE(scene->isDialoguePlaying);
  accept();
  accept();
  frames(2);
  Ref<DialogueCutscene> second = scene->subState.as<DialogueCutscene>();
  ASSERT_TRUE(second);
  // The first dialogue has ended by now, and its end must not clear the pointer that belongs to
  // the second.
  EXPECT_EQ(DialogueCutscene::cutscene, second);
  EXPECT_EQ(second->dialogueBox->cutscene, second);
  accept();
  accept();
  frames(5);
  EXPECT_EQ(watched()->started, 1);
  // Public variables belong to the song's scripts, so what destroy wrote can still be read after
  // the scene is gone.
  EXPECT_EQ(song->scripts->publicVariables.get("log").toString(), "Oona 1 2 gone"_s);
}

TEST_F(CutsceneTest, CutscenesPlayInStoriesOnceBeforeASongAndEachTimeAfterIt) {
  write("songs/test/end-dialogue.xml", "<dialogue><line>Bye</line></dialogue>");
  for (bool seen : {false, true}) {
    PlayState::seenCutscene = seen;
    MusicBeatState::skipTransIn = MusicBeatState::skipTransOut = true;
    PlayState::SONG = nullptr;
    PlayState::__loadSong("Test", "normal");
    PlayState::isStoryMode = true;
    song = make<Watched>();
    begin();
    EXPECT_EQ(watched()->started, seen);
    if (!seen) {
      accept();
      accept();
      EXPECT_EQ(watched()->started, 1);
      accept();
      EXPECT_FALSE(song->paused) << "once too often";
      frames(2);
    }
    // The dialogue after the song opens in both rounds, although the one before it counts as seen
    // by then.
    song->endSong();
    frame();
    ASSERT_TRUE(song->subState.as<DialogueCutscene>());
    accept();
    accept();
    EXPECT_EQ(watched()->left, 1);
  }
  PlayState::loadSong("Test", "normal");
  song = make<Watched>();
  begin();
  EXPECT_FALSE(song->subState);
}

TEST_F(CutsceneTest, ASongThatAScriptBeganMeanwhileIsNotBegunAgain) {
  enter();
  song->startCountdown();
  for (int i = 0; i < 4; ++i) accept();
  EXPECT_FALSE(song->subState);
  // If the ended dialogue still wanted to begin the song, it would do so in the frames below and
  // the count would be 2.
  song->inCutscene = true;  // a scene of the script's own
  frames(3);
  EXPECT_EQ(watched()->started, 1);
}

TEST_F(CutsceneTest, ASceneMayPlayAnotherBeforeItEnds) {
  // The outer scene closes from the callback of the inner one, which closes in its first update.
  // Two scenes end, yet the song may begin once.
  write("songs/test/cutscene.hx", "function create() game.startCutscene('next-', null, function() close());");
  write("songs/test/next-cutscene.hx", "function update(elapsed) close();");
  enter();
  frames(5);
  EXPECT_EQ(watched()->started, 1);
}

// It is also the one that leads through the dialogue.
TEST_F(CutsceneTest, ThePauseKeyIsOnlyDeafRightAfterADialogue) {
  for (bool seen : {false, true}) {
    enter();
    if (seen) {
      PlayState::seenCutscene = true;
      MusicBeatState::skipTransIn = MusicBeatState::skipTransOut = true;
      song = make<Watched>();
      begin();
    } else {
      song->introLength = 1;
      accept();
      accept();
      // Two presses complete and close the dialogue; this third one comes too soon to pause.
      accept();
      EXPECT_FALSE(song->paused);
      // Waits for the music to begin, with 100 frames as a bound so that a hanging song fails the
      // test instead of blocking it.
      for (int i = 0; i < 100 && song->startingSong; ++i) frame();
    }
    accept();
    EXPECT_TRUE(song->paused) << seen;
  }
}

}  // namespace
}  // namespace jivo::game
