/*
 * Shows or hides a character and rebuilds its graphic and animations only when it gets a different
 * record.
 */
#include "jivo/menus/MenuCharacterSprite.h"

#include "flixel/FlxG.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/XMLUtil.h"

namespace jivo::menus {

void MenuCharacterSprite::construct(int pos) {
  FlxSprite::construct(0, 70);
  this->pos = pos;
  visible = false;
  antialiasing = true;
}

void MenuCharacterSprite::changeCharacter(const MenuCharacterInfo& data) {
  visible = static_cast<bool>(data);
  if (!data || oldChar.object() == data.object()) return;
  oldChar = data;

  backend::utils::CoolUtil::loadAnimatedGraphic(this, data.spritePath());
  for (const Ref<Xml>& anim : Access::nodes(data.xml(), "anim")) {
    if (anim->get("name") == "idle"_s) animation->remove("idle");
    backend::utils::XMLUtil::addXMLAnimation(this, anim, true);
  }
  animation->play("idle");
  scale->set(data.scale(), data.scale());
  updateHitbox();
  // Added after updateHitbox, which sets the offset anew and would discard these values.
  offset->x += data.offset()->x;
  offset->y += data.offset()->y;
  // On a screen 1280 wide, positions 0, 1 and 2 give x = 170, 490 and 810.
  x = flixel::FlxG::width * 0.25 * (pos + 1) - 150;
}

}  // namespace jivo::menus
