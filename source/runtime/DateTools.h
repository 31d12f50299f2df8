// Formats dates, and converts durations to and from milliseconds.
#pragma once

#include "runtime/Date.h"

class DateTools : public Object {
 public:
  static String format(const Ref<Date>& date, const String& form);  // "form" has strftime specifiers: %Y %m %d ...
  static Ref<Date> delta(const Ref<Date>& date, double milliseconds);
  static int getMonthDays(const Ref<Date>& date);
  static double seconds(double count) { return count * 1000; }
  static double minutes(double count) { return count * 60000; }
  static double hours(double count) { return count * 3600000; }
  static double days(double count) { return count * 86400000; }
  static Record parse(double milliseconds);  // splits a duration into days, hours, minutes, seconds and ms
  static double make(const Record& parts);   // the duration in milliseconds: the reverse of parse
};
