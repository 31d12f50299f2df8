/*
 * Creates the game, starts the subsystems and installs the hooks that run during play. construct()
 * must come first, because loadGameSettings() uses the game object. loadGameSettings() builds the
 * asset tree, then loads saves and options, and only then switches to a mod, whose choice depends
 * on them. Later, signals reset the game size and free memory around state switches, and
 * execAsync() spreads work over the threads started here.
 */
#include "jivo/backend/system/Main.h"

#include "flixel/FlxG.h"
#include "flixel/addons/transition/FlxTransitionableState.h"
#include "flixel/addons/transition/Transition.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/ui/FlxSoundTray.h"
#include "flixel/util/FlxSave.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/JivoGame.h"
#include "jivo/backend/system/JivoRatioScaleMode.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/MainState.h"
#include "jivo/backend/system/Notice.h"
#include "jivo/backend/system/OptimizedBitmapData.h"
#include "jivo/backend/system/WayOut.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/system/framerate/SystemInfo.h"
#include "jivo/backend/system/modules/AudioSwitchFix.h"
#include "jivo/backend/system/modules/CrashHandler.h"
#include "jivo/backend/system/modules/JivoCache.h"
#include "jivo/backend/utils/MemoryUtil.h"
#include "jivo/backend/utils/ShaderResizeFix.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/menus/ui/AlphaCharacter.h"
#include "jivo/options/Options.h"
#include "jivo/options/PlayerSettings.h"
#include "jivo/options/TreeMenu.h"
#include "jivo/savedata/JivoSave.h"
#include "lime/media/AudioManager.h"
#include "lime/system/System.h"
#include "openfl/text/TextField.h"
#include "openfl/utils/Assets.h"
#include "runtime/Files.h"
#include "runtime/Trace.h"

namespace jivo::backend::system {
namespace {

using assets::AssetsLibraryList;
using assets::ModsFolder;
using assets::Paths;
using flixel::FlxG;
using flixel::addons::transition::FlxTransitionableState;
using flixel::addons::transition::TransitionData;
using flixel::system::ui::FlxSoundTray;
using openfl::utils::Assets;
using options::Options;
using options::PlayerSettings;
using sys::thread::Thread;

// Mod that is loaded until the player chooses one.
const char* const kDefaultMod = "vantor";

// Tries the requested mod, then the saved one, then the default if it is installed; otherwise
// returns null for no mod. A request for "Vantor" finds the folder "vantor", but an exact match
// takes precedence, and a name that isn't in the list is returned unchanged.
String modToStart() {
  const Array<String> mods = ModsFolder::getModsList();
  if (Main::modToLoad) {
    // Returns the name as spelled on disk: it is saved, and the next start compares it case-sensitively.
    if (!mods.contains(Main::modToLoad))
      for (const String& mod : mods)
        if (mod.toLowerCase() == Main::modToLoad.toLowerCase()) return mod;
    return Main::modToLoad;
  }
  // A saved null means that the player chose to play without a mod.
  if (Options::lastLoadedMod || Options::__save->data.has("lastLoadedMod")) return Options::lastLoadedMod;
  return mods.contains(kDefaultMod) ? kDefaultMod : nullptr;
}

// Reads both switches at each call, so a changed setting applies to the bitmaps that are requested
// afterwards.
Ref<openfl::display::BitmapData> makeGpuOnly() {
  if (!Options::gpuOnlyBitmaps || Main::forceGPUOnlyBitmapsOff) return nullptr;
  return make<OptimizedBitmapData>(0, 0, true, 0);
}

}  // namespace

// Once the flag is set, this stays true until the flag is cleared, even if the audio manager
// reports a connection again.
bool Main::get_audioDisconnected() { return audioDisconnected_ || !lime::media::AudioManager::isConnected(); }
bool Main::set_audioDisconnected(bool value) { return audioDisconnected_ = value; }

void Main::construct() {
  Sprite::construct();
  instance = this;
  modules::CrashHandler::init();
  game = make<JivoGame>(gameWidth, gameHeight, classOf<MainState>(), Options::framerate, Options::framerate, skipSplash,
                        startFullscreen);
  addChild(game);
  framerateSprite = make<framerate::Framerate>();
  // Added after the game, so it is drawn on top of it.
  addChild(framerateSprite);
  framerate::SystemInfo::init();
}

void Main::loadGameSettings() {
  utils::WindowUtils::init();
  editors::SaveWarning::init();
  utils::MemoryUtil::init();
  game->getTimer = getTimer;
  // An event loop ends when it has nothing left to do. The promise, which is never fulfilled,
  // keeps the four threads waiting for work from execAsync().
  for (int i = 0; i < 4; ++i)
    gameThreads.push(Thread::createWithEventLoop([] { Thread::current()->events->promise(); }));
  modules::JivoCache::init();
  Assets::makeGpuOnly = makeGpuOnly;
  Paths::assetsTree = make<AssetsLibraryList>();
  utils::ShaderResizeFix::init();
  Logs::init();
  Paths::init();
  scripting::GlobalScript::init();
  Paths::assetsTree->__defaultLibraries.push(ModsFolder::loadLibraryFromFolder("assets", "./assets/", true));
  // OpenFL looks up names without a library prefix in "default". This library passes such requests
  // on to the asset tree, so libraries that are added to the tree later are found, too.
  Ref<openfl::utils::AssetLibrary> everything = make<openfl::utils::AssetLibrary>();
  everything->__proxy = Paths::assetsTree;
  Assets::registerLibrary("default", everything);

  PlayerSettings::init();
  // Set before the saves are opened and the options loaded, so that a failure during these steps
  // is reported as well.
  flixel::util::FlxSave::onFailure = [](const String& why) {
    Notice::show("Your scores and settings can't be saved:\n"_s + why);
  };
  savedata::JivoSave::init();
  Options::load();
  // Must exist before the first state switch, because onStateSwitch() uses it without a check.
  scaleMode = make<JivoRatioScaleMode>();
  FlxG::scaleMode = scaleMode;
  Conductor::init();
  modules::AudioSwitchFix::init();
  scripting::EventManager::init();
  offerWayOut();
  FlxG::signals->preStateSwitch->add(onStateSwitch);
  FlxG::signals->postStateSwitch->add(onStateSwitchPost);
  // The opener is kept while one TreeMenu follows another, and forgotten as soon as a different
  // kind of state comes next.
  FlxG::signals->preStateCreate->add([](const Ref<flixel::FlxState>& next) {
    if (!next.as<options::TreeMenu>()) options::TreeMenu::forgetOpener();
  });
  FlxG::mouse->useSystemCursor = true;
  ModsFolder::init();
  // Needs the loaded options, because modToStart() reads the saved mod from them.
  ModsFolder::switchMod(modToStart());
  ::trace(ModsFolder::currentModFolder);
  initTransition();
}

// Distributes the calls in turn: with four threads, the first five go to threads 0, 1, 2, 3 and 0.
// Functions on the same thread run one after another, so a long one delays those behind it;
// between threads there is no fixed order.
void Main::execAsync(const Function& func) {
  // Unsigned, so that a negative counter still gives a valid index: -1 % 4 would be -1, but as
  // unsigned it gives 3.
  unsigned turn = static_cast<unsigned>(__threadCycle++);
  if (gameThreads.isEmpty()) throwError("Mod by 0 Error.");
  gameThreads[static_cast<int>(turn % static_cast<unsigned>(gameThreads.length()))]->events->run(func);
}

// Also stores the reading in "time". The game uses this function as its clock, so the field
// follows the game's own queries.
int Main::getTimer() { return time = lime::system::System::getTimer(); }

// Runs before the next state is created, so a size which that state sets for itself isn't undone.
void Main::onStateSwitch() { scaleMode->resetSize(); }

// Waits until the switch is done, because before that the old state would still hold its objects.
void Main::onStateSwitchPost() { utils::MemoryUtil::clearMajor(); }

void Main::refreshAssets() {
  utils::WindowUtils::resetTitle();
  menus::ui::AlphaCharacter::__alphaPath = nullptr;  // reloaded when needed: an add-on may contain another font
  FlxSoundTray::volumeChangeSFX = Paths::sound("menu/volume");
  FlxSoundTray::volumeUpChangeSFX = FlxSoundTray::volumeDownChangeSFX = nullptr;
  // The tray or its text may not exist, so both are checked.
  if (auto& tray = game->soundTray; tray && tray->text)
    tray->text->defaultTextFormat = make<openfl::text::TextFormat>("assets/fonts/vcr.ttf");
}

void Main::initTransition() {
  using flixel::math::FlxPoint;
  using flixel::math::FlxRect;
  Ref<flixel::graphics::FlxGraphic> diamond =
      FlxG::bitmap->add(make<flixel::addons::transition::GraphicTransTileDiamond>());
  // The two transitions share this graphic for the whole run. Without these two settings, clearing
  // the bitmap cache or the end of its last use could destroy it.
  diamond->persist = true;
  diamond->destroyOnNoUse = false;
  auto fade = [&](double duration, int direction) {
    Record tile{{"asset", diamond}, {"width", 32}, {"height", 32}};
    // The area extends beyond the screen on all sides. At 1280 x 720 it is 1792 x 1008 and starts
    // at -200, -200, so it reaches 312 pixels past the right edge and 88 past the bottom. The size
    // is computed once, not for each transition.
    return make<TransitionData>("fade"_s, 0xff000000, duration, FlxPoint::get(0, direction), tile,
                                FlxRect::get(-200, -200, FlxG::width * 1.4, FlxG::height * 1.4));
  };
  // The opposite signs make the tiles run in opposite vertical directions when a state appears and
  // when it leaves.
  FlxTransitionableState::defaultTransIn = fade(1, -1);
  FlxTransitionableState::defaultTransOut = fade(0.7, 1);
}

}  // namespace jivo::backend::system
