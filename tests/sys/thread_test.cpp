/*
 * Runs workers that share objects with the test under the one world lock. A worker gets on only
 * while the test's thread is out of the world, which waitFor() sees to.
 */
#include "sys/thread/Thread.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "sys/thread/Mutex.h"

using sys::thread::Thread;

namespace {

// Steps out of the world until the others are done.
template <class Condition>
bool waitFor(Condition condition) {
  // Gives up after 2000 rounds of at least a millisecond. The world is taken back at the end of
  // each round, so the condition is checked with the lock held.
  for (int i = 0; i < 2000 && !condition(); ++i) {
    World::Unlock unlock;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return condition();
}

TEST(Thread, LoopRunsJobsInOrderAndSurvivesErrors) {
  World::Lock lock;
  auto done = Array<int>::make();
  // The promise keeps the loop alive before it has any job; runPromised() below keeps that
  // promise.
  Ref<Thread> worker = Thread::createWithEventLoop([] { Thread::current()->events->promise(); });
  for (int i = 0; i < 50; ++i) {
    worker->events->run([done, i]() mutable {
      if (i == 3) throwError("on purpose");
      done.push(i);
    });
  }
  worker->events->runPromised([done]() mutable { done.push(-1); });
  // 49 numbers, as job 3 throws before its push, and the -1.
  ASSERT_TRUE(waitFor([&] { return done.length() == 50; }));
  EXPECT_EQ(done.join(","_s).view().substr(0, 12), "0,1,2,4,5,6,");
  EXPECT_EQ(done.last(), -1);
}

TEST(Thread, FourThreadsShareObjects) {
  World::Lock lock;
  Record shared{{"count", 0}};
  int ended = 0;
  for (int t = 0; t < 4; ++t) {
    Thread::create([shared, &ended]() mutable {
      for (int i = 0; i < 5000; ++i) {
        // Reading and writing back need no lock of their own, since the world is given up only
        // after both.
        shared.set("count", shared.get<int>("count") + 1);
        World::yield();
      }
      ++ended;
    });
  }
  ASSERT_TRUE(waitFor([&] { return ended == 4; }));
  EXPECT_EQ(shared.get<int>("count"), 20000);
}

}  // namespace
