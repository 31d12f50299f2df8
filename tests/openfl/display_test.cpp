// The display list: places, sizes, who gets the mouse and the keyboard, and in which order events travel.
#include <gtest/gtest.h>

#include <cmath>

#include "lime/ui/KeyCode.h"
#include "openfl/display/LoaderInfo.h"
#include "openfl/display/Preloader.h"
#include "openfl/display/Stage.h"
#include "openfl/events/FocusEvent.h"
#include "openfl/events/KeyboardEvent.h"
#include "openfl/events/MouseEvent.h"
#include "openfl/events/UncaughtErrorEvent.h"

namespace openfl::display {
namespace {

using events::Event;
using events::EventPhase;
using events::MouseEvent;

// The shape starts at the sprite's own origin, so x and y alone decide where it lies. The fill
// comes before the rectangle because the hit tests below look for a filled area.
Ref<Sprite> box(double x, double y, double width, double height) {
  Ref<Sprite> sprite = make<Sprite>();
  sprite->get_graphics()->beginFill(0xFF0000);
  sprite->get_graphics()->drawRect(0, 0, width, height);
  sprite->x = x;
  sprite->y = y;
  return sprite;
}

// Works through one chain of matrices. The point (20, 10) in the child is (30, 10) in the parent,
// (60, 20) after the scale of 2, (-20, 60) after the quarter turn and (80, 60) once 100 is added
// to x. globalToLocal() has to undo the same steps in reverse.
TEST(DisplayObject, PlaceAndSizeFollowTheParents) {
  Ref<Sprite> parent = make<Sprite>(), child = box(10, 0, 20, 10);
  parent->x = 100;
  parent->scaleX = parent->scaleY = 2;
  parent->rotation = 90;
  parent->addChild(child);

  const Ref<geom::Point> there = child->localToGlobal(make<geom::Point>(20.0, 10.0));
  EXPECT_NEAR(there->x, 80, 1e-9);
  EXPECT_NEAR(there->y, 60, 1e-9);
  const Ref<geom::Point> back = child->globalToLocal(there);
  EXPECT_NEAR(back->x, 20, 1e-9);
  EXPECT_NEAR(back->y, 10, 1e-9);

  // The child's 20 x 10 grows to 40 x 20 by the scale, and the quarter turn swaps the two sides.
  EXPECT_NEAR(parent->width, 20, 1e-9);  // turned on its side
  EXPECT_NEAR(parent->height, 40, 1e-9);
  parent->rotation = 45;
  // Bounds are asked for in the parent's own space, so just the child's place and size count: x 10
  // and width 20, not the larger box that 45 degrees would give on the stage.
  const Ref<geom::Rectangle> bounds = child->getBounds(parent.get());
  EXPECT_NEAR(bounds->x, 10, 1e-9);
  EXPECT_NEAR(bounds->width, 20, 1e-9) << "the parent's rotation doesn't matter";
  // A scale of 0 leaves the parent's matrix without an inverse. A way through global coordinates
  // and back would divide by zero here, yet a plain 0 is expected.
  parent->scaleX = 0;
  EXPECT_EQ(child->getBounds(parent.get())->width, 0);
  parent->scaleX = 2;
  parent->rotation = 90;
  // Setting the width changes the scale, not the drawing: 5 / 20 = 0.25.
  child->width = 5;
  EXPECT_DOUBLE_EQ(child->scaleX, 0.25);
  child->visible = false;  // still takes its room
  EXPECT_DOUBLE_EQ(child->width, 5);
  child->scrollRect = make<geom::Rectangle>(5.0, 0.0, 8.0, 4.0);
  EXPECT_NEAR(parent->height, 4, 1e-9) << "only what is shown counts: 8 * 0.25 * 2";
}

// Writes a matrix, reads it back and compares the parts. The cases are no change, a quarter turn
// with scale 2, a slant, a mirrored y axis, and a mix whose determinant is negative (-2.125).
// Mirroring matters because a sign is easily lost when a matrix is split into scale and rotation.
TEST(DisplayObject, AnyMatrixSurvives) {
  for (const auto& [a, b, c, d] : {std::array{1.0, 0.0, 0.0, 1.0},
                                   {0.0, 2.0, -2.0, 0.0},
                                   {1.0, 0.0, 0.5, 1.0},
                                   {1.0, 0.0, 0.0, -3.0},
                                   {-1.0, 0.5, 0.25, 2.0}}) {
    Ref<Sprite> sprite = make<Sprite>();
    sprite->get_transform()->matrix = make<geom::Matrix>(a, b, c, d, 7.0, 8.0);
    const Ref<geom::Matrix> read = sprite->get_transform()->matrix;
    EXPECT_NEAR(read->a, a, 1e-9);
    EXPECT_NEAR(read->b, b, 1e-9);
    EXPECT_NEAR(read->c, c, 1e-9);
    EXPECT_NEAR(read->d, d, 1e-9);
    EXPECT_EQ(sprite->x, 7);
    // A scrollRect shifts the content by its own corner. If that shift leaked into the matrix that
    // is read, writing the same matrix back would move the object: for the first case x would go
    // from 7 to -13.
    sprite->scrollRect = make<geom::Rectangle>(20.0, 30.0, 8.0, 4.0);
    sprite->get_transform()->matrix = sprite->get_transform()->get_matrix();
    EXPECT_EQ(sprite->x, 7) << "scrolling the content doesn't move the object";
    EXPECT_EQ(sprite->y, 8);
  }
}

TEST(DisplayObject, ChildrenKeepTheirOrderAndOneParent) {
  Ref<Sprite> a = make<Sprite>(), b = make<Sprite>(), one = make<Sprite>(), two = make<Sprite>();
  a->addChild(one);
  // Inserting at 0 pushes "one" to index 1. Adding "one" again at 0 then moves it within the same
  // parent, so the count stays at 2.
  a->addChildAt(two, 0);
  EXPECT_EQ(a->getChildIndex(one), 1);
  a->addChildAt(one, 0);
  EXPECT_EQ(a->getChildIndex(two), 1);
  EXPECT_EQ(a->get_numChildren(), 2);
  b->addChild(one);
  EXPECT_EQ(a->get_numChildren(), 1);
  EXPECT_TRUE(one->get_parent() == b);
  // "one" is already a child of b, so taking b in would make each the ancestor of the other, and
  // any walk up the parents would not end.
  EXPECT_ANY_THROW(one->addChild(b)) << "a circle";
  EXPECT_ANY_THROW(b->addChild(nullptr));
  // This drops the reference the test holds to b. The child's link to its parent must neither keep
  // b alive nor be left dangling, hence the empty parent afterwards.
  b = nullptr;  // its children live on without it
  EXPECT_FALSE(one->get_parent());
}

// Listeners to REMOVED run while addChild() moves the child.
TEST(DisplayObject, AChildThatAListenerMovesHasOneParent) {
  Ref<Sprite> from = make<Sprite>(), to = make<Sprite>(), other = make<Sprite>(), child = make<Sprite>();
  from->addChild(child);
  bool moved = false;
  // The flag lets just the first REMOVED event move the child. The nested addChild() can send
  // REMOVED as well, and without the flag the listener could call itself again and again.
  child->addEventListener(Event::REMOVED, Function([&] {
                            if (!std::exchange(moved, true)) other->addChild(child);
                          }));
  to->addChild(child);
  // Which parent wins is left open. What counts is that the three lists together hold the child
  // once and that its parent pointer agrees with the list it is in.
  EXPECT_EQ(from->get_numChildren() + to->get_numChildren() + other->get_numChildren(), 1);
  EXPECT_TRUE(child->get_parent()->contains(child));

  Ref<Sprite> outer = make<Sprite>(), inner = make<Sprite>();
  from->addChild(outer);
  // When inner->addChild(outer) begins there is no circle yet. The listener creates one by putting
  // inner into outer halfway through, so a check made just at the start would miss it. After the
  // throw, inner must not have kept a half-added child.
  outer->addEventListener(Event::REMOVED, Function([&] { outer->addChild(inner); }));
  EXPECT_ANY_THROW(inner->addChild(outer)) << "a circle";
  EXPECT_EQ(inner->get_numChildren(), 0);
}

// Of the three triangles the first uses corner 0, whose x is NaN, and is dropped. The other two
// cover the areas near (2, 2) and (52, 2), with a gap at (30, 2). The width stays 60, so the NaN
// doesn't spread into the bounds either.
TEST(Graphics, InvalidVerticesRemoveOnlyTheirTriangles) {
  Ref<Sprite> sprite = make<Sprite>();
  const Ref<Graphics> graphics = sprite->get_graphics();
  graphics->beginFill(0xFF0000);
  graphics->drawTriangles({NAN, 0.0, 0.0, 0.0, 10.0, 0.0, 0.0, 10.0, 50.0, 0.0, 60.0, 0.0, 50.0, 10.0},
                          {0, 1, 2, 1, 2, 3, 4, 5, 6});
  EXPECT_TRUE(sprite->hitTestPoint(2, 2, true));
  EXPECT_TRUE(sprite->hitTestPoint(52, 2, true));
  EXPECT_FALSE(sprite->hitTestPoint(30, 2, true));
  EXPECT_DOUBLE_EQ(sprite->width, 60);
}

// Three corners make a filled triangle that holds (18, 2) but not (12, 8). Copying it must not
// close the source's path: the fourth corner added afterwards turns the triangle into a square,
// which does hold (12, 8).
TEST(Graphics, CopiesLeaveTheSourceAsItIs) {
  Ref<Sprite> source = make<Sprite>(), copy = make<Sprite>();
  const Ref<Graphics> graphics = source->get_graphics();
  graphics->beginFill(0xFF0000);
  graphics->moveTo(10, 0);
  graphics->lineTo(20, 0);
  graphics->lineTo(20, 10);
  copy->get_graphics()->copyFrom(graphics);
  EXPECT_TRUE(copy->hitTestPoint(18, 2, true));
  graphics->lineTo(10, 10);
  EXPECT_TRUE(source->hitTestPoint(12, 8, true)) << "the open path goes on";
  // Source and target are the same object, so emptying the target before reading the source would
  // lose the drawing.
  graphics->copyFrom(graphics);
  EXPECT_TRUE(source->hitTestPoint(12, 8, true)) << "its own copy";
}

// Its own listener list holds a handler that points back at the object. If that handler keeps the
// object alive, the two form a ring that reference counts alone can't release.
struct Blinker : Sprite {
  void construct() {
    Sprite::construct();
    addEventListener(Event::ENTER_FRAME, Function(this, &Blinker::blink));
  }
  void blink() { visible = !visible; }
};

TEST(DisplayObject, WhatListensToItselfIsStillFreed) {
  // Garbage from earlier tests has to go first. Otherwise the later collect() would free it too
  // and the final count would fall below "before".
  Heap::collect();
  const size_t before = Heap::objects();
  for (int i = 0; i < 100; ++i) {
    Ref<Sprite> screen = make<Sprite>(), mask = make<Sprite>();
    screen->addChild(make<Blinker>());
    screen->addChild(mask);
    screen->mask = mask;
  }
  // Proves that something is left for the collector: had the screens vanished with their last
  // outside reference, the check after collect() would show nothing.
  EXPECT_GT(Heap::objects(), before + 100);
  Heap::collect();
  EXPECT_EQ(Heap::objects(), before);
}

struct StageTest : testing::Test {
  Ref<Stage> stage = make<Stage>();
  std::string log;

  // Writes the listener's name and the event phase to the log: 1 on the way down, 2 at the target,
  // 3 on the way up. The name is copied into the listener, which may outlive the caller's pointer.
  // The log belongs to the fixture, so these listeners must not run after the test.
  void listen(const Ref<DisplayObject>& object, const char* name, const String& type, bool capture = false) {
    object->addEventListener(type, Function([this, name = std::string(name)](Ref<Event> event) {
                               log += name + std::to_string(event->eventPhase) + " ";
                             }),
                             capture);
  }
};

TEST_F(StageTest, EventsGoDownAndUp) {
  Ref<Sprite> outer = make<Sprite>(), inner = box(0, 0, 10, 10);
  listen(outer, "added", Event::ADDED_TO_STAGE);
  listen(inner, "added", Event::ADDED_TO_STAGE);
  // While outer is off the stage this sends no ADDED_TO_STAGE. Adding outer later tells both
  // objects, each as a target of its own, hence phase 2 twice.
  outer->addChild(inner);
  EXPECT_EQ(log, "");
  stage->addChild(outer);
  EXPECT_EQ(log, "added2 added2 ");
  log.clear();

  listen(stage, "stage", MouseEvent::MOUSE_DOWN, true);
  listen(stage, "stage", MouseEvent::MOUSE_DOWN);
  listen(outer, "outer", MouseEvent::MOUSE_DOWN);
  listen(inner, "inner", MouseEvent::MOUSE_DOWN);
  // mouseButton() takes no coordinates and presses where the mouse was last, so the move has to
  // come first.
  stage->mouseMove(5, 5);
  stage->mouseButton(0, true);
  EXPECT_EQ(log, "stage1 inner2 outer3 stage3 ");

  log.clear();
  // stopPropagation() ends the journey after the current object. "outer3" is still logged, while
  // the stage's listener for the way up is not reached.
  outer->addEventListener(MouseEvent::MOUSE_DOWN, Function([](Ref<Event> event) { event->stopPropagation(); }));
  stage->mouseButton(0, true);
  EXPECT_EQ(log, "stage1 inner2 outer3 ");
}

// "below" covers 0 to 20 and "above" 10 to 30, so both lie under points between 10 and 20. An
// object that is disabled, invisible or cut off by its scrollRect lets the mouse through to the
// one beneath.
TEST_F(StageTest, TheMouseFindsWhatIsOnTop) {
  Ref<Sprite> below = box(0, 0, 20, 20), above = box(10, 10, 20, 20);
  stage->addChild(below);
  stage->addChild(above);
  listen(below, "below", MouseEvent::CLICK);
  listen(above, "above", MouseEvent::CLICK);
  listen(above, "over", MouseEvent::MOUSE_OVER);
  listen(above, "out", MouseEvent::MOUSE_OUT);
  listen(above, "outside", MouseEvent::RELEASE_OUTSIDE);
  const auto click = [&](double x, double y) {
    log.clear();
    stage->mouseMove(x, y);
    stage->mouseButton(0, true);
    stage->mouseButton(0, false);
    return log;
  };
  EXPECT_EQ(click(15, 15), "over2 above2 ");
  EXPECT_EQ(click(5, 5), "out2 below2 ");
  above->mouseEnabled = false;
  EXPECT_EQ(click(15, 15), "below2 ");
  above->mouseEnabled = true;
  above->visible = false;
  EXPECT_EQ(click(16, 16), "below2 ");
  above->visible = true;
  // Only the corner from 10 to 13 is still shown, so 17 falls through to "below" and 11 hits
  // "above".
  above->scrollRect = make<geom::Rectangle>(0.0, 0.0, 3.0, 3.0);
  EXPECT_EQ(click(17, 17), "below2 ");
  EXPECT_EQ(click(11, 11), "over2 above2 ");

  log.clear();
  // Pressed on "above" at the last place, (11, 11), and released over "below". Since the two ends
  // of the press differ, neither object gets a CLICK.
  stage->mouseButton(0, true);
  stage->mouseMove(1, 1);
  stage->mouseButton(0, false);
  EXPECT_EQ(log, "out2 outside2 ");
}

// Each ring would send a careless search round for ever; the test passes if the calls return. A
// hit area or mask that leads back to itself counts as no hit.
TEST_F(StageTest, MasksAndHitAreasMayGoRoundInRings) {
  Ref<Sprite> one = box(0, 0, 10, 10), two = box(0, 0, 10, 10), around = make<Sprite>();
  stage->addChild(around);
  around->addChild(one);
  around->addChild(two);
  one->hitArea = two;
  two->hitArea = one;
  EXPECT_FALSE(one->hitTestPoint(5, 5, true));
  one->hitArea = two->hitArea = nullptr;
  // In turn "one" is masked by itself, by "two", which "one" masks, and by its own parent. The
  // mouse moves half a pixel each round, so that every ring is searched from a new position.
  for (const Ref<Sprite>& mask : {one, two, around}) {
    one->mask = mask;
    two->mask = one;
    stage->mouseMove(5, stage->get_mouseY() + 0.5);
  }
  EXPECT_FALSE(one->hitTestPoint(5, 5, true));
  // Taking away one link opens the ring: "two" is masked by "one", which now has no mask, and the
  // point lies in both.
  one->mask = nullptr;
  EXPECT_TRUE(two->hitTestPoint(5, 5, true));
}

TEST_F(StageTest, KeysGoToTheFocus) {
  Ref<Sprite> sprite = make<Sprite>();
  stage->addChild(sprite);
  int code = 0;
  stage->addEventListener(events::KeyboardEvent::KEY_UP,
                          Function([&](Ref<events::KeyboardEvent> event) { code = event->keyCode; }));
  stage->key(lime::ui::KeyCode::F3, 0, false);
  EXPECT_EQ(code, 114);
  // With a focus set, the key goes to the sprite first and reaches the stage's listener by
  // bubbling. The code 97 of 'a' arrives as 65, the code of the letter's key.
  stage->focus = sprite;
  stage->key('a', 0, false);
  EXPECT_EQ(code, 65) << "bubbles from the focus";
  stage->removeChild(sprite);
  EXPECT_FALSE(stage->focus);
}

// Objects 0 and 1 sit in the group, 2 and 3 directly on the stage, so the order has to run through
// containers. Object 1 refuses Tab and is skipped.
TEST_F(StageTest, TabGoesFromOneToTheNext) {
  using lime::ui::KeyCode;
  using lime::ui::KeyModifier;
  Ref<Sprite> objects[4], group = make<Sprite>();
  stage->addChild(group);
  for (int i = 0; i < 4; ++i) {
    objects[i] = make<Sprite>();
    objects[i]->tabEnabled = i != 1;
    (i < 2 ? Ref<DisplayObjectContainer>(group) : Ref<DisplayObjectContainer>(stage))->addChild(objects[i]);
  }
  // Gives the index of the object with the focus, or 4, the end of the array, if none of the four
  // has it.
  const auto press = [&](int modifiers = 0) {
    stage->key(KeyCode::TAB, modifiers, true);
    return std::find(objects, objects + 4, stage->focus.get()) - objects;
  };
  EXPECT_EQ(press(), 4) << "a game's own key while nobody has the focus";
  stage->focus = objects[0];
  // Forward from 0: past 1 to 2, then 3, then round to 0 again. Shift goes the other way, from 0
  // round to 3.
  for (const int next : {2, 3, 0}) EXPECT_EQ(press(), next);
  EXPECT_EQ(press(KeyModifier::LEFT_SHIFT), 3);
  // Object 3 has the focus while it is hidden. Tab must still find a way on from there.
  objects[3]->visible = false;
  EXPECT_EQ(press(), 0);
  // A tabIndex sets the order by number: 5 comes before 6, so a step back from object 0 leads to
  // object 2.
  objects[2]->tabIndex = 5;
  objects[0]->tabIndex = 6;
  EXPECT_EQ(press(KeyModifier::LEFT_SHIFT), 2);
  stage->addEventListener(events::FocusEvent::KEY_FOCUS_CHANGE,
                          Function([](Ref<Event> event) { event->preventDefault(); }));
  EXPECT_EQ(press(), 2);
}

struct Counter : Sprite {
  // Counts before it throws, so the number shows that the call came even when it fails.
  void __enterFrame(int) override {
    ++frames;
    if (fails) throwError("broken");
  }
  int frames = 0;
  bool fails = false;
};

// Every kind of trouble happens in one frame: a display that throws before its sibling's turn, and
// a listener that removes its own object and throws. The other displays and listeners must still
// get their frame.
TEST_F(StageTest, FramesReachEverybodyWhateverHappens) {
  Ref<Counter> broken = make<Counter>(), whole = make<Counter>();
  broken->fails = true;
  stage->addChild(broken);
  stage->addChild(whole);
  Ref<Sprite> off = make<Sprite>(), sprite = make<Sprite>();
  stage->addChild(sprite);
  listen(off, "off", Event::ENTER_FRAME);  // off the stage
  listen(sprite, "on", Event::ENTER_FRAME);
  std::string caught;
  const Function handler([&](Ref<events::UncaughtErrorEvent> event) { caught = event->error.toString().str(); });
  sprite->get_loaderInfo()->uncaughtErrorEvents->addEventListener("uncaughtError", handler);
  // Priority 5 puts this ahead of the "on" listener. It lets go of the last references the test
  // knows of, so the dispatch itself must keep the sprite alive until "on2" is logged.
  sprite->addEventListener(Event::ENTER_FRAME, Function([&] {
                             stage->removeChild(sprite);
                             sprite = nullptr;
                             throwError("broken");
                           }),
                           false, 5);
  stage->nextFrame(16);
  EXPECT_EQ(log, "off2 on2 ");
  EXPECT_EQ(caught, "broken");
  log.clear();
  stage->nextFrame(16);
  EXPECT_EQ(log, "off2 ") << "the other one is gone";
  caught.clear();
  stage->nextFrame(16);
  EXPECT_EQ(caught, "") << "what a display does in each frame ends no game";
  EXPECT_EQ(whole->frames, 3);
  // The handler writes to a local variable and has to go before the test ends. The sprite it was
  // added through is gone, so this relies on "off" reaching the same uncaughtErrorEvents.
  off->get_loaderInfo()->uncaughtErrorEvents->removeEventListener("uncaughtError", handler);
}

// COMPLETE asks the display whether it is ready. Unless it prevents the default, the preloader
// finishes within start(); otherwise it waits for UNLOAD. An UNLOAD that comes after the end must
// not finish it twice, so "done" stays 1.
TEST(Preloader, LetsItsDisplayFinish) {
  for (const bool waits : {false, true}) {
    Ref<Sprite> shown = make<Sprite>();
    Ref<Preloader> preloader = make<Preloader>(shown);
    int done = 0;
    preloader->onComplete->add([&] { ++done; });
    if (waits) shown->addEventListener(Event::COMPLETE, Function([](Ref<Event> event) { event->preventDefault(); }));
    preloader->start();
    EXPECT_EQ(done, waits ? 0 : 1);
    shown->dispatchEvent(make<Event>(Event::UNLOAD));
    EXPECT_EQ(done, 1);
  }
}

}  // namespace
}  // namespace openfl::display
