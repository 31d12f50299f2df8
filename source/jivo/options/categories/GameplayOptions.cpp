/*
 * Builds the gameplay options and runs the offset test while offsetSetting is selected. update()
 * tracks two beat counters, one from Conductor and one from the position of the music, and answers
 * a change in the first with a zoom and in the second with a tick. The camera and the music
 * outlast this screen, so close() resets their zoom and volume.
 */
#include "jivo/options/categories/GameplayOptions.h"

#include <cmath>

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/options/type/Checkbox.h"
#include "jivo/options/type/NumOption.h"

namespace jivo::options::categories {

using backend::system::Conductor;
using flixel::FlxG;
using type::Checkbox;

void GameplayOptions::construct() {
  __metronome = FlxG::sound->load(backend::assets::Paths::sound("editors/charter/metronome"));
  OptionsScreen::construct("Gameplay", "Change Gameplay options such as Downscroll, Scroll Speed, Naughtyness...");
  add(make<Checkbox>("Downscroll",
                     "If checked, notes will go from up to down instead of down to up, as if they're falling.",
                     "downscroll"));
  add(make<Checkbox>("Ghost Tapping",
                     "If unchecked, trying to hit any strum that have no note that can be hit will cause a miss.",
                     "ghostTapping"));
  add(offsetSetting = make<type::NumOption>("Song Offset", "Changes the offset that songs should start with.", -999,
                                            999, 1, "songOffset", Function(this, &GameplayOptions::__changeOffset)));
  add(make<Checkbox>("Naughtyness", "If unchecked, will censor the Week 7 cutscenes.", "naughtyness"));
  add(make<Checkbox>("Camera Zoom on Beat", "If unchecked, will stop the camera from zooming in every 4 beats",
                     "camZoomOnBeat"));
}

void GameplayOptions::__changeOffset(double value) { Conductor::songOffset = value; }

void GameplayOptions::update(double elapsed) {
  OptionsScreen::update(elapsed);
  if (!isOpen()) return;
  double zoom = backend::utils::CoolUtil::fpsLerp(FlxG::camera->zoom, 1, 0.04);
  const bool testing = offsetSetting->selected;
  // exchange() stores the new beat and returns the old one, so the zoom grows by 0.03 once per
  // beat change. fpsLerp() then pulls it back towards 1.
  if (testing && std::exchange(__lastBeat, Conductor::curBeat) != Conductor::curBeat) zoom += 0.03;
  FlxG::camera->zoom = zoom;

  Ref<flixel::sound::FlxSound> music = FlxG::sound->music;
  if (!music) return;
  music->volume = testing ? 0.5 : 1;
  if (!testing) return;
  // Step 10 at 4 steps per beat gives 2.5, so beat 2. floor() also keeps times before the first
  // beat apart: -0.25 becomes -1, where a plain cast would give 0.
  const int heard = static_cast<int>(std::floor(Conductor::getStepForTime(music->time) / Conductor::stepsPerBeat));
  if (std::exchange(__lastSongBeat, heard) != heard) backend::utils::CoolUtil::replay(__metronome);
}

void GameplayOptions::close() {
  FlxG::camera->zoom = 1;
  if (Ref<flixel::sound::FlxSound> music = FlxG::sound->music) music->volume = 1;
  OptionsScreen::close();
}

void GameplayOptions::destroy() {
  OptionsScreen::destroy();
  // construct() loaded this sound, so it is released here.
  FlxG::sound->destroySound(__metronome);
}

}  // namespace jivo::options::categories
