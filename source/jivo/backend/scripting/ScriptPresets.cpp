// Default variables of every script, mainly the engine's classes, and its preprocessor defines. Mods rely on them.
#include "flixel/FlxG.h"
#include "jivo/backend/scripting/Script.h"
#include "jivo/backend/system/macros/DefinesMacro.h"
#include "jivo/backend/system/macros/GitCommitMacro.h"
#include "lime/app/Application.h"
#include "lime/ui/Window.h"

namespace jivo::backend::scripting {
namespace {

// Scripts see this number twice, as engine.build and as the define VANTOR_BUILD; both take it from
// here.
constexpr int kBuild = 2675;

// Each entry: name in scripts, name of the class.
constexpr std::pair<const char*, const char*> classes[] = {
    {"Std", "Std"},
    {"Math", "Math"},
    {"Reflect", "Reflect"},
    {"StringTools", "StringTools"},
    {"Json", "Json"},
    {"Assets", "openfl.utils.Assets"},
    {"Application", "lime.app.Application"},
    {"Main", "jivo.backend.system.Main"},
    {"FlxG", "flixel.FlxG"},
    {"FlxSprite", "flixel.FlxSprite"},
    {"FlxBasic", "flixel.FlxBasic"},
    {"FlxCamera", "flixel.FlxCamera"},
    {"FlxEase", "flixel.tweens.FlxEase"},
    {"FlxTween", "flixel.tweens.FlxTween"},
    {"FlxSound", "flixel.sound.FlxSound"},
    {"FlxAssets", "flixel.system.FlxAssets"},
    {"FlxMath", "flixel.math.FlxMath"},
    {"FlxGroup", "flixel.group.FlxTypedGroup"},
    {"FlxTypedGroup", "flixel.group.FlxTypedGroup"},
    {"FlxSpriteGroup", "flixel.group.FlxTypedSpriteGroup"},
    {"FlxTypeText", "flixel.addons.text.FlxTypeText"},
    {"FlxText", "flixel.text.FlxText"},
    {"FlxTimer", "flixel.util.FlxTimer"},
    {"FlxPoint", "flixel.math.FlxPoint_HSC"},
    {"FlxAxes", "flixel.util.FlxAxes_HSC"},
    {"FlxColor", "flixel.util.FlxColor_HSC"},
    {"ModState", "jivo.backend.scripting.ModState"},
    {"ModSubState", "jivo.backend.scripting.ModSubState"},
    {"PlayState", "jivo.game.PlayState"},
    {"GameOverSubstate", "jivo.game.GameOverSubstate"},
    {"HealthIcon", "jivo.game.HealthIcon"},
    {"HudCamera", "jivo.game.HudCamera"},
    {"Note", "jivo.game.Note"},
    {"Strum", "jivo.game.Strum"},
    {"StrumLine", "jivo.game.StrumLine"},
    {"Character", "jivo.game.Character"},
    {"Boyfriend", "jivo.game.Character"},
    {"PauseSubstate", "jivo.menus.PauseSubState"},
    {"FreeplayState", "jivo.menus.FreeplayState"},
    {"MainMenuState", "jivo.menus.MainMenuState"},
    {"PauseSubState", "jivo.menus.PauseSubState"},
    {"StoryMenuState", "jivo.menus.StoryMenuState"},
    {"TitleState", "jivo.menus.TitleState"},
    {"Options", "jivo.options.Options"},
    {"Paths", "jivo.backend.assets.Paths"},
    {"Conductor", "jivo.backend.system.Conductor"},
    {"JivoShader", "jivo.backend.shaders.JivoShader"},
    {"CustomShader", "jivo.backend.shaders.CustomShader"},
    {"JivoText", "jivo.backend.JivoText"},
    {"FlxAnimate", "jivo.backend.FlxAnimate"},
    {"JivoSprite", "jivo.backend.JivoSprite"},
    {"Alphabet", "jivo.menus.ui.Alphabet"},
    {"CoolUtil", "jivo.backend.utils.CoolUtil"},
    {"IniUtil", "jivo.backend.utils.IniUtil"},
    {"XMLUtil", "jivo.backend.utils.XMLUtil"},
    {"ZipUtil", "jivo.backend.utils.ZipUtil"},
    {"MarkdownUtil", "jivo.backend.utils.MarkdownUtil"},
    {"EngineUtil", "jivo.backend.utils.EngineUtil"},
    {"MemoryUtil", "jivo.backend.utils.MemoryUtil"},
    {"BitmapUtil", "jivo.backend.utils.BitmapUtil"},
};

}  // namespace

// Script::construct() calls this for each script, so each gets a new map and can overwrite its
// variables without changing those of others. VScript::reload() also uses the names: a variable
// named here can keep its old value only if the old and the new text both declare it. A name added
// to the table therefore changes what existing scripts keep when they reload.
Map<String, Value> Script::getDefaultVariables(const Ref<Script>&) {
  using system::macros::GitCommitMacro;
  auto variables = Map<String, Value>::make();
  // The class is looked up by its name at run time, so the compiler doesn't notice a misspelled
  // entry. Two names may lead to the same class: "Boyfriend" and "Character" both stand for
  // jivo.game.Character.
  for (auto& [name, type] : classes) variables.set(String::intern(name), Class::byName(type));
  Ref<lime::app::Application> application = lime::app::Application::current;
  // Without an application the variable is still set, with the value null.
  variables.set("window", application ? Value(application->window) : Value());
  // The state at the time of this call: a script that outlives it keeps the old one until
  // something sets the variable again.
  variables.set("state", flixel::FlxG::get_state());
  // A script reads these as fields: engine.build is 2675.
  variables.set("engine", Record{{"name", "Vantor Engine"},
                                 {"build", kBuild},
                                 {"commit", GitCommitMacro::commitNumber},
                                 {"hash", GitCommitMacro::commitHash}});
  return variables;
}

// VScript::initParser() gives these to each new parser. An #if is decided while the text is
// parsed, which happens in onCreate(), before the default variables are set; so what a script
// tests there must be a define, not a variable such as engine.
Map<String, Value> Script::getDefaultPreprocessors() {
  Map<String, Value> defines(system::macros::DefinesMacro::get_defines());
  Ref<lime::app::Application> application = lime::app::Application::current;
  // Set after the defines of the build, so these replace entries of the same name.
  defines.set("VANTOR_ENGINE", true);
  // Read from the application's metadata; a null string if there is no application.
  defines.set("VANTOR_VER", application ? application->meta.get("version") : String());
  defines.set("VANTOR_BUILD", kBuild);
  defines.set("VANTOR_COMMIT", system::macros::GitCommitMacro::commitNumber);
  return defines;
}

}  // namespace jivo::backend::scripting
