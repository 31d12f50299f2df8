// The one lock that guards all objects. References count without atomics because of it.
//
// The main thread holds it while a frame runs and lets go where it only waits. Script threads take
// turns with it. Threads that touch nothing but plain bytes (decoders, archives) never ask for it.
#pragma once

class World {
 public:
  static void enter();  // nests
  static void leave();
  // Lets another thread have a turn if one is waiting. Costs a load when none is.
  static void yield() {
    if (__atomic_load_n(&waiting_, __ATOMIC_RELAXED) > 0) handOver();
  }

  struct Lock {
    Lock() { enter(); }
    ~Lock() { leave(); }
    Lock(const Lock&) = delete;
  };
  // Around a call that blocks: the thread steps out completely and comes back afterwards.
  struct Unlock {
    Unlock();
    ~Unlock();
    Unlock(const Unlock&) = delete;

   private:
    int depth_;
  };

 private:
  static void handOver();
  static int waiting_;  // a std::atomic would bring a tenth of what each file reads
};
