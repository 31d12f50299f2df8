/*
 * Keeps a point in time as one number, time_, in milliseconds since 1970 UTC, and converts it to
 * and from calendar fields. Fields go in through construct, which reads them as local time. They
 * come out through parts, where the caller's split function chooses the time zone.
 */
#include "runtime/Date.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>

#include "runtime/DateTools.h"

void Date::construct(int year, int month, int day, int hour, int min, int sec) {
  std::tm parts{};
  // The limits keep the subtraction from overflowing an int.
  parts.tm_year = std::clamp(year, -200000, 200000) - 1900;
  parts.tm_mon = month;
  parts.tm_mday = day;
  parts.tm_hour = hour;
  parts.tm_min = min;
  parts.tm_sec = sec;
  // Lets mktime find out whether daylight saving time applies on that day.
  parts.tm_isdst = -1;
  time_ = static_cast<double>(std::mktime(&parts)) * 1000;
}

Ref<Date> Date::now() {
  auto since = std::chrono::system_clock::now().time_since_epoch();
  return fromTime(static_cast<double>(std::chrono::duration_cast<std::chrono::milliseconds>(since).count()));
}

Ref<Date> Date::fromTime(double milliseconds) {
  // The fields are placeholders, as time_ is overwritten below.
  Ref<Date> date = make<Date>(1970, 0, 1, 0, 0, 0);
  // Limited to years that the calendar functions support.
  date->time_ = std::isnan(milliseconds) ? 0 : std::clamp(milliseconds, -6e15, 6e15);
  return date;
}

Ref<Date> Date::fromString(const String& text) {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0, end = 0;
  const int size = static_cast<int>(text.view().size());
  auto read = [&](int wanted, int count) { return count == wanted && end == size; };
  // %n stores how many characters were read, so text after a valid date is rejected.
  if (read(6, std::sscanf(text.c_str(), "%9d-%9d-%9d %9d:%9d:%9d%n", &year, &month, &day, &hour, &minute, &second,
                          &end)) ||
      read(3, std::sscanf(text.c_str(), "%9d-%9d-%9d%n", &year, &month, &day, &end)))
    return make<Date>(year, month - 1, day, hour, minute, second);
  if (read(3, std::sscanf(text.c_str(), "%9d:%9d:%9d%n", &hour, &minute, &second, &end)))
    return fromTime(((hour * 60.0 + minute) * 60 + second) * 1000);
  throwValue("Invalid date format: "_s + text);
}

std::tm Date::parts(std::tm* (*split)(const std::time_t*, std::tm*)) const {
  // Rounds down before 1970 too: -500 ms belongs to second -1, not 0.
  auto seconds = static_cast<std::time_t>(std::floor(time_ / 1000));
  std::tm parts{};
  split(&seconds, &parts);
  return parts;
}

String Date::toString() { return DateTools::format(Ref(this), "%Y-%m-%d %H:%M:%S"_s); }
