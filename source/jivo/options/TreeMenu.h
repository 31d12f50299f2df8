// A menu of option screens that lie side by side. Choosing an option may open another one, going back closes it,
// and going back from the first leaves the menu. A bar above them says where one is and what the option does.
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

  // Where it leads back to, null for the main menu. Whoever opens a tree menu may set it; else it is the
  // screen that did.
  static inline Ref<Class> lastState;
  // There are many ways out of a menu. Once another screen is open, the next menu leads back to that one.
  HIDDEN static void forgetOpener();
  static double menuTransitionEase(double t);

  Ref<OptionsScreen> main;  // the first screen: to be made in create()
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
  bool leaving_ = false;                        // by its exit
  static inline Ref<flixel::FlxState> opener_;  // by which a class of a script is found again
};

}  // namespace jivo::options
