// The global lock that guards all objects, like the GIL of other interpreters. Reference counts needn't be atomic,
// because they change only under this lock.
//
// The main thread holds the lock during a frame, and releases it while waiting. Script threads take turns with the
// lock. Worker threads that use nothing but plain bytes (decoders, archives) don't need it.
#pragma once

class World {
 public:
  static void enter();  // reentrant: each call needs its own leave()
  static void leave();
  // Lets a waiting thread use the lock for a while. Costs one memory read if no thread is waiting.
  static void yield() {
    if (__atomic_load_n(&waiting_, __ATOMIC_RELAXED) > 0) handOver();
  }

  struct Lock {
    Lock() { enter(); }
    ~Lock() { leave(); }
    Lock(const Lock&) = delete;
  };
  // Releases the lock during a blocking call, even if this thread has called enter() several times, and takes it again
  // afterwards.
  struct Unlock {
    Unlock();
    ~Unlock();
    Unlock(const Unlock&) = delete;

   private:
    int depth_;
  };

 private:
  static void handOver();
  static int waiting_;  // not std::atomic: its header would be a tenth of what every file has to parse
};
