/*
 * Formats and shifts dates, and splits durations into units or adds them up again. Date does the
 * calendar work: format and getMonthDays take their fields from its local time, and delta returns
 * a new Date and leaves its argument unchanged.
 */
#include "runtime/DateTools.h"

#include <cmath>

String DateTools::format(const Ref<Date>& date, const String& form) {
  std::tm parts = date->local();
  // strftime returns 0 for a full buffer, but also for an empty result. The space at the end rules out an empty result.
  std::string spaced = form.str() + ' ', text(spaced.size() + 100, '\0');
  size_t size;
  while (!(size = std::strftime(text.data(), text.size(), spaced.c_str(), &parts))) text.resize(text.size() * 2);
  // Drops the added space.
  return std::string_view(text.data(), size - 1);
}

Ref<Date> DateTools::delta(const Ref<Date>& date, double milliseconds) {
  return Date::fromTime(date->getTime() + milliseconds);
}

int DateTools::getMonthDays(const Ref<Date>& date) {
  std::tm parts = date->local();
  // Day 0 of the next month is normalized to the last day of this one: for February 2024, month 2
  // and day 0 give 29. December works too, as month 12 rolls over into the next year.
  return ::make<Date>(parts.tm_year + 1900, parts.tm_mon + 1, 0, 12, 0, 0)->getDate();
}

Record DateTools::parse(double milliseconds) {
  double seconds = milliseconds / 1000, minutes = seconds / 60, hours = minutes / 60;
  auto whole = [](double count) { return Value(count).toInt(); };
  // Each remainder drops what the next larger unit holds: 90061001 gives 1 for every field. A
  // negative duration gives parts that are negative or zero.
  return Record{{"ms", std::fmod(milliseconds, 1000)},
                {"seconds", whole(std::fmod(seconds, 60))},
                {"minutes", whole(std::fmod(minutes, 60))},
                {"hours", whole(std::fmod(hours, 24))},
                {"days", whole(hours / 24)}};
}

double DateTools::make(const Record& parts) {
  return parts.get<double>("ms"_s) + seconds(parts.get<double>("seconds"_s)) + minutes(parts.get<double>("minutes"_s)) +
         hours(parts.get<double>("hours"_s)) + days(parts.get<double>("days"_s));
}
