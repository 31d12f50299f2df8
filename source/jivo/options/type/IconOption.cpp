/*
 * Adds a character's icon to a text row, with its right edge at 90, just before the text at 100,
 * and its middle level with the text's.
 */
#include "jivo/options/type/IconOption.h"

#include "jivo/game/HealthIcon.h"

namespace jivo::options::type {

void IconOption::construct(const String& text, const String& desc, const String& icon, const Function& callback) {
  TextOption::construct(text, desc, callback);
  iconSpr = make<game::HealthIcon>(icon);
  iconSpr->setPosition(90 - iconSpr->width, __text->y + __text->kBoldMiddle - iconSpr->height / 2);
  add(iconSpr);
}

}  // namespace jivo::options::type
