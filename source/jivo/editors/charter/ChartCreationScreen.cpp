/*
 * Collects the settings of a new chart and passes them to onSave as a name and a record. create()
 * builds the text fields, then the list of strum line cards below them, and finally applies the
 * chart's speed to the cards. The cards themselves hold the strum lines' data: changeSpeed() and
 * createChart() both go through them with eachLine(), so there is no second copy to keep in step.
 */
#include "jivo/editors/charter/ChartCreationScreen.h"

#include "flixel/util/Alive.h"
#include "jivo/editors/charter/CompactCharacterButton.h"
#include "jivo/editors/charter/StrumLineButton.h"
#include "jivo/editors/charter/StrumLineFields.h"
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/game/Character.h"
#include "jivo/game/Stage.h"

namespace jivo::editors::charter {

using backend::chart::ChartStrumLine;
using flixel::math::FlxPoint;
using flixel::util::whileAlive;

// Returns the starting values for a card. The null notes don't reach the new chart from here,
// because createChart() builds its own record with an empty array.
static ChartStrumLine lineOf(const char* character, int type, const char* position, double place) {
  return Record{
      {"characters", Array<String>{character}}, {"type", type},    {"position", position}, {"strumLinePos", place},
      {"strumPos", Array<double>{0, 50}},       {"notes", nullptr}};
}

// Without onSave, createChart() still checks for strum lines but then returns without passing on a
// chart.
void ChartCreationScreen::construct(const Function& onSave) {
  UISubstateWindow::construct();
  this->onSave = onSave;
}

void ChartCreationScreen::create() {
  winTitle = "Creating New Chart";
  winWidth = 652, winHeight = 600;
  UISubstateWindow::create();
  charFileList = dialog::names<game::Character>();
  addFields(dialog::addHeading(this, "Chart Info") + 36);
  // The list starts 36 below the name box, so addFields() must have created that box before.
  addStrumLines(difficultyNameTextBox->y + difficultyNameTextBox->bHeight + 36);
  // Needs the cards to exist. If the parsed speed equals the current value, this changes just the
  // cards whose usesChartscrollSpeed is checked.
  changeSpeed(scrollSpeedTextBox->label->text);

  std::tie(saveButton, closeButton) =
      dialog::addEnding(this, Function(this, &ChartCreationScreen::createChart), "Cancel");
}

void ChartCreationScreen::addFields(double y) {
  difficultyNameTextBox = make<ui::UITextBox>(20, y, "difficulty", 200);
  dialog::caption(difficultyNameTextBox, "Difficulty Name");
  add(difficultyNameTextBox);
  stageTextBox = make<ui::UIAutoCompleteTextBox>(246, y, "stage", 180);
  stageTextBox->suggestItems = dialog::names<game::Stage>();
  dialog::caption(stageTextBox, "Stage");
  add(stageTextBox);
  scrollSpeedTextBox = make<ui::UINumericStepper>(452, y, 1, 0.1, 2, kNoLimit, kNoLimit, 90);
  scrollSpeedTextBox->onChange = Function(this, &ChartCreationScreen::changeSpeed);
  dialog::caption(scrollSpeedTextBox, "Scroll Speed");
  add(scrollSpeedTextBox);
}

void ChartCreationScreen::addStrumLines(double y) {
  strumLineList =
      make<ui::UIButtonList>(20, y, 620, dialog::roomBelow(this, y), "", FlxPoint::get(620, 246), nullptr, 6);
  dialog::setPlainFrame(strumLineList);
  // The number of existing rows becomes the new card's index, so the first card gets 0.
  auto addLine = [this](const ChartStrumLine& line) {
    strumLineList->add(make<StrumLineButton>(strumLineList->buttons->members.length(), line, strumLineList));
  };
  strumLineList->addButton->callback = whileAlive(this, [addLine] { addLine(lineOf("dad", 0, "DAD", 0.25)); });
  // Updates the number in the title when a card changes its place: at place 2 it reads "Strumline
  // - #2".
  strumLineList->dragCallback = [](const Ref<StrumLineButton>& line, int, int place) {
    line->idText->text = "Strumline - #"_s + Value(place).toString();
  };
  ChartStrumLine rival = lineOf("dad", 0, "DAD", 0.25), player = lineOf("bf", 1, "BOYFRIEND", 0.75),
                 friendly = lineOf("gf", 2, "GIRLFRIEND", 0.5);
  friendly.set("visible"_s, false);
  // The order decides the indices: rival 0, player 1, friendly 2. Their speed of 1 equals the
  // initial value of the chart's stepper, which is what lets changeSpeed() treat them as linked to
  // it.
  for (ChartStrumLine line : {rival, player, friendly}) {
    line.set("scrollSpeed"_s, 1);
    addLine(line);
  }
  dialog::caption(strumLineList, "Strumlines $* Atleast 1 Strumline Required$");
  add(strumLineList);
}

// Visits the cards from first to last, so their order in the list is also the order of the strum
// lines in the created chart. Rows of another type are skipped.
template <class Do>
void ChartCreationScreen::eachLine(Do action) {
  for (const Ref<flixel::FlxBasic>& row : strumLineList->buttons->members)
    if (auto line = row.as<StrumLineButton>()) action(line);
}

// Must read the old value before __onChange() processes the text, because a linked card is
// recognized by that old value. If the speed goes from 1 to 2.5, a card at 1 follows to 2.5, while
// a card at 1.8 stays there unless its usesChartscrollSpeed is checked.
void ChartCreationScreen::changeSpeed(const String& text) {
  const double before = scrollSpeedTextBox->value;
  scrollSpeedTextBox->__onChange(text);
  const double speed = scrollSpeedTextBox->value;
  eachLine([&](const Ref<StrumLineButton>& line) {
    // Each default strum line has its own scroll speed, which is equal to the chart's speed at first. As long as the
    // two speeds are equal, a change of the chart's speed also changes the strum line's speed.
    const bool same = speed != before && line->scrollSpeedStepper->value == before;
    if (same || line->usesChartscrollSpeed->checked) line->scrollSpeedStepper->value = speed;
  });
}

// Applies the text of the speed field first, so that the linked cards have the final speed before
// they are read.
void ChartCreationScreen::createChart() {
  changeSpeed(scrollSpeedTextBox->label->text);
  auto lines = Array<ChartStrumLine>::make();
  eachLine([&](const Ref<StrumLineButton>& card) {
    // Takes the names from the text boxes, in row order. A card without characters results in an
    // empty array and is still accepted.
    auto characters = Array<String>::make();
    for (const Ref<flixel::FlxBasic>& row : card->charactersList->buttons->members)
      if (auto character = row.as<CompactCharacterButton>()) characters.push(character->textBox->label->text);
    // These are the base fields; readLineFields() then gets the record together with the card to
    // complete it.
    ChartStrumLine line = Record{{"characters", characters}, {"position", ""}, {"notes", Array<Value>::make()}};
    readLineFields(card.get(), line);
    lines.push(line);
  });
  if (lines.isEmpty())  // without strum lines the button is disabled, but closing the game also calls this function
    return dialog::refuse(this, "Creating Chart: Error!", "It needs a strumline.");
  if (!onSave) return;
  onSave(difficultyNameTextBox->label->text.get(), Record{{"stage", stageTextBox->label->text.get()},
                                                          {"scrollSpeed", scrollSpeedTextBox->value.get()},
                                                          {"strumLines", lines},
                                                          {"noteTypes", Array<String>::make()},
                                                          {"events", Array<Value>::make()},
                                                          {"meta", nullptr},
                                                          {"vantorChart", true}});
}

void ChartCreationScreen::update(double elapsed) {
  // Set before the base update, so that the button's state matches the list in the same frame.
  saveButton->selectable = !strumLineList->buttons->members.isEmpty();
  UISubstateWindow::update(elapsed);
}

}  // namespace jivo::editors::charter
