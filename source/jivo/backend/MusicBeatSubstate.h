// Base class of sub-states: pause menus, dialogs, cutscenes, the editors' windows.
//
// Its scripts work like those of a MusicBeatState, with these differences: draw and postDraw aren't called. onClose is
// called before the sub-state closes, and can cancel that; onClosePost is called afterwards.
#pragma once

#include "flixel/FlxSubState.h"
#include "jivo/backend/scripting/ScriptPack.h"
#include "jivo/backend/system/interfaces/IBeatReceiver.h"

namespace jivo::backend {

namespace system {
class Controls;
}

class MusicBeatSubstate : public flixel::FlxSubState, public system::interfaces::IBeatReceiver {
 public:
  using Self = MusicBeatSubstate;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  double lastBeat = 0;  // this and lastStep aren't used by the engine
  double lastStep = 0;
  PROPERTY_READER(int, curStep);
  PROPERTY_READER(int, curBeat);
  PROPERTY_READER(int, curMeasure);
  PROPERTY_READER(double, curStepFloat);
  PROPERTY_READER(double, curBeatFloat);
  PROPERTY_READER(double, curMeasureFloat);
  PROPERTY_READER(double, songPos);  // in milliseconds
  Ref<scripting::ScriptPack> stateScripts;
  bool scriptsAllowed = true;
  String scriptName;  // name of its script files; null: the class name
  PROPERTY_READER(Ref<system::Controls>, controls);
  PROPERTY_READER(Ref<system::Controls>, controlsP1);
  PROPERTY_READER(Ref<system::Controls>, controlsP2);
  Ref<flixel::FlxState> parent;  // state that opened it; null until onSubstateOpen()

  int get_curStep();
  int get_curBeat();
  int get_curMeasure();
  double get_curStepFloat();
  double get_curBeatFloat();
  double get_curMeasureFloat();
  double get_songPos();
  Ref<system::Controls> get_controls();
  Ref<system::Controls> get_controlsP1();
  Ref<system::Controls> get_controlsP2();

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  void openSubState(const Ref<flixel::FlxSubState>& subState) override;
  void createPost() override;
  void resetSubState() override;
  bool switchTo(const Ref<flixel::FlxState>& nextState) override;
  void onFocusLost() override;
  void onFocus() override;
  void onResize(int width, int height) override;
  void tryUpdate(double elapsed) override;
  void close() override;

  virtual void loadScript();  // loads the scripts, or reloads them
  // Calls the function "name" in all scripts, and returns null. Before the scripts are loaded, it returns defaultVal.
  virtual Value call(const String& name, const Array<Value>& args = nullptr, const Value& defaultVal = {});
  Ref<scripting::events::CancellableEvent> event(const String& name,
                                                 const Ref<scripting::events::CancellableEvent>& event);
  void stepHit(int curStep) override;
  void beatHit(int curBeat) override;
  void measureHit(int curMeasure) override;
  // Linear interpolation. "ratio" is per 1/60 s, independent of the frame rate; with "fpsSensitive" it is per frame.
  virtual double lerp(double v1, double v2, double ratio, bool fpsSensitive = false);
  virtual void onSubstateOpen() {}       // called each time the sub-state opens, after "parent" was set
  HIDDEN virtual void onSwitchVetoed();  // a state switch was vetoed: see MusicBeatState
};

}  // namespace jivo::backend
