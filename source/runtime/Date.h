// A moment, to the millisecond, in the user's time zone. Months count from 0, days of the week from
// Sunday.
#pragma once

#include <ctime>

#include "runtime/runtime.h"

class Date : public Object {
 public:
  void construct(int year, int month, int day, int hour, int min, int sec);
  static Ref<Date> now();
  static Ref<Date> fromTime(double milliseconds);  // since 1970
  // "2024-02-29 13:05:00", or only the day, or only the time.
  static Ref<Date> fromString(const String& text);

  double getTime() const { return time_; }
  int getFullYear() const { return local().tm_year + 1900; }
  int getMonth() const { return local().tm_mon; }
  int getDate() const { return local().tm_mday; }
  int getDay() const { return local().tm_wday; }
  int getHours() const { return local().tm_hour; }
  int getMinutes() const { return local().tm_min; }
  int getSeconds() const { return local().tm_sec; }
  String toString() override;

  HIDDEN std::tm local() const;

 private:
  double time_ = 0;
};
