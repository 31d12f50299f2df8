/*
 * Builds the column of items from a list of names and takes a choice from the key press to the new
 * screen. Keys lead to changeItem, which marks a sprite and moves the camera's target, or to
 * selectItem, whose flicker calls openChosen when it ends. From the choice on, selectedSomethin
 * blocks the keys. curSelected indexes both optionShit and menuItems, so the two must keep the
 * same order.
 */
#include "jivo/menus/MainMenuState.h"

#include "flixel/FlxG.h"
#include "flixel/effects/FlxFlicker.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxAxes.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/ScriptedScreen.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/events/NameEvent.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/macros/GitCommitMacro.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/editors/EditorPicker.h"
#include "jivo/menus/FreeplayState.h"
#include "jivo/menus/ModSwitchMenu.h"
#include "jivo/menus/StoryMenuState.h"
#include "jivo/menus/TitleState.h"
#include "jivo/menus/credits/CreditsMain.h"
#include "jivo/menus/ui/Choice.h"
#include "jivo/options/Options.h"
#include "jivo/options/OptionsMenu.h"
#include "lime/app/Application.h"

namespace jivo::menus {
namespace {

using backend::MusicBeatTransition;
using backend::assets::Paths;
using backend::scripting::EventManager;
using backend::scripting::events::NameEvent;
using backend::system::Level;
using backend::system::Logs;
using backend::system::macros::GitCommitMacro;
using backend::utils::CoolSfx;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::effects::FlxFlicker;
using flixel::util::whileAlive;
using options::Options;

// Gives null for a name without a screen of its own here; openChosen then leaves the item to
// scripts.
Class* screenOf(const String& item) {
  return item == "story mode"                    ? classOf<StoryMenuState>()
         : item == "freeplay"                    ? classOf<FreeplayState>()
         : item == "donate" || item == "credits" ? classOf<credits::CreditsMain>()
         : item == "options"                     ? classOf<options::OptionsMenu>()
                                                 : nullptr;
}

}  // namespace

void MainMenuState::construct(bool scriptsAllowed, const String& scriptName) {
  optionShit = backend::utils::DataFile::attempt("Cannot read the main menu's items"_s,
                                                 [] { return CoolUtil::coolTextFile(Paths::txt("config/menuItems")); });
  // A list that can't be read becomes an empty one, because the code below asks it for its length
  // without a null check.
  if (!optionShit) optionShit = Array<String>::make();
  MusicBeatState::construct(scriptsAllowed, scriptName);
}

Ref<FlxSprite> MainMenuState::addBackground(const String& image) {
  Ref<FlxSprite> sprite = make<FlxSprite>(-80);
  CoolUtil::loadAnimatedGraphic(sprite, Paths::image(image));
  // The background stays still horizontally and moves vertically at 18% of the camera's speed: 100
  // pixels of scrolling shift it by 18.
  sprite->scrollFactor->set(0, 0.18);
  sprite->scale->set(1.15, 1.15);
  sprite->updateHitbox();
  sprite->screenCenter();
  sprite->antialiasing = true;
  add(sprite);
  return sprite;
}

void MainMenuState::create() {
  MusicBeatState::create();
  backend::utils::DiscordUtil::call("onMenuLoaded", {"Main Menu"});
  CoolUtil::playMenuSong();
  bg = addBackground("menus/menuBG");
  add(camFollow = make<flixel::FlxObject>(0, 0, 1, 1));
  magenta = addBackground("menus/menuDesat");
  magenta->visible = false;
  magenta->color = 0xfffd719b;
  magenta->alpha = 0.6;  // translucent: the two figures drawn in bg stay visible while magenta flashes

  add(menuItems = make<flixel::FlxTypedGroup>());
  for (int i = 0; i < optionShit.length(); ++i) {
    const String& name = optionShit[i];
    Ref<FlxSprite> item = make<FlxSprite>(0, 60 + 160 * i);
    item->frames = Paths::getFrames("menus/mainmenu/"_s + name);
    // The prefixes are matched against the frame names in the sprite sheet, so the sheet for
    // "freeplay" needs frames that start with "freeplay basic" and "freeplay white".
    item->animation->addByPrefix("idle", name + " basic"_s, 24);
    item->animation->addByPrefix("selected", name + " white"_s, 24);
    item->animation->play("idle");
    item->ID = i;
    item->screenCenter(flixel::util::FlxAxes::X);
    // A scroll factor of 0 fixes the items to the screen; when the camera follows the selection,
    // only the backgrounds move.
    item->scrollFactor->set();
    item->antialiasing = true;
    menuItems->add(item);
  }
  FlxG::camera->follow(camFollow.get(), flixel::FlxCameraFollowStyle::LOCKON, 0.06);

  const String version = Value(lime::app::Application::current->meta.get("version")).toString();
  versionText = make<backend::JivoText>(
      5, FlxG::height - 2, 0,
      "Vantor Engine v"_s + version + "\nCommit "_s + Value(GitCommitMacro::commitNumber).toString() + " ("_s +
          GitCommitMacro::commitHash + ")\n["_s + controls->getKeyName(backend::system::Control::SWITCHMOD) +
          "] Open Mods menu\n"_s);
  // The height is known only once the text exists. Subtracting it here puts the lower edge 2
  // pixels above the bottom of the screen.
  versionText->y -= versionText->height;
  versionText->scrollFactor->set();
  add(versionText);
  // A change of 0 marks the first item and sets the camera's target without asking for the scroll
  // sound.
  changeItem();
}

void MainMenuState::changeItem(int change) {
  auto ask = [&](auto& event) {
    event->playMenuSFX = change != 0;
    this->event("onChangeItem"_s, event);
  };
  if (!ui::moveSelection(curSelected, optionShit.length(), change, ask)) return;
  for (const Ref<FlxSprite>& item : menuItems->members.as<Ref<FlxSprite>>()) {
    if (!item) continue;
    const bool chosen = item->ID == curSelected;
    item->animation->play(chosen ? "selected" : "idle");
    if (chosen) {
      auto middle = item->getGraphicMidpoint();
      camFollow->setPosition(middle->x, middle->y);
      // Returns the point to Flixel's pool, so it must not be used after this.
      middle->put();
    }
    // The two animations can have frames of different sizes, so the hitbox and offsets are taken
    // anew from the frame now shown.
    item->updateHitbox();
    item->centerOffsets();
  }
}

void MainMenuState::update(double elapsed) {
  // Raises the volume by 0.5 per second: music that starts silent needs 1.6 seconds to reach 0.8.
  if (auto& music = FlxG::sound->music; music && music->volume < 0.8) music->volume += 0.5 * elapsed;
  if (!selectedSomethin) readKeys();
  MusicBeatState::update(elapsed);
  // changeItem can alter an item's width, so the items are centred again in each frame. A script
  // that sets their x itself must clear forceCenterX first.
  if (!forceCenterX) return;
  for (const Ref<FlxSprite>& item : menuItems->members.as<Ref<FlxSprite>>())
    if (item) item->screenCenter(flixel::util::FlxAxes::X);
}

void MainMenuState::readKeys() {
  if (canAccessDebugMenus && FlxG::keys->justPressed->check(flixel::input::keyboard::FlxKey::SEVEN)) {
    // The menu stops updating only if the sub-state did open; otherwise it would stand still with
    // nothing on top of it.
    if (backend::screen::tryOpenSubState(this, make<editors::EditorPicker>())) persistentUpdate = false;
    return;
  }
  const Ref<backend::system::Controls> keys = controls;
  // The step comes first, so an accept key pressed in the same frame chooses the newly selected
  // item.
  if (const int change = ui::steps(keys)) changeItem(change);
  if (keys->BACK) {
    CoolUtil::playMenuSFX(CoolSfx::CANCEL, 0.7);
    FlxG::switchState(make<TitleState>());
  } else if (keys->SWITCHMOD) {
    if (backend::screen::tryOpenSubState(this, make<ModSwitchMenu>())) persistentUpdate = false;
  } else if (keys->ACCEPT) {
    selectItem();
  }
}

void MainMenuState::selectItem() {
  Ref<FlxSprite> item = menuItems->members[curSelected].as<FlxSprite>();
  // Returns before the keys are blocked, since without a sprite there is no flicker to end and
  // open a screen.
  if (!item) return;
  selectedSomethin = true;
  CoolUtil::playMenuSFX(CoolSfx::CONFIRM);
  if (Options::flashingMenu) FlxFlicker::flicker(magenta, 1.1, 0.15, false);
  // The item blinks even when flashing is turned off, only more slowly, because the end of this
  // flicker is what opens the screen. It leaves the item hidden.
  FlxFlicker::flicker(item, 1, Options::flashingMenu ? 0.06 : 0.15, false, false,
                      whileAlive(this, [this](Ref<FlxFlicker>) { openChosen(); }));
}

// Opens the screen of the chosen item. If the item has no screen, or if a script cancels the event, scripts decide what
// happens: the menu ignores all keys until a script sets selectedSomethin to false.
void MainMenuState::openChosen() {
  auto event = EventManager::get<NameEvent>()->recycle(optionShit[curSelected]);
  // The name is read back from the event, so a script can change it to open a different screen
  // than the item's own.
  Class* const screen = this->event("onSelectItem"_s, event)->cancelled ? nullptr : screenOf(event->name);
  if (screen) return FlxG::switchState(screen->create(nullptr, 0).to<Ref<flixel::FlxState>>());
  const Ref<FlxSprite> item = menuItems->members[curSelected].as<FlxSprite>();
  // The flicker has hidden the item. It reappears if the menu stays open, but not if a handler has
  // already started a switch.
  if (item && !MusicBeatTransition::isLeaving()) item->visible = true;
  if (!stateScripts->hasFunction("onSelectItem"_s))
    Logs::trace("Nobody opens the main menu's board \""_s + optionShit[curSelected] + "\""_s, Level::WARNING);
}

// Shows the items again: the chosen item is hidden after its flicker, and the transition has faded out all of them.
void MainMenuState::onSwitchVetoed() {
  MusicBeatState::onSwitchVetoed();
  selectedSomethin = false;
  for (const Ref<FlxSprite>& item : menuItems->members.as<Ref<FlxSprite>>()) {
    if (!item) continue;
    item->visible = true;
    item->alpha = 1;
  }
}

// Fades out the items during the transition. The tweens must start here, because opening the transition pauses all
// tweens that are already running.
void MainMenuState::resetSubState() {
  MusicBeatState::resetSubState();
  // Other sub-states, such as the list of mods, also pass through here and must not fade the
  // items.
  if (!MusicBeatTransition::isLeaving()) return;
  for (const Ref<flixel::FlxBasic>& item : menuItems->members)
    if (item)
      flixel::tweens::FlxTween::tween(item, {{"alpha", 0}}, 0.5,
                                      {{"ease", Function(&flixel::tweens::FlxEase::quintOut)}});
}

}  // namespace jivo::menus
