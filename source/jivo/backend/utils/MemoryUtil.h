#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// Memory functions for mods. Reference counting frees most objects; the garbage collector frees reference cycles.
class MemoryUtil : public Object {
 public:
  static inline int disableCount = 0;
  static inline int _nb = 0;
  static inline int _nbD = 0;
  static inline Ref<Object> _zombie;

  static void init() {}
  static void askDisable() { change(1); }
  static void askEnable() { change(-1); }
  static void clearMinor() { Heap::endFrame(); }
  static void clearMajor();
  static void enable() { Heap::automatic = true; }
  static void disable() { Heap::automatic = false; }
  static double currentMemUsage() { return static_cast<double>(Heap::bytes()); }
  static double getTotalMem();  // megabytes
  static String getMemType();
  static void destroyFlixelZombies();  // only prints _nb and _nbD, because there are no such objects

 private:
  static void change(int by);
};

}  // namespace jivo::backend::utils
