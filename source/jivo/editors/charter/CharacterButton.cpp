/*
 * Builds an editable row from an icon, a text box with suggestions and a delete button. fill()
 * creates these parts and arrange() places them relative to the row, so fill() has to run first.
 * update() repeats arrange(), which keeps the parts in step with the row's position and its
 * selectable state. A change of the text swaps the icon through showIcon().
 */
#include "jivo/editors/charter/CharacterButton.h"

#include "flixel/util/Alive.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UIUtil.h"
#include "jivo/game/Character.h"
#include "jivo/game/HealthIcon.h"

namespace jivo::editors::charter {

using ui::UIUtil;

void CharacterButton::construct(double x, double y, const String& character, const Array<String>& known,
                                const Ref<ui::UIButtonList>& parent) {
  UIButton::construct(x, y, "", nullptr, 250, 54);
  fill(character, known, parent, 0.3);
  arrange(10, 16);
}

void CharacterButton::fill(const String& character, const Array<String>& known, const Ref<ui::UIButtonList>& parent,
                           double iconSize) {
  autoAlpha = false;
  charIcon = make<game::HealthIcon>(game::Character::getIconFromCharName(character));
  charIcon->scale->set(iconSize, iconSize);
  // In flixel, a new scale doesn't change width and height until updateHitbox() runs, and
  // arrange() needs both.
  charIcon->updateHitbox();
  charIcon->scrollFactor->set(1, 1);
  members.push(charIcon);
  textBox = make<ui::UIAutoCompleteTextBox>(0, 0, character, 115);
  textBox->suggestItems = known;
  textBox->antialiasing = true;
  textBox->autoAlpha = false;
  textBox->onChange = Function(this, &CharacterButton::showIcon);
  members.push(textBox);
  deleteButton =
      dialog::addDelete(this, deleteIcon, flixel::util::whileAlive(this, [this, parent] { parent->remove(this); }));
}

// Updates the hitbox after the switch, because the icon's height centers it and its width decides
// where the text box starts.
void CharacterButton::showIcon(const String& character) {
  charIcon->setIcon(game::Character::getIconFromCharName(character));
  charIcon->updateHitbox();
}

void CharacterButton::arrange(double margin, double gap) {
  // Center line for the icon and the text box. In a row 54 high it is 27, so a text box 32 high
  // starts at 27 - 16 = 11.
  const double middle = bHeight / 2.0;
  UIUtil::follow(charIcon, this, margin, middle - charIcon->height / 2);
  UIUtil::follow(textBox, this, margin + charIcon->width + gap, middle - textBox->bHeight / 2.0);
  UIUtil::follow(deleteButton, textBox, textBox->bWidth + gap);
  UIUtil::follow(deleteIcon, deleteButton, 7.5, 8);
  deleteButton->selectable = selectable;
  deleteButton->shouldPress = shouldPress;
  // A row that is scrolled out of view still exists, but must not react to the mouse.
  textBox->selectable = selectable || textBox->focused;
}

// Arranges first, so that the base update already works with the current positions and flags.
void CharacterButton::update(double elapsed) {
  arrange(10, 16);
  UIButton::update(elapsed);
}

}  // namespace jivo::editors::charter
