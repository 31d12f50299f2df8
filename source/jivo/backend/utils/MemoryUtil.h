#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::utils {

// Memory as mods ask for it. Most objects go when nobody refers to them any more; collecting frees those
// that hold each other.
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
  static void destroyFlixelZombies();  // nothing is held back here, so there are none

 private:
  static void change(int by);
};

}  // namespace jivo::backend::utils
