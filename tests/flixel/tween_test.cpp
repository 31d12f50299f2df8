/*
 * Lets time pass by hand for tweens, timers, paths, particles and flickering, and compares values
 * and callbacks with what that time should bring. Starting a tween or timer enters it into a
 * global manager; the fixture's run() hands time to both managers, tweens first, and they move
 * values and call back. Since these lists outlive a test, the fixture empties them at its end.
 * Paths and emitters get their time directly from the test that made them.
 */
#include <cmath>
#include <functional>

#include "flixel/Game.h"
#include "flixel/effects/FlxFlicker.h"
#include "flixel/effects/particles/FlxEmitter.h"
#include "flixel/path/FlxPath.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/tweens/misc/NumTween.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/tweens/motion/Motions.h"
#include "flixel/util/FlxTimer.h"
#include "flixel/util/FlxTimerManager.h"

namespace flixel {
namespace {

using effects::FlxFlicker;
using tweens::FlxEase;
using tweens::FlxTween;
using tweens::FlxTweenType;
using util::FlxTimer;

struct TweenTest : testing::Test {
  // Callbacks hold references to locals of a test that are gone by now, so nothing may stay in the
  // lists for the next test to run.
  ~TweenTest() override {
    FlxTween::globalManager->clear();
    FlxTimer::globalManager->clear();
  }
  // Splits the time into equal updates. With one step everything happens in a single large update,
  // which also shows how several intervals or ends are handled at once.
  void run(double seconds, int steps = 1) {
    for (int i = 0; i < steps; ++i) {
      FlxTween::globalManager->update(seconds / steps);
      FlxTimer::globalManager->update(seconds / steps);
    }
  }
  // Counts what is in the list, not what still moves: a finished tween of type PERSIST is counted,
  // too.
  int running() { return FlxTween::globalManager->_tweens.length(); }
  Record target{{"x", 10}, {"inner", Record{{"y", 1.5}}}};
  // The same record that target holds, not a copy, so changes made by way of "inner.y" are seen
  // here. It must be declared after target, from which it is read.
  Record inner = target.get<Record>("inner");
};

TEST_F(TweenTest, MembersByPathFromTheirValueAtTheRealStart) {
  std::string calls;
  FlxTween::tween(target, {{"x", 20}, {"inner.y", 2.5}}, 1,
                  {{"startDelay", 0.5},
                   {"onStart", Function([&] { calls += 's'; })},
                   {"onUpdate", Function([&] { calls += 'u'; })},
                   {"onComplete", Function([&] { calls += 'c'; })}});
  run(0.4);
  target.set("x", 0);  // before it starts
  // One second has gone by, half of it delay, so the tween is half way: x from 0 to 20 is 10. Had
  // the start value been taken when the tween was made, it would be 15.
  run(0.6);
  EXPECT_DOUBLE_EQ(target.get<double>("x"), 10);
  EXPECT_DOUBLE_EQ(inner.get<double>("y"), 2);
  run(3);
  EXPECT_DOUBLE_EQ(target.get<double>("x"), 20);
  EXPECT_DOUBLE_EQ(inner.get<double>("y"), 2.5);
  // One start, an update half way, another at the end, and then the completion; the delay brings
  // no update.
  EXPECT_EQ(calls, "suuc");
  EXPECT_EQ(running(), 0);
  EXPECT_THROW(FlxTween::tween(target, {{"typo", 1}}), Thrown);
  EXPECT_THROW(FlxTween::tween(Value(), {{"x", 1}}), Thrown);
}

TEST_F(TweenTest, PropertiesRunTheirSetters) {
  auto sprite = make<FlxSprite>();
  FlxTween::tween(sprite, {{"alpha", 0}, {"scale.x", 3}, {"color", 0}}, 1, {{"ease", Function(FlxEase::linear)}});
  run(0.5);
  // Nothing names this member in the tween. It changes because writing alpha runs the setter that
  // passes the value on.
  EXPECT_DOUBLE_EQ(sprite->colorTransform->alphaMultiplier, 0.5);
  EXPECT_DOUBLE_EQ(sprite->scale->x, 2);
  sprite->destroy();  // what it changes is gone: it ends, and the others go on
  bool other = false;
  FlxTween::num(0, 1, 0.1, {{"onComplete", Function([&] { other = true; })}});
  run(1);
  EXPECT_TRUE(other);
  EXPECT_EQ(running(), 0);
}

TEST_F(TweenTest, Types) {
  struct {
    int type;
    double values[6];  // every half second of a way from 0 to 1 in one second
    // Tweens still in the list after the six half seconds: 1 for the types that repeat or wait to
    // be started again.
    int left;
  } cases[] = {{FlxTweenType::ONESHOT, {0.5, 1, 1, 1, 1, 1}, 0},
               {FlxTweenType::BACKWARD, {0.5, 0, 0, 0, 0, 0}, 0},
               {FlxTweenType::LOOPING, {0.5, 1, 0.5, 1, 0.5, 1}, 1},
               {FlxTweenType::PINGPONG, {0.5, 1, 0.5, 0, 0.5, 1}, 1},
               {FlxTweenType::PERSIST, {0.5, 1, 1, 1, 1, 1}, 1}};
  for (auto& c : cases) {
    double value = -1;
    auto tween = FlxTween::num(0, 1, 1, {{"type", c.type}}, Function([&](double v) { value = v; }));
    for (double expected : c.values) {
      run(0.5);
      EXPECT_DOUBLE_EQ(value, expected) << c.type;
    }
    EXPECT_EQ(running(), c.left) << c.type;
    // It has ended but was kept, so start() runs it once more from 0.
    if (c.type == FlxTweenType::PERSIST) {
      tween->start();
      run(0.25);
      EXPECT_DOUBLE_EQ(value, 0.25);
    }
    tween->cancel();
    EXPECT_EQ(running(), 0);
    tween->cancel();  // twice does no harm
  }
}

TEST_F(TweenTest, CancelAndComplete) {
  int completed = 0;
  // Shared by three tweens, so the count tells how many of them completed in all.
  Record options{{"onComplete", Function([&] { ++completed; })}};
  FlxTween::tween(target, {{"x", 20}}, 1, options);
  FlxTween::tween(target, {{"inner.y", 9}}, 1, options);
  run(0.5);
  // The path picks one of the two tweens of the same target. Half way from 1.5 to 9 is 5.25.
  FlxTween::cancelTweensOf(target, {"inner.y"});
  EXPECT_EQ(running(), 1);
  EXPECT_DOUBLE_EQ(inner.get<double>("y"), 5.25);  // stays where it was
  // Goes to the end value and calls onComplete at once, without another update.
  FlxTween::completeTweensOf(target);
  EXPECT_EQ(target.get<int>("x"), 20);
  EXPECT_EQ(completed, 1);
  FlxTween::tween(inner, {{"y", 0}}, 1, options);
  // Cancelling calls no onComplete, so the count stays at 1 however much time follows.
  FlxTween::cancelTweensOf(inner);
  run(2);
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(running(), 0);
}

TEST_F(TweenTest, ChainsRunOneAfterTheOther) {
  std::string order;
  // The name is captured by value, since the parameter is gone when the callback runs; order
  // outlives the tweens' updates here and can be a reference.
  auto step = [&](char name) { return Record{{"onComplete", Function([&order, name] { order += name; })}}; };
  auto first = FlxTween::num(0, 1, 1, step('a'));
  first->then(FlxTween::num(0, 1, 1, step('b')))->wait(1)->then(FlxTween::num(0, 1, 1, step('c')));
  // The chained tweens are not in the list until their turn comes. With the wait, a, b and c end
  // after 1, 2 and 4 seconds.
  EXPECT_EQ(running(), 1);
  run(1);
  EXPECT_EQ(order, "a");
  run(1);
  EXPECT_EQ(order, "ab");
  run(1);
  EXPECT_EQ(order, "ab");
  run(1);
  EXPECT_EQ(order, "abc");
}

// Callbacks start, cancel and take away whatever they like while the list is walked.
TEST_F(TweenTest, TheListChangesUnderItsFeet) {
  // A reference to the manager's own member, so that the assignments further down exchange the
  // list that is really updated.
  auto& list = FlxTween::globalManager->_tweens;
  Ref<FlxTween> victim;
  bool late = false;
  FlxTween::num(0, 1, 0.5, {{"onComplete", Function([&] {
                               victim->cancel();
                               FlxTween::num(0, 1, 0.1, {{"onComplete", Function([&] { late = true; })}});
                             })}});
  bool survived = false;
  // It stands behind the first tween in the list and would end in the same update. The first one's
  // callback cancels it just before its turn.
  victim = FlxTween::num(0, 1, 0.5, {{"onComplete", Function([&] { survived = true; })}});
  run(0.5);
  EXPECT_FALSE(survived);
  run(0.2);
  EXPECT_TRUE(late);

  // A pause menu takes the list and gives it back: time stood still.
  double value = 0;
  FlxTween::num(0, 1, 1, {}, Function([&](double v) { value = v; }));
  run(0.5);
  // Keeps the old array alive while the manager has an empty one. Progress comes from the time
  // handed to update(), so the five seconds in between count for nothing.
  auto frozen = list;
  list = Array<Ref<FlxTween>>::make();
  run(5);
  EXPECT_DOUBLE_EQ(value, 0.5);
  list = frozen;
  run(0.25);
  EXPECT_DOUBLE_EQ(value, 0.75);
}

TEST_F(TweenTest, AnErrorInACallbackComesOnceAndLeavesTheOthersAlone) {
  int errors = 0;
  double value = 0;
  // The error must neither leave update(), which would fail the test, nor return with the second
  // run, and the tween behind this one must still reach its end.
  FlxTween::num(0, 1, 0.5, {{"onComplete", Function([&] {
                               ++errors;
                               throwError("oh");
                             })}});
  FlxTween::num(0, 1, 1, {}, Function([&](double v) { value = v; }));
  run(1);
  run(1);
  EXPECT_EQ(errors, 1);
  EXPECT_EQ(value, 1);
}

TEST_F(TweenTest, Motions) {
  auto object = make<FlxObject>();
  struct {
    const char* what;
    // A function, so that a motion starts when its turn comes; started with the table, the six
    // would move the object at the same time.
    std::function<void()> start;
    // The line at a speed is 50 long and takes one second at 50. The curve's x is 0.5 * 10 + 0.25
    // * 10 = 7.5 and its y 0.25 * 10 = 2.5.
    double x, y;  // half way
  } cases[] = {
      {"line", [&] { FlxTween::linearMotion(object, 0, 0, 10, 20, 1); }, 5, 10},
      {"line at a speed", [&] { FlxTween::linearMotion(object, 0, 0, 30, 40, 50, false); }, 15, 20},
      {"curve", [&] { FlxTween::quadMotion(object, 0, 0, 10, 0, 10, 10, 1); }, 7.5, 2.5},
      {"cubic", [&] { FlxTween::cubicMotion(object, 0, 0, 0, 8, 8, 8, 8, 0, 1); }, 4, 6},
      {"circle", [&] { FlxTween::circularMotion(object, 0, 0, 10, 0, true, 1); }, -10, 0},
      {"path",
       [&] {
         // The way is 10 + 30 = 40 long. Half of it is the first leg and 10 of the second.
         FlxTween::linearPath(object, {make<FlxBasePoint>(0, 0), make<FlxBasePoint>(10, 0), make<FlxBasePoint>(10, 30)},
                              1);
       },
       10, 10},
  };
  for (auto& c : cases) {
    c.start();
    run(0.5);
    EXPECT_NEAR(object->x, c.x, 1e-9) << c.what;
    EXPECT_NEAR(object->y, c.y, 1e-9) << c.what;
    FlxTween::cancelTweensOf(object);
    EXPECT_EQ(running(), 0) << c.what;
  }
}

TEST_F(TweenTest, PathsAreFollowedAtTheirSpeed) {
  // The path leads the middle of the object, which is 5 to the right of and below its position;
  // here it begins at 0,0.
  auto object = make<FlxObject>(-5, -5, 10, 10);
  int done = 0;
  auto way = make<path::FlxPath>();
  way->add(0, 0)->add(10, 0)->add(10, 10);
  way->onComplete = [&] { ++done; };
  object->path = way;
  way->start({}, 10);
  // 15 pixels: 10 to the right and 5 down, so the middle is at 10,5.
  way->update(1.5);
  EXPECT_EQ(object->x, 5);
  EXPECT_EQ(object->y, 0);
  way->update(9);
  EXPECT_EQ(object->y, 5);
  EXPECT_EQ(done, 1);
  // An empty list of points keeps the ones added before. Going to and fro has no end, so
  // onComplete isn't called again.
  way->start({}, 10, path::FlxPathType::YOYO);
  for (int i = 0; i < 100; ++i) way->update(0.3);
  EXPECT_EQ(done, 1);

  auto expectAt = [&](double seconds, double x, const char* what) {
    way->update(seconds);
    EXPECT_NEAR(object->x + 5, x, 1e-9) << what;
    EXPECT_NEAR(object->y + 5, 0, 1e-9) << what;
  };
  object->setPosition(-5, -5);
  way->start({make<FlxBasePoint>(0, 0), make<FlxBasePoint>(10, 0), make<FlxBasePoint>(20, 0)}, 10,
             path::FlxPathType::YOYO);
  // 25 pixels: 20 to the last point and 5 back.
  expectAt(2.5, 15, "on the way back");
  way->setProperties(20, path::FlxPathType::YOYO);
  expectAt(0.5, 5, "a new speed keeps the direction");
  // The object doesn't jump: of the 10 pixels in the next half second, 5 lead back from 5 to the
  // first point and 5 forward again.
  way->restart();
  expectAt(0.5, 5, "a restart begins at the first point");
  // The points behind the new one move up by one, and the next goal must move with them: from 5
  // the object goes on to 10 instead of turning back.
  way->addAt(0, 50, 0);
  expectAt(0.25, 10, "a point inserted before the next one");
  expectAt(0.75, 15, "on the way back");
  way->addAt(10, 50, 2);
  expectAt(0.125, 12.5, "a point inserted behind the next one on the way back");
  // The later one goes first, as removing it doesn't shift the other. The next goal is then the
  // point at 0: 10 pixels from 12.5 lead to 2.5.
  way->removeAt(3);
  way->removeAt(2);
  expectAt(0.5, 2.5, "both of them removed");

  way->start({make<FlxBasePoint>(3, 3), nullptr, make<FlxBasePoint>(3, 3)}, 10, path::FlxPathType::LOOP_FORWARD);
  way->update(1);  // ends, although there is no way to go
  const Array<Value> mixed{make<FlxObject>(), make<FlxBasePoint>(3, 3), "text"};  // from a script
  way->start(Value(mixed).to<path::FlxPath::Points>(), 10);
  EXPECT_NO_THROW(way->update(1));
  // Of the three entries just the point counts as one; the object and the text are left out.
  EXPECT_EQ(way->nodes.length(), 1);
}

TEST_F(GameTest, Particles) {
  start(make<FlxState>());
  auto emitter = make<effects::particles::FlxEmitter>(100.0, 50.0);
  emitter->makeParticles(4, 4, -1, 10);
  emitter->lifespan->set(1);
  emitter->alpha->set(1, {}, 0);
  emitter->speed->set(10);
  emitter->start();
  EXPECT_EQ(emitter->countLiving(), 10);
  for (int i = 0; i < 5; ++i) emitter->update(0.1);
  auto one = emitter->members.as<Ref<FlxSprite>>()[0];
  EXPECT_DOUBLE_EQ(one->alpha, 0.5);
  // The direction is random, so the distance is measured: half a second at 10. A particle of 4 by
  // 4 starts with its middle on the emitter, at 98,48.
  EXPECT_NEAR(std::hypot(one->x - 98, one->y - 48), 5, 0.01);
  for (int i = 0; i < 6; ++i) emitter->update(0.1);
  EXPECT_EQ(emitter->countLiving(), 0);
  // One by one, every 0.1 seconds, and three in all; after 0.8 seconds none has reached its
  // lifespan of 1.
  emitter->start(false, 0.1, 3);
  for (int i = 0; i < 8; ++i) emitter->update(0.1);
  EXPECT_EQ(emitter->countLiving(), 3);
  // Scripts destroy particles, too.
  for (const Ref<FlxBasic>& member : emitter->members.copy()) member->destroy();
  // The emitter has to do without the destroyed particles and still bring ten, of the same size as
  // before.
  emitter->start();
  EXPECT_EQ(emitter->countLiving(), 10);
  EXPECT_EQ(emitter->members.as<Ref<FlxSprite>>()[9]->width, 4);
}

TEST_F(TweenTest, Timers) {
  int calls = 0;
  // The last of three calls adds 11 instead of 1, so 13 means two ordinary calls and the final
  // one.
  auto timer = make<FlxTimer>()->start(0.5, [&](Ref<FlxTimer> t) { calls += 1 + 10 * t->finished; }, 3);
  EXPECT_EQ(calls, 0);
  // A single update covers two intervals and calls twice; the 0.1 left over counts towards the
  // third, which is due after 0.4 more.
  run(1.1);
  EXPECT_EQ(calls, 2);
  timer->active = false;  // as a pause does
  run(5);
  timer->active = true;
  run(0.3);
  EXPECT_EQ(calls, 2);
  run(0.1);
  EXPECT_EQ(calls, 13);
  EXPECT_EQ(FlxTimer::globalManager->_timers.length(), 0);

  // No time means the next update; a callback may set the next interval.
  calls = 0;
  make<FlxTimer>()->start(
      0,
      [&](Ref<FlxTimer> t) {
        ++calls;
        t->time = 1;
      },
      0);
  // The first call sets the interval to 1, so the next one comes after 1.1 further seconds and not
  // after 0.5.
  run(0.01);
  EXPECT_EQ(calls, 1);
  run(0.5);
  EXPECT_EQ(calls, 1);
  run(0.6);
  EXPECT_EQ(calls, 2);
  FlxTimer::globalManager->clear();
  run(9);
  EXPECT_EQ(calls, 2);
}

TEST_F(TweenTest, WhatACallbackRestartsBeginsWithTheNextUpdate) {
  std::string order;
  Ref<FlxTimer> timer = make<FlxTimer>();
  Ref<FlxTween> tween;
  auto log = [&](char name) { return Function([&order, name] { order += name; }); };
  // These two helpers end after one second and restart the others within the same update. That
  // second must not count for what they restart, so both stand at 0 afterwards.
  make<FlxTimer>()->start(1, Function([&] { timer->start(1, log('a')); }));
  FlxTween::num(0, 1, 1, {{"onComplete", Function([&] { tween->start(); })}});
  timer->start(2, log('a'));
  tween = FlxTween::num(0, 1, 2, {{"onComplete", log('b')}});
  run(1);
  EXPECT_EQ(timer->elapsedTime, 0);
  EXPECT_EQ(tween->time, 0);
  run(2);
  // Tweens get their time before timers, so b comes first. There is one a, as the restart replaced
  // the timer's first two seconds.
  EXPECT_EQ(order, "ba");
}

TEST_F(TweenTest, Flicker) {
  auto sprite = make<FlxSprite>();
  int done = 0;
  Function end = [&] { ++done; };
  auto first = FlxFlicker::flicker(sprite, 1, 0.1, false, true, end);
  run(0.1);
  EXPECT_FALSE(sprite->visible);
  run(0.1);
  EXPECT_TRUE(sprite->visible);
  // Without a forced restart the running flicker is returned and keeps its own settings: the
  // sprite ends hidden, as the first call asked.
  EXPECT_EQ(FlxFlicker::flicker(sprite, 1, 0.1, true, false, end), first);
  run(1, 20);
  EXPECT_EQ(done, 1);
  EXPECT_FALSE(sprite->visible);
  // A duration of 0 has no end; it flickers until it is stopped, which shows the sprite again.
  FlxFlicker::flicker(sprite, 0, 0.1);
  run(50, 100);
  EXPECT_TRUE(FlxFlicker::isFlickering(sprite));
  FlxFlicker::stopFlickering(sprite);
  EXPECT_TRUE(sprite->visible);
  FlxFlicker::flicker(sprite, 1, 0.1, true, true, end);
  sprite->destroy();
  run(2, 20);
  EXPECT_EQ(done, 1);  // ends silently
}

}  // namespace
}  // namespace flixel
