#pragma once

#include <memory>

#include "away3d/animators/Motion.h"
#include "away3d/library/assets/IAsset.h"

namespace away3d::animators {

// Plays a model's animation clips, one at a time and in a loop. The first clip starts automatically.
class AnimatorBase : public library::assets::IAsset {
 public:
  using Self = AnimatorBase;
  Array<String> animationNames = Array<String>::make();
  PROPERTY_READER(String, activeAnimationName);
  double playbackSpeed = 1;
  String get_assetType() override { return "animator"_s; }

  void play(const String& name);  // from the clip's beginning; an unknown name only logs a warning
  void stop() { playing_ = false; }
  void start() { playing_ = true; }
  String get_activeAnimationName() { return clip_ < 0 ? String() : animationNames[clip_]; }

  HIDDEN void setMotion(std::shared_ptr<const Motion> motion);
  HIDDEN void advance(double seconds);
  // Current pose of a skeleton: transforms of its joints relative to the model.
  HIDDEN const std::vector<core::math::Affine>& joints();
  // For vertex animation: the two poses to interpolate between, and the second pose's share (0..1).
  struct Between {
    int from = 0, to = 0;
    float share = 0;
  };
  HIDDEN Between poses() const;

 private:
  const Motion::Clip* clip() const { return clip_ < 0 ? nullptr : &motion_->clips[clip_]; }
  std::shared_ptr<const Motion> motion_ = std::make_shared<Motion>();  // empty if a script created the animator
  std::vector<core::math::Affine> joints_;
  bool changed_ = true;
  bool playing_ = true;
  int clip_ = -1;
  double time_ = 0;
};

}  // namespace away3d::animators
