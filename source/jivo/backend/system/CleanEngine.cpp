#include "jivo/backend/system/CleanEngine.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/addons/transition/FlxTransitionableState.h"
#include "flixel/input/gamepad/FlxGamepadManager.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/Contain.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/system/frontEnds/VCRFrontEnd.h"
#include "flixel/text/FlxText.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/util/FlxSave.h"
#include "flixel/util/FlxTimer.h"
#include "flixel/util/FlxTimerManager.h"
#include "flixel/video/FlxVideo.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/scripting/ModState.h"
#include "jivo/backend/scripting/ModSubState.h"
#include "jivo/backend/scripting/Script.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/JivoRatioScaleMode.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/system/Notice.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/utils/HttpUtil.h"
#include "jivo/backend/utils/Kept.h"
#include "jivo/backend/utils/MemoryUtil.h"
#include "jivo/backend/utils/ShaderResizeFix.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/game/Character.h"
#include "jivo/game/GameOverSubstate.h"
#include "jivo/game/Note.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/Strum.h"
#include "jivo/menus/PauseSubState.h"
#include "jivo/options/Options.h"
#include "jivo/options/PlayerSettings.h"
#include "lime/utils/Timer.h"
#include "openfl/Lib.h"
#include "openfl/display/Stage.h"

namespace jivo::backend::system {
namespace {

using flixel::FlxG;
using flixel::tweens::FlxTween;
using flixel::util::FlxTimer;
using openfl::display::DisplayObject;
using openfl::display::DisplayObjectContainer;
using options::PlayerSettings;

void cleanFields() {
  const std::vector<String> look{"scaleX", "scaleY", "rotation", "alpha", "visible", "filters", "shader"};
  static const utils::Kept fields{
      {FlxG::game, look},
      {Main::instance, look},
      {openfl::Lib::current, look},
      {FlxG::stage.get(), look},
      {FlxG::stage.get(), {"color"}},
      {Main::framerateSprite, {"visible", "alpha"}},
      {FlxG::keys, {"enabled", "preventDefaultKeys"}},
      {FlxG::mouse, {"enabled", "visible", "useSystemCursor"}},
      {FlxG::gamepads, {"globalDeadZone"}},
      {FlxG::inputs, {"list", "resetOnStateSwitch"}},
      {FlxG::plugins, {"list", "drawOnTop"}},
      {FlxG::vcr, {"paused", "recording", "replaying"}},
      {FlxTween::globalManager, {"active", "exists"}},
      {FlxTimer::globalManager, {"active", "exists"}},
      {FlxG::sound, {"volumeHandler", "volumeUpKeys", "volumeDownKeys", "muteKeys", "keysAllowed", "soundTrayEnabled"}},
      {FlxG::sound->defaultMusicGroup, {"volume"}},
      {FlxG::sound->defaultSoundGroup, {"volume"}},
      {classOf<Conductor>(), {"offset", "elapsed"}},
      {classOf<utils::HttpUtil>()},
      {classOf<utils::MemoryUtil>(), {"disableCount"}},
      {classOf<utils::ShaderResizeFix>()},
      {classOf<utils::WindowUtils>(), {"preventClosing", "onClosing"}},
      {classOf<flixel::FlxCamera>()},
      {classOf<flixel::FlxObject>()},
      {classOf<flixel::graphics::FlxGraphic>()},
      {classOf<flixel::text::FlxText>()},
      {classOf<flixel::addons::transition::FlxTransitionableState>()},
      {classOf<assets::ModsFolder>(), {"useLibFile"}},
      {classOf<assets::Paths>()},
      {classOf<chart::Chart>()},
      {classOf<scripting::Script>()},
      {classOf<scripting::ModState>()},
      {classOf<scripting::ModSubState>()},
      {classOf<game::Character>()},
      {classOf<game::Note>()},
      {classOf<game::PlayState>()},
      {classOf<game::Strum>()},
      {classOf<game::GameOverSubstate>()},
      {classOf<menus::PauseSubState>()},
      {Main::scaleMode, {"fillScreen", "horizontalAlign", "verticalAlign"}},
      {classOf<FlxG>(),
       {"timeScale", "maxElapsed", "fixedTimestep", "initialWidth", "initialHeight", "initialZoom", "save"}},
      {classOf<FlxG>(), {"scaleMode"}},  // last, because it measures the window
  };
  fields.putBack();
}

// What else lies on the window was put there by scripts.
void cleanWindow() {
  flixel::video::FlxVideo::endAll(FlxG::stage.get());
  const Ref<DisplayObjectContainer> places[] = {FlxG::stage.get(), openfl::Lib::current, Main::instance, FlxG::game};
  static const std::vector<Ref<DisplayObject>> own = [&] {
    std::vector<Ref<DisplayObject>> all;
    for (const auto& place : places) all.insert(all.end(), place->children().begin(), place->children().end());
    return all;
  }();
  for (const auto& place : places)
    for (const Ref<DisplayObject>& child : std::vector(place->children()))
      if (std::ranges::count(own, child) == 0 && child != FlxG::camera->flashSprite && !child.as<Notice>())
        place->removeChild(child);
}

// Scripts bind keys and gamepads of their own.
void cleanControls() {
  PlayerSettings::reset();
  PlayerSettings::solo = nullptr;
  flixel::system::contain(FlxG::game, "controls", PlayerSettings::init);
  options::Options::applySettings();
}

}  // namespace

void cleanEngine() {
  cleanFields();
  cleanWindow();
  cleanControls();
  FlxG::mouse->unload();
  utils::MemoryUtil::enable();
  lime::utils::Timer::stopAll();  // of scripts; the sounds that have some end, too
  if (FlxG::save->name != "save"_s || FlxG::save->path || !FlxG::save->data) FlxG::save->bind("save");
}

}  // namespace jivo::backend::system
