/*
 * Shows an animation's record in input fields and turns them back into a record on saving.
 * create() fills in default values if there is no record, then adds the fields and the ending
 * buttons. Typing doesn't touch the record: the save button first asks fault(), and if that finds
 * nothing, saveAnimData() builds the new record and passes it to "onSave".
 */
#include "jivo/editors/character/CharacterAnimScreen.h"

#include "flixel/util/Alive.h"
#include "jivo/backend/XMLAnimType.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/character/CharacterEditor.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UICheckbox.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "runtime/StringTools.h"

namespace jivo::editors::character {

using backend::utils::CoolUtil;
using flixel::util::whileAlive;
using ui::UINumericStepper;
using ui::UITextBox;

void CharacterAnimScreen::construct(const Record& animData, const Function& onSave) {
  this->animData = animData;
  this->onSave = onSave;
  UISubstateWindow::construct();
}

void CharacterAnimScreen::create() {
  // Must be found out before the defaults are filled in, because "animData" is no longer null
  // after that. "oldName_" stays null for a new animation, and fault() relies on this.
  const bool isNew = !animData;
  if (isNew)
    animData = {{"name", "name"},
                {"anim", "anim"},
                {"fps", 24},
                {"loop", false},
                {"animType", backend::XMLAnimType::NONE},
                {"x", 0},
                {"y", 0},
                {"indices", Array<int>::make()}};
  else
    oldName_ = animData.get<String>("name");
  winTitle = isNew ? "Creating Animation"_s : "Animation "_s + oldName_ + " properties";
  winWidth = 690, winHeight = 314;
  UISubstateWindow::create();
  addFields(20, dialog::addHeading(this, isNew ? "Create New Animation" : "Edit Animation Properties") + 38);
  addButtons(isNew);
}

void CharacterAnimScreen::addFields(double x, double y) {
  auto number = [this](const char* name) { return animData.get<double>(name); };
  auto place = [this](const auto& field, const char* label) {
    add(field);
    dialog::caption(field, label);
  };
  place(nameTextBox = make<UITextBox>(x, y, animData.get<String>("name"), 160), "Name");
  place(animTextBox = make<UITextBox>(x + 186, y, animData.get("anim"_s, ""_s), 200), "Animation");
  place(fpsStepper = make<UINumericStepper>(x + 412, y, number("fps"), 0.1, 2, 1.0, 100.0, 82), "FPS");
  place(loopedCheckbox = make<ui::UICheckbox>(x + 488, y, "Looped", animData.get<bool>("loop")), "Looping");
  loopedCheckbox->x += 8;
  loopedCheckbox->y += 6;

  y += 72;
  // The frame numbers are edited as text. saveAnimData() parses the text back into an array.
  const String indices = CoolUtil::formatNumberRange(animData.get<Array<int>>("indices"), ", ");
  place(indicesTextBox = make<UITextBox>(x, y, indices, 270), "Indices");
  // Offsets get null as minimum and maximum, unlike the FPS, which has to be from 1 to 100.
  const Null<double> any;
  place(offsetXStepper = make<UINumericStepper>(x + 296, y, number("x"), 0.001, 2, any, any, 84), "Offset (X,Y)");
  add(make<ui::UIText>(x + 349, y + 1, 0, ",", 22));
  add(offsetYStepper = make<UINumericStepper>(x + 374, y, number("y"), 0.001, 2, any, any, 84));
}

void CharacterAnimScreen::addButtons(bool isNew) {
  auto save = [this] {
    // A refusal returns before anything is stored, so the input stays as it is and can be
    // corrected.
    if (const String text = fault()) return dialog::refuse(this, "Can't save this animation", text);
    saveAnimData();
  };
  std::tie(saveButton, closeButton) = dialog::addEnding(this, whileAlive(this, save), isNew ? "Cancel" : "Close");
  if (!isNew) return;
  // Cancelling a new animation has to reach "onSave" as null, so that the caller knows that none
  // will come. When an existing animation is edited, the button keeps its normal callback and
  // "onSave" isn't called.
  closeButton->callback = whileAlive(this, [this] {
    if (onSave) onSave(Value());
    close();
  });
}

// Returns why the input can't be saved, or null. The name of another animation isn't allowed, because saving would
// overwrite that animation.
String CharacterAnimScreen::fault() {
  const String name = nameTextBox->label->text;
  if (StringTools::trim(name).isEmpty()) return "It needs a name.";
  Ref<CharacterEditor> editor = CharacterEditor::instance;
  // An animation may keep its own name. For a new one "oldName_" is null, so each name in the
  // editor's list is refused. The name is trimmed just for the test above: " idle" is compared and
  // saved with its space.
  if (editor && name != oldName_ && editor->animNames().contains(name))
    return "There is an animation called \""_s + name + "\" already.";
  return nullptr;
}

void CharacterAnimScreen::saveAnimData() {
  using dialog::commitInput;
  // Replaces the record instead of changing it, because the caller may still need the old one, for
  // example for an undo step.
  animData = {
      {"name", nameTextBox->label->text.get()}, {"anim", animTextBox->label->text.get()},
      {"fps", commitInput(fpsStepper)},         {"loop", loopedCheckbox->checked},
      {"animType", backend::XMLAnimType::NONE}, {"x", commitInput(offsetXStepper)},
      {"y", commitInput(offsetYStepper)},       {"indices", CoolUtil::parseNumberRange(indicesTextBox->label->text)}};
  if (onSave) onSave(animData);
}

}  // namespace jivo::editors::character
