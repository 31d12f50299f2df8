/*
 * Builds the widgets that dialogs share and gives each one its place, colour and callbacks. The
 * functions that make a widget return it, so that a dialog can adjust or read it later. Window
 * parts are added to the window, while captions and delete buttons join a widget's members.
 */
#include "jivo/editors/charter/DialogParts.h"

#include "flixel/sound/FlxSound.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/charter/EachTrack.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "openfl/utils/Assets.h"

namespace jivo::editors::charter::dialog {

using backend::assets::Paths;
using flixel::FlxSprite;
using flixel::text::FlxTextFormat;
using flixel::text::FlxTextFormatMarkerPair;
using flixel::util::whileAlive;
using ui::UIButtonList;

static constexpr int kRed = 0xffff0000, kMark = 0xffff6b5e;

void pausePlayback() {
  if (Ref<Charter> editor = Charter::instance)
    eachTrack(*editor, [](const Ref<flixel::sound::FlxSound>& track) { track->pause(); });
}

Ref<UIText> addHeading(ui::UISubstateWindow* window, const String& text) {
  auto heading = make<UIText>(20, 46, 0, text, 28);
  window->add(heading);
  return heading;
}

// Takes its position from the widget at the time of the call, so place the widget first. The label
// starts empty because write() sets the text together with its markup.
Ref<UIText> caption(UISprite* widget, const String& text) {
  auto label = make<UIText>(widget->x, widget->y - 24, 0, ""_s);
  write(label, text);
  widget->members.push(label);
  return label;
}

void write(const Ref<UIText>& caption, const String& text) {
  caption->applyMarkup(text, {make<FlxTextFormatMarkerPair>(make<FlxTextFormat>(kMark), "$"_s)});
}

Ending addEnding(ui::UISubstateWindow* window, const Function& save, const String& dismissal, int bottom) {
  constexpr int width = 125, height = 32, gap = 20;
  // The place of the right-hand button, which saves. With a window 800 wide and 600 high and
  // bottom 16, that is x 655 and y 552; the other button stands at x 510.
  const double x = window->winWidth - gap - width, y = window->winHeight - bottom - height;
  // Saves first, while the window is still open.
  auto finish = [window, save] {
    save();
    window->close();
  };
  Ending ending{make<UIButton>(x, y, "Save & Close", whileAlive(window, finish), width),
                make<UIButton>(x - gap - width, y, dismissal, Function(window, &ui::UISubstateWindow::close), width)};
  ending.close->color = kRed;
  window->add(ending.close);
  window->add(ending.save);
  return ending;
}

// The 60 pixels kept free cover the buttons of addEnding(), 16 + 32 by default, and 12 more as a
// gap.
int roomBelow(ui::UISubstateWindow* window, double y) { return static_cast<int>(window->winHeight - 60 - y); }

void frame(const Ref<UIButtonList>& list) {
  list->frames = Paths::getFrames("editors/ui/inputbox");
  list->cameraSpacing = 0;
}

// Hands back the icon through the reference. Both parts start at 0, 0, so the owner has to
// position them.
Ref<UIButton> addDelete(UISprite* widget, Ref<FlxSprite>& icon, const Function& callback, int width, int height) {
  auto button = make<UIButton>(0, 0, "", callback, width, height);
  button->color = kRed;
  button->autoAlpha = false;
  icon = make<FlxSprite>(0, 0, Paths::image("editors/delete-button"));
  icon->antialiasing = false;
  widget->members.push(button);
  widget->members.push(icon);
  return button;
}

double entered(const Ref<ui::UINumericStepper>& field) {
  field->__onChange(field->label->text);
  return field->value;
}

void showFace(const Ref<FlxSprite>& sprite, const String& icon) {
  String path = Paths::image("icons/"_s + icon);
  if (!openfl::utils::Assets::exists(path)) path = Paths::image("icons/face");
  sprite->loadGraphic(path, true, 150, 150);
  // The animation bears the requested name even when the picture is the fallback.
  sprite->animation->add(icon, {0}, 0, false);
  sprite->animation->play(icon);
  sprite->antialiasing = true;
  sprite->updateHitbox();
}

}  // namespace jivo::editors::charter::dialog
