// The list of all editors, over the main menu. Choosing one sends the rows off to the left and darkens the screen.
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
  Array<Record> options;  // name, iconID, state: the screen or its class, null for what is on the web
  Array<Ref<EditorPickerOption>> sprites = Array<Ref<EditorPickerOption>>::make();
  int curSelected = 0;
  Ref<flixel::FlxCamera> subCam;
  Ref<flixel::math::FlxBasePoint> oldMousePos;
  Ref<flixel::math::FlxBasePoint> curMousePos;
  double optionHeight = 0;
  bool selected = false;  // on the way out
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
