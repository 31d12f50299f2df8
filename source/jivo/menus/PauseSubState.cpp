/*
 * Runs the pause menu from its opening to the hand-over to the next screen. create lets the script
 * change the music and options before it builds the rows, and update turns keys into
 * changeSelection and selectOption, which also ask the script first. If the script cancels
 * creation, __cancelDefault leaves out the rows, the info and the key handling, while the music
 * and the script's update go on. destroy ends the script and the music and settles what happens to
 * the camera.
 */
#include "jivo/menus/PauseSubState.h"

#include "flixel/FlxG.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/text/FlxText.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/misc/VarTween.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/ScriptedScreen.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/events/NameEvent.h"
#include "jivo/backend/scripting/events/PauseCreationEvent.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/utils/JivoParentDisabler.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/game/PlayState.h"
#include "jivo/menus/ui/Choice.h"
#include "jivo/options/OptionsMenu.h"
#include "jivo/options/keybinds/KeybindsOptions.h"

namespace jivo::menus {
namespace {

using backend::MusicBeatTransition;
using backend::assets::Paths;
using backend::scripting::endScript;
using backend::scripting::EventManager;
using backend::scripting::OneArgument;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::text::FlxText;
using flixel::tweens::FlxEase;
using flixel::tweens::FlxTween;
using game::PlayState;
using ui::Alphabet;
namespace events = backend::scripting::events;

void fadeTo(FlxSprite* sprite, const Record& values, double delay = 0) {
  FlxTween::tween(sprite, values, 0.4, {{"ease", Function(&FlxEase::quartInOut)}, {"startDelay", delay}});
}

String fromSong(const String& field) {
  Record meta = PlayState::SONG ? PlayState::SONG.get<Record>("meta"_s) : Record();
  return meta ? meta.get<String>(field) : ""_s;
}

}  // namespace

void PauseSubState::construct(double, double) {
  MusicBeatSubstate::construct();
  game = PlayState::instance;
}

void PauseSubState::create() {
  MusicBeatSubstate::create();
  // Done before the event is filled, so the script receives a list that already fits the mode.
  if (!PlayState::chartingMode) menuItems.remove("Exit to charter");
  add(parentDisabler = make<backend::utils::JivoParentDisabler>());

  pauseScript = backend::scripting::chosenScript("PauseSubState", script);
  pauseScript->setParent(this);
  pauseScript->load();
  auto event = EventManager::get<events::PauseCreationEvent>()->recycle("breakfast", menuItems);
  pauseScript->call("create"_s, {event});
  // Read back because the script may have put another list in the event. selectOption compares
  // these texts, so a renamed entry loses its built-in action.
  menuItems = event->options;
  __cancelDefault = event->cancelled;

  // Loaded before the check for cancellation, because update uses pauseMusic in a cancelled menu
  // too. It starts at volume 0 and is faded in there.
  pauseMusic = FlxG::sound->load(Paths::music(event->music), 0, true, FlxG::sound->defaultMusicGroup);
  // Starts at a random point in the first half: a track of 60000 ms begins somewhere from 0 to
  // 30000.
  pauseMusic->play(false, FlxG::random->int_(0, static_cast<int>(pauseMusic->length / 2)));
  if (__cancelDefault) return;

  Ref<FlxSprite> dark = make<FlxSprite>();
  dark->makeGraphic(FlxG::width + 100, FlxG::height + 100, 0xff000000);
  dark->updateHitbox();
  dark->alpha = 0;
  dark->screenCenter();
  dark->scrollFactor->set();
  add(dark);
  addInfo();
  fadeTo(dark, {{"alpha", 0.6}});

  add(grpMenuShit = make<flixel::FlxTypedGroup>());
  for (int i = 0; i < menuItems.length(); ++i) {
    Ref<Alphabet> item = make<Alphabet>(0, 70 * i + 30, menuItems[i], true);
    item->isMenuItem = true;
    item->targetY = i;
    item->fitInto(ui::rowWidth());
    grpMenuShit->add(item);
  }
  changeSelection();

  // destroy uses ownCamera_ to remove this camera or pass it on to the game.
  camera = ownCamera_ = backend::overlayCamera();
  pauseScript->call("postCreate"_s);
  if (game && game->updateDiscordPresence) game->updateDiscordPresence();
}

// Song, difficulty, number of deaths and play mode, one line each in the upper right corner.
void PauseSubState::addInfo() {
  // Opponent mode is tested first, so it wins if both flags are set. With neither, the last line
  // is empty.
  const String lines[] = {fromSong("displayName"), PlayState::difficulty.toUpperCase(),
                          "Blue balled: "_s + Value(PlayState::deathCounter).toString(),
                          PlayState::opponentMode ? "OPPONENT MODE"_s
                          : PlayState::coopMode   ? "CO-OP MODE"_s
                                                  : ""_s};
  // The four lines start at y = 15, 47, 79 and 111 and fade in after 0.3, 0.6, 0.9 and 1.2
  // seconds, each sliding down 5 pixels.
  double top = 15, delay = 0.3;
  for (const String& line : lines) {
    Ref<FlxText> text = make<FlxText>(0, top, 0, line, 32);
    text->scrollFactor->set();
    text->setFormat(Paths::font("vcr.ttf"), 32);
    ui::fitText(text, FlxG::width - 180, FlxG::height);
    text->updateHitbox();
    text->alpha = 0;
    // Comes after the fitting and the hitbox update, when the width is final, so that the text
    // ends 20 pixels from the right edge.
    text->x = FlxG::width - (text->width + 20);
    fadeTo(text, {{"alpha", 1}, {"y", top + 5}}, delay);
    add(text);
    top += 32;
    delay += 0.3;
  }
}

void PauseSubState::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  // A very slow fade: 0.01 per second takes 50 seconds to reach 0.5.
  if (pauseMusic->volume < 0.5) pauseMusic->volume += 0.01 * elapsed;
  // Called before the check below, so the script is updated in the opening frame and in a
  // cancelled menu as well.
  pauseScript->call("update"_s, OneArgument(elapsed));
  // Ignores the keys of the frame in which the menu opened: they were meant for the song, and the pause key may also be
  // an accept key.
  if (std::exchange(opening_, false) || __cancelDefault) return;
  Ref<backend::system::Controls> keys = controls;
  const bool up = keys->UP_P, down = keys->DOWN_P, accept = keys->ACCEPT;
  if (up) changeSelection(-1);
  if (down) changeSelection(1);
  // Runs after the moves, so it picks the row they led to.
  if (accept) selectOption();
}

void PauseSubState::loadScript() {
  MusicBeatSubstate::loadScript();
  // pauseScript is set only in create, which loads it there; later calls reload it.
  if (postCreated) pauseScript->reload();
}

void PauseSubState::changeSelection(int change) {
  auto ask = [&](auto& event) {
    event->playMenuSFX = change != 0;
    pauseScript->call("onChangeItem"_s, {event});
  };
  if (ui::moveSelection(curSelected, menuItems.length(), change, ask, 0)) ui::showChoice(grpMenuShit, curSelected);
}

void PauseSubState::selectOption() {
  auto event = EventManager::get<events::NameEvent>()->recycle(menuItems[curSelected]);
  pauseScript->call("onSelectOption"_s, {event});
  if (event->cancelled) return;
  // Taken from the event, so a script can redirect the choice. A name that matches nothing below
  // has no effect here.
  const String& name = event->name;
  if (name == "Resume") close();
  if (name == "Restart Song") restart();
  if (name == "Change Controls" && backend::screen::tryOpenSubState(this, make<options::keybinds::KeybindsOptions>()))
    persistentDraw = false;
  if (name == "Change Options") {
    options::TreeMenu::lastState = classOf<PlayState>();
    FlxG::switchState(make<options::OptionsMenu>());
  }
  if (name == "Exit to charter") PlayState::backToEditor();
  if (name == "Exit to menu") exitToMenu();
}

void PauseSubState::restart() {
  game->registerSmoothTransition();
  FlxG::resetState();
  // Only when the restart goes ahead: after a veto the menu stays open and still needs the
  // disabler.
  if (MusicBeatTransition::isLeaving()) parentDisabler->reset();
}

// The next screen starts the menu music, not this function: a script can still veto the switch, and then the song
// continues.
void PauseSubState::exitToMenu() {
  if (PlayState::chartingMode && editors::SaveWarning::showWarning) return editors::SaveWarning::triggerWarning();
  PlayState::backToMenu();
}

void PauseSubState::destroy() {
  // The camera outlives the menu only when the screen is being left. It then passes to the game as
  // dimCamera; otherwise it is removed here.
  if (ownCamera_ && game && MusicBeatTransition::isLeaving()) {
    // The alpha 0x99 is 153 of 255, or 0.6, the same as the dark sprite's, so the brightness
    // doesn't jump.
    ownCamera_->bgColor = 0x99000000;  // replaces the menu's dark background until the transition has covered the song
    game->dimCamera = ownCamera_;
  } else {
    FlxG::cameras->remove(ownCamera_);
  }
  endScript(pauseScript);
  // Null if the menu is destroyed before create has loaded the music.
  if (pauseMusic) FlxG::sound->destroySound(pauseMusic);
  MusicBeatSubstate::destroy();
}

}  // namespace jivo::menus
