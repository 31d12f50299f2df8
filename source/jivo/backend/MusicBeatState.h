// The base of every screen: mods give it scripts by its name, the song clock moves its members, and a
// transition covers it when another screen takes over.
//
// The scripts of a screen are "data/states/NAME" of each mod. They see its members as their own names and
// are called with what happens to it: create, postCreate, preUpdate, update, postUpdate, draw, postDraw,
// stepHit, beatHit, measureHit, onOpenSubState, onStateSwitch, onResize, onFocus, onFocusLost, destroy.
// MusicBeatSubstate offers the same to what lies over a screen; the common part is in ScriptedScreen.h.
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

  // For the next switch alone.
  static inline bool skipTransIn = false;
  static inline bool skipTransOut = false;

  double lastBeat = 0;  // this and lastStep are free for subclasses and scripts
  double lastStep = 0;
  Ref<system::GraphicCacheSprite> graphicCache;  // what it holds stays loaded and is never late
  bool cancelConductorUpdate = false;            // the song clock stands still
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
  String scriptName;  // null: the name of the class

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
  // The first request only starts the transition, which asks again when it has covered the screen.
  bool switchTo(const Ref<flixel::FlxState>& nextState) override;
  // A script refused the next screen, at once or when the curtain was down: what was put away for it comes back. What
  // lies over the screen hears of it, too.
  HIDDEN virtual void onSwitchVetoed();
  void onFocusLost() override;
  void onFocus() override;
  void onResize(int width, int height) override;
  void tryUpdate(double elapsed) override;

  virtual void loadScript();  // or loads them again
  // To all scripts. Without any it returns the default.
  virtual Value call(const String& name, const Array<Value>& args = nullptr, const Value& defaultVal = {});
  Ref<scripting::events::CancellableEvent> event(const String& name,
                                                 const Ref<scripting::events::CancellableEvent>& event);
  void stepHit(int curStep) override;
  void beatHit(int curBeat) override;
  void measureHit(int curMeasure) override;
  // The ratio is that of a frame at 60 frames a second, unless "fpsSensitive".
  virtual double lerp(double v1, double v2, double ratio, bool fpsSensitive = false);
  HIDDEN bool holdsConductor() const override { return cancelConductorUpdate; }
};

}  // namespace jivo::backend
