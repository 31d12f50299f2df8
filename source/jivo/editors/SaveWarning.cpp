#include "jivo/editors/SaveWarning.h"

#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "flixel/system/Contain.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/Rescue.h"
#include "jivo/editors/SaveSubstate.h"
#include "jivo/editors/charter/EachTrack.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIContextMenu.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UISubstateWindow.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "lime/app/Application.h"
#include "lime/ui/Window.h"

namespace jivo::editors {
namespace {

using backend::MusicBeatTransition;
using backend::utils::WindowUtils;
using flixel::FlxG;
using flixel::FlxState;
using flixel::FlxSubState;
using ui::UISubstateWindow;
using ui::UIWarningSubstate;
using ui::WarningButtonDef;

Ref<FlxSubState> latestQuestion;  // the sub-state that shows the last question

// Whether the question may replace this sub-state. True for sub-states without user input: a context menu, the
// sub-state that waits for the system's file dialog, or an earlier question.
bool isReplaceable(const Ref<FlxState>& open) {
  return open.as<ui::UIContextMenu>() || open.as<SaveSubstate>() || open == latestQuestion;
}

Ref<FlxState> topmost() {
  Ref<FlxState> top;
  for (const Ref<FlxState>& screen : flixel::stackFrom(FlxG::state)) {
    if (isReplaceable(screen)) break;
    top = screen;
    if (top->_requestSubStateReset) break;
  }
  return top;
}

// Returns the topmost dialog with unsaved input. If "above" is given, returns the next such dialog below it.
Ref<UISubstateWindow> openDialog(const Ref<UISubstateWindow>& above = nullptr) {
  Ref<UISubstateWindow> found;
  for (const Ref<FlxState>& at : flixel::stackFrom(FlxG::state)) {
    if (at == above) break;
    if (auto dialog = at.as<UISubstateWindow>(); dialog && dialog->save && dialog->touched) found = dialog;
    if (at->_requestSubStateReset) break;  // the sub-states above are about to close
  }
  return found;
}

bool isUnsaved() { return SaveWarning::showWarning || openDialog(); }

// Whether a transition is running. Then the question must wait, because it would close together with the transition. A
// transition that a script keeps open after its animation doesn't count, or the game could never be closed.
bool isTransitionRunning() {
  if (MusicBeatTransition::isSwitchPending()) return true;
  const auto transition = FlxG::state->subState.as<MusicBeatTransition>();
  if (!transition) return MusicBeatTransition::isLeaving();
  return transition->transitionTween && !transition->transitionTween->finished;
}

// Waits for the end of the transition, then requests again to close the window or to leave the editor. addOnce()
// ignores duplicates, so several requests lead to one question. close() checks again whether anything is unsaved.
template <bool closingWindow>
void askAfterTransition() {
  if (isTransitionRunning())
    FlxG::signals->postUpdate->addOnce(Function(&askAfterTransition<closingWindow>));
  else if (closingWindow)
    lime::app::Application::current->window->close();
  else
    SaveWarning::triggerWarning();
}

}  // namespace

void SaveWarning::init() {
  Rescue::init();
  showWarning = false;
  WindowUtils::onClosing = Function([] {
    if (isUnsaved()) triggerWarning(true);
  });
}

void SaveWarning::reset() {
  showWarning = false;
  selectionClass = nullptr;
  saveFunc = warningFunc = nullptr;
  latestQuestion = WindowUtils::question = nullptr;
}

bool SaveWarning::set_showWarning(bool value) {
  showWarning_ = value;
  updateGuard();
  return value;
}

void SaveWarning::updateGuard() { WindowUtils::preventClosing = isUnsaved(); }

void SaveWarning::leave(bool closingWindow) {
  if (closingWindow) {
    Rescue::discardOnSwitch(nullptr);
    WindowUtils::preventClosing = false;
    lime::app::Application::current->exit();
  } else if (selectionClass) {
    const auto next = selectionClass->create(nullptr, 0).to<Ref<FlxState>>();
    Rescue::discardOnSwitch(next);
    FlxG::switchState(next);
  }
}

bool SaveWarning::finishDialogs() {
  for (Ref<UISubstateWindow> dialog = openDialog(); dialog; dialog = openDialog(dialog)) {
    bool done = false;
    flixel::system::contain(dialog.get(), "finish", [&] { done = dialog->saveAndClose(); });
    if (!done) return false;
  }
  return true;
}

// Saves the open dialogs first, because their input is part of what "saveFunc" saves. If anything can't be saved, the
// editor stays open.
void SaveWarning::saveAndLeave(bool closingWindow) {
  if (!finishDialogs()) return;
  const struct Again {
    ~Again() { retrySave = nullptr; }
  } whileSaving;
  retrySave = Function([=] { saveAndLeave(closingWindow); });
  if (!saveFunc || dialog::trySave(saveFunc)) leave(closingWindow);
}

void SaveWarning::ask(const Ref<FlxSubState>& question, bool closingWindow) {
  question->openCallback = flixel::util::whileAlive(question, [asked = question.get()] {
    auto running = Array<Ref<FlxState>>::make();
    for (const Ref<FlxState>& at : flixel::stackFrom(FlxG::state)) {
      if (at.get() == asked) break;
      if (std::exchange(at->persistentUpdate, false)) running.push(at);
    }
    asked->closeCallback = Function([running] {
      if (MusicBeatTransition::isLeaving()) return;
      for (const Ref<FlxState>& each : running) each->persistentUpdate = true;
    });
  });
  // The question replaces a context menu that was requested in this frame, so that menu never opens. Without this call,
  // UIState would still treat it as the open menu.
  if (ui::UIState::state) ui::UIState::state->closeCurrentContextMenu();
  const Ref<FlxState> top = topmost();
  top->openSubState(question);
  // A script may replace the question with its own sub-state. If the script cancels every sub-state, open the question
  // anyway: otherwise the changes would be lost, or the game couldn't be closed any more.
  if (!top->_requestedSubState) top->FlxState::openSubState(question);
  latestQuestion = top->_requestedSubState;
  WindowUtils::question = closingWindow ? latestQuestion : nullptr;
  WindowUtils::resetClosing();  // from now on, WindowUtils::question shows whether the player was asked about closing
}

void SaveWarning::triggerWarning(bool closingWindow) {
  if (isTransitionRunning()) {
    WindowUtils::resetClosing();
    return closingWindow ? askAfterTransition<true>() : askAfterTransition<false>();
  }
  if (warningFunc) warningFunc(closingWindow);
  if (!ui::UIState::state) return;
  charter::pausePlayback();
  const Ref<UISubstateWindow> dialog = openDialog();
  const String entered = dialog ? "So will what you entered in \""_s + dialog->winTitle + "\".\n"_s : ""_s;
  auto button = [&](const char* label, void (*action)(bool)) {
    return WarningButtonDef{{"label", label},
                            {"color", 0x969533},
                            {"onClick", action ? Function([=] { action(closingWindow); }) : Function()}};
  };
  ask(make<UIWarningSubstate>(
          "Unsaved Changes!",
          "Your changes will be lost if you don't save them. (Can't be recovered)\n\n"_s + entered +
              "\nWould you like to Cancel?"_s,
          Array<WarningButtonDef>{button("Cancel", nullptr),
                                  button(closingWindow ? "Exit Game" : "Exit To Menu", leave),
                                  button(closingWindow ? "Save & Exit Game" : "Save & Exit To Menu", saveAndLeave)},
          false),
      closingWindow);
}

}  // namespace jivo::editors
