// Global access to the game: sizes, time, the current state, and services such as sound, input and cameras.
#pragma once

#include "flixel/FlxState.h"
#include "flixel/math/FlxRect.h"
#include "flixel/system/frontEnds/BitmapFrontEnd.h"
#include "flixel/system/frontEnds/BitmapLogFrontEnd.h"
#include "flixel/system/frontEnds/CameraFrontEnd.h"
#include "flixel/system/frontEnds/DebuggerFrontEnd.h"
#include "flixel/system/frontEnds/InputFrontEnd.h"
#include "flixel/system/frontEnds/LogFrontEnd.h"
#include "flixel/system/frontEnds/PluginFrontEnd.h"
#include "flixel/system/frontEnds/SignalFrontEnd.h"
#include "flixel/system/scaleModes/BaseScaleMode.h"

namespace openfl::display {
class DisplayObject;
class Stage;
}  // namespace openfl::display
namespace flixel::input::gamepad {
class FlxGamepadManager;
}
namespace flixel::input::keyboard {
class FlxKeyboard;
}
namespace flixel::input {
class FlxSwipe;
}
namespace flixel::input::mouse {
class FlxMouse;
}
namespace flixel::input::touch {
class FlxTouchManager;
}
namespace flixel::math {
class FlxRandom;
}
namespace flixel::system::frontEnds {
class SoundFrontEnd;
class VCRFrontEnd;
}  // namespace flixel::system::frontEnds
namespace flixel::util {
class FlxSave;
}

namespace flixel {

class FlxGame;
class FlxSprite;

class FlxG : public Object {
 public:
  static inline double elapsed = 0;  // duration of this frame in seconds, multiplied by timeScale
  static inline double timeScale = 1;
  static inline double maxElapsed = 0.1;
  static inline bool fixedTimestep = false;  // true: each update advances the game by 1 / updateFramerate seconds
  static inline bool autoPause = true;       // pauses the game while the window has no focus
  static inline bool enableAntialiasing = true;
  // The game's size, not the window's. Scale modes may change it.
  static inline int width = 0;
  static inline int height = 0;
  static inline int initialWidth = 0;
  static inline int initialHeight = 0;
  static inline double initialZoom = 1;
  static Ref<math::FlxRect> worldBounds;

  static inline Ref<FlxGame> game;
  static inline Ref<FlxCamera> camera;           // the main camera; each state gets a new one
  static inline const String VERSION = "5.3.0";  // framework version, for mods that check it
  static constexpr bool renderTile = true;
  static constexpr bool renderBlit = false;
  static constexpr bool onMobile = false;
  static Ref<system::frontEnds::ConsoleFrontEnd> console;
  static Ref<system::frontEnds::DebuggerFrontEnd> debugger;
  static Ref<system::frontEnds::WatchFrontEnd> watch;
  static Ref<system::frontEnds::BitmapFrontEnd> bitmap;
  static Ref<system::frontEnds::BitmapLogFrontEnd> bitmapLog;
  static Ref<system::frontEnds::CameraFrontEnd> cameras;
  static Ref<system::frontEnds::InputFrontEnd> inputs;
  static Ref<system::frontEnds::LogFrontEnd> log;
  static Ref<system::frontEnds::PluginFrontEnd> plugins;
  static Ref<system::frontEnds::SignalFrontEnd> signals;
  static inline Ref<system::frontEnds::SoundFrontEnd> sound;
  static inline Ref<input::keyboard::FlxKeyboard> keys;
  static inline Ref<input::mouse::FlxMouse> mouse;
  static inline Ref<input::gamepad::FlxGamepadManager> gamepads;
  static inline Ref<input::touch::FlxTouchManager> touches;
  static Array<Ref<input::FlxSwipe>> swipes;  // swipes that ended in this frame
  static inline Ref<system::frontEnds::VCRFrontEnd> vcr;
  static inline Ref<math::FlxRandom> random;
  static inline Ref<util::FlxSave> save;

  STATIC_READER(Ref<FlxState>, state);
  STATIC_PROPERTY(int, updateFramerate);
  STATIC_PROPERTY(int, drawFramerate);
  STATIC_PROPERTY(bool, fullscreen);
  STATIC_PROPERTY(Ref<system::scaleModes::BaseScaleMode>, scaleMode);
  STATIC_READER(Ref<openfl::display::Stage>, stage);

  static Ref<FlxState> get_state();
  static int get_updateFramerate();
  static int set_updateFramerate(int value);
  static int get_drawFramerate();
  static int set_drawFramerate(int value);
  static bool get_fullscreen();
  static bool set_fullscreen(bool value);
  static Ref<system::scaleModes::BaseScaleMode> get_scaleMode();
  static Ref<system::scaleModes::BaseScaleMode> set_scaleMode(const Ref<system::scaleModes::BaseScaleMode>& value);
  static Ref<openfl::display::Stage> get_stage();

  // Requests a switch to this state. The switch happens at the start of the next frame or later, so the caller's code
  // runs to its end first. The request is dropped if the current state's switchTo() returns false.
  static void switchState(const Ref<FlxState>& nextState);
  static void resetState();  // switches to a new state of the same class
  static void resetGame();
  static void resizeGame(int width, int height);
  static void resizeWindow(int width, int height);
  static void openURL(const String& url, const String& target = "_blank");

  // Calls notifyCallback(object1, object2) for every overlapping pair; if processCallback is given, only for pairs for
  // which it returns true. Without arguments, all objects of the state are tested against each other.
  static bool overlap(FlxBasic* objectOrGroup1 = nullptr, FlxBasic* objectOrGroup2 = nullptr,
                      const Function& notifyCallback = {}, const Function& processCallback = {});
  static bool collide(FlxBasic* objectOrGroup1 = nullptr, FlxBasic* objectOrGroup2 = nullptr,
                      const Function& notifyCallback = {});
  // Whether the sprites have overlapping pixels whose alpha is at least alphaTolerance.
  static bool pixelPerfectOverlap(const Ref<FlxSprite>& sprite1, const Ref<FlxSprite>& sprite2,
                                  int alphaTolerance = 255, const Ref<FlxCamera>& camera = nullptr);
  static Ref<openfl::display::DisplayObject> addChildBelowMouse(const Ref<openfl::display::DisplayObject>& child,
                                                                int indexModifier = 0);
  static Ref<openfl::display::DisplayObject> removeChild(const Ref<openfl::display::DisplayObject>& child);

  HIDDEN static void init(FlxGame* game, int width, int height);
  // Creates the input devices. Call it after the game was added to the stage, because the stage sends the input events.
  HIDDEN static void listen();
};

}  // namespace flixel
