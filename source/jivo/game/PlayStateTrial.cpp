// A chart on trial: played right out of the editor, which waits for it to come back. The editor stands above the game,
// so it is asked by its name.
#include "flixel/FlxG.h"
#include "jivo/backend/ScreenByName.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/game/PlayState.h"
#include "runtime/Reflect.h"

namespace jivo::game {

using editors::SaveWarning;

static const String kEditor = "jivo.editors.charter.Charter";

static Value ask(const String& method) {
  Class* const editor = Class::byName(kEditor);
  return editor ? Reflect::callMethod(editor, Reflect::field(editor, method), {}) : Value();
}

// Where it begins, if not at the beginning.
Null<double> PlayState::trialStart() const {
  Class* const editor = chartingMode ? Class::byName(kEditor) : nullptr;
  if (!editor || !Reflect::field(editor, "startHere").toBool()) return {};
  return Reflect::field(editor, "startTime").toFloat();
}

void PlayState::guardTrial() {
  const bool unsaved = ask("isUnsaved").toBool();
  backend::utils::WindowUtils::prefix = unsaved ? "* " : "";
  backend::utils::WindowUtils::suffix = " (Chart Playtesting)";
  SaveWarning::showWarning = unsaved;
  SaveWarning::selectionClass = Class::byName("jivo.editors.charter.CharterSelection");
  SaveWarning::warningFunc = Function(this, &PlayState::saveWarn);
  SaveWarning::saveFunc = Function([] { return ask("savePlaytest").toBool(); });
}

void PlayState::backToEditor() {
  flixel::FlxG::switchState(backend::screenByName<flixel::FlxState>(kEditor, {SONG.meta().name(), difficulty, false}));
}

}  // namespace jivo::game
