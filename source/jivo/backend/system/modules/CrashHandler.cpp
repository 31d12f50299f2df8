/*
 * Handles errors that nothing else caught. init() registers onUncaughtError(), which stops the
 * event, lets the application save its work, shows the message with the call stack and ends the
 * process with code 1. onError() takes part by throwing its message as a string.
 */
#include "jivo/backend/system/modules/CrashHandler.h"

#include <cstdio>
#include <cstdlib>

#include "jivo/backend/utils/NativeAPI.h"
#include "lime/app/Application.h"
#include "openfl/Lib.h"
#include "openfl/display/LoaderInfo.h"
#include "openfl/events/ErrorEvent.h"
#include "openfl/events/UncaughtErrorEvent.h"
#include "runtime/CallStack.h"

namespace jivo::backend::system::modules {
namespace {

String stackText() {
  String text = ""_s;
  for (const CallFrame& frame : CallStack::ofError()) {
    std::string line;
    if (!frame.file.empty()) {
      std::string where = " - line " + std::to_string(frame.line);
      line = "(" + frame.file + ")";
      if (frame.type.empty() || frame.method.empty())
        line += where;
      else
        line += " " + frame.type.substr(frame.type.rfind('.') + 1) + "." + frame.method + "()" + where;
    } else if (frame.method.empty()) {
      line = "Native function";
    } else {
      line = (frame.type.empty() ? "" : frame.type + " - ") + frame.method;
    }
    text += String(line) + "\r\n"_s;
  }
  return text;
}

}  // namespace

void CrashHandler::init() {
  openfl::Lib::current->loaderInfo->uncaughtErrorEvents->addEventListener(
      openfl::events::UncaughtErrorEvent::UNCAUGHT_ERROR, onUncaughtError);
}

void CrashHandler::onError(const Value& message) { throwValue(message.toString()); }

void CrashHandler::onUncaughtError(openfl::events::UncaughtErrorEvent* event) {
  static bool handling = false;
  if (handling) std::_Exit(1);  // another error, while the first one was being handled
  // Never cleared, because the process ends below. Saving or the message box could otherwise fail
  // and start the handling again.
  handling = true;
  Value error = event->error;
  String message = error.toString();
  if (auto errorEvent = error.to<Ref<openfl::events::ErrorEvent>>()) message = errorEvent->text;
  event->preventDefault();
  event->stopPropagation();
  event->stopImmediatePropagation();
  // Saves unsaved work first, because the message may stay open for a long time.
  if (const Ref<lime::app::Application> program = lime::app::Application::current) program->announceEnd(1);
  utils::NativeAPI::showMessageBox("Vantor Engine Crash Handler",
                                   "Uncaught Error:"_s + message + "\n\n"_s + stackText(),
                                   utils::MessageBoxIcon::MSG_ERROR);
  // _Exit() skips destructors and exit handlers and may not write out buffered output, so this is
  // done first.
  std::fflush(nullptr);
  std::_Exit(1);
}

}  // namespace jivo::backend::system::modules
