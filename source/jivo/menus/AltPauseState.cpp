/*
 * Runs a screen with two buttons, one to restart the song and one to go to the main menu. The
 * choice lives in replaySelect: changeThing() flips it and redraws both buttons, and leave() reads
 * it when the accept key is pressed. create() must have made both buttons before changeThing() is
 * called.
 */
#include "jivo/menus/AltPauseState.h"

#include "flixel/FlxG.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/FlxAxes.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/game/PlayState.h"
#include "jivo/menus/MainMenuState.h"

namespace jivo::menus {

using backend::assets::Paths;
using backend::utils::CoolSfx;
using backend::utils::CoolUtil;
using editors::SaveWarning;
using flixel::FlxG;
using flixel::FlxSprite;
using game::PlayState;

void AltPauseState::create() {
  if (FlxG::sound->music) FlxG::sound->music->stop();
  Ref<FlxSprite> background = make<FlxSprite>();
  CoolUtil::loadAnimatedGraphic(background, Paths::image("menus/pauseAlt/pauseBG"));
  add(background);

  Ref<FlxSprite> sleeper = make<FlxSprite>(0, 30);
  sleeper->frames = Paths::getFrames("menus/pauseAlt/bfLol");
  sleeper->animation->addByPrefix("lol", "funnyThing", 13);
  sleeper->animation->play("lol");
  add(sleeper);
  sleeper->screenCenter(flixel::util::FlxAxes::X);

  replayButton = addButton(0.28, "bluereplay", "yellowreplay");
  cancelButton = addButton(0.58, "bluecancel", "cancelyellow");
  // replaySelect starts as false, so this first flip selects the replay button and gives both
  // buttons their right frame.
  changeThing();
  MusicBeatState::create();
}

Ref<FlxSprite> AltPauseState::addButton(double x, const String& resting, const String& chosen) {
  Ref<FlxSprite> button = make<FlxSprite>(FlxG::width * x, FlxG::height * 0.7);
  button->frames = Paths::getFrames("menus/pauseAlt/pauseUI");
  // Both looks are frames of one animation, the resting one first. A frame rate of 0 keeps it from
  // advancing by itself, so changeThing() can pick the look by index.
  button->animation->addByPrefix("selected", resting, 0, false);
  button->animation->appendByPrefix("selected", chosen);
  button->animation->play("selected");
  add(button);
  return button;
}

void AltPauseState::changeThing() {
  replaySelect = !replaySelect;
  // The bool serves as frame index: with replaySelect true, the replay button gets frame 1 and the
  // cancel button frame 0.
  replayButton->animation->curAnim->curFrame = replaySelect;
  cancelButton->animation->curAnim->curFrame = !replaySelect;
}

void AltPauseState::update(double elapsed) {
  const Ref<backend::system::Controls> keys = controls;
  // With two buttons, left and right do the same. Both keys pressed in one frame flip the choice
  // once.
  if (keys->LEFT_P || keys->RIGHT_P) {
    CoolUtil::playMenuSFX(CoolSfx::SCROLL, 0.7);
    changeThing();
  }
  if (keys->ACCEPT) leave();
  MusicBeatState::update(elapsed);
}

void AltPauseState::leave() {
  // While charting, the warning takes the place of leaving, whichever button is selected.
  if (PlayState::chartingMode && SaveWarning::showWarning) return SaveWarning::triggerWarning();
  CoolUtil::playMenuSFX(CoolSfx::CONFIRM, 0.7);
  if (replaySelect) return FlxG::switchState(make<PlayState>());
  // Done just when leaving for the menu: a replay keeps the song data in PlayState, as the new
  // PlayState isn't told which song to play.
  PlayState::resetSongInfos();
  FlxG::switchState(make<MainMenuState>());
}

void AltPauseState::destroy() {
  SaveWarning::reset();
  MusicBeatState::destroy();
}

}  // namespace jivo::menus
