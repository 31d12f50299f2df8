/*
 * Lists the mods over a darkened screen, with a last row for playing without one. Keys move
 * curSelected through changeSelection, and accepting passes the selected entry to a new MainState.
 * Rows are built in the order of mods, so one index serves both.
 */
#include "jivo/menus/ModSwitchMenu.h"

#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/misc/VarTween.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/system/MainState.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/menus/ui/Choice.h"

namespace jivo::menus {

using backend::assets::ModsFolder;
using backend::utils::CoolSfx;
using backend::utils::CoolUtil;
using flixel::FlxG;

void ModSwitchMenu::create() {
  MusicBeatSubstate::create();
  Ref<flixel::FlxSprite> dark = make<flixel::FlxSprite>();
  dark->makeGraphic(FlxG::width, FlxG::height, 0xff000000);
  dark->updateHitbox();
  dark->scrollFactor->set();
  add(dark);
  dark->alpha = 0;
  flixel::tweens::FlxTween::tween(dark, {{"alpha", 0.5}}, 0.25,
                                  {{"ease", Function(&flixel::tweens::FlxEase::cubeOut)}});

  mods = ModsFolder::getModsList();
  // This entry also keeps the list from being empty, so wrap has a valid range even with no mods
  // installed.
  mods.push(nullptr);
  alphabets = make<flixel::FlxTypedGroup>();
  for (const String& mod : mods) {
    Ref<ui::Alphabet> row = make<ui::Alphabet>(0, 0, mod ? mod : "DISABLE MODS"_s, true);
    row->isMenuItem = true;
    row->scrollFactor->set();
    row->fitInto(ui::rowWidth());
    alphabets->add(row);
  }
  add(alphabets);
  // Needs force, because a change of 0 would otherwise return before any row is marked.
  changeSelection(0, true);
}

void ModSwitchMenu::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  const Ref<backend::system::Controls> keys = controls;
  changeSelection(ui::steps(keys));
  if (keys->ACCEPT) {
    CoolUtil::playMenuSFX(CoolSfx::CONFIRM, 0.7);
    const auto start = make<backend::system::MainState>();
    start->mod = mods[curSelected];
    start->isChosen = true;
    FlxG::switchState(start);
    close();
  } else if (keys->BACK) {
    CoolUtil::playMenuSFX(CoolSfx::CANCEL, 0.7);
    close();
  }
}

void ModSwitchMenu::changeSelection(int change, bool force) {
  if (change == 0 && !force) return;
  // Runs round at both ends: with two mods and the null entry, moving up from 0 gives 2.
  curSelected = flixel::math::FlxMath::wrap(curSelected + change, 0, mods.length() - 1);
  CoolUtil::playMenuSFX(CoolSfx::SCROLL, 0.7);
  ui::showChoice(alphabets, curSelected);
}

}  // namespace jivo::menus
