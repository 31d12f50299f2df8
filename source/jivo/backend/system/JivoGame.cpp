#include "jivo/backend/system/JivoGame.h"

#include "jivo/backend/scripting/ModState.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "vscript/CustomClassHandler.h"

namespace jivo::backend::system {

using flixel::FlxState;

template <class Screen>
static Ref<FlxState> withSameScripts(const Ref<FlxState>& state) {
  if (state->getClass() != classOf<Screen>()) return nullptr;
  const Ref<Screen> known = state.as<Screen>();
  return make<Screen>(known->scriptName, known->data);
}

// Creates a new object of the same kind as "state". FlxGame::recreate only creates objects of C++ classes, without
// arguments. But a state of a script class must be created from that class, and a ModState or ModSubState needs its
// name and data.
Ref<FlxState> JivoGame::recreate(const Ref<FlxState>& state) {
  if (const Value scripted = vscript::CustomClassHandler::recreate(state.get()); !scripted.isNull())
    return scripted.to<Ref<FlxState>>();
  if (Ref<FlxState> same = withSameScripts<scripting::ModState>(state)) return same;
  if (Ref<FlxState> same = withSameScripts<scripting::ModSubState>(state)) return same;
  return FlxGame::recreate(state);
}

}  // namespace jivo::backend::system
