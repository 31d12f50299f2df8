/*
 * Answers which keyframe of a layer and which frame of a nested symbol belong to a frame number,
 * and chains transforms. The length is a stored value, so measure() has to run after the layers
 * have changed.
 */
#include "flxanimate/FlxSymbol.h"

#include <algorithm>

namespace flxanimate {

FlxSymbol::Transform FlxSymbol::Transform::operator*(const Transform& o) const {
  return {a * o.a + b * o.c, a * o.b + b * o.d,          c * o.a + d * o.c,
          c * o.b + d * o.d, tx * o.a + ty * o.c + o.tx, tx * o.b + ty * o.d + o.ty};
}

int FlxSymbol::Element::frameOfSymbol(int frame, int begin) const {
  // At least 1, so that an empty symbol doesn't cause a division by zero below. With length 10,
  // firstFrame 8, frame 5 and begin 1, Loop gives 12 % 10 = 2 and Once stops at 9.
  const int length = std::max<int>(symbol->length, 1);
  switch (play) {
    case Play::Still: return firstFrame;
    case Play::Once: return std::min(firstFrame + frame - begin, length - 1);
    case Play::Loop: return (firstFrame + frame - begin) % length;
    // Doesn't count from the keyframe: tweens are exported as one keyframe per frame, so the symbol would restart in
    // every frame.
    case Play::Independent: return frame % length;
  }
  return 0;
}

const FlxSymbol::Keyframe* FlxSymbol::at(const std::vector<Keyframe>& layer, int frame) {
  // The binary search needs keyframes sorted by "begin". "end" is exclusive: a keyframe from 0 to
  // 5 covers the frames 0 to 4.
  auto after = std::upper_bound(layer.begin(), layer.end(), frame,
                                [](int wanted, const Keyframe& key) { return wanted < key.begin; });
  return after == layer.begin() || frame >= std::prev(after)->end ? nullptr : &*std::prev(after);
}

void FlxSymbol::measure() {
  length_ = 0;
  for (const auto& layer : layers)
    if (!layer.empty()) length_ = std::max(length_, layer.back().end);
}

}  // namespace flxanimate
