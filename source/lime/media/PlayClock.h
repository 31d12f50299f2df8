// Playback position of a sound, to the millisecond: estimates the offset between the sound and the computer's clock
// from lower and upper bounds.
//
// Audio devices take sound in blocks: the position that they report stays the same for 10 to 30 ms and then jumps
// (jitter), and some devices report nothing until they have played for a while. But the sound itself runs evenly, so
// the offset hardly changes, and each report gives a bound for it. Lower bound: the sound is never behind the reported
// position. Upper bound: when the position jumps, the sound hadn't reached the new position at the previous read. The
// bounds are soon only a millisecond or two apart. The returned time runs with the computer's clock, approaches the
// estimate gradually, and never goes back.
#pragma once

#include <limits>

namespace lime::media {

class PlayClock {
 public:
  // Times are in milliseconds; "now" may come from any steady clock.
  void start(double time, double now);
  double read(double now, double reported, double speed);
  // Continues at "speed" while the device reports no position.
  double read(double now, double speed);
  // Subtracts "time" from all positions: for a looping sound that has begun its next pass without a gap.
  void countFrom(double time);

 private:
  // Bounds of the offset: the sound's time when "now" is 0.
  struct Bounds {
    double low = -std::numeric_limits<double>::infinity();
    double high = std::numeric_limits<double>::infinity();
  };
  void forget(double now);
  void learn(double now, double reported, double speed);

  double time_ = 0, at_ = 0;  // the last returned position, and when it was returned
  double speed_ = 0;
  double reported_ = 0, since_ = 0;     // the last reported position, and when it last changed
  bool asked_ = false, moved_ = false;  // since start(): whether a position was reported, and whether it has changed
  // Sound cards run a little faster or slower than computers (clock drift), so only the bounds of the last second
  // count: those of the current half second (recent_) and of the half second before it (before_).
  Bounds recent_, before_;
  double recentSince_ = 0;  // when recent_ began
};

}  // namespace lime::media
