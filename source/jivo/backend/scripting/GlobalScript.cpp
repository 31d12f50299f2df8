#include "jivo/backend/scripting/GlobalScript.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/VScript.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/MainState.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "lime/app/Application.h"
#include "lime/ui/Window.h"
#include "openfl/display/Stage.h"
#include "runtime/Reflect.h"
#include "vscript/CustomClassHandler.h"

namespace jivo::backend::scripting {
namespace {

using assets::ModsFolder;
using flixel::FlxG;
using flixel::input::keyboard::FlxKey;
using openfl::display::DisplayObject;
using openfl::display::DisplayObjectContainer;
using system::ConsoleColor;
using system::Level;
using system::Logs;

// Calls "action" with the value of each static variable of all classes.
template <class Do>
void eachVariable(Do action) {
  for (Class* type : Class::withStaticVariables())
    for (const String& name : type->staticNames())
      if (const Member* variable = type->staticMember(name); !variable->isMethod() && variable->row)
        action(variable->read({}));
}

// Calls "action" with the value of each field of an object.
template <class Do>
void eachField(const Value& owner, Do action) {
  Class* const type = Reflect::classOf(owner);
  if (!type || !owner.object()) return;
  for (const String& name : type->memberNames())
    if (const Member* field = type->member(name); !field->isMethod() && field->row) action(field->read(owner));
}

// Interpreter of the script that defines a function; null for the engine's own functions.
const vscript::Interp* interpOf(const Function& listener) {
  auto* function = dynamic_cast<vscript::ScriptFunction*>(listener.object().get());
  vscript::Interp* interp = function ? function->interp.get() : nullptr;
  // Each object of a script class has an interpreter of its own: find the interpreter of the whole script.
  while (interp && interp->scriptClass) interp = interp->scriptClass->ogInterp;
  return interp;
}

bool isRunBy(const vscript::Interp* interp, const Ref<Script>& script) {
  const auto known = script.as<VScript>();
  return known && known->interp.get() == interp;
}

bool isRunByOneOf(const vscript::Interp* interp, const Ref<ScriptPack>& pack) {
  if (pack)
    for (const Ref<Script>& script : pack->scripts)
      if (isRunBy(interp, script)) return true;
  return false;
}

// Calls "action" with this object and all its descendants in the display list.
template <class Do>
void eachBelow(const Ref<DisplayObject>& object, const Do& action) {
  if (!object) return;
  action(object);
  if (const auto container = object.as<DisplayObjectContainer>())
    for (const Ref<DisplayObject>& child : container->children()) eachBelow(child, action);
}

// Removes the listeners that ending scripts have added to the engine's signals and events. Otherwise the listeners
// would outlive their script and keep its objects in memory, and after a reload the old listeners would run, too.
template <class Ends>
void dropListeners(Ends isEnding) {
  const Function isRemoved([&](const Function& listener) {
    const vscript::Interp* interp = interpOf(listener);
    return interp && isEnding(interp);
  });
  const auto drop = [&](const Value& value) {
    Object* const object = value.object();
    if (auto* signal = objectAs<flixel::util::FlxTypedSignal>(object)) signal->removeIf(isRemoved);
    if (auto* event = objectAs<lime::app::Event>(object)) event->removeIf(isRemoved);
    if (auto* dispatcher = objectAs<openfl::events::EventDispatcher>(object)) dispatcher->removeIf(isRemoved);
  };
  const auto dropAll = [&](const Value& owner) {
    drop(owner);
    eachField(owner, drop);
  };
  eachVariable(dropAll);
  if (const auto& program = lime::app::Application::current) dropAll(program->window);
  eachBelow(FlxG::stage.get(), drop);
}

}  // namespace

void GlobalScript::init() {
  auto& signals = *FlxG::signals;
  ModsFolder::onModSwitch->add(onModSwitch);
  system::Conductor::onBeatHit->add(beatHit);
  system::Conductor::onStepHit->add(stepHit);
  // Forwards a signal without arguments to the scripts' function "name".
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
  signals.preStateSwitch->add([] {
    // Scripts may replace the next screen, but not MainState, which starts the mod that the player has chosen.
    const Ref<flixel::FlxState> next = FlxG::game->_requestedState;
    if (next.as<system::MainState>()) FlxG::game->forceState(next);
    call("preStateSwitch");
  });
  signals.preUpdate->add([] {
    call("preUpdate"_s, OneArgument(FlxG::elapsed));
    call("update"_s, OneArgument(FlxG::elapsed));
  });
  onModSwitch("");
}

Ref<events::CancellableEvent> GlobalScript::event(const String& name, const Ref<events::CancellableEvent>& event) {
  return scripts ? scripts->event(name, event) : event;
}

void GlobalScript::call(const String& name, const Array<Value>& args) {
  if (scripts) scripts->call(name, args);
}

void GlobalScript::beatHit(int curBeat) { call("beatHit"_s, OneArgument(curBeat)); }
void GlobalScript::stepHit(int curStep) { call("stepHit"_s, OneArgument(curStep)); }

void GlobalScript::afterUpdate() {
  call("postUpdate"_s, OneArgument(FlxG::elapsed));
  auto& pressed = FlxG::keys->justPressed;
  if (scripts && pressed->check(FlxKey::F5)) {  // null on the mod selection screen, where no scripts run
    ++reloads;
    shaders::CustomShader::reloadChanged();
    if (const Ref<Script> presence = utils::DiscordUtil::script) presence->reload();
    if (scripts && !scripts->scripts.isEmpty()) {
      Logs::trace("Reloading global script...", Level::WARNING, ConsoleColor::YELLOW);
      int errors = Logs::errorCount();
      // Removes only the listeners of the global scripts: the current screen's scripts still need theirs.
      dropListeners([](const vscript::Interp* interp) { return isRunByOneOf(interp, scripts); });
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

void GlobalScript::end() {
  endScript(std::exchange(scripts, nullptr));
  // Removes the listeners of all scripts, because all screens are closed, too. Exception: the script of the Discord
  // presence keeps running if the next mod has the same script.
  dropListeners([](const vscript::Interp* interp) { return !isRunBy(interp, utils::DiscordUtil::script); });
}

void GlobalScript::onModSwitch(const String&) {
  // Removes only the listeners of the old global scripts: scripts may call this function while screens are open, and
  // the scripts of these screens still need their listeners.
  const Ref<ScriptPack> before = std::exchange(scripts, nullptr);
  endScript(before);
  dropListeners([&](const vscript::Interp* interp) { return isRunByOneOf(interp, before); });
  scripts = make<ScriptPack>("GlobalScript"_s);
  addFromMods(scripts, "data/global");
}

}  // namespace jivo::backend::scripting
