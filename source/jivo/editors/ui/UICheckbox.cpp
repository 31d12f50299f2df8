/*
 * Shows a box with a label and flips "checked" when a click on the box or the label ends.
 * updateButton gives the state a rectangle that spans both, with onHovered as the handler, which
 * does the toggling. update and draw only show the result.
 */
#include "jivo/editors/ui/UICheckbox.h"

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UIUtil.h"
#include "jivo/options/Options.h"

namespace jivo::editors::ui {

using backend::assets::Paths;
using flixel::FlxG;

void UICheckbox::construct(double x, double y, const String& text, bool checked, int w) {
  UISprite::construct(x, y);
  loadGraphic(Paths::image("editors/ui/checkbox"), true, 20, 20);
  int frame = 0;
  for (const char* name : {"normal", "hover", "pressed", "checkmark"}) animation->add(name, {frame++}, 0, false);
  this->checked = checked;
  field = make<UIText>(x, y, w, text);
  check = make<flixel::FlxSprite>();
  // Copies the frames and animations, so the loop above has to run first. "checkmark" is frame 3.
  check->loadGraphicFromSprite(this);
  check->animation->play("checkmark");
  members.push(check);
  members.push(field);
  cursor = "button";
}

void UICheckbox::update(double elapsed) {
  animation->play(!hovered ? "normal" : pressed ? "pressed" : "hover");
  check->alpha = checked ? 1 : 0;
  // Eases the mark back to its normal size after onHovered has enlarged it to 1.25.
  const double grown = backend::utils::CoolUtil::fpsLerp(check->scale->x, 1, 0.25);
  check->scale->set(grown, grown);
  updatePositions();
  UISprite::update(elapsed);
}

void UICheckbox::updatePositions() {
  UIUtil::follow(check, this);
  UIUtil::follow(field, this, 25);
}

void UICheckbox::draw() {
  // Done again here, because the box may have been moved after update.
  updatePositions();
  UISprite::draw();
}

void UICheckbox::updateButton() {
  // The label starts 25 pixels from the box, so 30 leaves 5 pixels after the text.
  __rect->set(x, y, field->width + 30, std::max<double>(field->height, height));
  if (Ref<UIState> state = UIState::state)
    state->updateRectButtonHandler(this, __rect, Function(this, &UICheckbox::onHovered));
}

void UICheckbox::onHovered() {
  UISprite::onHovered();
  if (!FlxG::mouse->justReleased || !ownsPress()) return;
  checked = !checked;
  check->scale->set(1.25, 1.25);
  if (options::Options::editorSFX)
    FlxG::sound->play(Paths::sound(checked ? "menu/checkboxChecked" : "menu/checkboxUnchecked"), 0.5);
  if (onChecked) onChecked(checked);
}

}  // namespace jivo::editors::ui
