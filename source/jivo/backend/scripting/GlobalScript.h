// Scripts that run on all screens, as long as their mod is played: "data/global.hx" of each mounted mod and add-on.
#pragma once

#include "jivo/backend/scripting/ScriptPack.h"

namespace jivo::backend::scripting {

class GlobalScript : public Object {
 public:
  static inline Ref<ScriptPack> scripts;  // null before init(), while mods are loaded, and on the mod selection screen
  HIDDEN static inline int reloads = 0;   // how often F5 was pressed

  static void init();
  static Ref<events::CancellableEvent> event(const String& name, const Ref<events::CancellableEvent>& event);
  static void call(const String& name, const Array<Value>& args = nullptr);
  static void beatHit(int curBeat);
  static void stepHit(int curStep);
  static void onModSwitch(const String& newMod);
  // Ends the global scripts. Call it before the mod's files, saved data and settings are unloaded, because the scripts'
  // destroy() may use them.
  HIDDEN static void end();

 private:
  static void afterUpdate();
};

}  // namespace jivo::backend::scripting
