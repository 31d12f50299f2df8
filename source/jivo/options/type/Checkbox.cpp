/*
 * Keeps a bool in step with a named field and shows it with two resting animations and a
 * transition between them. onSelect flips and writes the value and starts the transition; update
 * changes to the resting animation once the transition is over, and in each frame sets the offset
 * for the animation shown.
 */
#include "jivo/options/type/Checkbox.h"

#include "jivo/backend/assets/Paths.h"
#include "runtime/Reflect.h"

namespace jivo::options::type {

using flixel::math::FlxPoint;

void Checkbox::construct(const String& text, const String& desc, const String& optionName, const Value& parent) {
  TextOption::construct(text, desc);
  this->parent = ownerOf(parent);
  offsets = Map<String, Ref<flixel::math::FlxBasePoint>>::make();
  offsets.set("checked", FlxPoint::get(1, -1));
  offsets.set("unchecked", FlxPoint::get(-12, -72));
  offsets.set("checking", FlxPoint::get(12, 30));

  checkbox = make<flixel::FlxSprite>(10, -40);
  checkbox->frames = backend::assets::Paths::getFrames("menus/options/checkboxThingie");
  checkbox->animation->addByPrefix("checked", "Check Box Selected Static", 24);
  checkbox->animation->addByPrefix("unchecked", "Check Box unselected", 24);
  checkbox->animation->addByPrefix("checking", "Check Box selecting animation", 24, false);
  checkbox->antialiasing = true;
  checkbox->scale->set(0.75, 0.75);
  checkbox->updateHitbox();
  add(checkbox);
  // updateHitbox has just set this offset for the scaled sprite. It is copied because update
  // overwrites the sprite's own: "unchecked" adds 0.75 * -12 = -9 and 0.75 * -72 = -54 to it.
  baseCheckboxOffset = FlxPoint::get(checkbox->offset->x, checkbox->offset->y);

  this->optionName = optionName;
  checked = Reflect::getProperty(this->parent, optionName).toBool();
}

// Doesn't call the base method, so there is no confirm sound, flicker or callback.
void Checkbox::onSelect() {
  checked = !checked;
  Reflect::setProperty(parent, optionName, checked);
  checkbox->animation->play("checking", true, !checked);
}

void Checkbox::update(double elapsed) {
  Ref<flixel::FlxAnimationController> lamp = checkbox->animation;
  Ref<flixel::animation::FlxAnimation> shown = lamp->curAnim;
  // True in the first frame, when nothing plays yet. A reversed transition also counts as over on
  // frame 0.
  if (!shown || shown->finished || (shown->reversed && shown->curFrame < 1))
    lamp->play(checked ? "checked" : "unchecked", true);
  OptionType::update(elapsed);
  if (Ref<flixel::math::FlxBasePoint> off = offsets.get(lamp->name))
    checkbox->offset->set(checkbox->scale->x * off->x + baseCheckboxOffset->x,
                          checkbox->scale->y * off->y + baseCheckboxOffset->y);
}

void Checkbox::destroy() {
  TextOption::destroy();
  // The points came from a pool and go back to it once: the map and the base offset are emptied,
  // so a second call finds nothing to return.
  for (const auto& [name, point] : offsets) point->put();
  offsets.clear();
  if (auto base = std::exchange(baseCheckboxOffset, nullptr)) base->put();
}

}  // namespace jivo::options::type
