#pragma once

#include "jivo/editors/ui/UISprite.h"
#include "jivo/editors/ui/UIText.h"

namespace flixel::tweens {
class FlxTween;
}
namespace jivo::backend::utils {
class FlxInterpolateColor;
}

namespace jivo::editors::charter {

// A large button with an icon beside the heads of the strum lines. It jumps when it is pressed.
class CharterStrumlineButton : public ui::UISprite {
 public:
  using Self = CharterStrumlineButton;
  void construct(const String& image, const String& text);

  Ref<ui::UISprite> button;
  Ref<ui::UIText> text;
  Function onClick;
  bool animationOnClick = true;
  Ref<flixel::FlxBasePoint> buttonScale;
  Ref<flixel::FlxBasePoint> buttonScaleOffset;
  double buttonYOffset = 0;
  Ref<flixel::tweens::FlxTween> jumpTween;
  Ref<flixel::tweens::FlxTween> scaleTween;
  Ref<flixel::tweens::FlxTween> angleTween;
  double shakeTimer = 0;
  Ref<backend::utils::FlxInterpolateColor> textTweenColor;  // colour of the label; fades back to white after a change
  double textColorLerp = 1;

  void destroy() override;
  void update(double elapsed) override;
  virtual void pressAnimation(bool strong = false);
};

}  // namespace jivo::editors::charter
