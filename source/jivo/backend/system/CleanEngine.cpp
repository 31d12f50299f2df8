#include "jivo/backend/system/CleanEngine.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/gamepad/FlxGamepadManager.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/Contain.h"
#include "flixel/system/frontEnds/DebuggerFrontEnd.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/system/frontEnds/VCRFrontEnd.h"
#include "flixel/system/ui/FlxSoundTray.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/util/FlxSave.h"
#include "flixel/util/FlxTimer.h"
#include "flixel/util/FlxTimerManager.h"
#include "flixel/video/FlxVideo.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/system/JivoRatioScaleMode.h"
#include "jivo/backend/system/Main.h"
#include "jivo/backend/system/MainState.h"
#include "jivo/backend/system/Notice.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/backend/utils/FieldSnapshot.h"
#include "jivo/backend/utils/MemoryUtil.h"
#include "jivo/editors/Rescue.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/options/Options.h"
#include "jivo/options/PlayerSettings.h"
#include "jivo/savedata/JivoSave.h"
#include "lime/app/Application.h"
#include "lime/ui/Window.h"
#include "lime/utils/Log.h"
#include "lime/utils/Timer.h"
#include "openfl/display/Stage.h"
#include "openfl/ui/Mouse.h"
#include "openfl/utils/Assets.h"
#include "runtime/Reflect.h"
#include "vscript/Interp.h"

namespace jivo::backend::system {
namespace {

using flixel::FlxG;
using framerate::Framerate;
using openfl::display::DisplayObject;
using openfl::display::DisplayObjectContainer;
using options::PlayerSettings;
using utils::FieldSnapshot;

// Fields that keep their current values, even if scripts have changed them. They belong to the player or the machine,
// or record what has already happened, such as the beta warning.
FieldSnapshot keptFields() {
  return {{classOf<options::Options>()},
          {classOf<savedata::JivoSave>()},
          {classOf<utils::DiscordUtil>()},
          {classOf<assets::ModsFolder>(), {"currentModFolder", "modsPath", "addonsPath"}},
          {classOf<scripting::Script>(), {"staticVariables"}},  // MainState decides which of them to keep
          {classOf<editors::charter::Charter>(), {"clipboard"}},
          {classOf<Framerate>(), {"debugMode"}},
          {classOf<Main>(), {"changeID"}},
          {classOf<MainState>(), {"betaWarningShown"}},
          {classOf<FlxG>(), {"camera"}}};
}

// Snapshot of the fields that scripts may change: all static variables of the game's and the framework's classes, and
// fields of permanent objects.
FieldSnapshot atStart() {
  FieldSnapshot fields;
  for (Class* type : Class::withStaticVariables())
    for (const char* package : {"flixel.", "jivo."})
      if (type->name().view().starts_with(package)) fields.add({type});
  for (const FieldSnapshot::Group& group : std::initializer_list<FieldSnapshot::Group>{
           {classOf<vscript::Interp>()},
           {classOf<openfl::utils::Assets>(), {"cache"}},
           {openfl::utils::Assets::cache, {"enabled"}},
           {classOf<openfl::ui::Mouse>(), {"cursor"}},
           {classOf<lime::utils::Log>(), {"level"}},
           {classOf<editors::SaveWarning>(), {"showWarning"}},
           {assets::Paths::assetsTree, {"__defaultLibraries"}},
           {FlxG::stage.get(), {"color", "focus"}},
           {lime::app::Application::current->window,
            {"opacity", "borderless", "resizable", "alwaysOnTop", "visible", "vsync", "mouseLock", "textInputEnabled"}},
           {FlxG::game, {"soundTray"}},
           {FlxG::game->soundTray, {"silent"}},
           {FlxG::worldBounds, {"x", "y", "width", "height"}},
           {FlxG::debugger, {"visible", "drawDebug"}},
           {FlxG::keys, {"enabled", "preventDefaultKeys"}},
           {FlxG::mouse, {"enabled", "visible", "useSystemCursor"}},
           {FlxG::gamepads, {"globalDeadZone"}},
           {FlxG::inputs, {"list", "resetOnStateSwitch"}},
           {FlxG::plugins, {"list", "drawOnTop"}},
           {FlxG::vcr, {"paused", "recording", "replaying"}},
           {flixel::tweens::FlxTween::globalManager, {"active", "exists"}},
           {flixel::util::FlxTimer::globalManager, {"active", "exists"}},
           {FlxG::sound,
            {"volumeHandler", "volumeUpKeys", "volumeDownKeys", "muteKeys", "keysAllowed", "soundTrayEnabled"}},
           {FlxG::sound->list, {"active", "exists"}},
           {FlxG::sound->defaultMusicGroup, {"volume"}},
           {FlxG::sound->defaultSoundGroup, {"volume"}},
           {Framerate::instance, {"categories", "__lastAddedSprite"}},
           {Framerate::offset, {"x", "y"}},
           {Main::scaleMode, {"fillScreen", "horizontalAlign", "verticalAlign"}},
           {classOf<FlxG>(), {"scaleMode"}},  // last, because it measures the window
       })
    fields.add(group);
  for (const String& signal : Reflect::fields(FlxG::signals)) fields.add({FlxG::signals, {signal}});
  return fields;
}

void cleanFields() {
  static const FieldSnapshot start = atStart(), owned = keptFields();
  const FieldSnapshot present = owned.recapture();
  start.restore();
  present.restore();
}

// Whether the engine itself adds and removes this object at any time: snapshots leave out such objects.
bool isTemporary(const Ref<DisplayObject>& child) { return child == FlxG::camera->flashSprite || child.as<Notice>(); }

// Snapshot of a container in the display list: the engine's own children, and how they look.
class ContainerSnapshot {
 public:
  explicit ContainerSnapshot(const Ref<DisplayObjectContainer>& container) : container_(container) {
    keepLook(container);
    for (const Ref<DisplayObject>& child : container->children()) {
      if (isTemporary(child)) continue;
      own_.push_back(child);
      keepLook(child);
      if (child.as<openfl::text::TextField>())
        looks_.add({child, {"defaultTextFormat", "background", "backgroundColor", "border", "borderColor"}});
    }
  }
  // Removes the children that scripts have added, and restores the engine's own children.
  void clean() const {
    std::vector<Ref<DisplayObject>> notices;
    for (const Ref<DisplayObject>& child : std::vector(container_->children()))
      if (child.as<Notice>())
        notices.push_back(child);
      else if (std::ranges::count(own_, child) == 0 && !isTemporary(child))
        container_->removeChild(child);
    // Adds the engine's own children again, which restores their order: above the cameras, below the notices.
    for (const auto& children : {own_, notices})
      for (const Ref<DisplayObject>& child : children) container_->addChild(child);
    looks_.restore();
  }

 private:
  void keepLook(const Ref<DisplayObject>& object) {
    looks_.add({object,
                {"x", "y", "scaleX", "scaleY", "rotation", "alpha", "visible", "filters", "shader", "blendMode",
                 "scrollRect", "mask"}});
  }
  Ref<DisplayObjectContainer> container_;
  std::vector<Ref<DisplayObject>> own_;
  FieldSnapshot looks_;
};

void addContainers(std::vector<ContainerSnapshot>& containers, const Ref<DisplayObjectContainer>& container) {
  containers.emplace_back(container);
  for (const Ref<DisplayObject>& child : container->children())
    if (const auto inner = child.as<DisplayObjectContainer>(); inner && !isTemporary(child))
      addContainers(containers, inner);
}

void cleanWindow() {
  flixel::video::FlxVideo::endAll(FlxG::stage.get());
  static const std::vector<ContainerSnapshot> containers = [] {
    std::vector<ContainerSnapshot> all;
    addContainers(all, FlxG::stage.get());
    return all;
  }();
  for (const ContainerSnapshot& container : containers) container.clean();
}

// Removes the key and gamepad bindings of scripts.
void cleanControls() {
  PlayerSettings::reset();
  PlayerSettings::solo = nullptr;
  PlayerSettings::init();
  options::Options::applySettings();
}

}  // namespace

void cleanEngine() {
  // These three functions run before the reset, because they read variables that the mod has set.
  for (void (*keep)() : {editors::Rescue::autosave, scripting::GlobalScript::end, options::Options::save})
    flixel::system::contain(FlxG::game, "cleanEngine", keep);

  cleanWindow();
  cleanFields();
  cleanControls();
  FlxG::mouse->unload();
  utils::MemoryUtil::enable();
  lime::utils::Timer::stopAll();  // timers of scripts; timers of sounds, too, but MainState ends all sounds anyway
  if (FlxG::save->name != "save"_s || FlxG::save->path || !FlxG::save->data) FlxG::save->bind("save");
}

}  // namespace jivo::backend::system
