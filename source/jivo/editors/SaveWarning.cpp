#include "jivo/editors/SaveWarning.h"

#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "lime/app/Application.h"

namespace jivo::editors {
namespace {

using backend::utils::WindowUtils;
using flixel::FlxG;
using flixel::FlxState;
using ui::UIWarningSubstate;
using ui::WarningButtonDef;

// An open dialog keeps what was typed into it; a menu may go.
FlxState* topmost() {
  FlxState* top = FlxG::state.get().get();
  while (top->subState && !top->subState.as<ui::UIContextMenu>()) top = top->subState;
  return top;
}

}  // namespace

void SaveWarning::init() {
  showWarning = false;
  WindowUtils::onClosing = Function([] {
    if (showWarning) triggerWarning(true);
  });
}

void SaveWarning::reset() {
  showWarning = false;
  selectionClass = nullptr;
  saveFunc = warningFunc = nullptr;
}

bool SaveWarning::set_showWarning(bool value) { return showWarning_ = WindowUtils::preventClosing = value; }

void SaveWarning::cancel(bool closingWindow) {
  if (closingWindow) WindowUtils::resetClosing();
}

void SaveWarning::leave(bool closingWindow) {
  if (closingWindow) {
    WindowUtils::preventClosing = false;
    WindowUtils::resetClosing();
    lime::app::Application::current->exit();
  } else if (selectionClass) {
    FlxG::switchState(selectionClass->create(nullptr, 0).to<Ref<FlxState>>());
  }
}

void SaveWarning::saveAndLeave(bool closingWindow) {
  const Value saved = saveFunc ? saveFunc() : Value();
  if (saved.isNull() || saved.toBool())
    leave(closingWindow);
  else
    cancel(closingWindow);
}

void SaveWarning::triggerWarning(bool closingWindow) {
  if (warningFunc) warningFunc(closingWindow);
  if (!ui::UIState::state) return;
  auto button = [&](const char* label, void (*action)(bool)) {
    return WarningButtonDef{
        {"label", label}, {"color", 0x969533}, {"onClick", Function([=] { action(closingWindow); })}};
  };
  topmost()->openSubState(make<UIWarningSubstate>(
      "Unsaved Changes!",
      "Your changes will be lost if you don't save them. (Can't be recovered)\n\n\nWould you like to Cancel?",
      Array<WarningButtonDef>{button("Cancel", cancel), button(closingWindow ? "Exit Game" : "Exit To Menu", leave),
                              button(closingWindow ? "Save & Exit Game" : "Save & Exit To Menu", saveAndLeave)},
      false));
}

}  // namespace jivo::editors
