/*
 * Sets a play state's defaults, finds singers and tracks by index, and releases the song's
 * resources at the end. The accessors keep no copies: dad, boyfriend and gf lead through
 * singerOf() and lineAt() to the strum lines, while downscroll and curStage are kept by the HUD
 * camera and the stage. Until those objects exist, reading gives null or a default, and written
 * values are dropped. The static mode flags must be set before construct(), which derives from
 * them who can die.
 */
#include "jivo/game/PlayState.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/graphics/FlxGraphic.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/text/FlxTextFormat.h"
#include "flixel/ui/FlxBar.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/events/DrawEvent.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/game/Character.h"
#include "jivo/game/HudCamera.h"
#include "jivo/game/Note.h"
#include "jivo/game/Stage.h"
#include "jivo/game/StrumLine.h"
#include "jivo/menus/AltPauseState.h"
#include "jivo/options/Options.h"
#include "jivo/options/OptionsMenu.h"

namespace jivo::game {

using backend::scripting::EventManager;
using backend::scripting::events::DrawEvent;
using backend::utils::WindowUtils;
using flixel::FlxG;
using options::Options;

void PlayState::construct(bool scriptsAllowed, const String& scriptName) {
  strumLines = make<flixel::FlxTypedGroup>();
  // Normal play sets only canDie, opponent mode only canDadDie, and co-op mode neither.
  canDie = !opponentMode && !coopMode;
  canDadDie = opponentMode && !coopMode;
  ghostTapping = Options::ghostTapping;
  comboBreaks = !Options::ghostTapping;
  hitWindow = Options::hitWindow;
  playCutscenes = isStoryMode;
  accFormat = make<flixel::text::FlxTextFormat>(0xff888888, false, false, 0);
  updateDiscordPresence = [] { backend::utils::DiscordUtil::call("onPlayStateUpdate"); };
  comboRatings = Array<Ref<ComboRating>>::make();
  // "percent" is a share from 0 to 1, so 0.95 means 95 %. The colours are unsigned here because a
  // value such as 0xffff4444 doesn't fit into an int; the cast below keeps its bits.
  const struct {
    double percent;
    const char* rating;
    uint32_t color;
  } kRatings[] = {{0, "F", 0xffff4444},    {0.5, "E", 0xffff8844}, {0.7, "D", 0xffffaa44},  {0.8, "C", 0xffffff44},
                  {0.85, "B", 0xffaaff44}, {0.9, "A", 0xff88ff44}, {0.95, "S", 0xff44ffff}, {1, "S++", 0xff44ffff}};
  for (const auto& row : kRatings)
    comboRatings.push(make<ComboRating>(row.percent, row.rating, static_cast<int>(row.color)));
  MusicBeatState::construct(scriptsAllowed, scriptName);
}

Ref<StrumLine> PlayState::lineAt(int index) const {
  return strumLines && strumLines->members ? strumLines->members.as<Ref<StrumLine>>()[index] : nullptr;
}

Ref<Character> PlayState::singerOf(int index) const {
  Ref<StrumLine> line = lineAt(index);
  return line && line->characters ? line->characters[0] : nullptr;
}

// Stores a new array with one entry. The character is returned even if there is no such strum line
// and nothing was stored, so an assignment still yields its value.
Ref<Character> PlayState::replaceSingers(int index, const Ref<Character>& character) {
  if (Ref<StrumLine> line = lineAt(index)) line->characters = {character};
  return character;
}

int PlayState::trackCount() const { return kLineVocals + (strumLines ? strumLines->members.length() : 0); }
Ref<flixel::sound::FlxSound> PlayState::trackAt(int index) const {
  if (index < kLineVocals) return index == kInst ? inst : vocals;
  Ref<StrumLine> line = lineAt(index - kLineVocals);
  return line ? line->vocals : nullptr;
}

Ref<StrumLine> PlayState::get_cpu() { return lineAt(0); }
Ref<StrumLine> PlayState::get_player() { return lineAt(1); }
Ref<Character> PlayState::get_dad() { return singerOf(0); }
Ref<Character> PlayState::set_dad(const Ref<Character>& value) { return replaceSingers(0, value); }
Ref<Character> PlayState::get_boyfriend() { return singerOf(1); }
Ref<Character> PlayState::set_boyfriend(const Ref<Character>& value) { return replaceSingers(1, value); }
Ref<Character> PlayState::get_gf() { return singerOf(2); }
Ref<Character> PlayState::set_gf(const Ref<Character>& value) { return replaceSingers(2, value); }

int PlayState::get_gfSpeed() {
  Ref<Character> character = gf;
  return character ? character->beatInterval.get() : 1;
}
int PlayState::set_gfSpeed(int value) {
  if (Ref<Character> character = gf) character->beatInterval = value;
  return value;
}

String PlayState::get_curStage() { return stage ? stage->stageName : ""_s; }
String PlayState::set_curStage(const String& value) {
  // Changes the name held by the current stage; no other stage is created here.
  if (stage) stage->stageName = value;
  return value;
}

bool PlayState::get_downscroll() { return camHUD && camHUD->downscroll; }
bool PlayState::set_downscroll(bool value) {
  if (camHUD) camHUD->downscroll = value;
  return value;
}

double PlayState::set_maxHealth(double value) {
  // Keeps the bar's range if a script has changed it.
  if (healthBar && healthBar->max == maxHealth.value) healthBar->setRange(healthBar->min, value);
  // Assigned last, because the test above needs the old maximum. Going from 2 to 3, a bar with the
  // range 0 to 2 gets 0 to 3, but one that a script has set to 0 to 5 stays as it is.
  return maxHealth.value = value;
}

void PlayState::draw() {
  auto event = EventManager::get<DrawEvent>()->recycle();
  scripts->event("draw"_s, event);
  if (!event->cancelled) MusicBeatState::draw();
  // Sent even if drawing was cancelled. It is the same event object, so scripts can still see what
  // was done to it in "draw".
  scripts->event("postDraw"_s, event);
}

void PlayState::destroy() {
  // settingsOfSong_ is filled when the player leaves the song, so if it is empty here, that step
  // was skipped. The exchange clears the field in both cases.
  if (std::exchange(settingsOfSong_, {}).empty())
    settingsBefore_.release();  // forceState() skips switchTo(), which calls release() otherwise
  // Scripts are told first, while the scene, the tracks and the cached graphics are still there
  // for them to use.
  scripts->call("destroy");
  if (__cachedGraphics)
    for (const Ref<flixel::graphics::FlxGraphic>& graphic : __cachedGraphics)
      if (graphic) graphic->decrementUseCount();
  // Must come before the base class destroys the scene, because trackAt() finds these tracks
  // through the strum lines. The instrumental and the shared vocals are left out and destroyed
  // below.
  eachTrack([](const Ref<flixel::sound::FlxSound>& track) { FlxG::sound->destroySound(track); }, kLineVocals);
  MusicBeatState::destroy();
  // The scripts outlast the scene, so "scripts" is still set while the base class cleans up. After
  // this, draw() can't be called any more, as it uses the field without a check.
  scripts->destroy();
  scripts = nullptr;
  FlxG::sound->destroySound(inst);
  FlxG::sound->destroySound(vocals);
  WindowUtils::resetAffixes();
  // The player returns to the song from these two screens: a playtest must then still warn about unsaved changes.
  const Ref<flixel::FlxState> next = FlxG::game->_requestedState;
  if (!next.as<menus::AltPauseState>() && !next.as<options::OptionsMenu>()) editors::SaveWarning::reset();
  instance = nullptr;
  // The map is static and would otherwise carry its entries over to the next play state.
  Note::__customNoteTypeExists = Map<String, bool>::make();
}

}  // namespace jivo::game
