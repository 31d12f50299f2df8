#include "jivo/backend/system/WayOut.h"

#include <algorithm>
#include <climits>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/util/FlxTimer.h"
#include "flixel/util/FlxTimerManager.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/system/Notice.h"
#include "jivo/editors/ui/UISubstateWindow.h"
#include "jivo/game/PlayState.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/ModsState.h"
#include "jivo/options/OptionsTree.h"
#include "jivo/options/TreeMenu.h"
#include "lime/app/Application.h"
#include "lime/ui/KeyCode.h"
#include "lime/ui/Window.h"
#include "openfl/display/Stage.h"

namespace jivo::backend::system {
namespace {

using flixel::FlxG;
using flixel::FlxState;
using lime::ui::KeyCode;

constexpr int kLong = 2000, kHint = 500, kTogether = 3000, kSlowFrame = 100;  // milliseconds

// Name of the screen's class and of its script, because all screens that consist only of scripts have the same class.
std::string nameOf(const Ref<FlxState>& screen) {
  const Ref<MusicBeatState> state = screen.as<MusicBeatState>();
  const Ref<MusicBeatSubstate> over = screen.as<MusicBeatSubstate>();
  const String script = state ? state->scriptName : over ? over->scriptName : String();
  return screen->getClass()->name().str() + ":" + (script ? script.str() : "") + "\n";
}

// Returns the names of the open screens, with the number of pages in menus. If the result has changed since the key was
// pressed, a screen has handled the key. The result doesn't change if a screen is only opened again, or revealed by a
// transition.
std::string openScreens() {
  std::string names;
  for (const Ref<FlxState>& screen : flixel::stackFrom(FlxG::state)) {
    if (const auto transition = screen.as<MusicBeatTransition>(); !transition || transition->newState)
      names += nameOf(screen);
    if (const auto menu = screen.as<options::TreeMenu>(); menu && menu->optionsTree)
      names += std::to_string(menu->optionsTree->length);
  }
  return names;
}

bool isEditor(const Ref<FlxState>& screen) {
  return screen.as<editors::ui::UISubstateWindow>() ||
         (screen.as<editors::ui::UIState>() && !screen.as<options::TreeMenu>());
}

bool isEditing() { return std::ranges::any_of(flixel::stackFrom(FlxG::state), isEditor); }

bool isCutscene() {
  const auto song = Ref<FlxState>(FlxG::state).as<game::PlayState>();
  return song && song->playsCutscene();
}

// Restarts updates, keys, tweens, timers and the game's clock, which scripts may have stopped: otherwise the next
// screen wouldn't react either.
void wake() {
  FlxG::state->active = FlxG::state->exists = true;
  FlxG::keys->enabled = true;
  flixel::tweens::FlxTween::globalManager->active = flixel::util::FlxTimer::globalManager->active = true;
  if (!(FlxG::timeScale > 0)) FlxG::timeScale = 1;
}

class WayOut {
 public:
  bool isDown() const { return isDown_; }

  void press() {
    isDown_ = true;
    since_ = clock_;
    screensAtPress_ = openScreens();
  }

  void release() {
    isDown_ = false;
    leftScreen_ = nullptr;
    if (!isUnanswered()) return;
    const int first = std::exchange(taps_[0], std::exchange(taps_[1], clock_));
    // Third press without effect: the player is stuck.
    if (clock_ - first < kTogether) showHint("Hold Escape", kTogether);
  }

  void pass(int milliseconds) {
    const int before = clock_ - since_;
    // A long frame, such as one in which a screen opens, counts as 100 ms. Otherwise it could turn a short press into a
    // long one.
    clock_ += std::min(milliseconds, kSlowFrame);
    const auto reaches = [&](int moment) {
      return isDown_ && before < moment && clock_ - since_ >= moment && isUnanswered();
    };
    if (reaches(kHint)) showHint("Keep holding Escape", kLong - kHint);
    if (reaches(kLong)) leaveScreen();
    // Opens the mod selection screen if the screen that the player has left opens again. This happens if it was the
    // main menu, or if a mod opens it instead of the requested menu.
    if (leftScreen_ && FlxG::state.get() != leftScreen_ && nameOf(FlxG::state) == nameOf(leftScreen_)) {
      leftScreen_ = nullptr;
      menus::ModsState::open();
    }
  }

 private:
  bool isUnanswered() const { return openScreens() == screensAtPress_ && !isEditing(); }

  void leaveScreen() {
    const Ref<FlxState> screen = FlxG::state;
    if (!isCutscene()) leftScreen_ = screen;
    if (const auto song = screen.as<game::PlayState>())
      song->leave();
    else
      FlxG::game->_requestedState = make<menus::MainMenuState>();
    wake();
  }

  void showHint(const char* keys, int milliseconds) {
    if (hint_ && hint_->parent) hint_->parent->removeChild(hint_);
    hint_ = make<Notice>(String(keys) + (isCutscene() ? " to skip" : " to leave"), milliseconds);
    hint_->backgroundColor = 0x173d4a;  // red is for errors
    Main::instance->addChild(hint_);
  }

  bool isDown_ = false;
  int clock_ = 0, since_ = 0;
  int taps_[2] = {-kTogether, -kTogether};  // times of the last two presses without effect
  std::string screensAtPress_;              // openScreens() at the press
  Ref<FlxState> leftScreen_;                // screen that was left; null after the key's release
  Ref<Notice> hint_;
};

}  // namespace

void offerWayOut() {
  static WayOut wayOut;
  const auto& program = lime::app::Application::current;
  const Ref<lime::app::Event> downs = program->window->onKeyDown;
  const auto press = [downs](int key, int) {
    if (key != KeyCode::ESCAPE) return;
    // Cancels the repeated events of a held key. If a script has disabled the keyboard, the game hasn't noticed the
    // first event, so the next screen would take a repeated event for a new press.
    wayOut.isDown() ? downs->cancel() : wayOut.press();
  };
  const auto release = [](int key, int) {
    if (key == KeyCode::ESCAPE) wayOut.release();
  };
  downs->add(press, false, INT_MAX);
  program->window->onKeyUp->add(release, false, INT_MAX);
  program->onUpdate->add([](int milliseconds) { wayOut.pass(milliseconds); });
}

}  // namespace jivo::backend::system
