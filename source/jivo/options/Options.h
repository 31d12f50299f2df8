// The player's settings. Each is a plain field that any code, menu or script may read and write. save() stores all of
// them by name, and applySettings() passes some of them on to the framework.
#pragma once

#include "runtime/runtime.h"

namespace flixel::util {
class FlxSave;
}

namespace jivo::options {

class GUARDED Options : public Object {
 public:
  // ---- Gameplay
  static inline bool naughtyness = true;
  static inline bool downscroll = false;
  static inline bool ghostTapping = true;
  static inline bool flashingMenu = true;
  static inline bool camZoomOnBeat = true;
  static inline bool fpsCounter = true;
  static inline bool autoPause = true;
  static inline bool antialiasing = true;
  static inline double volume = 1;
  static inline bool week6PixelPerfect = true;
  static inline bool gameplayShaders = true;
  static inline bool colorHealthBar = true;
  static inline bool lowMemoryMode = false;
  static inline bool betaUpdates = false;
  static inline bool splashesEnabled = true;
  static inline double hitWindow = 250;  // milliseconds
  static inline double songOffset = 0;   // milliseconds
  static inline int framerate = 120;
  static inline bool gpuOnlyBitmaps = true;
  OPTIONAL static inline String lastLoadedMod;  // folder name of the mod; null: no mod

  // ---- Editors, and saved state of menus
  static inline bool intensiveBlur = true;
  static inline bool editorSFX = true;
  static inline bool editorPrettyPrint = false;
  static inline int maxUndos = 120;
  OPTIONAL static inline String freeplayLastSong;          // the song that was played last
  static inline String freeplayLastDifficulty = "normal";  // difficulty at which freeplayLastSong was played
  static inline Array<Value> contributors = Array<Value>::make();
  static inline Array<int> mainDevs = Array<int>::make();
  OPTIONAL static inline Value lastUpdated;

  // ---- Chart editor
  static inline bool charterMetronomeEnabled = false;
  static inline bool charterShowSections = true;
  static inline bool charterShowBeats = true;
  static inline bool charterEnablePlaytestScripts = true;
  static inline bool charterLowDetailWaveforms = false;
  static inline bool charterAutoSaves = true;
  static inline double charterAutoSaveTime = 300;       // seconds between two autosaves
  static inline double charterAutoSaveWarningTime = 5;  // seconds from the warning to the autosave; 0: no warning
  static inline bool charterAutoSavesSeperateFolder = false;

  // ---- Key codes by player and action
  static inline Array<int> P1_NOTE_LEFT{65}, P1_NOTE_DOWN{83}, P1_NOTE_UP{87}, P1_NOTE_RIGHT{68};  // keys A, S, W, D
  static inline Array<int> P1_LEFT{65}, P1_DOWN{83}, P1_UP{87}, P1_RIGHT{68};
  static inline Array<int> P1_ACCEPT{13}, P1_BACK{8}, P1_PAUSE{13}, P1_RESET{82}, P1_SWITCHMOD{9};
  static inline Array<int> P2_NOTE_LEFT{37}, P2_NOTE_DOWN{40}, P2_NOTE_UP{38}, P2_NOTE_RIGHT{39};  // arrow keys
  static inline Array<int> P2_LEFT{37}, P2_DOWN{40}, P2_UP{38}, P2_RIGHT{39};
  static inline Array<int> P2_ACCEPT{32}, P2_BACK{27}, P2_PAUSE{27}, P2_RESET = Array<int>::make(),
                                                                     P2_SWITCHMOD = Array<int>::make();
// SOLO_NOTE_LEFT and the following properties return the keys of both players, in a new array.
#define SOLO_KEYS(action)                   \
  STATIC_READER(Array<int>, SOLO_##action); \
  static Array<int> get_SOLO_##action() { return P1_##action.concat(P2_##action); }
  SOLO_KEYS(NOTE_LEFT)
  SOLO_KEYS(NOTE_DOWN)
  SOLO_KEYS(NOTE_UP)
  SOLO_KEYS(NOTE_RIGHT)
  SOLO_KEYS(LEFT)
  SOLO_KEYS(DOWN)
  SOLO_KEYS(UP)
  SOLO_KEYS(RIGHT)
  SOLO_KEYS(ACCEPT)
  SOLO_KEYS(BACK)
  SOLO_KEYS(PAUSE)
  SOLO_KEYS(RESET)
  SOLO_KEYS(SWITCHMOD)
#undef SOLO_KEYS

  static inline Ref<flixel::util::FlxSave> __save;
  static inline bool __eventAdded = false;  // save() is registered to run when the program ends

  static void load();
  static void save();
  static void applySettings();
  static void applyKeybinds();
  static void __load();
  static void __flush();
};

}  // namespace jivo::options
