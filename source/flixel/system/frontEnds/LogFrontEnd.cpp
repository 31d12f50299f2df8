/*
 * Hands each message to the onLogs handler or, if there is none, turns it into text and logs it at
 * the level of its style. Texts logged with "fireOnce" are remembered until clear() is called.
 */
#include "flixel/system/frontEnds/LogFrontEnd.h"

#include <unordered_set>

#include "lime/utils/Log.h"

namespace flixel::system::frontEnds {

static std::unordered_set<String> seen;  // messages that were logged with "fireOnce"

void LogFrontEnd::clear() { seen.clear(); }

void LogFrontEnd::advanced(const Value& data, const Ref<LogStyle>& style, bool fireOnce) {
  if (onLogs) {
    onLogs(data, style, fireOnce);
    return;
  }
  auto* list = objectAs<ArrayObject>(data.object());
  String text = list ? list->join(" ") : data.toString();
  // Only the text is compared, not the style: after warn("x"), error("x") logs nothing.
  if (fireOnce && !seen.insert(text).second) return;
  using lime::utils::Log;
  if (style == LogStyle::ERROR)
    Log::error(text, "flixel");
  else if (style == LogStyle::WARNING)
    Log::warn(text, "flixel");
  else
    Log::info(text, "flixel");
}

}  // namespace flixel::system::frontEnds
