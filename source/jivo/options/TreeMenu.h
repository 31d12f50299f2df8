// Menu of option screens, arranged side by side. Choosing an option may open another screen, and going back closes it.
// Going back from the first screen leaves the menu. A bar at the top shows the path (breadcrumbs) and describes the
// selected option.
//
//   void create() override {
//     TreeMenu::create();
//     main = make<OptionsScreen>("Credits", "Who made this.", options);
//   }
#pragma once

#include "jivo/editors/ui/UIState.h"

namespace flixel {
class FlxSprite;
}
namespace flixel::tweens {
class FlxTween;
}
namespace jivo::backend {
class JivoText;
}

namespace jivo::options {

class OptionsScreen;
class OptionsTree;

class TreeMenu : public editors::ui::UIState {
 public:
  using Self = TreeMenu;
  void construct();

  // Class of the screen to which the player returns; null: the main menu. If the code that opens the tree menu doesn't
  // set lastState, the constructor sets it to the class of the current screen.
  static inline Ref<Class> lastState;
  // Resets lastState. Called whenever another kind of screen opens, because a tree menu can be left in many ways.
  HIDDEN static void forgetOpener();
  static double menuTransitionEase(double t);

  Ref<OptionsScreen> main;  // the first screen, which create() must set
  Ref<OptionsTree> optionsTree;
  Ref<backend::JivoText> pathLabel;
  Ref<backend::JivoText> pathDesc;
  Ref<flixel::FlxSprite> pathBG;
  Ref<flixel::tweens::FlxTween> menuChangeTween;

  void createPost() override;
  void update(double elapsed) override;
  void destroy() override;
  HIDDEN void onSwitchVetoed() override;
  virtual void onMenuChange();
  virtual void updateDesc(const String& desc = "");
  virtual void exit();
  virtual void onMenuClose(const Ref<OptionsScreen>& screen);

 private:
  void fitBar();
  bool leaving_ = false;                        // exit() was called
  static inline Ref<flixel::FlxState> opener_;  // screen to recreate on return; lastState has only its native class
};

}  // namespace jivo::options
