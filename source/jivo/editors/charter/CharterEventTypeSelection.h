// Dialog to choose the type of a new event.
#pragma once

#include "jivo/editors/ui/UISubstateWindow.h"

namespace jivo::editors::ui {
class UIButton;
class UIWindow;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

class CharterEventTypeSelection : public ui::UISubstateWindow {
 public:
  using Self = CharterEventTypeSelection;
  void construct(const Function& callback);

  Function callback;  // called with (name) after the dialog has closed
  Array<Ref<ui::UIButton>> buttons = Array<Ref<ui::UIButton>>::make();
  Ref<ui::UIWindow> buttonsBG;
  Ref<flixel::FlxCamera> buttonCameras;  // clips the buttons to the window
  Ref<ui::UIText> upIndicator;
  Ref<ui::UIText> downIndicator;
  double sinner = 0;  // seconds, for the movement of the arrows

  void destroy() override;
  void update(double elapsed) override;
  void create() override;

 private:
  void addRow(const String& name);
  void scroll();
};

}  // namespace jivo::editors::charter
