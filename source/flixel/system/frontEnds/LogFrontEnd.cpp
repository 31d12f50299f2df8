#include "flixel/system/frontEnds/LogFrontEnd.h"

#include "openfl/utils/Log.h"

namespace flixel::system::frontEnds {

void LogFrontEnd::advanced(const Value& data, const Ref<LogStyle>& style, bool fireOnce) {
  if (onLogs) {
    onLogs(data, style, fireOnce);
    return;
  }
  auto* list = objectAs<ArrayObject>(data.object());
  String text = list ? list->join(" ") : data.toString();
  if (fireOnce && !seen_.insert(text).second) return;
  openfl::utils::logError(style ? style->prefix + text : text);
}

}  // namespace flixel::system::frontEnds
