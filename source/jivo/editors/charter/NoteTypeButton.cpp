/*
 * Makes a row for one note type out of a number, a note picture, a name box and a delete button.
 * Typing in the box calls updateNote(), which swaps the picture at once. update() then lays the
 * parts out from left to right, each one measured from the part before it.
 */
#include "jivo/editors/charter/NoteTypeButton.h"

#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UIUtil.h"
#include "openfl/utils/Assets.h"

namespace jivo::editors::charter {

using backend::assets::Paths;
using flixel::util::whileAlive;
using ui::UIUtil;

void NoteTypeButton::construct(double x, double y, const String& name, int id, const Array<String>& noteTypes,
                               const Ref<ui::UIButtonList>& parent) {
  UIButton::construct(x, y, "", nullptr, static_cast<int>(parent->buttonSize->x),
                      static_cast<int>(parent->buttonSize->y));
  autoAlpha = false;
  ID = id;
  IDText = make<ui::UIText>(x, y, 0, Value(id).toString() + "."_s);
  members.push(IDText);
  // Creates the picture before the text box, which also fixes their order among the members.
  updateNote(name);

  textBox = make<ui::UIAutoCompleteTextBox>(x, y, name, 196);
  auto suggestions = Array<String>::make();
  // Suggests names as getFilename() returns them, not the list's entries as they stand.
  for (const String& file : noteTypes) suggestions.push(backend::utils::CoolUtil::getFilename(file));
  textBox->suggestItems = suggestions;
  textBox->onChange = Function(this, &NoteTypeButton::updateNote);
  members.push(textBox);
  deleteButton = dialog::addDelete(this, deleteIcon, whileAlive(this, [this, parent] { parent->remove(this); }));
}

// Makes the sprite on the first call and reuses it afterwards, so typing never adds a second one
// to the members.
void NoteTypeButton::updateNote(const String& noteType) {
  if (!noteSpr) members.push(noteSpr = make<flixel::FlxSprite>());
  String key = "game/notes/"_s + noteType;
  // An empty or unfinished name has no picture of its own, so the default notes are shown.
  if (noteType.isEmpty() || !openfl::utils::Assets::exists(Paths::image(key))) key = "game/notes/default";
  noteSpr->frames = Paths::getFrames(key);
  noteSpr->animation->addByPrefix("scroll", "green0");
  noteSpr->animation->play("scroll");
  noteSpr->setGraphicSize(34, 34);
  // Fits width and height to the new scale; update() needs them for centring.
  noteSpr->updateHitbox();
  noteSpr->antialiasing = true;
}

void NoteTypeButton::update(double elapsed) {
  const double middle = bHeight / 2.0;
  UIUtil::follow(IDText, this, 12, middle - IDText->height / 2);
  UIUtil::follow(noteSpr, this, 14 + IDText->width, middle - noteSpr->height / 2);
  // Turns the picture's screen position into an offset within the row. With a number 20 wide and a
  // picture 34 wide, the box starts at 34 + 34 + 12 = 80.
  UIUtil::follow(textBox, this, noteSpr->x - x + noteSpr->width + 12, middle - textBox->bHeight / 2.0);
  UIUtil::follow(deleteButton, textBox, textBox->bWidth + 14);
  UIUtil::follow(deleteIcon, deleteButton, 7.5, 8);
  deleteButton->selectable = selectable;
  deleteButton->shouldPress = shouldPress;
  UIButton::update(elapsed);
}

}  // namespace jivo::editors::charter
