#pragma once

#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace flixel::tweens {
class FlxTween;
}
namespace flixel::util {
class FlxTimer;
}

namespace jivo::editors::ui {
class UIButton;
}

namespace jivo::editors::charter {

// Notification that announces the next automatic save, has a button to cancel it, and then shows the result.
class CharterAutoSaveUI : public ui::UISliceSprite {
 public:
  using Self = CharterAutoSaveUI;
  void construct(double x, double y);

  Ref<flixel::FlxSprite> icon;
  Ref<ui::UIText> autosavingText;
  Ref<flixel::FlxSprite> progressBarBack;
  Ref<flixel::FlxSprite> progressBar;
  Ref<ui::UIButton> cancelButton;
  Ref<flixel::FlxSprite> cancelIcon;
  bool showedAnimation = false;
  bool cancelled = false;
  Ref<flixel::util::FlxTimer> __timer;
  Ref<flixel::tweens::FlxTween> __tween;
  double progress = 0;

  void destroy() override;
  void update(double elapsed) override;
  virtual void startAutoSave(double time, const String& savedText);
  virtual void appearAnimation();
  virtual void disappearAnimation(bool slideOut = false);
  HIDDEN void fail(const String& why);
  HIDDEN void withdraw();  // hides the announcement when there is nothing left to save

 private:
  void show(int frame, unsigned colors);
  void cancel();
  void leaveLater(bool slideOut);
  void stop();
  void fit();  // adapts the width to the text
  Ref<flixel::util::FlxTimer> leaving_;
};

}  // namespace jivo::editors::charter
