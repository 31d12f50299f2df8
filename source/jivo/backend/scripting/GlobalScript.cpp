#include "jivo/backend/scripting/GlobalScript.h"

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/NativeAPI.h"

namespace jivo::backend::scripting {
namespace {

using assets::ModsFolder;
using assets::Paths;
using flixel::FlxG;
using flixel::input::keyboard::FlxKey;
using system::ConsoleColor;
using system::Level;
using system::Logs;

}  // namespace

void GlobalScript::init() {
  auto& signals = *FlxG::signals;
  ModsFolder::onModSwitch->add(onModSwitch);
  system::Conductor::onBeatHit->add(beatHit);
  system::Conductor::onStepHit->add(stepHit);
  // Function names that the scripts know, called without arguments.
  auto tell = [](const Ref<flixel::util::FlxTypedSignal>& signal, const char* name) {
    signal->add([name = String(name)] { call(name); });
  };
  tell(signals.focusGained, "focusGained");
  tell(signals.focusLost, "focusLost");
  signals.gameResized->add([](int width, int height) { call("gameResized", {width, height}); });
  tell(signals.postDraw, "postDraw");
  tell(signals.postGameReset, "postGameReset");
  tell(signals.postGameStart, "postGameStart");
  tell(signals.postStateSwitch, "postStateSwitch");
  signals.postUpdate->add(afterUpdate);
  tell(signals.preDraw, "preDraw");
  tell(signals.preGameReset, "preGameReset");
  tell(signals.preGameStart, "preGameStart");
  signals.preStateCreate->add([](const Value& state) { call("preStateCreate", {state}); });
  tell(signals.preStateSwitch, "preStateSwitch");
  signals.preUpdate->add([] {
    call("preUpdate", {FlxG::elapsed});
    call("update", {FlxG::elapsed});
  });
  onModSwitch("");
}

Ref<events::CancellableEvent> GlobalScript::event(const String& name, const Ref<events::CancellableEvent>& event) {
  return scripts ? scripts->event(name, event) : event;
}

void GlobalScript::call(const String& name, const Array<Value>& args) {
  if (scripts) scripts->call(name, args);
}

void GlobalScript::afterUpdate() {
  call("postUpdate", {FlxG::elapsed});
  auto& pressed = FlxG::keys->justPressed;
  if (pressed->check(FlxKey::F5)) {
    if (scripts && !scripts->scripts.isEmpty()) {
      Logs::trace("Reloading global script...", Level::WARNING, ConsoleColor::YELLOW);
      int errors = Logs::errorCount();
      scripts->reload();
      if (Logs::errorCount() == errors)
        Logs::trace("Global script successfully reloaded.", Level::WARNING, ConsoleColor::GREEN);
    } else {
      Logs::trace("Loading global script...", Level::WARNING, ConsoleColor::YELLOW);
      onModSwitch("");
    }
  }
  if (pressed->check(FlxKey::F2)) utils::NativeAPI::allocConsole();
}

void GlobalScript::onModSwitch(const String&) {
  call("destroy");
  if (scripts) scripts->destroy();
  scripts = make<ScriptPack>("GlobalScript"_s);
  for (const String& mod : ModsFolder::getLoadedMods()) {
    Ref<Script> script = Script::create(Paths::script("data/global/LIB_"_s + mod));
    if (script.as<DummyScript>()) continue;
    script->remappedNames.set(script->fileName, mod + ":"_s + script->fileName);
    scripts->add(script);
    script->load();
  }
}

}  // namespace jivo::backend::scripting
