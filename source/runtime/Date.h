// Date and time, to the millisecond. Methods use the user's time zone, or UTC if their name says so. Months count from
// 0, days of the week from Sunday.
#pragma once

#include <ctime>

#include "runtime/runtime.h"

class Date : public Object {
 public:
  void construct(int year, int month, int day, int hour, int min, int sec);
  static Ref<Date> now();
  static Ref<Date> fromTime(double milliseconds);  // Unix time, since 1970
  // Accepts a date with a time, such as "2024-02-29 13:05:00", a date alone, or a time alone.
  static Ref<Date> fromString(const String& text);

  double getTime() const { return time_; }
  int getFullYear() const { return local().tm_year + 1900; }
  int getMonth() const { return local().tm_mon; }
  int getDate() const { return local().tm_mday; }
  int getDay() const { return local().tm_wday; }
  int getHours() const { return local().tm_hour; }
  int getMinutes() const { return local().tm_min; }
  int getSeconds() const { return local().tm_sec; }
  int getUTCFullYear() const { return universal().tm_year + 1900; }
  int getUTCMonth() const { return universal().tm_mon; }
  int getUTCDate() const { return universal().tm_mday; }
  int getUTCDay() const { return universal().tm_wday; }
  int getUTCHours() const { return universal().tm_hour; }
  int getUTCMinutes() const { return universal().tm_min; }
  int getUTCSeconds() const { return universal().tm_sec; }
  // Minutes to add to local time to get UTC.
  int getTimezoneOffset() const { return static_cast<int>(-local().tm_gmtoff / 60); }
  String toString() override;

  HIDDEN std::tm local() const { return parts(localtime_r); }

 private:
  std::tm universal() const { return parts(gmtime_r); }
  std::tm parts(std::tm* (*split)(const std::time_t*, std::tm*)) const;
  double time_ = 0;
};
