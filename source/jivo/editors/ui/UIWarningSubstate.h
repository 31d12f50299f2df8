// Modal message box over an editor. Every button closes the message box:
//
//   openSubState(make<UIWarningSubstate>("Overwrite?", "There is a chart already.",
//                                        Array<WarningButtonDef>{{{"label", "Cancel"}}, {{"label", "Overwrite"}, …}}));
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"
#include "jivo/editors/ui/WarningButtonDef.h"

namespace jivo::backend::shaders {
class CustomShader;
}

namespace jivo::editors::ui {

class UIText;

class UIWarningSubstate : public backend::MusicBeatSubstate {
 public:
  using Self = UIWarningSubstate;
  void construct(const String& title, const String& message, const Array<WarningButtonDef>& buttons,
                 bool isError = true);

  Array<Ref<flixel::FlxCamera>> camShaders = Array<Ref<flixel::FlxCamera>>::make();  // cameras blurred by this dialog
  Ref<backend::shaders::CustomShader> blurShader;
  String title;
  String message;
  Array<WarningButtonDef> buttons;
  bool isError = true;  // an error (red), else a warning (yellow)
  Ref<UIText> titleSpr;
  Ref<UIText> messageSpr;
  Ref<flixel::FlxCamera> warnCam;

  void destroy() override;
  void create() override;
  void onSubstateOpen() override;

 private:
  void addButtons(double bottom);
};

}  // namespace jivo::editors::ui
