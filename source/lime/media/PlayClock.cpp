#include "lime/media/PlayClock.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace lime::media {
namespace {

constexpr double kMaxLag = 100;  // ms; larger than any device's steps: if the report lags more, the sound has stopped
constexpr double kMaxFirstLag = 750;  // ms; the same limit before the first report, which some devices delay
constexpr double kPause = 250;        // ms between reads; if longer, the program (perhaps the sound, too) was suspended
constexpr double kCorrectionTime = 100;  // ms; time constant for correcting an error
constexpr double kMemory = 500;          // ms that each of recent_ and before_ covers
constexpr double kMinStep = 2;           // ms that the position must stay the same before a jump gives an upper bound
// Where the estimate lies between the lower (0) and the upper bound (1). Not in the middle, because the lower bound is
// exact if the device's steps coincide with our frames.
constexpr double kBetween = 0.25;

}  // namespace

void PlayClock::start(double time, double now) {
  time_ = time;
  at_ = now;
  asked_ = moved_ = false;
  speed_ = 0;
}

void PlayClock::forget(double now) {
  recent_ = before_ = {};
  recentSince_ = now;
}

void PlayClock::learn(double now, double reported, double speed) {
  if (now - recentSince_ > kMemory) {
    before_ = std::exchange(recent_, {});
    recentSince_ = now;
  }
  if (!asked_ || reported != reported_) {
    if (asked_ && !moved_) {
      moved_ = true;
      forget(now);  // first real report: the bounds so far relied on a guess of when the sound had begun
    } else if (asked_ && at_ - since_ >= kMinStep) {
      recent_.high = std::min(recent_.high, reported - speed * at_);
    }
    asked_ = true;
    reported_ = reported;
    since_ = now;
  }
  recent_.low = std::max(recent_.low, reported - speed * now);
}

double PlayClock::read(double now, double reported, double speed) {
  const double passed = now - at_;
  if (speed != speed_) {
    forget(now);
    recent_.low = time_ - speed * at_;
    speed_ = speed;
  }
  const bool slept = passed > kPause;
  if (slept) forget(now);
  learn(now, reported, speed);

  const double low = std::max(recent_.low, before_.low), high = std::min(recent_.high, before_.high);
  double heard = speed * now + low + (high > low && std::isfinite(high) ? (high - low) * kBetween : 0);
  if (heard - reported > (moved_ ? kMaxLag : kMaxFirstLag) * speed) {
    forget(now);
    recent_.low = reported - speed * now;
    heard = reported;
  }
  const double even = slept ? time_ : time_ + speed * passed, error = heard - even;
  const double next = error > kMaxLag ? heard : even + error * (1 - std::exp(-passed / kCorrectionTime));
  time_ = std::max(time_, next);
  at_ = now;
  return time_;
}

double PlayClock::read(double now, double speed) {
  time_ += speed * (now - at_);
  at_ = now;
  return time_;
}

void PlayClock::countFrom(double time) {
  for (double* one : {&time_, &reported_, &recent_.low, &recent_.high, &before_.low, &before_.high}) *one -= time;
}

}  // namespace lime::media
