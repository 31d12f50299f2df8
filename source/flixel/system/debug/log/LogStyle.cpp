/*
 * Creates the shared styles once, during static initialization. NORMAL uses the defaults of
 * construct(), so it has no prefix and its text is white.
 */
#include "flixel/system/debug/log/LogStyle.h"

namespace flixel::system::debug::log {

const Ref<LogStyle> LogStyle::NORMAL = make<LogStyle>();
const Ref<LogStyle> LogStyle::WARNING = make<LogStyle>("[WARNING] ", "D9F85C", 12);
const Ref<LogStyle> LogStyle::ERROR = make<LogStyle>("[ERROR] ", "FF8888", 12);
const Ref<LogStyle> LogStyle::NOTICE = make<LogStyle>("[NOTICE] ", "5CF878", 12);
const Ref<LogStyle> LogStyle::CONSOLE = make<LogStyle>("> ", "5A96FA", 12);

}  // namespace flixel::system::debug::log
