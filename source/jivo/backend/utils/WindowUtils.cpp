#include "jivo/backend/utils/WindowUtils.h"

#include "lime/app/Application.h"
#include "lime/ui/Window.h"

namespace jivo::backend::utils {
namespace {

using lime::app::Application;

void onClose() {
  if (WindowUtils::preventClosing && !WindowUtils::__triedClosing) {
    Application::current->window->onClose->cancel();
    WindowUtils::__triedClosing = true;
  }
  if (WindowUtils::onClosing) WindowUtils::onClosing();
}

}  // namespace

void WindowUtils::init() {
  resetTitle();
  resetClosing();
  Application::current->window->onClose->add(onClose);
}

String WindowUtils::set_winTitle(const String& value) {
  winTitle_ = value;
  updateTitle();
  return value;
}

String WindowUtils::set_prefix(const String& value) {
  prefix_ = value;
  updateTitle();
  return value;
}

String WindowUtils::set_suffix(const String& value) {
  suffix_ = value;
  updateTitle();
  return value;
}

void WindowUtils::updateTitle() {
  if (Application::current && Application::current->window)
    Application::current->window->title = prefix_ + winTitle_ + suffix_;
}

void WindowUtils::resetAffixes() {
  suffix = ""_s;
  prefix = ""_s;
}

void WindowUtils::resetTitle() {
  winTitle = Application::current->meta.get("name");
  resetAffixes();
}

}  // namespace jivo::backend::utils
