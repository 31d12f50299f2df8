// The root of the program: holds the game and the debug overlay, and what the command line, the settings
// and the rest of the engine need to know once for all.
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
  static inline String modToLoad;  // asked for on the command line
  static inline bool forceGPUOnlyBitmapsOff = false;
  static inline bool noTerminalColor = false;
  static inline Ref<JivoRatioScaleMode> scaleMode;
  static inline Ref<framerate::Framerate> framerateSprite;
  static inline Ref<JivoGame> game;
  static inline Array<Ref<sys::thread::Thread>> gameThreads = Array<Ref<sys::thread::Thread>>::make();
  static inline int __threadCycle = 0;
  // The sound device is gone; at the next state switch the sounds move to another one.
  STATIC_PROPERTY(bool, audioDisconnected);
  static bool get_audioDisconnected();
  static bool set_audioDisconnected(bool value);
  static inline int changeID = 0;      // how often that happened
  static inline String pathBack = "";  // from the run folder to the sources
  static inline bool startedFromSource = false;
  static inline int time = 0;  // of the last getTimer

  int gameWidth = 1280;
  int gameHeight = 720;
  bool skipSplash = true;
  bool startFullscreen = false;

  void construct();

  // Runs a function on one of four threads, which take turns.
  static void execAsync(const Function& func);
  static int getTimer();
  static void initTransition();
  static void loadGameSettings();
  static void refreshAssets();  // what depends on the mounted mods

 private:
  static void onStateSwitch();
  static void onStateSwitchPost();
  static inline bool audioDisconnected_ = false;
};

}  // namespace jivo::backend::system
