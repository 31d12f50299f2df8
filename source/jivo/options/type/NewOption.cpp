/*
 * Builds a green text row with a picture before it.
 */
#include "jivo/options/type/NewOption.h"

#include "jivo/backend/assets/Paths.h"

namespace jivo::options::type {

void NewOption::construct(const String& text, const String& desc, const Function& callback) {
  TextOption::construct(text, desc, callback);
  __text->color = 0xff00ff00;
  iconSpr = make<flixel::FlxSprite>(0, 0, backend::assets::Paths::image("editors/new"));
  // Uses the size before scaling, as updateHitbox enlarges width and height by 1.4. That call also
  // overwrites the offset, so the fixed offset comes last.
  iconSpr->setPosition(90 - iconSpr->width, __text->kBoldMiddle - iconSpr->height / 2);
  iconSpr->scale->set(1.4, 1.4);
  iconSpr->updateHitbox();
  iconSpr->offset->set(20, -15);
  add(iconSpr);
}

}  // namespace jivo::options::type
