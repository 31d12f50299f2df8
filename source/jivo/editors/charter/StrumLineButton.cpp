/*
 * Builds the card for one strum line and keeps its parts in place while the card moves.
 * construct() makes the fields from the strum line's record, adds them to members and remembers
 * their captions in labels. From then on, update() calls arrange(), which puts the parts at their
 * offsets from the card, and clip(), which passes the visible area to the shader of the character
 * list. construct() and arrange() both go through eachLineField(), so a field listed there is
 * added and placed alike.
 */
#include "jivo/editors/charter/StrumLineButton.h"

#include "flixel/FlxG.h"
#include "flixel/FlxSubState.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/editors/charter/ChartCreationScreen.h"
#include "jivo/editors/charter/CompactCharacterButton.h"
#include "jivo/editors/charter/StrumLineFields.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::charter {

using backend::chart::ChartStrumLine;
using flixel::math::FlxPoint;
using flixel::util::whileAlive;
using ui::UIText;
using ui::UIUtil;

// Position of the field "Type" in the card; the offsets of eachLineField() are added to it.
// "Scroll Speed" at (0, 128) ends up at (242, 162).
static constexpr int kFields = 242, kListTop = 34;

// Searches the whole stack of states, and returns null if the screen isn't in it. The callers then
// use an empty character list and a scroll speed of 0.
static Ref<ChartCreationScreen> wizard() {
  for (const Ref<flixel::FlxState>& screen : flixel::stackFrom(flixel::FlxG::state))
    if (auto found = screen.as<ChartCreationScreen>()) return found;
  return nullptr;
}

void StrumLineButton::construct(int id, const ChartStrumLine& strumLine, const Ref<ui::UIButtonList>& parent) {
  UIButton::construct(0, 0, "", Function([] {}), 620, 246);
  frames = backend::assets::Paths::getFrames("editors/ui/inputbox");
  setColorTransform(1, 1, 1, 1, 10, 24, 28);  // makes the card brighter than its input fields, which use the same image
  autoAlpha = false;
  ID = id;
  addCharacters(strumLine);
  idText = attachLabel(charactersList, "Strumline - #"_s + Value(id).toString());

  // Looks the screen up on each call, because the checkbox for the chart's speed calls this again
  // later and must show the value of that moment.
  makeLineFields(this, strumLine, [] {
    Ref<ChartCreationScreen> screen = wizard();
    return screen && screen->scrollSpeedTextBox ? screen->scrollSpeedTextBox->value.get() : 0;
  });
  eachLineField(this, [this](const Ref<UISprite>& field, int, int, const char* label) {
    members.push(field);
    if (label) attachLabel(field, label);
  });
  members.push(XYComma = make<UIText>(0, 0, 0, ",", 22));
  deleteButton =
      dialog::addDelete(this, deleteIcon, whileAlive(this, [this, parent] { parent->remove(this); }), bWidth - 32);
  // The parts were made at (0, 0), so they need their places before the first update().
  arrange();
}

Ref<UIText> StrumLineButton::attachLabel(const Ref<UISprite>& widget, const String& text) {
  auto label = make<UIText>(0, 0, 0, text);
  members.push(label);
  labels.set(widget, label);
  return label;
}

void StrumLineButton::addCharacters(const ChartStrumLine& strumLine) {
  Ref<ChartCreationScreen> screen = wizard();
  const Array<String> known = screen ? screen->charFileList : Array<String>::make();
  charactersList = make<ui::UIButtonList>(16, kListTop, 210, 160, "", FlxPoint::get(200, 40), nullptr, 5);
  dialog::setPlainFrame(charactersList);
  // Captures by value, because the add button calls this after addCharacters() has returned.
  auto addRow = [this, known](const String& name) {
    charactersList->add(make<CompactCharacterButton>(name, known, charactersList));
  };
  charactersList->addButton->callback = whileAlive(this, [addRow] { addRow("New Char"); });
  for (const String& name : strumLine.characters()) addRow(name);
  cameraClipShader = make<backend::shaders::CustomShader>("engine/cameraClip");
  charactersList->buttonCameras->addShader(cameraClipShader);
  members.push(charactersList);
}

void StrumLineButton::update(double elapsed) {
  UIButton::update(elapsed);
  arrange();
  clip();
}

void StrumLineButton::arrange() {
  UIUtil::follow(charactersList, this, 16, kListTop);
  eachLineField(this, [this](const Ref<UISprite>& field, int left, int top, const char*) {
    UIUtil::follow(field, this, kFields + left, kListTop + top);
  });
  // From here on, parts follow other parts, which must have been placed already. Otherwise they
  // would trail behind by a frame when the card moves.
  UIUtil::follow(XYComma, hudXStepper, 53, 3);
  for (const auto& [widget, label] : labels) UIUtil::follow(label, widget, 0, -24);
  UIUtil::follow(deleteButton, this, 16, 203);
  UIUtil::follow(deleteIcon, deleteButton, deleteButton->bWidth / 2.0 - 7.5, deleteButton->bHeight / 2.0 - 8);
}

void StrumLineButton::clip() {
  Ref<flixel::FlxCamera> view = __lastDrawCameras[0];
  if (!view) return;
  const Ref<flixel::FlxCamera>& own = charactersList->buttonCameras;
  cameraClipShader->hset("cameraSize", Array<double>{own->width.get() * 1.0, own->height.get() * 1.0});
  // The second number is how much of the list lies above the view's top edge. With the card at y =
  // 100 and a scroll of 300, it is 300 - 134 = 166; it is negative while the list starts below
  // that edge.
  cameraClipShader->hset("clipRect",
                         Array<double>{0, view->scroll->y - (y + kListTop), view->width * 1.0, view->height * 1.0});
}

}  // namespace jivo::editors::charter
