/*
 * Builds a small panel at a fixed position, with two buttons and a left-aligned text block whose
 * values are still blank. The edit button hands over to the current CharacterEditor.
 */
#include "jivo/editors/character/CharacterPropertiesWindow.h"

#include "jivo/editors/character/CharacterEditor.h"
#include "jivo/editors/ui/UIButton.h"

namespace jivo::editors::character {

void CharacterPropertiesWindow::construct() {
  UIWindow::construct(777, 46, 473, 140, "Character Properties");
  newButton = make<ui::UIButton>(x + 245, y + 43, "New Character", nullptr, 200);
  newButton->color = 0xff008000;
  auto edit = [] {
    // Looks up the editor at click time instead of keeping a reference, so a click without a
    // current editor does nothing.
    if (Ref<CharacterEditor> editor = CharacterEditor::instance) editor->editInfoWithUI();
  };
  editButton = make<ui::UIButton>(newButton->x, newButton->y + 46, "Edit Character Info", Function(edit), 200);
  characterInfo = make<ui::UIText>(x + 28, y + 35, 400, "0 Animations:\nFlipped:\nSprite:\nAnim:\nOffset: (,)");
  characterInfo->alignment = "left";
  for (const Ref<flixel::FlxBasic>& part :
       {Ref<flixel::FlxBasic>(newButton), Ref<flixel::FlxBasic>(editButton), Ref<flixel::FlxBasic>(characterInfo)})
    members.push(part);
}

}  // namespace jivo::editors::character
