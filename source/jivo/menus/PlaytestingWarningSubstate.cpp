/*
 * Asks a question over a darkened screen and runs the action of the button that the player
 * accepts. create() turns the records of buttonsData into texts in options, in the same order, so
 * curSelected indexes both arrays. update() reads the keys, while moveButtons() places the texts
 * each frame, which is why create() gives them a provisional x of 0.
 */
#include "jivo/menus/PlaytestingWarningSubstate.h"

#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "flixel/math/FlxMath.h"
#include "flixel/text/FlxTextFormatMarkerPair.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/FlxAxes.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/JivoParentDisabler.h"
#include "jivo/menus/ui/Alphabet.h"

namespace jivo::menus {

using backend::JivoText;
using backend::utils::CoolSfx;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::math::FlxMath;
using flixel::text::FlxTextFormat;
using flixel::text::FlxTextFormatMarkerPair;
using flixel::tweens::FlxEase;
using flixel::tweens::FlxTween;

void PlaytestingWarningSubstate::construct(bool windowClosing, const Array<Record>& buttonsData) {
  MusicBeatSubstate::construct();
  this->windowClosing = windowClosing;
  // A null list becomes an empty one, because create() and changeSelection() ask for its length.
  this->buttonsData = buttonsData ? buttonsData : Array<Record>::make();
}

void PlaytestingWarningSubstate::create() {
  MusicBeatSubstate::create();
  // Also pauses the game-over screen: its timer would restart the song behind the question.
  add(make<backend::utils::JivoParentDisabler>());
  // Kept in ownCamera_ as well, so that destroy() can remove it from the camera list.
  camera = ownCamera_ = backend::overlayCamera();

  Ref<flixel::FlxSprite> dark = make<flixel::FlxSprite>();
  dark->makeGraphic(FlxG::width + 100, FlxG::height + 100, 0xff000000);
  dark->updateHitbox();
  dark->alpha = 0.8;
  dark->screenCenter();
  dark->scrollFactor->set();
  add(dark);

  add(titleAlphabet = make<ui::Alphabet>(0, 140, "UNSAVED CHANGES!", true));
  titleAlphabet->screenCenter(flixel::util::FlxAxes::X);

  disclaimer = make<JivoText>(16, titleAlphabet->y + titleAlphabet->height + 70, FlxG::width - 32, "", 28);
  disclaimer->alignment = "center";
  disclaimer->applyMarkup(
      "Your changes will be *lost* if you don't save them. (Can't be recovered)\n\n\nWould you like to Cancel?",
      {make<FlxTextFormatMarkerPair>(make<FlxTextFormat>(0xffff4444, false, false), "*")});
  disclaimer->borderSize = 4;
  add(disclaimer);

  const double bottom = disclaimer->y + disclaimer->height;
  for (const Record& button : buttonsData) {
    Ref<JivoText> text = make<JivoText>(0, bottom + 140, 0, button.get<String>("label"_s), 24);
    text->borderSize = 4;
    if (const Value color = button.get<Value>("color"_s); !color.isNull()) text->color = color.toInt();
    add(text);
    options.push(text);
  }

  // Sits 54 pixels above the row of buttons. moveButtons() sets its x.
  indicator = make<JivoText>(0, bottom + 86, 0, "V", 22);
  indicator->borderSize = 4;
  add(indicator);
  FlxTween::tween(indicator, {{"offset.y", -7.5}}, 1,
                  {{"ease", Function(&FlxEase::quadInOut)}, {"type", flixel::tweens::FlxTweenType::PINGPONG}});
  // Starts on the last button, so index 2 of three. The call with 0 leaves the index there and
  // plays the scroll sound as the question appears.
  curSelected = buttonsData.length() - 1;
  changeSelection(0);
}

void PlaytestingWarningSubstate::changeSelection(int change) {
  if (buttonsData.isEmpty()) return;
  CoolUtil::playMenuSFX(CoolSfx::SCROLL, 0.7);
  // Wraps at both ends: with three buttons, right from 2 gives 0 and left from 0 gives 2.
  curSelected = FlxMath::wrap(curSelected + change, 0, buttonsData.length() - 1);
}

void PlaytestingWarningSubstate::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  sinner += elapsed;
  titleAlphabet->offset->y = FlxMath::fastSin(sinner) * 12;
  disclaimer->offset->y = FlxMath::fastSin(sinner + 0.8) * 8;
  moveButtons();
  // Ignores the keys of the frame in which this question opened: they were meant for the song, and the key that opened
  // the question may also be an accept key.
  if (std::exchange(__firstFrame, false)) return;
  const Ref<backend::system::Controls> keys = controls;
  // Left and right pressed in the same frame cancel out to 0.
  if (const int change = keys->RIGHT_P - keys->LEFT_P) changeSelection(change);
  if (!keys->ACCEPT) return;
  // A button without onClick just closes the question. Otherwise its action runs first, while this
  // substate is still open.
  if (Record button = buttonsData[curSelected])
    if (Function act = button.get<Function>("onClick"_s)) act(Value());
  close();
}

void PlaytestingWarningSubstate::moveButtons() {
  for (int i = 0; i < options.length(); ++i) {
    const Ref<JivoText> text = options[i];
    const bool chosen = i == curSelected;
    // Centers the texts on quarters of the screen, with the second one 20 pixels further left. On
    // a screen 1280 wide, the centers are 320, 620 and 960.
    text->x = 0.25 * (i + 1) * FlxG::width - 0.5 * text->fieldWidth - (i == 1 ? 20 : 0);
    if (chosen) indicator->x = text->x + 0.5 * text->fieldWidth - 0.5 * indicator->fieldWidth;
    text->alpha = chosen ? 1 : 0.4;
    // The 0.3 per index shifts the phase, so that neighbors bob one after the other, by up to 4
    // pixels.
    text->y = disclaimer->y + disclaimer->height + 140 + FlxMath::fastSin(sinner * 2 + 1.2 + 0.3 * i) * 4;
    // A positive offset draws the text higher, so the chosen button rises by 10 pixels and the
    // others sink by 10.
    text->offset->y = CoolUtil::fpsLerp(text->offset->y, chosen ? 10 : -10, 1.0 / 6);
  }
}

void PlaytestingWarningSubstate::destroy() {
  FlxG::cameras->remove(ownCamera_);
  MusicBeatSubstate::destroy();
}

}  // namespace jivo::menus
