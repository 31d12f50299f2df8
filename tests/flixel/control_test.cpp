// What players do with the mouse, fingers and keys beyond plain input, and playing it again.
#include "flixel/Game.h"
#include "flixel/addons/plugin/FlxMouseControl.h"
#include "flixel/addons/plugin/control/FlxControl.h"
#include "flixel/addons/plugin/taskManager/FlxTaskManager.h"
#include "flixel/input/FlxSwipe.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/input/mouse/FlxMouseEventManager.h"
#include "flixel/input/touch/FlxTouchManager.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/system/frontEnds/VCRFrontEnd.h"
#include "flixel/ui/FlxAnalog.h"
#include "flixel/ui/FlxVirtualPad.h"
#include "lime/ui/Touch.h"

namespace flixel {
namespace {

using addons::display::FlxExtendedSprite;
using input::mouse::FlxMouseEvent;

struct ControlTest : GameTest {
  ControlTest() { start(make<FlxState>()); }
  ~ControlTest() override { FlxMouseEvent::removeAll(); }
  // Without down the button stays as it is, so a press lasts over later moves until a call passes
  // false.
  void mouse(double x, double y, Null<bool> down = {}) {
    stage->mouseMove(x, y);
    if (down) stage->mouseButton(0, *down);
    frame();
  }
  Ref<FlxSprite> box(double x, double y) {
    auto sprite = make<FlxSprite>(x, y);
    sprite->makeGraphic(50, 50);
    return sprite;
  }
};

TEST_F(ControlTest, TheTopmostObjectHearsTheMouse) {
  // Collects a pair of letters for each event: the box, a or b, then d for down, u for up, o for
  // over, x for out or c for click.
  std::string heard;
  auto below = box(100, 100), above = box(120, 120);
  for (auto& [sprite, name] : {std::pair(below, 'b'), std::pair(above, 'a')}) {
    auto note = [&heard, name = name](char what) {
      return Function([&heard, name, what] { heard += {name, what, ' '}; });
    };
    FlxMouseEvent::add(sprite, note('d'), note('u'), note('o'), note('x'));
    FlxMouseEvent::globalManager->setMouseClickCallback(sprite, note('c'));
  }
  // Scrolling by 30 shifts the boxes left on the screen: the mouse at 80, 110 is at 110, 110 in
  // the world, inside b alone. At 100, 130 it is at 130, 130, inside both, where a lies on top; so
  // b hears x and a hears o.
  FlxG::camera->scroll->x = 30;
  mouse(80, 110);
  mouse(100, 130, true);
  mouse(100, 130, false);
  EXPECT_EQ(heard, "bo bx ao ad au ac ");
  heard.clear();
  mouse(100, 130, true);
  // The new callback writes nothing and takes a away between its release and its click. So neither
  // "au" nor "ac" follows, and b, now uncovered, hears the mouse.
  FlxMouseEvent::globalManager->setMouseUpCallback(above, [&] { FlxMouseEvent::remove(above); });
  mouse(100, 130, false);
  frame();
  EXPECT_EQ(heard, "ad bo ") << "gone in its own callback";

  FlxMouseEvent::globalManager->setObjectMouseButtons(below, {input::mouse::FlxMouseButtonID::RIGHT});
  heard.clear();
  auto rightButton = [&](bool down) {
    stage->mouseButton(2, down);
    frame();
  };
  // The first press starts on b and ends outside, the second the other way round. Each gives b one
  // half of a click, so no "bc" may appear.
  rightButton(true);
  mouse(300, 300);
  rightButton(false);
  rightButton(true);
  mouse(100, 130);
  rightButton(false);
  EXPECT_EQ(heard, "bd bx bo bu ") << "a click needs the press and the release over the object";
}

TEST_F(ControlTest, SpritesAreDraggedWithinBounds) {
  auto sprite = make<FlxExtendedSprite>(100.0, 100.0);
  sprite->makeGraphic(20, 20);
  FlxG::state->add(sprite);
  sprite->enableMouseDrag(false, false, 255, make<FlxRect>(0, 0, 150, 150));
  sprite->enableMouseSnap(10, 10, false, true);
  mouse(105, 105);
  mouse(105, 105, true);
  mouse(118, 123);
  EXPECT_EQ(sprite->x, 113);
  EXPECT_TRUE(addons::plugin::FlxMouseControl::isDragging);
  // The bounds end at 150 and the sprite is 20 wide, so x stops at 130 however far the mouse goes.
  mouse(400, 123);
  EXPECT_EQ(sprite->x, 130);
  stage->mouseButton(0, false);
  frame(0);  // within the same millisecond
  frame();
  // Snapping happens on release: y was 123 - 5 = 118 and goes down to 110, not to the nearer 120.
  EXPECT_EQ(sprite->y, 110);
  EXPECT_FALSE(sprite->isDragged);
}

TEST_F(ControlTest, Fingers) {
  auto finger = make<lime::ui::Touch>();
  finger->id = 7;
  // Touches come as fractions of the window: 0.5 of 640 is 320, and the move to 0.75 ends at 480.
  // That makes a level swipe of 160.
  finger->x = finger->y = 0.5;
  lime::ui::Touch::onStart->dispatch(finger);
  frame();
  ASSERT_TRUE(FlxG::touches->getFirst());
  EXPECT_TRUE(FlxG::touches->getFirst()->justPressed);
  EXPECT_EQ(FlxG::touches->getFirst()->x, 320);
  finger->x = 0.75;
  lime::ui::Touch::onMove->dispatch(finger);
  frame();
  lime::ui::Touch::onEnd->dispatch(finger);
  frame();
  EXPECT_EQ(FlxG::touches->justReleased().length(), 1);
  ASSERT_EQ(FlxG::swipes.length(), 1);
  EXPECT_EQ(FlxG::swipes[0]->distance, 160);
  EXPECT_EQ(FlxG::swipes[0]->angle, 0);
  frame();
  EXPECT_EQ(FlxG::swipes.length(), 0);
  frame();
  EXPECT_FALSE(FlxG::touches->getFirst());

  auto stick = make<ui::FlxAnalog>(100.0, 100.0, 40);
  FlxG::state->add(stick);
  mouse(100, 100, true);
  // 60 below the centre is more than the radius of 40, so the amount stops at 1. Angles grow
  // clockwise, as y points down.
  mouse(100, 160);
  EXPECT_EQ(stick->amount, 1);
  EXPECT_EQ(stick->stickAngle, 90);
  mouse(100, 160, false);
  EXPECT_TRUE(stick->justReleased);
  finger->x = 100 / 640.0;
  finger->y = 100 / 360.0;
  lime::ui::Touch::onStart->dispatch(finger);
  frame();
  EXPECT_TRUE(stick->pressed);
  // No end of the touch is sent, so the loss of focus has to let go of the stick.
  stage->activate(false);
  stage->activate(true);
  frame();
  EXPECT_TRUE(stick->justReleased) << "the window lost the focus";
  auto pad = make<ui::FlxVirtualPad>(ui::FlxDPadMode::FULL, ui::FlxActionMode::A_B_X_Y);
  FlxG::state->add(pad);
  mouse(pad->buttonLeft->x + 5, pad->buttonLeft->y + 5, true);
  EXPECT_TRUE(pad->buttonLeft->pressed);
  EXPECT_FALSE(pad->buttonRight->pressed);
  mouse(0, 0, false);
}

// Moves by keys and by chance, as games do.
class Walker : public FlxState {
 public:
  // Static because the recording and the replay each have a Walker of their own; create empties it
  // for the second.
  static inline std::string way;
  void create() override { way.clear(); }
  void update(double elapsed) override {
    FlxState::update(elapsed);
    if (FlxG::keys->justPressed->A) way += 'A';
    // One digit for each frame with A held, so both the seed and the count of frames must match
    // for the same way.
    if (FlxG::keys->pressed->A) way += std::to_string(FlxG::random->int_(0, 9));
    if (FlxG::mouse->get_justPressed()) way += "(" + std::to_string(FlxG::mouse->x) + ")";
  }
};

TEST_F(ControlTest, AReplayTakesTheSameCourse) {
  FlxG::vcr->startRecording(true, make<Walker>());
  frame();
  for (int i = 0; i < 20; ++i) {
    if (i == 3) stage->key('a', 0, true);
    if (i == 9) stage->key('a', 0, false);
    mouse(200 + i, 50, i == 12 ? Null<bool>(true) : i == 14 ? Null<bool>(false) : Null<bool>());
  }
  const std::string first = Walker::way;
  EXPECT_GT(first.size(), 8u);
  const String record = FlxG::vcr->stopRecording();
  bool over = false;
  FlxG::vcr->loadReplay(record, make<Walker>(), {}, 0, [&] { over = true; });
  for (int i = 0; i < 40 && !over; ++i) frame();
  EXPECT_TRUE(over);
  EXPECT_EQ(Walker::way, first);
  EXPECT_FALSE(FlxG::fixedTimestep);
  // Records that are empty, garbled or have a frame number beyond the range of int. Nothing is
  // expected but that loading and playing them returns.
  for (const char* broken : {"", "x\n\nkm,,,\n3k:,5", "1\n9999999999k1:1m1"}) {
    FlxG::vcr->loadReplay(broken);
    frame();
    FlxG::vcr->stopReplay();
  }
}

TEST_F(ControlTest, SpritesUnderControl) {
  using addons::plugin::control::FlxControl;
  using addons::plugin::control::FlxControlHandler;
  auto sprite = box(100, 100);
  FlxG::state->add(sprite);
  int shots = 0;
  auto handler =
      FlxControl::create(sprite, FlxControlHandler::MOVEMENT_INSTANT, FlxControlHandler::STOPPING_INSTANT, 1, true);
  handler->setWASDControl();
  handler->setStandardSpeed(100, false);
  handler->setFireButton("SPACE", FlxControlHandler::KEYMODE_PRESSED, 100, [&] { ++shots; });
  stage->key('a', 0, true);
  stage->key(' ', 0, true);
  // Ten frames take 200 ms: one shot comes with the press, one after the interval of 100 ms, and a
  // third isn't due yet.
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_EQ(sprite->velocity->x, -100);
  EXPECT_EQ(sprite->facing, util::FlxDirectionFlags::LEFT);
  EXPECT_EQ(shots, 2);
  stage->key('a', 0, false);
  stage->key(' ', 0, false);
  frame();
  EXPECT_EQ(sprite->velocity->x, 0);
  FlxControl::clear();
}

TEST_F(ControlTest, TasksInTheirOrder) {
  std::string done;
  auto tasks = make<addons::plugin::taskManager::FlxTaskManager>();
  int left = 3;
  // The comma operator notes the letter, then returns whether left has reached 0. A task stays in
  // turn until it returns true, so this one runs three times.
  tasks->addTask([&] { return done += 'a', --left == 0; });
  tasks->addPause(0.25);
  tasks->addInstantTask([&] { return done += 'b', true; });
  tasks->addTask([&] { return done += 'c', true; });
  tasks->onComplete = [&] { done += '!'; };
  // Three updates go to the first task; the other two give the pause 0.2 of its 0.25 seconds.
  for (int i = 0; i < 5; ++i) tasks->update(0.1);
  EXPECT_EQ(done, "aaa");
  for (int i = 0; i < 5; ++i) tasks->update(0.1);
  EXPECT_EQ(done, "aaabc!");
}

}  // namespace
}  // namespace flixel
