/*
 * Builds a message box on a camera of its own, over a blurred editor that stays visible but stops
 * updating. construct only prepares the blur and stores the texts and buttons; create opens the
 * camera, measures the message and lays out the panel around it. Each button runs its callback and
 * then closes the box, and destroy hands the camera and the blur back to the dialog helpers.
 */
#include "jivo/editors/ui/UIWarningSubstate.h"

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/ui/DialogCamera.h"
#include "jivo/editors/ui/UIButton.h"

namespace jivo::editors::ui {

using backend::assets::Paths;
using flixel::FlxG;
using flixel::FlxSprite;

static constexpr int kButtonStep = 170, kHeight = 232, kTextTop = 70;

void UIWarningSubstate::construct(const String& title, const String& message, const Array<WarningButtonDef>& buttons,
                                  bool isError) {
  blurShader = dialog::makeBlur();
  MusicBeatSubstate::construct();
  this->title = title;
  this->message = message;
  this->buttons = buttons ? buttons : Array<WarningButtonDef>::make();
  this->isError = isError;
}

void UIWarningSubstate::create() {
  camera = warnCam = dialog::open(camShaders, blurShader);

  // Four buttons need 30 + 4 * 170 = 710 pixels; up to three fit in the minimum of 560. The text
  // is measured before the panel is made because its height can stretch the box, but it is added
  // later so that it lies on top.
  const int width = std::max(560, 30 + kButtonStep * buttons.length());
  messageSpr = make<UIText>(0, 0, width - 152, message);
  const int height = std::max(kHeight, static_cast<int>(kTextTop + messageSpr->height + 64));
  const double left = (FlxG::width - width) / 2.0, top = (FlxG::height - height) / 2.0;
  auto panel = make<UISliceSprite>(left, top, width, height, "editors/ui/grayscale-popup");
  panel->color = isError ? 0xffff0000 : 0xffffff00;
  add(panel);
  add(titleSpr = make<UIText>(left + 25, top, width - 50, title));
  titleSpr->y = top + (30 - titleSpr->height) / 2;

  auto icon = make<FlxSprite>(left + 18, top + 54,
                              Paths::image(isError ? "editors/warnings/error" : "editors/warnings/warning"));
  icon->scale->set(1.4, 1.4);
  icon->updateHitbox();
  icon->antialiasing = true;
  add(icon);
  messageSpr->setPosition(icon->x + 106, top + kTextTop);
  add(messageSpr);
  addButtons(top + height);

  FlxG::sound->play(Paths::sound("menu/warningMenu"));
}

void UIWarningSubstate::addButtons(double bottom) {
  // Starts from the width that the buttons need, not from the panel's, so that a short row is
  // still centred: two buttons take 370 pixels.
  double x = (FlxG::width - (30 + kButtonStep * buttons.length())) / 2.0 + 20;
  for (const WarningButtonDef& def : buttons) {
    // def is copied because the click comes after the loop has ended.
    auto clicked = [this, def] {
      if (Function onClick = def.onClick()) onClick(this);
      close();
    };
    auto button = make<UIButton>(x, bottom - 52, def.label(), flixel::util::whileAlive(this, clicked), 160, 30);
    if (Null<int> color = def.color()) button->color = *color;
    add(button);
    x += kButtonStep;
  }
}

void UIWarningSubstate::onSubstateOpen() {
  MusicBeatSubstate::onSubstateOpen();
  parent->persistentUpdate = false;
  parent->persistentDraw = true;
}

void UIWarningSubstate::destroy() {
  MusicBeatSubstate::destroy();
  dialog::close(warnCam, camShaders, std::exchange(blurShader, nullptr));
}

}  // namespace jivo::editors::ui
