// Base class of all screens. Mods add scripts to a screen by its name, the song clock reports steps and beats to its
// members, and a transition covers it before another screen opens.
//
// The scripts of a screen are the files "data/states/NAME" of all mods. They can use the screen's members like
// variables of their own, and may define these callbacks: create, postCreate, preUpdate, update, postUpdate, draw,
// postDraw, stepHit, beatHit, measureHit, onOpenSubState, onStateSwitch, onResize, onFocus, onFocusLost, destroy.
// MusicBeatSubstate is the same for sub-states; the common code is in ScriptedScreen.h.
#pragma once

#include "flixel/FlxState.h"
#include "jivo/backend/scripting/ScriptPack.h"
#include "jivo/backend/system/interfaces/IBeatReceiver.h"

namespace jivo::backend {

namespace system {
class Controls;
class GraphicCacheSprite;
}  // namespace system

class MusicBeatState : public flixel::FlxState, public system::interfaces::IBeatReceiver {
 public:
  using Self = MusicBeatState;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  // Skip the transition that reveals the new screen (In) or covers the old one (Out), for the next switch only.
  static inline bool skipTransIn = false;
  static inline bool skipTransOut = false;

  double lastBeat = 0;  // this and lastStep aren't used by the engine
  double lastStep = 0;
  Ref<system::GraphicCacheSprite> graphicCache;  // keeps graphics loaded, and uploads them to the GPU in advance
  bool cancelConductorUpdate = false;            // pauses the song clock
  PROPERTY_READER(int, curStep);
  PROPERTY_READER(int, curBeat);
  PROPERTY_READER(int, curMeasure);
  PROPERTY_READER(double, curStepFloat);
  PROPERTY_READER(double, curBeatFloat);
  PROPERTY_READER(double, curMeasureFloat);
  PROPERTY_READER(double, songPos);  // in milliseconds
  PROPERTY_READER(Ref<system::Controls>, controls);
  PROPERTY_READER(Ref<system::Controls>, controlsP1);
  PROPERTY_READER(Ref<system::Controls>, controlsP2);
  Ref<scripting::ScriptPack> stateScripts;
  bool scriptsAllowed = true;
  String scriptName;  // name of its script files; null: the class name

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
  void draw() override;
  void create() override;
  void openSubState(const Ref<flixel::FlxSubState>& subState) override;
  void createPost() override;
  void resetSubState() override;
  // Returns true if the state may be switched now. The first call starts the transition and returns false; the
  // transition requests the switch again when it has covered the screen.
  bool switchTo(const Ref<flixel::FlxState>& nextState) override;
  // Called when a script vetoes a state switch, before or after the transition has covered the screen. Overrides
  // restore what they changed for the switch. The open sub-state's onSwitchVetoed() is called, too.
  HIDDEN virtual void onSwitchVetoed();
  void onFocusLost() override;
  void onFocus() override;
  void onResize(int width, int height) override;
  void tryUpdate(double elapsed) override;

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
  HIDDEN bool holdsConductor() const override { return cancelConductorUpdate; }
};

}  // namespace jivo::backend
