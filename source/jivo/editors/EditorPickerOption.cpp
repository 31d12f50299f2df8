/*
 * Lays out one row and animates it from a single value: selectionLerp follows "selected", and
 * update() derives positions, opacity and scroll factors from it. The owner sets "selected" and
 * calls flicker() once the row is chosen.
 */
#include "jivo/editors/EditorPickerOption.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/effects/FlxFlicker.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/menus/ui/Alphabet.h"
#include "jivo/options/Options.h"

namespace jivo::editors {

using flixel::FlxG;
using flixel::effects::FlxFlicker;

constexpr double kMargin = 25;

void EditorPickerOption::construct(const String& name, int iconID, double height) {
  FlxTypedSpriteGroup::construct();
  FlxG::mouse->visible = true;
  iconSpr = make<FlxSprite>();
  iconSpr->loadGraphic(backend::assets::Paths::image("editors/icons"), true, 128, 128);
  iconSpr->animation->add("icon", Array<int>{iconID}, 24, true);
  iconSpr->animation->play("icon");
  iconSpr->antialiasing = true;
  // Rows under 150 pixels shrink the icon: a height of 120 gives a scale of 0.8. updateHitbox()
  // makes width and height follow the scale, and the layout below reads both.
  if (height < 150) {
    iconSpr->scale->set(height / 150, height / 150);
    iconSpr->updateHitbox();
  }
  iconSpr->setPosition(kMargin + (height - iconSpr->width) / 2, (height - iconSpr->height) / 2);
  label = make<menus::ui::Alphabet>(iconSpr->width + 2 * kMargin, 0, name, true);
  label->y = (height - label->height) / 2;
  selectionBG = make<FlxSprite>();
  selectionBG->makeSolid(FlxG::width, static_cast<int>(std::ceil(height)), -1);
  selectionBG->alpha = 0;
  add(selectionBG);
  add(iconSpr);
  add(label);
}

void EditorPickerOption::update(double elapsed) {
  FlxTypedSpriteGroup::update(elapsed);
  iconRotationCycle += elapsed;
  selectionLerp = backend::utils::CoolUtil::fpsLerp(selectionLerp, selected, 0.25);
  // Rises fast, then levels off: 0, 0.5 and 1 give 0, 0.875 and 1.
  iconSpr->alpha = 1 + std::pow(selectionLerp - 1, 3);
  selectionBG->alpha = iconSpr->alpha * 0.5;
  selectionBG->x = -FlxG::width * (1 - selectionLerp);
  label->x = 10 + (iconSpr->width + 2 * kMargin - 10) * selectionLerp;
  // Unselected, a 128-pixel icon lies off screen at 10 - 25 - 128 = -143; selected, it ends at 25.
  iconSpr->x = label->x - kMargin - iconSpr->width;
  iconSpr->angle = 5 * std::sin(iconRotationCycle * 0.5);
  scrollFactor->set(1 - 0.9 * selectionLerp, 0);
  // Has to come after the group's call, which also reaches the members. At 0, the bar stays put
  // while the camera scrolls.
  selectionBG->scrollFactor->set();
}

void EditorPickerOption::flicker(const Function& callback) {
  auto done = flixel::util::whileAlive(this, [callback](const Value&) { callback(); });
  FlxFlicker::flicker(label, 0.5, options::Options::flashingMenu ? 0.06 : 0.15, false, false, done);
}

}  // namespace jivo::editors
