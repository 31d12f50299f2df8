/*
 * Builds and animates the head of one strum line's column, and owns that line's vocals sound and
 * waveform shader. The constructor creates the icons, the drag handle and the options button as
 * members, then loads the vocals. After the record is replaced, updateInfo rebuilds the icons and
 * vocals from it, while the handle and button stay. Each frame, update eases the children towards
 * their places, depending on whether the line can be dragged.
 */
#include "jivo/editors/charter/CharterStrumline.h"

#include "flixel/FlxG.h"
#include "flixel/group/FlxTypedSpriteGroup.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterStrumlineOptions.h"
#include "jivo/editors/charter/CharterWaveformHandler.h"
#include "jivo/editors/ui/UIState.h"
#include "jivo/editors/ui/UIUtil.h"
#include "jivo/game/Character.h"
#include "jivo/game/HealthIcon.h"
#include "openfl/utils/Assets.h"

namespace jivo::editors::charter {

using backend::assets::Paths;
using flixel::FlxG;
using flixel::sound::FlxSound;
using ui::UIState;
using ui::UIUtil;

void CharterStrumline::construct(const backend::chart::ChartStrumLine& line) {
  UISprite::construct();
  strumLine = line;
  scrollFactor->set(1, 0);
  alpha = 0;
  // A record without this field counts as visible. The default is written into the record, so
  // later readers find a value.
  if (strumLine["visible"_s].isNull()) strumLine.set("visible"_s, true);

  // The group has to exist before showSingers runs, because that method starts by emptying it.
  healthIcons = make<flixel::group::FlxTypedSpriteGroup>(x, y);
  showSingers();
  members.push(healthIcons);

  draggingSprite = make<UISprite>(0, 9, Paths::image("editors/charter/strumline-drag"));
  draggingSprite->alpha = 0.4;
  draggingSprite->antialiasing = true;
  draggingSprite->cursor = "button"_s;
  members.push(draggingSprite);

  button = make<CharterStrumlineOptions>(this);
  members.push(button);

  loadVocals();
  selectedWaveform = -1;
}

void CharterStrumline::destroy() {
  UISprite::destroy();
  if (vocals) FlxG::sound->destroySound(std::exchange(vocals, nullptr));
  waveformShader = nullptr;
}

void CharterStrumline::showSingers() {
  // Iterates over a copy, because remove with splicing shortens the group's own array during the
  // loop.
  for (const Ref<flixel::FlxSprite>& icon : healthIcons->members.get().copy()) {
    healthIcons->remove(icon, true);
    icon->destroy();
  }
  const Array<String> singers = strumLine.characters();
  const int count = singers.length();
  // Icons shrink as singers are added: 0.55 for one, 0.5 for two, and 0.1 from ten upwards.
  const double size = std::max(0.6 - count / 20.0, 0.1);
  for (int i = 0; i < count; ++i) {
    auto icon = make<game::HealthIcon>(game::Character::getIconFromCharName(singers[i]));
    icon->scale->set(size, size);
    icon->updateHitbox();
    // Spreads the icons from 0 to count * 20: three singers stand at 0, 30 and 60. A single singer
    // is handled apart, because count - 1 would make the division 0 / 0.
    icon->setPosition(count == 1 ? 0 : i / (count - 1.0) * count * 20, draggable ? 14 : 7);
    icon->scrollFactor->set(1, 0);
    icon->alpha = strumLine.visible() ? 1 : 0.4;
    healthIcons->add(icon);
  }
}

void CharterStrumline::loadVocals() {
  const String suffix = strumLine.vocalsSuffix();
  Ref<openfl::media::Sound> track;
  if (!suffix.isEmpty())
    track = openfl::utils::Assets::getMusic(Paths::voices(Charter::__song, Charter::__diff, suffix));
  const Ref<FlxSound> old = vocals;
  // Loads a sound even when there is no track, so other code can use "vocals" without a null
  // check.
  vocals = FlxG::sound->load(track, 1, false, FlxG::sound->defaultMusicGroup);
  if (old) {
    // The options menu mutes the line through this volume, so copying it keeps the line muted
    // after an edit.
    vocals->volume = old->volume;
    FlxG::sound->destroySound(old);
  }
  // A strum line may be added or restored during playback: its vocals start at the current time and speed.
  const auto& music = FlxG::sound->music;
  if (!music) return;
  vocals->pitch = music->pitch;
  if (!music->playing) return;
  vocals->play();
  vocals->time = music->time;
}

void CharterStrumline::updateInfo() {
  showSingers();
  loadVocals();
}

int CharterStrumline::set_selectedWaveform(int value) {
  const Ref<CharterWaveformHandler>& waveforms = Charter::waveformHandler;
  // The name stays null for -1 or while there is no handler, and a null name clears the shader.
  const String name = waveforms && value >= 0 ? waveforms->waveformList[value] : String();
  waveformShader = name ? waveforms->waveShaders.get(name) : nullptr;
  return selectedWaveform.value = value;
}

void CharterStrumline::update(double elapsed) {
  // Closes a fixed share of the gap per call: from 0 towards 8 with share 0.05, the value goes to
  // 0.4, then 0.78.
  const auto approach = [](double& value, double target, double share) { value += (target - value) * share; };
  approach(__healthYOffset, draggable ? 8 : 0, 0.05);
  UIUtil::follow(healthIcons, this, (kLineWidth - healthIcons->width) / 2, 7 + __healthYOffset);

  draggingSprite->selectable = draggable;
  UIState::updateSpriteRect(draggingSprite);
  const Ref<UIState> screen = UIState::state;
  // A drag in progress keeps the handle bright even when the mouse is no longer over it.
  const bool held = dragging || (screen && screen->isOverlapping(draggingSprite, draggingSprite->__rect));
  double size = draggingSprite->scale->x, shown = draggingSprite->alpha;
  approach(size, draggable ? 1 : 0.8, 1 / 16.0);
  draggingSprite->scale->set(size, size);
  // Must follow the scale change, because the centring below uses the width at the new scale.
  draggingSprite->updateHitbox();
  approach(__draggingYOffset, draggable ? 3 : 0, 1 / 12.0);
  UIUtil::follow(draggingSprite, this, (kLineWidth - draggingSprite->width) / 2, 6 + __draggingYOffset);
  approach(shown, !draggable ? 0 : held ? 0.9 : 0.35, 1 / 12.0);
  draggingSprite->alpha = shown;

  UIUtil::follow(button, this, 0, 95);
  UISprite::update(elapsed);
}

}  // namespace jivo::editors::charter
