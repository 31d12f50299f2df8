/*
 * Puts a picture before a text row, scaled into a square box. The picture can come with construct
 * or later through addPortrait, which also replaces it.
 */
#include "jivo/options/type/PortraitOption.h"

#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::options::type {

void PortraitOption::construct(const String& name, const String& desc, const Function& callback,
                               const Ref<flixel::graphics::FlxGraphic>& graphic, int size, bool usePortrait) {
  TextOption::construct(name, desc, callback);
  if (graphic) addPortrait(graphic, size, usePortrait);
}

void PortraitOption::addPortrait(const Ref<flixel::graphics::FlxGraphic>& graphic, int size, bool usePortrait) {
  // The sprite is created once and reused, so usePortrait matters only in the first call.
  if (!portrait) {
    portrait = make<flixel::FlxSprite>();
    portrait->antialiasing = true;
    if (usePortrait) portrait->shader = make<backend::shaders::CustomShader>("engine/circleProfilePicture");
    add(portrait);
  }
  portrait->loadGraphic(graphic);
  fit(portrait, size);
  // Comes after fit, which sets the width. The sprite is already in the group, so the row's own
  // position is included: x 40 and width 96 give 34.
  portrait->setPosition(x + 90 - portrait->width, y);
}

void PortraitOption::fit(const Ref<flixel::FlxSprite>& picture, int size) {
  backend::utils::CoolUtil::setUnstretchedGraphicSize(picture, size, size, false);
  picture->updateHitbox();
}

}  // namespace jivo::options::type
