/*
 * Volume and pan of a sound as plain values, which SoundChannel copies and limits when it applies
 * them.
 */
#pragma once

#include "runtime/runtime.h"

namespace openfl::media {

class SoundTransform : public Object {
 public:
  double volume = 1;
  double pan = 0;  // -1 left, 1 right

  void construct(double vol = 1, double panning = 0) {
    volume = vol;
    pan = panning;
  }
  Ref<SoundTransform> clone() const { return make<SoundTransform>(volume, pan); }
};

}  // namespace openfl::media
