// Playtests: songs that are started from the chart editor, and return to it.
#include "flixel/FlxG.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterSelection.h"
#include "jivo/game/PlayState.h"

namespace jivo::game {

using editors::SaveWarning;
using editors::charter::Charter;

// Song time at which the playtest starts, in milliseconds; null: at the beginning.
Null<double> PlayState::playtestStart() const {
  return chartingMode && Charter::startHere ? Charter::startTime : Null<double>();
}

void PlayState::guardPlaytest() {
  const bool unsaved = Charter::isUnsaved();
  backend::utils::WindowUtils::prefix = unsaved ? "* " : "";
  backend::utils::WindowUtils::suffix = " (Chart Playtesting)";
  SaveWarning::showWarning = unsaved;
  SaveWarning::selectionClass = classOf<editors::charter::CharterSelection>();
  SaveWarning::warningFunc = Function(this, &PlayState::saveWarn);
  SaveWarning::saveFunc = Function(&Charter::savePlaytest);
}

void PlayState::backToEditor() { flixel::FlxG::switchState(Charter::makeResumedEditor()); }

}  // namespace jivo::game
