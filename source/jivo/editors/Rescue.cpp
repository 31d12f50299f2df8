#include "jivo/editors/Rescue.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/Notice.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/ui/UIState.h"
#include "lime/app/Application.h"
#include "vscript/Machine.h"

namespace jivo::editors {

using backend::system::Logs;
using flixel::FlxG;

void Rescue::init() {
  lime::app::Application::current->onExit->add(onExit);
  FlxG::signals->postStateSwitch->add([] {
    // If showWarning is true, the new screen is an editor that continues with the unsaved changes, and asks before they
    // are lost.
    if (!SaveWarning::showWarning) autosave();
  });
  // Autosave when a script hangs in a playtest, because the player may kill the game. Not when a script hangs in an
  // editor: the script may have made only half of a change to the data.
  vscript::Machine::onStandstill = [] {
    if (!ui::UIState::state) autosave();
  };
  vscript::Machine::isGivenUp = lime::app::Application::isAskedToClose;
}

void Rescue::autosave() {
  if (isDiscarded()) save = nullptr;
  const String news = save ? save().to<String>() : String();
  if (!news) return;
  Logs::trace(news, backend::system::Level::WARNING, backend::utils::ConsoleColor::YELLOW);
  backend::system::Notice::show(news);
}

// Saves the input of open dialogs first, because the player can't click "Save & Close" any more.
void Rescue::onExit() {
  if (save) SaveWarning::finishDialogs();
  autosave();
}

void Rescue::discardOnSwitch(const Ref<flixel::FlxState>& next) {
  next_ = next;
  if (!next) save = nullptr;
}

bool Rescue::isDiscarded() { return next_ && FlxG::game->_requestedState == next_; }

}  // namespace jivo::editors
