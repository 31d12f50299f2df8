#include "flixel/system/frontEnds/LogFrontEnd.h"

#include "lime/utils/Log.h"

namespace flixel::system::frontEnds {

void LogFrontEnd::advanced(const Value& data, const Ref<LogStyle>& style, bool fireOnce) {
  if (onLogs) {
    onLogs(data, style, fireOnce);
    return;
  }
  auto* list = objectAs<ArrayObject>(data.object());
  String text = list ? list->join(" ") : data.toString();
  if (fireOnce && !seen_.insert(text).second) return;
  using lime::utils::Log;
  if (style == LogStyle::ERROR)
    Log::error(text, "flixel");
  else if (style == LogStyle::WARNING)
    Log::warn(text, "flixel");
  else
    Log::info(text, "flixel");
}

}  // namespace flixel::system::frontEnds
