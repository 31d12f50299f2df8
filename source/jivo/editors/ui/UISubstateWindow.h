// Base class of the editors' modal dialogs: a window in the middle of the screen, over the editor, which is blurred and
// paused.
//
//   void RenameScreen::create() {
//     winTitle = "Rename";
//     winWidth = 420, winHeight = 230;
//     UISubstateWindow::create();
//     add(make<UIButton>(winWidth - 145, winHeight - 52, "Close", Function(this, &RenameScreen::close)));
//   }
//
// Members are positioned relative to the window's upper left corner; its title bar is 30 pixels high.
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

  Array<Ref<flixel::FlxCamera>> camShaders = Array<Ref<flixel::FlxCamera>>::make();  // cameras blurred by this dialog
  Ref<backend::shaders::CustomShader> blurShader;
  Ref<UIText> titleSpr;
  Ref<UIText> messageSpr;  // not used by this class
  Ref<flixel::FlxCamera> subCam;
  Ref<UISliceSprite> windowSpr;
  int winWidth = 560;  // set winWidth, winHeight and winTitle before UISubstateWindow::create()
  int winHeight = 570;
  String winTitle = "";
  // Called by the button "Save & Close", if there is one: see dialog::addEnding. The window stays open if this function
  // calls dialog::refuse.
  HIDDEN Function save;
  HIDDEN bool touched = false;  // a mouse button was pressed since the dialog opened; before that, there is no input

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  void onSubstateOpen() override;
  // Calls "save", then closes the window. If "save" calls dialog::refuse, the window stays open, and the function
  // returns false. Used by the button "Save & Close", and by SaveWarning to save all open dialogs.
  HIDDEN bool saveAndClose();
};

}  // namespace jivo::editors::ui
