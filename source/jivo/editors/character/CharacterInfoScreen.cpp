/*
 * Fills a dialog with the character's current values and turns the fields back into XML when the
 * player saves. create places the two groups of fields and the buttons from top to bottom, each
 * group starting from the height of the one before. saveCharacterInfo collects the fields in a new
 * element, checks the names of the custom properties, adds the animations and passes the result to
 * onSave. The character is only read, so the receiver of onSave has to apply the XML.
 */
#include "jivo/editors/character/CharacterInfoScreen.h"

#include "flixel/group/FlxTypedGroup.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/util/Alive.h"
#include "jivo/editors/extra/PropertyButton.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UICheckbox.h"
#include "jivo/editors/ui/UIColorwheel.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/game/Character.h"
#include "runtime/StringTools.h"

namespace jivo::editors::character {

using extra::PropertyButton;
using flixel::util::whileAlive;
using game::Character;
using ui::UICheckbox;
using ui::UINumericStepper;
using ui::UITextBox;

void CharacterInfoScreen::construct(const Ref<Character>& character, const Function& onSave) {
  this->character = character;
  this->onSave = onSave;
  UISubstateWindow::construct();
}

void CharacterInfoScreen::create() {
  winTitle = "Editing Character";
  winWidth = 1014, winHeight = 600;
  UISubstateWindow::create();
  const double y = dialog::addHeading(this, "Sprite Data") + 38;
  addSpriteFields(20, y);
  // The sprite fields take two rows, at y and y + 70, so the next heading is placed at y + 140.
  addCharacterFields(20, dialog::addHeading(this, "Character Data", y + 140) + 36);
  addButtons();
}

Ref<UICheckbox> CharacterInfoScreen::addCheckbox(double x, double y, const char* text, bool checked,
                                                 const char* label) {
  auto box = make<UICheckbox>(x, y, text, checked);
  add(box);
  dialog::caption(box, label);
  box->x += 6;
  box->y += 4;
  return box;
}

Ref<UINumericStepper> CharacterInfoScreen::addNumber(double x, double y, double value, int width, const char* label) {
  auto field = make<UINumericStepper>(x, y, value, 0.001, 2, Null<double>(), Null<double>(), width);
  add(field);
  if (label) dialog::caption(field, label);
  return field;
}

void CharacterInfoScreen::addSpriteFields(double x, double y) {
  auto text = [&](double left, const String& value, int width, const char* label) {
    auto field = make<UITextBox>(left, y, value, width);
    add(field);
    dialog::caption(field, label);
    return field;
  };
  spriteTextBox = text(x, character->sprite, 200, "Sprite");
  iconTextBox = text(x + 226, character->getIcon(), 150, "Icon");
  iconTextBox->onChange = whileAlive(this, [this](const String& icon) { updateIcon(icon); });
  // The handler is set only after the box has its text, so the first icon is shown by this direct
  // call.
  updateIcon(character->getIcon());
  gameOverCharTextBox = text(x + 463, character->gameOverCharacter, 200, "Game Over Character");
  antialiasingCheckbox = addCheckbox(x, y + 70, "Antialiasing", character->antialiasing, "Antialiased");
  flipXCheckbox = addCheckbox(x + 172, y + 70, "FlipX", character->flipX, "Flipped");
  iconColorWheel = make<ui::UIColorwheel>(x + 683, y, character->iconColor);
  add(iconColorWheel);
  dialog::caption(iconColorWheel, "Icon Color");
}

void CharacterInfoScreen::addCharacterFields(double x, double y) {
  // Adds two number fields with a comma between them and returns them as (x, y). Only the first
  // gets a caption, which serves for both. With x = 20 the position fields are at 20 and 98, the
  // camera fields at 186 and 264.
  auto pair = [&](double left, const Ref<flixel::math::FlxBasePoint>& values, const char* label) {
    add(make<ui::UIText>(left + 53, y + 1, 0, ",", 22));
    return std::pair(addNumber(left, y, values->x, 84, label), addNumber(left + 78, y, values->y, 84));
  };
  std::tie(positionXStepper, positionYStepper) = pair(x, character->globalOffset, "Position (X,Y)");
  std::tie(cameraXStepper, cameraYStepper) = pair(x + 166, character->cameraOffset, "Camera Position (X,Y)");
  // One field stands for both directions: it starts from the horizontal scale, and the XML gets a
  // single "scale" value.
  scaleStepper = addNumber(x + 386, y, character->scale->x, 74, "Scale");
  singTimeStepper = addNumber(x + 464, y, character->holdTime, 74, "Sing Duration (Steps)");
  isPlayerCheckbox = addCheckbox(x, y + 70, "isPlayer", character->playerOffsets, "Is Player");
  const auto list = customPropertiesButtonList = extra::addPropertyList(this, x + 683, y, 190);
  // The custom properties are shown as text, whatever type their value has, and are saved as text
  // again.
  for (const auto& [name, value] : character->extra) list->add(make<PropertyButton>(name, value.toString(), list));
}

void CharacterInfoScreen::addButtons() {
  std::tie(saveButton, closeButton) =
      dialog::addEnding(this, Function(this, &CharacterInfoScreen::saveCharacterInfo), "Close", 20);
  // Closing also calls onSave, with null, so that the receiver can tell it from saving.
  closeButton->callback = whileAlive(this, [this] {
    if (onSave) onSave(Value());
    UISubstateWindow::close();
  });
}

void CharacterInfoScreen::updateIcon(const String& icon) { dialog::showIcon(this, iconSprite, iconTextBox, icon); }

// Copies the XML of an animation, with exact numbers: the character's file contains rounded ones.
static Ref<Xml> exactCopy(const Ref<Character>& character, const Ref<Xml>& anim) {
  Ref<Xml> copy = Xml::createElement("anim");
  for (const auto& [attribute, text] : anim->attributeMap) copy->set(attribute, text);
  const String name = anim->get("name");
  const Ref<flixel::math::FlxBasePoint> offset = character->getAnimOffset(name);
  if (const Record data = character->animDatas.get(name)) copy->set("fps", Value(data.get<double>("fps")).toString());
  copy->set("x", Value(offset->x).toString());
  copy->set("y", Value(offset->y).toString());
  // The point is released only after both coordinates have been read.
  offset->putWeak();
  return copy;
}

void CharacterInfoScreen::saveCharacterInfo() {
  Ref<Xml> info = Xml::createElement("character");
  auto set = [&](const char* name, const Value& value) { info->set(name, value.toString()); };
  set("isPlayer", isPlayerCheckbox->checked);
  set("x", dialog::commitInput(positionXStepper));
  set("y", dialog::commitInput(positionYStepper));
  set("gameOverChar", gameOverCharTextBox->label->text.get());
  set("camx", dialog::commitInput(cameraXStepper));
  set("camy", dialog::commitInput(cameraYStepper));
  set("holdTime", dialog::commitInput(singTimeStepper));
  set("flipX", flipXCheckbox->checked);
  set("icon", iconTextBox->label->text.get());
  set("scale", dialog::commitInput(scaleStepper));
  set("antialiasing", antialiasingCheckbox->checked);
  set("sprite", spriteTextBox->label->text.get());
  // The attribute is left out if the colour wasn't touched; the editor then adds the old colour.
  // The mask removes the alpha channel and the number is padded to six digits: 0xFF00FF80 becomes
  // "#00FF80".
  if (iconColorWheel->colorChanged)
    set("color", "#"_s + StringTools::hex(iconColorWheel->curColor.value_or(0) & 0xffffff, 6));
  for (const Ref<flixel::FlxBasic>& member : customPropertiesButtonList->buttons->members)
    if (Ref<PropertyButton> row = member.as<PropertyButton>()) {
      const String name = row->propertyText->label->text;
      // The built-in attributes are set before this loop, so a custom property called "scale" is
      // refused, and so is the second of two with the same name. The return comes before onSave,
      // so nothing is passed on and the player can correct the name.
      if (info->exists(name) || !Character::checkValueName(name))
        return dialog::refuse(this, "Can't save this character",
                              "A value can't have the name \""_s + name + "\", or another one has it already.");
      info->set(name, row->valueText->label->text);
    }
  // The dialog has no fields for animations, but the new XML replaces the old one as a whole, so
  // they have to be carried over in their order.
  for (const Ref<Xml>& anim : Access::nodes(character->buildXML(), "anim")) info->addChild(exactCopy(character, anim));
  if (onSave) onSave(info);
}

}  // namespace jivo::editors::character
