#include "jivo/editors/Rescue.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIState.h"
#include "lime/app/Application.h"

namespace jivo::editors {

using backend::system::Logs;
using flixel::FlxG;

void Rescue::init() {
  lime::app::Application::current->onExit->add(run);
  FlxG::signals->postStateSwitch->add([] {
    if (!SaveWarning::showWarning) run();  // else this screen asks
    const String news = std::exchange(news_, nullptr);
    if (news && ui::UIState::state) dialog::tell(FlxG::state.get().get(), "Unsaved Changes!", news);
  });
}

void Rescue::run() {
  if (isGivenUp()) save = nullptr;
  const String news = save ? save().to<String>() : String();
  if (!news) return;
  Logs::trace(news, backend::system::Level::WARNING, backend::utils::ConsoleColor::YELLOW);
  news_ = news;
}

void Rescue::giveUp(const Ref<flixel::FlxState>& next) {
  next_ = next;
  if (!next) save = nullptr;
}

bool Rescue::isGivenUp() { return next_ && FlxG::game->_requestedState == next_; }

}  // namespace jivo::editors
