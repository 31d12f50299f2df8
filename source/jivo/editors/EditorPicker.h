// List of all editors, over the main menu. After a choice, the rows move out to the left and the screen fades to black.
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"

namespace flixel {
class FlxSprite;
}
namespace flixel::math {
class FlxBasePoint;
}

namespace jivo::editors {

class EditorPickerOption;

class EditorPicker : public backend::MusicBeatSubstate {
 public:
  using Self = EditorPicker;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  Ref<flixel::FlxSprite> bg;
  Array<Record> options;  // fields: name, iconID, state (a screen or its class, or null to open the engine's web page)
  Array<Ref<EditorPickerOption>> sprites = Array<Ref<EditorPickerOption>>::make();
  int curSelected = 0;
  Ref<flixel::FlxCamera> subCam;
  Ref<flixel::math::FlxBasePoint> oldMousePos;
  Ref<flixel::math::FlxBasePoint> curMousePos;
  double optionHeight = 0;
  bool selected = false;  // an editor was chosen and is about to open
  double camVelocity = 0;

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  HIDDEN void onSwitchVetoed() override;
  virtual void changeSelection(int change);

 private:
  void followMouse();
  void accept();
  void leave(const Value& screen);

  bool cursorBefore_ = false;
};

}  // namespace jivo::editors
