// Root of the display list: contains the game and the debug overlay. Its static members are global state, such as
// command-line options.
#pragma once

#include "openfl/display/Sprite.h"
#include "sys/thread/Thread.h"

namespace jivo::backend::system {

class JivoGame;
class JivoRatioScaleMode;
namespace framerate {
class Framerate;
}

class Main : public openfl::display::Sprite {
 public:
  static inline Ref<Main> instance;
  static inline String releaseCycle = "Beta";
  static inline String modToLoad;  // value of "-mod" on the command line
  static inline bool forceGPUOnlyBitmapsOff = false;
  static inline bool noTerminalColor = false;
  static inline Ref<JivoRatioScaleMode> scaleMode;
  static inline Ref<framerate::Framerate> framerateSprite;
  static inline Ref<JivoGame> game;
  static inline Array<Ref<sys::thread::Thread>> gameThreads = Array<Ref<sys::thread::Thread>>::make();
  static inline int __threadCycle = 0;
  // The audio device was disconnected. At the next state switch, the sounds move to another device.
  STATIC_PROPERTY(bool, audioDisconnected);
  static bool get_audioDisconnected();
  static bool set_audioDisconnected(bool value);
  static inline int changeID = 0;      // number of changes of the audio device
  static inline String pathBack = "";  // path from the working directory to the sources
  static inline bool startedFromSource = false;
  static inline int time = 0;  // last result of getTimer()

  int gameWidth = 1280;
  int gameHeight = 720;
  bool skipSplash = true;
  bool startFullscreen = false;

  void construct();

  // Runs a function on one of the four gameThreads, in rotation.
  static void execAsync(const Function& func);
  static int getTimer();
  static void initTransition();
  static void loadGameSettings();
  static void refreshAssets();  // updates what depends on the loaded mods: title, fonts, sounds

 private:
  static void onStateSwitch();
  static void onStateSwitchPost();
  static inline bool audioDisconnected_ = false;
};

}  // namespace jivo::backend::system
