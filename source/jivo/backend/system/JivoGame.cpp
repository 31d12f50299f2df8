#include "jivo/backend/system/JivoGame.h"

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "jivo/backend/scripting/Errors.h"
#include "jivo/backend/scripting/ModState.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "openfl/display/Stage.h"
#include "openfl/events/KeyboardEvent.h"
#include "vscript/CustomClassHandler.h"

namespace jivo::backend::system {

using flixel::FlxState;
using flixel::input::keyboard::FlxKey;
using openfl::events::KeyboardEvent;

void JivoGame::create(openfl::events::Event* event) {
  FlxGame::create(event);
  // Before the keyboard hears it.
  if (stage) stage->addEventListener(KeyboardEvent::KEY_DOWN, Function(this, &JivoGame::wakeKeys), false, 1);
}

void JivoGame::update() {
  if (const auto keys = flixel::FlxG::keys; keys && keys->enabled) keysHeldSince_ = scripting::newestError;
  FlxGame::update();
}

// Keys that a script has switched off are the player's again with Escape, once one has failed. Not before he asks for
// them: the error may be another script's.
void JivoGame::wakeKeys(KeyboardEvent* event) {
  const auto keys = flixel::FlxG::keys;
  if (keys && event->keyCode == FlxKey::ESCAPE && scripting::newestError > keysHeldSince_) keys->enabled = true;
}

template <class Screen>
static Ref<FlxState> withSameScripts(const Ref<FlxState>& state) {
  if (state->getClass() != classOf<Screen>()) return nullptr;
  const Ref<Screen> known = state.as<Screen>();
  return make<Screen>(known->scriptName, known->data);
}

// What the engine knows of a script's state is only its base, and what scripts alone make is what they were given.
Ref<FlxState> JivoGame::another(const Ref<FlxState>& state) {
  if (const Value scripted = vscript::CustomClassHandler::another(state.get()); !scripted.isNull())
    return scripted.to<Ref<FlxState>>();
  if (Ref<FlxState> same = withSameScripts<scripting::ModState>(state)) return same;
  if (Ref<FlxState> same = withSameScripts<scripting::ModSubState>(state)) return same;
  return FlxGame::another(state);
}

}  // namespace jivo::backend::system
