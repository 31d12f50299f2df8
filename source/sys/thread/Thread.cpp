/*
 * Runs functions on detached native threads that take turns under the global lock. A thread runs
 * its first function, then the jobs of its event loop if it has one, and ends. Errors are traced
 * and go no further. Code that waits gives up the global lock first and takes it again before it
 * touches shared objects.
 */
#include "sys/thread/Thread.h"

#include <chrono>
#include <memory>
#include <thread>

#include "runtime/Trace.h"

namespace sys::thread {
namespace {

thread_local Ref<Thread> currentThread;

void attempt(const Function& job) {
  try {
    job();
  } catch (...) {
    // Describing the error can throw too. An exception that left the thread's function would end
    // the program.
    try {
      ::trace("Uncaught error in a thread: "_s + currentErrorText());
    } catch (...) {
    }
  }
}

}  // namespace

void EventLoop::run(const Function& job) {
  std::lock_guard lock(mutex_);
  jobs_.push_back(job);
  changed_.notify_one();
}

void EventLoop::runPromised(const Function& job) {
  --promised_;
  run(job);
}

void EventLoop::loop() {
  for (;;) {
    std::unique_lock lock(mutex_);
    if (!jobs_.empty()) {
      // The job is taken out and mutex_ released first, so that the job itself can call run().
      Function job = std::move(jobs_.front());
      jobs_.pop_front();
      lock.unlock();
      attempt(job);
    } else if (promised_ > 0) {
      lock.unlock();
      World::Unlock unlock;
      // Destroyed before "unlock", so mutex_ is never held while this thread waits for the global
      // lock.
      std::unique_lock waiting(mutex_);
      changed_.wait(waiting, [&] { return !jobs_.empty(); });
    } else {
      return;
    }
  }
}

Ref<Thread> Thread::start(const Function& job, const Ref<EventLoop>& events) {
  Ref<Thread> thread = make<Thread>();
  thread->events = events;
  // Reference counts may only change under the global lock. So the new thread gets a plain pointer, and takes the
  // references over once it has the lock.
  auto* handed = new std::pair<Ref<Thread>, Function>(thread, job);
  std::thread([handed] {
    World::Lock lock;
    {
      std::unique_ptr<std::pair<Ref<Thread>, Function>> owned(handed);
      currentThread = owned->first;
      attempt(owned->second);
    }
    if (currentThread->events) currentThread->events->loop();
    // Must happen while the lock is held: the thread_local's own destructor would change the
    // reference count without it.
    currentThread = nullptr;
  }).detach();
  return thread;
}

Ref<Thread> Thread::create(const Function& job) { return start(job, nullptr); }
Ref<Thread> Thread::createWithEventLoop(const Function& job) { return start(job, make<EventLoop>()); }

// The message queues need no mutex, because they are accessed only under the global lock.
void Thread::sendMessage(const Value& message) { messages_.push_back(message); }

Value Thread::readMessage(bool block) {
  const Ref<Thread> self = current();
  while (self->messages_.empty()) {
    if (!block) return {};
    World::Unlock unlock;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  Value message = std::move(self->messages_.front());
  self->messages_.pop_front();
  return message;
}

Ref<Thread> Thread::current() {
  // A thread that start() didn't create gets its object here, without an event loop.
  if (!currentThread) currentThread = make<Thread>();
  return currentThread;
}

}  // namespace sys::thread
