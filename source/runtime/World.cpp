#include "runtime/World.h"

#include <condition_variable>
#include <cstdint>
#include <mutex>

int World::waiting_ = 0;

namespace {
// Ticket lock: threads get the global lock in the order in which they asked for it. So a thread that releases the lock
// and takes it again at once can't starve the other threads.
// The mutex and the condition variable are never destroyed, because threads may still be waiting when the program ends.
std::mutex& mutex = *new std::mutex;
std::condition_variable& changed = *new std::condition_variable;
uint64_t nextTicket = 0;
uint64_t serving = 0;
thread_local int depth = 0;

void acquire(int& waiting) {
  std::unique_lock lock(mutex);
  uint64_t mine = nextTicket++;
  if (serving == mine) return;
  __atomic_fetch_add(&waiting, 1, __ATOMIC_RELAXED);
  changed.wait(lock, [&] { return serving == mine; });
  __atomic_fetch_sub(&waiting, 1, __ATOMIC_RELAXED);
}

void release() {
  {
    std::lock_guard lock(mutex);
    ++serving;
  }
  changed.notify_all();
}
}  // namespace

void World::enter() {
  if (depth++ == 0) acquire(waiting_);
}

void World::leave() {
  if (--depth == 0) release();
}

void World::handOver() {
  if (depth == 0) return;
  release();
  acquire(waiting_);
}

World::Unlock::Unlock() : depth_(depth) {
  depth = 0;
  if (depth_) release();
}

World::Unlock::~Unlock() {
  if (depth_) acquire(waiting_);
  depth = depth_;
}
