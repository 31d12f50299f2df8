// Notes on their way to the receptors: where they stand, what is seen of them, and who gets them.
#include <functional>
#include <map>

#include "flixel/graphics/frames/FlxAtlasFrames.h"
#include "flixel/math/FlxPoint.h"
#include "jivo/Screen.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/events/NoteCreationEvent.h"
#include "jivo/backend/scripting/events/NoteUpdateEvent.h"
#include "jivo/backend/scripting/events/SimpleNoteEvent.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/game/Character.h"
#include "jivo/game/HudCamera.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/SplashHandler.h"
#include "jivo/game/StrumLine.h"
#include "jivo/options/PlayerSettings.h"
#include "openfl/display/BitmapData.h"
#include "openfl/geom/Rectangle.h"
#include "runtime/Reflect.h"

namespace jivo::game {
namespace {

using backend::assets::Paths;
using backend::scripting::EventManager;
using backend::scripting::Script;
using backend::scripting::ScriptPack;
using backend::scripting::events::NoteUpdateEvent;
using backend::scripting::events::SimpleNoteEvent;
using backend::system::Conductor;
using flixel::FlxG;
using flixel::FlxObject;
using flixel::FlxPoint;
using flixel::FlxTypedGroup;

// These carry no alpha: sheet() adds full opacity when it paints, and the lane test masks the
// alpha off before it looks a pixel up.
constexpr uint32_t kArrow = 0xff0000, kHead = 0xffff00, kHold = 0x00ff00, kEnd = 0x0000ff;

// The play state without a song: only lines, and a judge that writes down what it is told.
class Lanes : public PlayState {
 public:
  // Replaces the whole setup of a real song, since PlayState's own create is not called. Whatever
  // lines, notes and splashes read from the state has to be set here by hand.
  void create() override {
    instance = this;
    scripts = make<ScriptPack>("Lanes");
    strumLines = make<FlxTypedGroup>();
    splashHandler = make<SplashHandler>();
    camHUD = make<HudCamera>();
    camHUD->bgColor = 0;
    // The second argument keeps this camera out of the default draw targets, so the groups below
    // have to name it themselves or they would be drawn elsewhere.
    FlxG::cameras->add(camHUD, false);
    __updateNote_event = make<NoteUpdateEvent>();
    scrollSpeed = 1;
    introLength = 0;
    // At 100 beats a minute a beat lasts 600 ms and a step 150 ms. The hold tests count on that
    // step.
    Conductor::changeBPM(100);
    backend::system::framerate::Framerate::offset->y = 0;  // an editor moved the counter to where notes are looked for
    // Notes find their pictures under this key, so the painted sheet has to be cached before the
    // first line is generated.
    Paths::tempFramesCache.set("game/notes/default", sheet());
    add(strumLines);
    add(splashHandler);
    strumLines->cameras = splashHandler->cameras = Array<Ref<FlxCamera>>{camHUD};
  }
  void createPost() override {}
  // Goes straight to FlxState and past PlayState's own destroy, because the members that create()
  // skipped were never set up. The static instance is cleared so that the next test does not see
  // this state.
  void destroy() override {
    FlxState::destroy();
    instance = nullptr;
  }
  void update(double elapsed) override {
    // Keys are judged before the group updates its lines. The index goes along as the player's
    // number, which is the second number in a "ghost" entry.
    for (int i = 0; i < strumLines->length; ++i) line(i)->updateInput(i);
    FlxTypedGroup::update(elapsed);
  }
  void draw() override { FlxTypedGroup::draw(); }
  void beatHit(int) override {}
  void stepHit(int) override {}
  void measureHit(int) override {}
  String getNoteType(int id) override { return id == 1 ? "hurt"_s : String(); }
  // Writes the hit down and takes a head off its line at once. A piece of a hold stays, marked as
  // hit, until the line itself removes it when its time is over.
  void goodNoteHit(const Ref<StrumLine>& line, const Ref<Note>& note) override {
    note->wasGoodHit = true;
    said += "hit " + name(note) + ", ";
    if (!note->isSustainNote) line->deleteNote(note);
  }
  // Called with a note for one that was missed, and with a null note for a key pressed where
  // nothing was to hit. In the second case lane and player must be given, since both are
  // dereferenced. The note is not deleted here, so a missed one stays on its line.
  void noteMiss(const Ref<StrumLine>&, const Ref<Note>& note, Null<int> lane, Null<int> player) override {
    said +=
        note ? "miss " + name(note) + ", " : "ghost " + std::to_string(*lane) + " of " + std::to_string(*player) + ", ";
  }
  // The time is cut to whole milliseconds, so a note at 1001.5 is called 1001. A plus marks a
  // piece of a hold.
  static std::string name(const Ref<Note>& note) {
    return std::to_string(static_cast<int>(note->strumTime)) + (note->isSustainNote ? "+" : "");
  }

  Ref<StrumLine> line(int index) { return strumLines->members[index].as<StrumLine>(); }
  Ref<StrumLine> addLine(bool cpu, const Array<Record>& notes, double x = 100) {
    Ref<StrumLine> line = make<StrumLine>(Array<Ref<Character>>::make(), FlxPoint::get(x, 50), 1.0, cpu, false);
    line->data = Record{{"notes", notes}};
    // The length before adding is the index the line is about to get, so ID and place in the group
    // agree.
    line->ID = strumLines->length;
    strumLines->add(line);
    line->generateStrums();
    line->generate(line->data);
    return line;
  }
  // Hands out the log and empties it in one go, so each check sees only what happened since the
  // last one.
  std::string take() { return std::exchange(said, ""); }
  std::string said;

 private:
  // Every picture is one colour, so that the screen tells what it shows.
  static Ref<flixel::FlxFramesCollection> sheet() {
    // Transparent at first. The four pictures and their gaps take 160+4, 160+4, 50+4 and 50+4
    // pixels, 436 of the 480, and the tallest is 160 of the 200 high.
    auto pixels = make<openfl::display::BitmapData>(480, 200, true, 0);
    Ref<flixel::graphics::FlxGraphic> graphic = FlxG::bitmap->add(pixels);
    graphic->persist = true;  // no note wears it yet
    auto frames = make<flixel::graphics::frames::FlxAtlasFrames>(graphic);
    int at = 0;
    // Fills one rectangle and registers every name for that same area, then moves on. The four
    // empty pixels between areas keep one colour from touching the next.
    auto paint = [&](uint32_t color, int width, int height, std::initializer_list<const char*> names) {
      pixels->fillRect(make<openfl::geom::Rectangle>(at, 0, width, height), static_cast<int>(0xff000000 | color));
      for (const char* name : names)
        frames->addAtlasFrame(FlxRect::get(at, 0, width, height), FlxPoint::get(width, height), FlxPoint::get(), name);
      at += width + 4;
    };
    // Receptors at rest have a picture for each lane, pressed ones only for lanes 0 and 1, the two
    // whose pressed animation is read by a test.
    paint(kArrow, 160, 160,
          {"arrowLEFT0000", "arrowDOWN0000", "arrowUP0000", "arrowRIGHT0000", "left press0000", "down press0000"});
    paint(kHead, 160, 160, {"purple0000", "blue0000", "green0000", "red0000"});
    paint(kHold, 50, 44,
          {"purple hold piece0000", "blue hold piece0000", "green hold piece0000", "red hold piece0000"});
    paint(kEnd, 50, 64, {"pruple end hold0000", "blue hold end0000", "green hold end0000", "red hold end0000"});
    return frames;
  }
};

// One entry of a chart as StrumLine::generate reads it: time and length in milliseconds, lane as
// id. Type 0 is a plain note, for which getNoteType gives a null string.
Record chartNote(double time, int lane = 0, double length = 0) {
  return {{"time", time}, {"id", lane}, {"type", 0}, {"sLen", length}};
}

class NotesTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    state = open(make<Lanes>());
  }
  // A frame at that time of the song.
  std::string at(double time) {
    // There is no music to move the song on, so the position is set by hand. It may jump far ahead
    // or back between two calls.
    Conductor::songPosition = time;
    frame(1);
    return state->take();
  }
  // Lists the members as they are stored, which is latest first, with a dash for a slot that was
  // emptied but not cut out. NoteGroup::get counts from the other end, so get(0) is the last name
  // in this text.
  static std::string times(const Ref<NoteGroup>& notes) {
    std::string all;
    for (const Ref<Note>& note : notes->members.as<Ref<Note>>()) all += note ? Lanes::name(note) + " " : "- ";
    return all;
  }
  Ref<Lanes> state;
};

TEST_F(NotesTest, HoldsAreCutIntoSteps) {
  struct {
    double length;
    const char* notes;
  } cases[] = {{0, "1000 "},
               {112, "1000 "},
               {160, "1000 1000+ "},
               {161, "1150+ 1000 1000+ "},
               {400, "1300+ 1150+ 1000 1000+ "},
               {INFINITY, "1000 "},
               {NAN, "1000 "}};
  for (auto& c : cases)
    EXPECT_EQ(times(state->addLine(false, {chartNote(1000, 0, c.length)})->notes), c.notes) << c.length;
  // A null entry in the chart is skipped, and the order of the chart does not matter.
  Ref<StrumLine> line = state->addLine(false, {chartNote(300), chartNote(100), nullptr, chartNote(200)});
  EXPECT_EQ(times(line->notes), "300 200 100 ");
  // Generating again replaces the notes that were there. The second argument is a start time, and
  // a note exactly at it is kept.
  line->generate(line->data, 200);
  EXPECT_EQ(times(line->notes), "300 200 ");
  // A record without a notes field empties the line.
  line->generate(Record::make());
  EXPECT_EQ(times(line->notes), "");

  // Uncapped, the hold of 1e9 ms would give millions of pieces. With 1000 slots for lines, this
  // one gets 200 pieces, and the two heads make 202.
  state->strumLines->members.resize(1000);  // they share what there is room for
  EXPECT_EQ(state->addLine(false, {chartNote(0, 0, 1e9), chartNote(1)})->notes->members.length(), 202);
  // Cuts the empty slots off again, so the group ends where its real lines do.
  state->strumLines->members.resize(state->strumLines->length);
}

// Most notes only share a model's looks. A script that looks closer must find the same as on a note that was dressed
// by itself.
TEST_F(NotesTest, SharedLooksAreLikeOwnOnes) {
  // Reads a note the way a script does, through Reflect, and puts all it finds into one text. Two
  // notes with equal texts cannot be told apart by these members.
  auto describe = [](const Ref<Note>& note) {
    std::string text;
    for (const char* member : {"width",
                               "height",
                               "frameWidth",
                               "frameHeight",
                               "alpha",
                               "antialiasing",
                               "x",
                               "y",
                               "moves",
                               "scale",
                               "offset",
                               "origin",
                               "scrollFactor",
                               "animation.name",
                               "animation.frameIndex",
                               "animation.finished",
                               "animation.numFrames",
                               "extra",
                               "numFrames",
                               "frame"}) {
      Value value(note);
      std::string path = member;
      // Walks a dotted path member by member. For "animation.name" the first round takes
      // characters 0 to 8, the second starts at 10 and runs to the end at 14. From is then 15,
      // beyond the size, and the loop stops.
      for (size_t from = 0, dot; from < path.size(); from = dot + 1) {
        dot = std::min(path.find('.', from), path.size());
        value = Reflect::getProperty(value, path.substr(from, dot - from));
      }
      text += path + "=" + value.toString().str() + "; ";
    }
    return text + note->animation->getNameList().join(",").str();
  };
  const Array<Record> chart{chartNote(1000, 0, 400), chartNote(1100, 1), chartNote(1200, 2, 160), chartNote(1300, 7)};
  std::vector<std::string> shared;
  // Every call adds a fresh line from the same chart, so the second call makes its notes while the
  // script is listening.
  auto read = [&] {
    std::vector<std::string> all;
    for (const Ref<Note>& note : state->addLine(false, chart)->notes->members.as<Ref<Note>>())
      all.push_back(describe(note));
    return all;
  };
  shared = read();
  // The script only reads a member of the animation and changes nothing. Any difference between
  // the two lists would come from the way the notes were made.
  Ref<Script> curious = Script::fromString("function onNoteCreation(event) event.note.animation.paused;", "a.hx");
  state->scripts->add(curious);
  curious->load();
  EXPECT_EQ(shared, read());
  // The hold of 400 gives a head and three pieces, the one of 160 a head and one piece, and the
  // other two notes stand alone: 4 + 1 + 2 + 1. An empty list would make the comparison above
  // meaningless.
  EXPECT_EQ(shared.size(), 8);
}

TEST_F(NotesTest, ScriptsChangeWhatIsMade) {
  Ref<Script> script = Script::fromString(R"(
    function onNoteCreation(event) {
      event.animSuffix = "-x";
      if (event.note.strumTime == 1) event.strumID = 6;
      if (event.note.strumTime == 2) event.cancel();
      if (event.note.strumTime == 3) event.noteScale = 2;
    })",
                                          "a.hx");
  state->scripts->add(script);
  script->load();
  Record odd = chartNote(0, 5);
  // A field of the chart that the note itself does not know ends up in its extra map.
  odd.set("mine", 3);
  Ref<NoteGroup> notes = state->addLine(false, {odd, chartNote(1), chartNote(2), chartNote(3)})->notes;
  EXPECT_EQ(Value(notes->get(0)->extra).toString(), "[mine => 3]");
  // Lane 5 wraps round the four receptors: 5 % 4 is 1.
  EXPECT_EQ(notes->get(0)->strumID, 1);
  EXPECT_EQ(notes->get(0)->animSuffix, "-x");
  // The strumID 6 set by the script wraps to 2, and the third colour is green.
  EXPECT_EQ(notes->get(1)->frame->name, "green0000");
  // Cancelling the event leaves the note in the list but without frames.
  EXPECT_FALSE(notes->get(2)->frames);
  // The head picture is 160 wide, and the script's scale of 2 replaces the usual one.
  EXPECT_EQ(notes->get(3)->width, 320);
  // The links follow the song, from the earlier note to the later, although the members are stored
  // the other way round.
  EXPECT_EQ(notes->get(0)->nextNote.get(), notes->get(1).get());
}

TEST_F(NotesTest, ReceptorsPlaceTheirNotes) {
  Ref<StrumLine> line = state->addLine(false, {chartNote(1000, 1, 160)});
  Ref<Strum> strum = line->members[1].as<Strum>();
  // A piece at the same time as its head is stored behind it, so get(), counting from the end,
  // finds the piece first.
  Ref<Note> head = line->notes->get(1), piece = line->notes->get(0);
  // A note is 0.45 pixels away for each millisecond and unit of speed, so 1000 ms make 450. The
  // receptor of lane 1 stands at 212, 50 and is 112 wide. A relative piece is centred by (112 -
  // 35) / 2 = 38.5 and starts 56 lower than a head. Speed 1.234 counts as 1.23, giving 553.5, and
  // 0.7 degrees count as 0.
  struct {
    const char* what;
    double time, speed, angle;
    bool relative, piece;
    double x, y;
  } cases[] = {
      {"in a second", 0, 1, 0, true, false, 0, 450},
      {"a piece begins under the middle", 0, 1, 0, true, true, 38.5, 506},
      {"two decimals", 0, 1.234, 0, true, false, 0, 553.5},
      {"in time", 1000, 1, 0, false, false, 212, 50},
      {"absolute", 0, 1, 0, false, false, 212, 500},
      {"absolute piece", 0, 1, 0, false, true, 212, 556},
      {"from the right", 0, 1, 90, false, false, -238, 50},
      {"a part of a degree", 0, 1, 0.7, false, false, 212, 500},
  };
  // The same two notes serve all cases, so each round sets every value that the position depends
  // on.
  for (auto& c : cases) {
    Conductor::songPosition = c.time;
    const Ref<Note>& note = c.piece ? piece : head;
    note->strumRelativePos = c.relative;
    note->scrollSpeed = c.speed;
    note->noteAngle = c.angle;
    strum->updateNotePosition(note);
    EXPECT_NEAR(note->x, c.x, 0.5) << c.what;
    EXPECT_NEAR(note->y, c.y, 0.5) << c.what;
  }
  // The nearest setting wins. The state's speed counts until the receptor has its own, and a
  // note's own speed, here still 1 from the table, goes before both.
  state->scrollSpeed = 3;
  EXPECT_EQ(strum->getScrollSpeed(), 3);
  strum->scrollSpeed = 2;
  EXPECT_EQ(strum->getScrollSpeed(line->notes->get(1)), 1);
  EXPECT_EQ(strum->getScrollSpeed(), 2);
}

TEST_F(NotesTest, WalksBearWhatTheyCause) {
  Ref<NoteGroup> notes = make<NoteGroup>();
  auto note = [&](double time) {
    Ref<Note> made = make<Note>(nullptr, chartNote(time));
    return made;
  };
  // Added out of order on purpose; the group sorts them itself.
  notes->addNotes({note(300), note(100), note(200), note(0), note(1800), note(1900)});
  // Takes the place of the song's position in forEach. The walk ends 1500 ms after it, so 1800 is
  // still visited and 1900 is not.
  notes->__forcedSongPos = 300;
  auto walk = [&](auto visit) {
    std::string seen;
    notes->forEach([&](Ref<Note> one) {
      seen += Lanes::name(one) + " ";
      visit(one);
    });
    return seen;
  };
  EXPECT_EQ(walk([](auto) {}), "0 100 200 300 1800 ") << "what is exactly at the limit is near";
  // While 100 is visited, get(2) is the note at 200. It is removed before its turn, is not
  // visited, and 300 is not skipped in its place.
  EXPECT_EQ(walk([&](const Ref<Note>& one) {
              if (one->strumTime == 100) notes->remove(notes->get(2), true);
            }),
            "0 100 300 1800 ");
  std::string inner;
  // A second walk inside the first removes everything up to 300, even the note the outer walk
  // stands on. The inner one still meets each note once, and the outer one goes on with 1800.
  EXPECT_EQ(walk([&](const Ref<Note>& one) {
              if (one->strumTime != 100) return;
              inner = walk([&](const Ref<Note>& other) {
                if (other->strumTime <= 300) notes->remove(other, true);
              });
            }),
            "0 100 1800 ");
  EXPECT_EQ(inner, "0 100 300 1800 ");
  EXPECT_EQ(times(notes), "1900 1800 ");
  // Removing a note that is not in the group gives null and changes nothing.
  EXPECT_FALSE(notes->remove(note(5)));
  // Without the second argument the slot stays and becomes null, so get(0) finds an empty place
  // rather than the next note.
  notes->remove(notes->get(0));
  EXPECT_EQ(times(notes), "1900 - ");
  EXPECT_FALSE(notes->get(0));
  EXPECT_FALSE(notes->get(-1));
}

TEST_F(NotesTest, NotesMoveToOtherLines) {
  Ref<StrumLine> from = state->addLine(false, {chartNote(100), chartNote(200), chartNote(300)});
  Ref<StrumLine> to = state->addLine(false, {chartNote(100), chartNote(200, 0, 300)});
  Ref<Note> moved = from->notes->get(1);
  std::string seen;
  to->notes->__forcedSongPos = 0;
  to->notes->forEach([&](Ref<Note> note) {
    // Assigning the line moves the note from one group to the other, here in the middle of a walk
    // over the group it joins. It is done at the first note, at 100, so the newcomer at 200 still
    // lies ahead and is visited.
    if (seen.empty()) moved->strumLine = to;
    seen += Lanes::name(note) + " ";
  });
  EXPECT_EQ(seen, "100 200+ 200 200 350+ ");
  EXPECT_EQ(times(from->notes), "300 100 ");
  // The newcomer takes its place by time, among the heads at 200 and before the piece of the same
  // time.
  EXPECT_EQ(times(to->notes), "350+ 200 200 200+ 100 ");
}

TEST_F(NotesTest, LinesKnowWhatCanBeHit) {
  Ref<StrumLine> line = state->addLine(false, {chartNote(1000)});
  Ref<Note> note = line->notes->get(0);
  // A note can be hit from 125 ms before its time until 250 ms after it. The comma runs the frame
  // first and reads the flag afterwards.
  for (auto [time, canBeHit] : {std::pair(874.9, false), {875.1, true}, {1249.9, true}})
    EXPECT_EQ((at(time), note->canBeHit), canBeHit) << time;
  EXPECT_EQ(at(1250.1), "miss 1000, ");
  EXPECT_EQ(at(1300), "") << "a note that is kept was charged once";
  EXPECT_LT(note->y, 0) << "and goes on";
  line->deleteNote(note);
  EXPECT_EQ(times(line->notes), "");
}

TEST_F(NotesTest, TheComputerPlaysInTime) {
  Ref<StrumLine> line = state->addLine(true, {chartNote(1000, 0, 160), chartNote(1100, 1), chartNote(1100, 5)});
  // With the two parts of the hold at 0 and 1, this is the note at 1100 in lane 1. The other one
  // at 1100 is in lane 5, for which the line has no receptor, so neither may be hit.
  line->notes->get(2)->avoid = true;
  // The exact moment is still too early for the computer; it hits in a later frame.
  EXPECT_EQ(at(1000), "");
  EXPECT_EQ(at(1010), "hit 1000+, hit 1000, ");
  // The head went with its hit, while the piece stays as long as the hold lasts.
  EXPECT_EQ(times(line->notes), "1100 1100 1000+ ");
  EXPECT_EQ(at(1160), "") << "what is avoided or has no receptor";
  EXPECT_EQ(times(line->notes), "1100 1100 ") << "a hold that is over goes";

  // After a long frame a note is late and hit at once.
  int deletions = 0;
  // The note is 3000 ms late, far beyond the 250 ms after which a player would have missed it. The
  // log names only this note, although the first line with its two leftovers is still in the
  // state.
  line = state->addLine(true, {chartNote(2000)});
  line->onNoteDelete->add(Function([&] { ++deletions; }));
  EXPECT_EQ(at(5000), "hit 2000, ");
  EXPECT_EQ(deletions, 1);
}

TEST_F(NotesTest, ListenersSteerANote) {
  Ref<StrumLine> line = state->addLine(true, {chartNote(1000), chartNote(1050, 1)});
  Ref<Note> note = line->notes->get(0);
  // Called through the one listener below, so the behaviour can be swapped between frames. It has
  // to be set before the first frame, because an empty std::function throws when called.
  std::function<void(Ref<NoteUpdateEvent>)> act;
  line->onNoteUpdate->add(Function([&](Ref<NoteUpdateEvent> event) { act(event); }));
  // The hit alone is held back here; the note still moves, which the changed y shows.
  act = [](auto event) { event->preventAutoCPUHit(); };
  EXPECT_EQ(at(1010), "");
  EXPECT_NE(note->y, 0);
  const double before = note->y;
  act = [](auto event) {
    event->cancelPositionUpdate();
    event->preventAutoCPUHit();
  };
  at(1020);
  EXPECT_EQ(note->y, before);
  // A cancelled event stops everything for that note in this frame. Even 8 seconds late it is
  // neither hit nor marked as too late.
  act = [](auto event) { event->cancel(); };
  EXPECT_EQ(at(9000), "");
  EXPECT_FALSE(note->tooLate);
  // The song goes back to 1060, where both notes are due. Taking the receptor away does not keep
  // the computer from hitting.
  act = [](auto event) { event->strum = nullptr; };
  EXPECT_EQ(at(1060), "hit 1000, hit 1050, ");
}

TEST_F(NotesTest, PlayersHitWithTheirKeys) {
  Ref<StrumLine> line = state->addLine(
      false, {chartNote(1000), chartNote(1001.5), chartNote(1010), chartNote(1000, 1, 160), chartNote(3000, 2)});
  // Ties the line to the keyboard.
  line->controls = options::PlayerSettings::solo->controls;
  at(990);
  hold(SDLK_a);
  // The note at 1001.5 is only 1.5 ms behind the one that was hit and disappears without an entry
  // in the log. The one at 1010 stays, and needs a new press.
  EXPECT_EQ(at(1000), "hit 1000, ") << "the first of the lane, and what lies on it goes too";
  EXPECT_EQ(times(line->notes), "3000 1010 1000 1000+ ");
  Ref<Strum> left = line->members[0].as<Strum>(), down = line->members[1].as<Strum>();
  EXPECT_EQ(left->getAnim(), "pressed");
  hold(SDLK_s);
  // Lane 0 is still held but adds nothing, as holding a key hits no further head. In lane 1 the
  // piece comes before its head, as in every walk.
  EXPECT_EQ(at(1002), "hit 1000+, hit 1000, ");
  release(SDLK_a);
  at(1003);
  EXPECT_EQ(left->getAnim(), "static");
  EXPECT_EQ(down->getAnim(), "pressed");
  release(SDLK_s);

  // From here on a press that finds no note is charged.
  state->ghostTapping = false;
  left->getJustPressed = Function([](Ref<StrumLine>) { return true; });
  line->notes->get(0)->avoid = true;
  // This jump makes the note at 1010 late. What it writes is thrown away, so that the next frame
  // shows the ghost press alone.
  at(2000);
  EXPECT_EQ(at(2001), "ghost 0 of 0, ");

  // Lists of a script are read, not taken over.
  Ref<Script> script = Script::fromString(R"(
    var all = [true, false, true, false];
    function onInputUpdate(event) { event.justPressed = all; event.pressed = null; })",
                                          "a.hx");
  state->scripts->add(script);
  script->load();
  // At 2900 the note at 3000 is within its 125 ms and is hit from lane 2. A frame later it is
  // gone, and the same press in that lane counts as a ghost too. The null list for held keys must
  // be put up with.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(at(2900 + i), i ? "ghost 0 of 0, ghost 2 of 0, " : "ghost 0 of 0, hit 3000, ");
  EXPECT_EQ(script->get("all").toString(), "[true,false,true,false]");
}

TEST_F(NotesTest, AScriptsOwnGroupIsAskedForEachNote) {
  // Counts how often the line goes through its overridden forEach. A shortcut past a subclass
  // would show as a missing walk.
  struct Own : NoteGroup {
    void forEach(const Function& function, bool recurse) override {
      ++asked;
      NoteGroup::forEach(function, recurse);
    }
    int asked = 0;
  };
  Ref<StrumLine> line = state->addLine(false, {chartNote(1000)});
  line->controls = options::PlayerSettings::solo->controls;
  const Ref<Own> own = make<Own>();
  // The same note objects go into the new group, which then takes the old one's place on the line.
  own->addNotes(line->notes->members.as<Ref<Note>>());
  line->notes = own;
  at(900);
  EXPECT_EQ(own->asked, 1);
  hold(SDLK_a);
  EXPECT_EQ(at(1000), "hit 1000, ");
  // One walk in the first frame, then two in the one with the key.
  EXPECT_EQ(own->asked, 3) << "once more for the key";
  release(SDLK_a);
}

// Along the middle of the lane: what is seen, and where it ends. A camera that mirrors places shows the same from
// below, and notes that come from the right look as those from below do.
TEST_F(NotesTest, HoldsAreWholeAndEndAtTheReceptor) {
  Ref<StrumLine> line = state->addLine(false, {chartNote(1000, 0, 600)});
  // Draws a frame and describes one line of pixels as runs, each a name and the place where it
  // ends; empty space has an empty name. The run that reaches the edge is left out: in the first
  // text the hold after 612 goes on to 719 and is not listed.
  auto lane = [&](double time, bool across = false) {
    at(time);
    stage->drawWindow();
    Ref<lime::graphics::Image> screen = openfl::screen(1280, 720);
    const std::map<uint32_t, const char*> names{
        {0, ""}, {kArrow, "receptor"}, {kHead, "head"}, {kHold, "hold"}, {kEnd, "end"}};
    std::string text, last;
    for (int at = 0; at < 720; ++at) {
      // 156 is the middle of lane 0, from 100 to 212, and 106 the middle of a receptor at y 50.
      // Shifting by 50 across puts the receptor's start at 50 as well, so both directions can be
      // compared with the same text.
      const int x = across ? at + 50 : 156, y = across ? 106 : at;
      const int row = state->camHUD->downscroll ? 719 - y : y;
      auto name = names.find(screen->pixels()[row * 1280 + x] & 0xffffff);
      // A colour that was never painted means mixed pixels, such as a gap or overlap between two
      // pieces, and shows up as a run of its own.
      const std::string seen = name == names.end() ? "seam" : name->second;
      if (seen != last) text += last + " " + std::to_string(at) + " ";
      last = seen;
    }
    return text;
  };
  state->scrollSpeed = 2;
  at(0);  // receptors have to be drawn once
  const auto notes = line->notes->members.as<Ref<Note>>();
  // Holds that let the receptor shine through would give mixed colours, which the table of names
  // does not know.
  for (const Ref<Note>& note : notes) note->alpha = 1;
  const struct {
    double speed, y;
    const char *coming, *there, *held;
  } ways[] = {{2, 50, " 50 receptor 162  500 head 612 ", " 50 head 162 hold 511 end 556 ",
               " 50 receptor 106 hold 421 end 466 "},
              {-2, 550, " 0 hold 100 head 212  550 receptor 662 ", " 156 end 201 hold 550 head 662 ",
               " 246 end 291 hold 606 receptor 662 "}};
  for (const auto& way : ways) {
    for (bool down : {false, true}) {
      state->scrollSpeed = way.speed;
      state->camHUD->downscroll = down;
      for (const Ref<Strum>& strum : line->members.as<Ref<Strum>>()) strum->y = way.y;
      EXPECT_EQ(lane(500), way.coming) << down;
      EXPECT_EQ(lane(1000), way.there) << down;
      // Stands in for a hold being played: heads disappear and pieces count as hit, which lets the
      // receptor cut them.
      for (const Ref<Note>& note : notes) {
        note->wasGoodHit = true;
        note->visible = note->isSustainNote;
      }
      EXPECT_EQ(lane(1100), way.held) << down;
      // Puts the notes back, including the cut that the last frame left on them.
      for (const Ref<Note>& note : notes) {
        note->wasGoodHit = false;
        note->visible = true;
        note->clipRect = nullptr;
      }
      for (const Ref<Strum>& strum : line->members.as<Ref<Strum>>()) {
        strum->y = 50;
        // Scrolling down and a negative speed each turn the direction round. The sign is chosen so
        // that the notes come from the right in all four combinations.
        strum->noteAngle = down == (way.speed > 0) ? 90 : -90;
      }
      EXPECT_EQ(lane(1000, true), ways[0].there) << way.speed << down;
      // Null gives up the receptor's own angle; otherwise the next round's vertical checks would
      // run sideways.
      for (const Ref<Strum>& strum : line->members.as<Ref<Strum>>()) strum->noteAngle = Null<double>();
    }
  }
}

TEST_F(NotesTest, SplashesComeFromTheirFiles) {
  // A line without notes still has its receptors.
  Ref<StrumLine> line = state->addLine(false, {});
  Ref<SplashGroup> group = state->splashHandler->getSplashGroup("default");
  ASSERT_TRUE(group->valid);
  EXPECT_EQ(group->members.length(), 8);
  Ref<Strum> strum = line->members[1].as<Strum>();
  frame();
  // Ten splashes are asked for but the group owns eight, so the last two reuse earlier ones and
  // the handler does not grow.
  for (int i = 0; i < 10; ++i) state->splashHandler->showSplash("default", strum);
  EXPECT_EQ(state->splashHandler->members.length(), 8);
  Ref<JivoSprite> splash = group->__splash;
  EXPECT_TRUE(splash->visible && splash->getAnimName().view().starts_with("blue"));
  // The splash is centred on its receptor whatever the sizes of the two.
  EXPECT_NEAR(splash->x + splash->width / 2, strum->x + strum->width / 2, 0.01);
  // Long enough for the animation to finish, after which the splash switches itself off for reuse.
  frames(120);
  EXPECT_FALSE(splash->visible || splash->active);
  // A receptor without a valid lane still gets a sprite back, but a hidden one. A group whose
  // files do not exist gives null instead.
  strum->ID = -1;
  EXPECT_FALSE(group->showOnStrum(strum)->visible);
  EXPECT_FALSE(state->splashHandler->getSplashGroup("nothing")->showOnStrum(strum));
}

}  // namespace
}  // namespace jivo::game
