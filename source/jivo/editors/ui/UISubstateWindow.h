// The base of the editors' dialogs: a window in the middle of the screen, over the blurred editor, which waits.
//
//   void RenameScreen::create() {
//     winTitle = "Rename";
//     winWidth = 420, winHeight = 230;
//     UISubstateWindow::create();
//     add(make<UIButton>(winWidth - 145, winHeight - 52, "Close", Function(this, &RenameScreen::close)));
//   }
//
// What one adds is placed from the window's corner; its title takes the first 30 pixels.
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"

namespace jivo::backend::shaders {
class CustomShader;
}

namespace jivo::editors::ui {

class UISliceSprite;
class UIText;

class UISubstateWindow : public backend::MusicBeatSubstate {
 public:
  using Self = UISubstateWindow;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  Array<Ref<flixel::FlxCamera>> camShaders = Array<Ref<flixel::FlxCamera>>::make();  // those that it blurred
  Ref<backend::shaders::CustomShader> blurShader;
  Ref<UIText> titleSpr;
  Ref<UIText> messageSpr;  // free for dialogs
  Ref<flixel::FlxCamera> subCam;
  Ref<UISliceSprite> windowSpr;
  int winWidth = 560;  // these three count in create
  int winHeight = 570;
  String winTitle = "";
  // What "Save & Close" saves, where there is such a button. The window stays if it refuses.
  HIDDEN Function save;
  HIDDEN bool touched = false;  // else all that stands in it is as it was opened: every entry begins with a click

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  void onSubstateOpen() override;
  // Also for whoever saves all before the game ends. False if the window stays.
  HIDDEN bool saveAndClose();
};

}  // namespace jivo::editors::ui
