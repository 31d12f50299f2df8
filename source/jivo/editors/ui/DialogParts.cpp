/*
 * Builds the parts that dialogs share, such as captions, closing buttons, delete buttons and icon
 * previews, and tracks whether saving worked. A save function reports failure by calling refuse(),
 * which raises a counter; trySave() compares that counter and the script error count before and
 * after the call. Captions and delete buttons become members of the widget they are made for,
 * whereas headings and icons are added to the page.
 */
#include "jivo/editors/ui/DialogParts.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/VScript.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "openfl/utils/Assets.h"

namespace jivo::editors::ui::dialog {

using backend::assets::Paths;
using flixel::FlxSprite;
using flixel::text::FlxTextFormat;
using flixel::text::FlxTextFormatMarkerPair;

static constexpr int kRed = 0xffff0000, kMark = 0xffff6b5e;

void showMessage(const Ref<flixel::FlxState>& screen, const String& title, const String& message,
                 const Function& onOk) {
  screen->openSubState(make<UIWarningSubstate>(
      title, message, Array<WarningButtonDef>{{{"label", "Ok"}, {"color", kRed}, {"onClick", onOk}}}));
}

double addHeading(const Ref<flixel::group::FlxTypedGroup>& page, const String& text, double y) {
  auto heading = make<UIText>(20, y, 0, text, 28);
  page->add(heading);
  return y + heading->height;
}

Ref<UIText> caption(UISprite* widget, const String& text) {
  // Starts empty because setCaption() has to turn the "$" markers into colour; a text given here
  // would show them.
  auto label = make<UIText>(widget->x, widget->y - 24, 0, ""_s);
  setCaption(label, text);
  widget->members.push(label);
  return label;
}

void setCaption(const Ref<UIText>& caption, const String& text) {
  caption->applyMarkup(text, {make<FlxTextFormatMarkerPair>(make<FlxTextFormat>(kMark), "$"_s)});
}

void refuse(const Ref<flixel::FlxState>& screen, const String& title, const String& message) {
  ++refusals;
  showMessage(screen, title, message);
}

bool trySave(const Function& save) {
  using backend::scripting::VScript;
  // Both counters only grow, so they are compared with their earlier values and not with 0: if
  // refusals goes from 3 to 4 during save(), the result is false.
  const int refused = refusals, failed = VScript::errors;
  save();
  return refusals == refused && VScript::errors == failed;
}

std::pair<Ref<UIButton>, Ref<UIButton>> addEnding(UISubstateWindow* window, const Function& save,
                                                  const String& dismissal, int bottom) {
  constexpr int width = 125, height = 32, gap = 20;
  // Places the buttons from the right edge: in a window of 600 x 400 with bottom = 16, "Save &
  // Close" is at x = 455, the other button at x = 310, both at y = 352.
  const double x = window->winWidth - gap - width, y = window->winHeight - bottom - height;
  window->save = save;
  auto done = make<UIButton>(x, y, "Save & Close", Function(window, &UISubstateWindow::saveAndClose), width);
  auto close = make<UIButton>(x - gap - width, y, dismissal, Function(window, &UISubstateWindow::close), width);
  close->color = kRed;
  window->add(close);
  window->add(done);
  return {done, close};
}

// The buttons of addEnding() begin 16 + 32 = 48 above the window's bottom by default, so 60 leaves
// a gap of 12. For a height of 400 and y = 100 the list gets 240.
int roomBelow(UISubstateWindow* window, double y) { return static_cast<int>(window->winHeight - 60 - y); }

void setPlainFrame(const Ref<UIButtonList>& list) {
  list->frames = Paths::getFrames("editors/ui/inputbox");
  // UIButtonList::update() reads this in each frame, so the list's camera adapts although it was
  // created with the old value.
  list->cameraSpacing = 0;
}

Ref<UIButton> addDelete(UISprite* widget, Ref<FlxSprite>& icon, const Function& callback, int width, int height) {
  // Button and icon both start at (0, 0), so the owner of the widget has to position them.
  auto button = make<UIButton>(0, 0, "", callback, width, height);
  button->color = kRed;
  button->autoAlpha = false;
  icon = make<FlxSprite>(0, 0, Paths::image("editors/delete-button"));
  icon->antialiasing = false;
  widget->members.push(button);
  widget->members.push(icon);
  return button;
}

double commitInput(const Ref<UINumericStepper>& field) {
  field->__onChange(field->label->text);
  return field->value;
}

void showIcon(const Ref<flixel::group::FlxTypedGroup>& page, Ref<FlxSprite>& face, const Ref<UITextBox>& box,
              const String& icon) {
  if (!face) page->add(face = make<FlxSprite>());
  // The animation bears the icon's name, so its existence means that this icon is already shown.
  // That also holds for a name without an image, which therefore doesn't load the fallback again
  // and again.
  if (face->animation->exists(icon)) return;
  // Without this, switching from one icon to another and back would find the old animation above
  // and keep the wrong picture.
  face->animation->destroyAnimations();
  String path = Paths::image("icons/"_s + icon);
  if (!openfl::utils::Assets::exists(path)) path = Paths::image("icons/face");
  face->loadGraphic(path, true, 150, 150);
  face->animation->add(icon, {0}, 0, false);
  face->animation->play(icon);
  face->antialiasing = true;
  face->scale->set(0.5, 0.5);
  // Must come before setPosition(), which needs the scaled height: 150 * 0.5 = 75, so the icon's
  // top is 37.5 above box->y + 16.
  face->updateHitbox();
  face->setPosition(box->x + 158, box->y + 16 - face->height / 2);
}

}  // namespace jivo::editors::ui::dialog
