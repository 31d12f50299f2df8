// Base class of the screens that list what can be edited: a tree menu over a scrolling background. Leaving it opens the
// main menu.
//
//   void create() override {
//     bgType = "charter";  // image in images/editors/bgs/
//     EditorTreeMenu::create();
//     main = make<OptionsScreen>(…);
//   }
#pragma once

#include "jivo/options/TreeMenu.h"

namespace flixel::addons::display {
class FlxBackdrop;
}

namespace jivo::editors {

class EditorTreeMenu : public options::TreeMenu {
 public:
  using Self = EditorTreeMenu;

  Ref<flixel::addons::display::FlxBackdrop> bg;
  String bgType = "default";

  void update(double elapsed) override;
  void create() override;
  void exit() override;
};

}  // namespace jivo::editors
