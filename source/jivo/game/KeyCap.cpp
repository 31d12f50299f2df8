#include "jivo/game/KeyCap.h"

#include "flixel/text/FlxText.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::game {

using backend::assets::Paths;

void KeyCap::construct(double x, double y, int key) {
  FlxTypedSpriteGroup::construct(x, y);
  const String name = backend::utils::CoolUtil::keyToString(key);
  const int letters = name ? name.length() : 0;
  auto cap = make<flixel::FlxSprite>(0, 0, Paths::image(letters > 2 ? "game/keycapWide" : "game/keycap"));
  add(cap);
  // Equal margins above and below the label keep it centred when HudCamera mirrors y positions (downscroll).
  const int size = letters > 5 ? 130 / letters : 26;
  const double edge = 9 + 0.6 * (26 - size);
  auto label = make<flixel::text::FlxText>(0, edge, cap->width, name);
  label->setFormat(Paths::font("vcr.ttf"), size, 0xff14172b, "center");
  label->fieldHeight = cap->height - 2 * edge;
  add(label);
}

}  // namespace jivo::game
