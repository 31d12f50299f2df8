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
  lime::app::Application::current->onExit->add(end);
  FlxG::signals->postStateSwitch->add([] {
    if (!SaveWarning::showWarning) run();  // else this screen asks
  });
  // Somebody may lose patience with the song that is tried out. An editor itself may be in the middle of a change.
  vscript::Machine::onStandstill = [] {
    if (!ui::UIState::state) run();
  };
  vscript::Machine::isGivenUp = lime::app::Application::isAskedToClose;
}

void Rescue::run() {
  if (isGivenUp()) save = nullptr;
  const String news = save ? save().to<String>() : String();
  if (!news) return;
  Logs::trace(news, backend::system::Level::WARNING, backend::utils::ConsoleColor::YELLOW);
  backend::system::Notice::show(news);
}

// What stands in an editor's dialogs belongs to its work, and nobody can press their buttons any more.
void Rescue::end() {
  if (save) SaveWarning::finishDialogs();
  run();
}

void Rescue::giveUp(const Ref<flixel::FlxState>& next) {
  next_ = next;
  if (!next) save = nullptr;
}

bool Rescue::isGivenUp() { return next_ && FlxG::game->_requestedState == next_; }

}  // namespace jivo::editors
