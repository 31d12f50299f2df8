#pragma once

#include "flixel/math/FlxPoint.h"
#include "jivo/editors/ui/UIButton.h"

namespace jivo::editors::character {

// Row of the character editor's list of animations. A click plays the animation; the small buttons show its ghost (see
// CharacterGhostsHandler), edit the animation and delete it.
class CharacterAnimButtons : public ui::UIButton {
 public:
  using Self = CharacterAnimButtons;
  void construct(double x, double y, const String& anim, const Ref<flixel::math::FlxBasePoint>& offset);

  String anim = "";
  Ref<ui::UIButton> editButton;
  Ref<flixel::FlxSprite> editIcon;
  Ref<ui::UIButton> ghostButton;
  Ref<flixel::FlxSprite> ghostIcon;
  Ref<ui::UIButton> deleteButton;
  Ref<flixel::FlxSprite> deleteIcon;

  void update(double elapsed) override;
  virtual void updateInfo(const String& anim, const Ref<flixel::math::FlxBasePoint>& offset, bool ghost);
  void updatePos();
};

}  // namespace jivo::editors::character
