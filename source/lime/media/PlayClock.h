// Where a playing sound is heard to be, to the millisecond.
//
// Devices take sound in blocks: the position that they report stands for 10 to 30 ms and then leaps, and
// some report nothing until they have played for a while. The sound itself runs evenly, though, so each report
// says something about all moments: it is never ahead of the sound, and when it leaps, the sound was not there
// yet the last time that we asked. What is left between the two is soon a millisecond or two. The time told here
// runs with the computer's clock, leans towards that place, and never goes back.
#pragma once

#include <limits>

namespace lime::media {

class PlayClock {
 public:
  // Times are milliseconds; "now" is any clock that runs evenly.
  void start(double time, double now);
  double read(double now, double reported, double speed);
  // Without a device to ask.
  double read(double now, double speed);
  // The sound goes on, and from now on its times are counted from a later moment.
  void countFrom(double time);

 private:
  // Of the sound's time at the moment 0 of our clock.
  struct Bounds {
    double low = -std::numeric_limits<double>::infinity();
    double high = std::numeric_limits<double>::infinity();
  };
  void forget(double now);
  void learn(double now, double reported, double speed);

  double time_ = 0, at_ = 0;  // as last told, and when
  double speed_ = 0;
  double reported_ = 0, since_ = 0;
  bool asked_ = false, moved_ = false;
  // Sound cards run a little faster or slower than computers, so only the last second counts.
  Bounds recent_, before_;
  double turn_ = 0;
};

}  // namespace lime::media
