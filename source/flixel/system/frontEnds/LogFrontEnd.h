// FlxG.log: messages of the framework. They are passed to onLogs; if that is null, to lime::utils::Log.
#pragma once

#include "flixel/system/debug/log/LogStyle.h"

namespace flixel::system::frontEnds {

using debug::log::LogStyle;

class LogFrontEnd : public Object {
 public:
  // Called with (data, style, fireOnce). "data" is one value or an array of values.
  static inline Function onLogs;

  void add(const Value& data) { advanced(data, LogStyle::NORMAL); }
  void warn(const Value& data) { advanced(data, LogStyle::WARNING, true); }
  void error(const Value& data) { advanced(data, LogStyle::ERROR, true); }
  void notice(const Value& data) { advanced(data, LogStyle::NOTICE); }
  virtual void advanced(const Value& data, const Ref<LogStyle>& style = nullptr, bool fireOnce = false);
  void clear();
};

}  // namespace flixel::system::frontEnds
