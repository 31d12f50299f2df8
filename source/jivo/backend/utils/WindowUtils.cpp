#include "jivo/backend/utils/WindowUtils.h"

#include <limits>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxSubState.h"
#include "lime/app/Application.h"
#include "lime/ui/Window.h"

namespace jivo::backend::utils {
namespace {

using flixel::FlxG;
using lime::app::Application;

// From this time on (in the game's ticks), closing the window again ends the game, because the player had time to read
// the question.
double answerable = 0;

// Whether the first attempt to close the window was cancelled, or the question is open and not about to close.
bool isAsked() {
  const Ref<flixel::FlxState> below = WindowUtils::question ? WindowUtils::question->_parentState : nullptr;
  return WindowUtils::__triedClosing || (below && !below->_requestSubStateReset);
}

// Debounces closing: the second close ends the game only if the question has been visible for a moment. A double click
// closes twice, and a window in the background draws nothing, so the player may not have seen the question.
void onClose() {
  constexpr int kReadingTime = 500;  // milliseconds
  const bool asked = isAsked();
  if (WindowUtils::preventClosing && !(asked && FlxG::game->ticks >= answerable)) {
    Application::current->window->onClose->cancel();
    Application::current->window->focus();
    if (asked) return;
    WindowUtils::__triedClosing = true;
    answerable = std::numeric_limits<double>::infinity();
    FlxG::signals->postDraw->addOnce([] { answerable = FlxG::game->ticks + kReadingTime; });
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
