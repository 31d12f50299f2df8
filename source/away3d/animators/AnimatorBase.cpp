/*
 * Plays one clip of a model's motion at a time and turns its keys into a transform for each joint.
 * setMotion() must come first, because play() and joints() read the motion without checking for
 * null. play() and advance() only set the clip and the time and mark the pose as changed; joints()
 * calculates it on the next call and otherwise returns the stored result. poses() uses the same
 * time, but gives the numbers of two neighboring poses and the share between them.
 */
#include "away3d/animators/AnimatorBase.h"

#include <algorithm>
#include <cmath>

#include "lime/utils/Log.h"

namespace away3d::animators {

using core::math::Affine;

namespace {

template <size_t N>
std::array<float, N> at(const std::vector<Motion::Key<N>>& keys, double time) {
  // Finds the first key later than `time`, so the keys must be sorted and there must be at least
  // one. Outside their range the first or last value holds. As `next` is strictly later than
  // `before`, the division below can't be by zero, even if keys share a time.
  const auto next = std::upper_bound(keys.begin(), keys.end(), time, [](double t, auto& key) { return t < key.time; });
  if (next == keys.begin()) return next->value;
  const auto before = next - 1;
  if (next == keys.end()) return before->value;
  // For keys at 1 and 3 seconds, a time of 1.5 gives 0.25.
  const auto share = static_cast<float>((time - before->time) / (next->time - before->time));
  std::array<float, N> result = before->value;
  float sign = 1;
  if constexpr (N == 4) {  // quaternions: interpolate along the shorter arc
    float same = 0;
    for (size_t i = 0; i < N; ++i) same += before->value[i] * next->value[i];
    // A quaternion and its negative are the same rotation, so turning the sign changes the path
    // but not the goal.
    if (same < 0) sign = -1;
  }
  for (size_t i = 0; i < N; ++i) result[i] += (next->value[i] * sign - result[i]) * share;
  return result;
}

}  // namespace

void AnimatorBase::setMotion(std::shared_ptr<const Motion> motion) {
  motion_ = std::move(motion);
  for (const auto& clip : motion_->clips) animationNames.push(String(clip.name));
  clip_ = motion_->clips.empty() ? -1 : 0;
}

void AnimatorBase::play(const String& name) {
  const auto& clips = motion_->clips;
  const auto found = std::find_if(clips.begin(), clips.end(), [&](auto& clip) { return name == String(clip.name); });
  // An unknown name only causes a warning; the current clip goes on.
  if (found == clips.end()) {
    return lime::utils::Log::warn("The model has no animation named " + name + ", only " + animationNames.join(", "_s),
                                  "away3d.animators.AnimatorBase");
  }
  clip_ = static_cast<int>(found - clips.begin());
  time_ = 0;
  playing_ = changed_ = true;
}

void AnimatorBase::advance(double seconds) {
  const Motion::Clip* const now = clip();
  if (!playing_ || !now || now->seconds <= 0) return;
  // fmod keeps the sign, so playing backwards can give a time below 0. In a clip of 2 seconds,
  // -0.5 becomes 1.5.
  time_ = std::fmod(time_ + seconds * playbackSpeed, now->seconds);
  if (time_ < 0) time_ += now->seconds;
  // NaN would otherwise stay in the time for good, since each step adds to it.
  if (!std::isfinite(time_)) time_ = 0;
  changed_ = true;
}

const std::vector<Affine>& AnimatorBase::joints() {
  if (!std::exchange(changed_, false)) return joints_;
  const auto& all = motion_->joints;
  joints_.resize(all.size());
  // Joints without a track keep this rest transform.
  for (size_t i = 0; i < all.size(); ++i) joints_[i] = all[i].rest;
  if (const Motion::Clip* const now = clip()) {
    for (const auto& track : now->tracks) {
      Affine& place = joints_[track.joint];
      if (!track.turns.empty())
        place = Affine::fromQuaternion(at(track.turns, time_), place.position(),
                                       track.scales.empty() ? core::math::Vector{1, 1, 1} : at(track.scales, time_));
      if (track.places.empty()) continue;
      const auto to = at(track.places, time_);
      for (int i = 0; i < 3; ++i) place.rows[i][3] = to[i];
    }
  }
  // Until here each transform is relative to its parent. Parents must come before their children
  // in the list, so that the parent's transform is already complete when it is applied.
  for (size_t i = 0; i < all.size(); ++i)
    if (all[i].parent >= 0) joints_[i] = joints_[all[i].parent] * joints_[i];
  return joints_;
}

AnimatorBase::Between AnimatorBase::poses() const {
  const Motion::Clip* const now = clip();
  if (!now || now->poses <= 0 || now->seconds <= 0) return {};
  const double at = time_ / now->seconds * now->poses;
  // Rounding can make the time equal to the clip's length, which would give a pose too many. With
  // 10 poses in 2 seconds, 1.5 seconds gives poses 7 and 8 and a share of 0.5; after pose 9 comes
  // pose 0 again.
  const int from = std::clamp(static_cast<int>(at), 0, now->poses - 1);
  return {now->firstPose + from, now->firstPose + (from + 1) % now->poses, static_cast<float>(at - from)};
}

}  // namespace away3d::animators
