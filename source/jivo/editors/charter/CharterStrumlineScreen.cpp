/*
 * Shows a strum line's record as form fields and turns the fields back into a record. When the
 * window is created, it picks a mode by whether it was given a record, then builds the character
 * list, the shared line fields and the vocals choice. Saving reads these widgets into a copy and
 * passes it to onSave.
 */
#include "jivo/editors/charter/CharterStrumlineScreen.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/charter/CharacterButton.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/EachTrack.h"
#include "jivo/editors/charter/StrumLineFields.h"
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/game/Character.h"
#include "runtime/StringTools.h"

namespace jivo::editors::charter {

using flixel::math::FlxPoint;
using flixel::util::whileAlive;

void CharterStrumlineScreen::construct(int strumLineID, const ChartStrumLine& strumLine, const Function& onSave) {
  UISubstateWindow::construct();
  this->strumLineID = strumLineID;
  this->strumLine = strumLine;
  this->onSave = onSave;
}

void CharterStrumlineScreen::create() {
  // Has to be decided before the default record is filled in, because afterwards strumLine is no
  // longer null.
  creating_ = !strumLine;
  if (creating_)
    strumLine = Record{{"characters", Array<String>{"dad"}},
                       {"type", 0},
                       {"notes", Array<Value>::make()},
                       {"position", "dad"},
                       {"visible", true}};
  const String number = Value(strumLineID).toString();
  winTitle = creating_ ? "Creating strumline #"_s + number : "Editing strumline #"_s + number + " properties"_s;
  winWidth = 690, winHeight = 400;
  pausePlayback();
  UISubstateWindow::create();

  const char* const heading = creating_ ? "Create New Strumline" : "Edit Strumline Properties";
  const double x = 281, y = dialog::addHeading(this, heading) + 36;
  addCharacters(y);
  // Creates the field widgets that the loop below places. The comma after the loop reads
  // hudXStepper's position, so it must be added once that stepper has its place.
  makeLineFields(this, strumLine, [] { return Charter::currentChart().scrollSpeed(); });
  eachLineField(this, [&](const Ref<ui::UISprite>& field, int left, int top, const char* label) {
    field->setPosition(x + left, y + top);
    if (label) dialog::caption(field, label);
    add(field);
  });
  add(make<ui::UIText>(hudXStepper->x + 53, hudXStepper->y + 3, 0, ",", 22));
  addVocals(x, y + 192);

  std::tie(saveButton, closeButton) =
      dialog::addEnding(this, Function(this, &CharterStrumlineScreen::saveStrumline), creating_ ? "Cancel" : "Close");
  if (!creating_) return;
  // Only creation replaces the button's callback: onSave gets null, so the caller learns that no
  // line will come. When editing, the button keeps the behaviour that addEnding gave it.
  closeButton->callback = whileAlive(this, [this] {
    if (onSave) onSave(nullptr);
    UISubstateWindow::close();
  });
}

void CharterStrumlineScreen::addCharacters(double y) {
  charactersList = make<ui::UIButtonList>(15, y, 250, 269, "", FlxPoint::get(250, 54), nullptr, 0);
  dialog::setPlainFrame(charactersList);
  const Array<String> known = dialog::names<game::Character>();
  // Captures the name list by value, because the add button's callback keeps this function after
  // addCharacters has returned. All rows are offered the same known characters.
  auto addRow = [this, known](const String& name) {
    charactersList->add(make<CharacterButton>(0, 0, name, known, charactersList));
  };
  charactersList->addButton->callback = whileAlive(this, [addRow] { addRow("New Char"); });
  for (const String& name : strumLine.characters()) addRow(name);
  dialog::caption(charactersList, "Characters");
  add(charactersList);
}

// Suffixes of the vocals in the song's folder: "-bf" for "Voices-bf.ogg" or, for one difficulty, "Voices-bf-hard.ogg".
static Array<String> vocalsSuffixes() {
  // The first entry stands for no suffix, and both addVocals and saveStrumline rely on it being at
  // index 0.
  Array<String> found{"NONE"};
  auto offer = [&](const String& suffix) {
    // Drops the empty suffix of a plain "Voices.ogg", and suffixes that several files share.
    if (!suffix.isEmpty() && !found.contains(suffix)) found.push(suffix);
  };
  const Array<String> difficulties = Charter::currentChart().meta().difficulties();
  const String folder = "songs/"_s + Charter::__song.toLowerCase() + "/song"_s;
  for (const String& file : backend::assets::Paths::getFolderContent(folder)) {
    if (!file.view().starts_with("Voices")) continue;
    // Cuts off the six letters of "Voices" and the extension.
    const std::string_view name = file.view().substr(6), suffix = name.substr(0, name.rfind('.'));
    offer(suffix);
    // The file name alone doesn't tell whether its ending is a difficulty, so both readings are
    // offered. With a difficulty "hard", "Voices-bf-hard.ogg" yields "-bf-hard" and "-bf", while
    // "Voices-hard.ogg" yields just "-hard".
    for (const String& difficulty : difficulties) {
      const String ending = "-"_s + difficulty.toLowerCase();
      if (suffix.ends_with(ending.view())) offer(suffix.substr(0, suffix.size() - ending.view().size()));
    }
  }
  return found;
}

void CharterStrumlineScreen::addVocals(double x, double y) {
  const Array<String> suffixes = vocalsSuffixes();
  const String chosen = strumLine.vocalsSuffix();
  // A suffix without a matching file gives index -1. saveStrumline leaves the record's suffix
  // alone for a negative index, so such a value isn't lost by saving.
  vocalsSuffixDropDown = make<ui::UIDropDown>(x, y, 200, 32, suffixes, chosen.isEmpty() ? 0 : suffixes.indexOf(chosen));
  dialog::caption(vocalsSuffixDropDown, "Vocal Suffix");
  add(vocalsSuffixDropDown);
}

void CharterStrumlineScreen::saveStrumline() {
  ChartStrumLine line = strumLine.copy();  // keeps fields that this dialog doesn't show
  auto characters = Array<String>::make();
  for (const Ref<flixel::FlxBasic>& row : charactersList->buttons->members)
    if (auto character = row.as<CharacterButton>()) characters.push(StringTools::trim(character->textBox->label->text));
  line.set("characters"_s, characters);
  readLineFields(this, line);
  // Comes after readLineFields, so that the line ends up without a speed of its own whatever the
  // stepper contained.
  if (usesChartscrollSpeed->checked) line.remove("scrollSpeed"_s);
  const int suffix = vocalsSuffixDropDown->index;
  // The "NONE" label is for display and is not stored as a suffix.
  if (suffix >= 0) line.set("vocalsSuffix"_s, suffix == 0 ? ""_s : vocalsSuffixDropDown->options[suffix]);
  if (onSave) onSave(line);
}

}  // namespace jivo::editors::charter
