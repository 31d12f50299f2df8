/*
 * Builds a row as one wide button, which plays the animation, with three small buttons and their
 * icons beside it as members. A click looks up the running CharacterEditor and passes it the row's
 * current animation name, so the row itself changes nothing in the character. update() keeps the
 * small buttons in line with the row, and updateInfo() shows a new name, offset or ghost state.
 */
#include "jivo/editors/character/CharacterAnimButtons.h"

#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/character/CharacterEditor.h"
#include "jivo/game/Character.h"

namespace jivo::editors::character {

using flixel::FlxSprite;
using flixel::math::FlxBasePoint;
using ui::UIButton;

constexpr int kWidth = 282, kSize = 32, kGap = 17;

// Reads the offset before putWeak() hands a weak point back to the pool, so callers mustn't use
// such a point afterwards. Without an editor or its character, the animation counts as present and
// the label shows the offset.
static String labelOf(const String& anim, const Ref<FlxBasePoint>& offset) {
  const String place = Value(offset->x).toString() + ", " + Value(offset->y).toString();
  offset->putWeak();
  const Ref<CharacterEditor> editor = CharacterEditor::instance;
  const bool seen = !editor || !editor->character || editor->character->hasAnimation(anim);
  return anim + " (" + (seen ? place : "no such pictures"_s) + ")";
}

// The name is read from the row at the click, not when the button is made. After updateInfo() has
// renamed the row, its buttons therefore act on the new name.
template <class Do>
static Function inEditor(CharacterAnimButtons* row, Do action) {
  return flixel::util::whileAlive(row, [row, action] {
    if (Ref<CharacterEditor> editor = CharacterEditor::instance) action(editor, row->anim);
  });
}

void CharacterAnimButtons::construct(double x, double y, const String& anim, const Ref<FlxBasePoint>& offset) {
  this->anim = anim;
  using Editor = const Ref<CharacterEditor>&;
  using Name = const String&;
  UIButton::construct(x, y, labelOf(anim, offset),
                      inEditor(this, [](Editor editor, Name name) { editor->playAnimation(name); }), kWidth);
  autoAlpha = false;
  auto addButton = [this](const Function& action) {
    auto button = make<UIButton>(0, 0, "", action, kSize);
    button->autoAlpha = false;
    members.push(button);
    return button;
  };
  auto addIcon = [this](const char* image, int size = 0) {
    auto icon = make<FlxSprite>();
    icon->loadGraphic(backend::assets::Paths::image(image), size > 0, size, size);
    icon->antialiasing = false;
    members.push(icon);
    return icon;
  };
  ghostButton = addButton(inEditor(this, [](Editor editor, Name name) { editor->ghostAnim(name); }));
  ghostIcon = addIcon("editors/character/ghost-button", 16);
  ghostIcon->animation->add("alive", Array<int>{0});
  ghostIcon->animation->add("dead", Array<int>{1});
  ghostIcon->animation->play("dead");
  ghostIcon->alpha = 0.5;
  editButton = addButton(inEditor(this, [](Editor editor, Name name) { editor->editAnimWithUI(name); }));
  editButton->color = 0xffffff00;
  editIcon = addIcon("editors/character/edit-button");
  deleteButton = addButton(inEditor(this, [](Editor editor, Name name) { editor->deleteAnim(name); }));
  deleteButton->color = 0xffff0000;
  deleteIcon = addIcon("editors/delete-button");
  updatePos();
}

// The buttons start at x + 299, x + 348 and x + 397, so the row is 429 wide, which is the row size
// CharacterEditor gives its list.
void CharacterAnimButtons::updatePos() {
  ghostButton->setPosition(x + kWidth + kGap, y);
  editButton->setPosition(ghostButton->x + kSize + kGap, y);
  deleteButton->setPosition(editButton->x + kSize + kGap, y);
  ghostIcon->setPosition(ghostButton->x + 8, y + 8);
  editIcon->setPosition(editButton->x + 8, y + 8);
  deleteIcon->setPosition(deleteButton->x + 7.5, y + 8);
}

void CharacterAnimButtons::update(double elapsed) {
  // The small buttons take over the row's flags before the base update, so that they react to the
  // mouse under the same conditions as the row.
  for (const Ref<UIButton>& button : {deleteButton, ghostButton, editButton}) {
    button->selectable = selectable;
    button->shouldPress = shouldPress;
  }
  updatePos();
  UIButton::update(elapsed);
}

void CharacterAnimButtons::updateInfo(const String& anim, const Ref<FlxBasePoint>& offset, bool ghost) {
  this->anim = anim;
  field->text = labelOf(anim, offset);
  ghostIcon->animation->play(ghost ? "alive" : "dead");
  ghostIcon->alpha = ghost ? 1 : 0.5;
}

}  // namespace jivo::editors::character
