/*
 * Lists the game actions with their keys, either as a state or as a sub-state over another one.
 * create() lays out the rows, and update() moves the selection, handles clicks and hands the
 * chosen row to changeKeybind(). canSelect is false during that wait and is set again by the row's
 * callback. isSubState selects the camera, the background and the way out. leave() applies and
 * saves the key settings in both cases.
 */
#include "jivo/options/keybinds/KeybindsOptions.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/ui/Choice.h"
#include "jivo/options/Backdrop.h"
#include "jivo/options/Options.h"
#include "jivo/options/OptionsMenu.h"
#include "jivo/options/keybinds/KeybindSetting.h"

namespace jivo::options::keybinds {

using backend::utils::CoolSfx;
using backend::utils::CoolUtil;
using flixel::FlxCamera;
using flixel::FlxG;
using menus::ui::Alphabet;

// selectByClick() uses this height too, so a click in the gap below a row still hits that row.
static constexpr int kRowHeight = 95;

void KeybindsOptions::construct(bool scriptsAllowed, const String& scriptName) {
  auto category = [](const String& name, std::initializer_list<std::pair<const char*, const char*>> controls) {
    auto settings = Array<Record>::make();
    for (auto [label, control] : controls) settings.push({{"name", label}, {"control", control}});
    return Record{{"name", name}, {"settings", settings}};
  };
  // Names in braces mark the rows that get an arrow icon. This category must stay first, because
  // tint() uses the row index as the index into noteColors.
  categories = {category("Notes", {{"{noteLeft}", "NOTE_LEFT"},
                                   {"{noteDown}", "NOTE_DOWN"},
                                   {"{noteUp}", "NOTE_UP"},
                                   {"{noteRight}", "NOTE_RIGHT"}}),
                category("UI", {{"Left", "LEFT"},
                                {"Down", "DOWN"},
                                {"Up", "UP"},
                                {"Right", "RIGHT"},
                                {"Accept", "ACCEPT"},
                                {"Back", "BACK"},
                                {"Reset", "RESET"},
                                {"Pause", "PAUSE"}}),
                category("Engine", {{"Switch Mod", "SWITCHMOD"}})};
  noteColors = {static_cast<int>(0xffc24b99), static_cast<int>(0xff00ffff), static_cast<int>(0xff12fa05),
                static_cast<int>(0xfff9393f)};
  camFollow = make<flixel::FlxObject>(0, 0, 2, 2);
  MusicBeatSubstate::construct(scriptsAllowed, scriptName);
}

void KeybindsOptions::create() {
  MusicBeatSubstate::create();
  // Rows find the menu through this field to open their sub-state.
  instance = this;
  isSubState = FlxG::state.get().get() != this;
  add(bg = backdrop(isSubState ? "menus/menuTransparent" : "menus/menuBGBlue"));
  add(coloredBG = backdrop("menus/menuDesat"));
  coloredBG->alpha = 0;
  if (isSubState) {
    if (!settingCam) {
      settingCam = backend::overlayCamera();
      settingCam->bgColor = 0xd9000000;  // dark, because grey text is hard to read over a song's characters
    }
    camera = settingCam;
    // tint() fades it in, up to 0.1.
    bg->alpha = 0;
  }
  Ref<FlxCamera>(isSubState ? settingCam : FlxG::camera)
      ->follow(camFollow, flixel::FlxCameraFollowStyle::LOCKON, 0.125);
  alphabets = make<flixel::FlxTypedGroup>();
  addRows();
  add(alphabets);
  add(camFollow);
}

void KeybindsOptions::addRows() {
  static const std::pair<const char*, const char*> kArrows[] = {
      {"{noteDown}", "blue0"}, {"{noteLeft}", "purple0"}, {"{noteUp}", "green0"}};
  int line = 0;
  for (const Record& category : categories) {
    // The title leaves an empty line above it: Notes stands at 95 with rows from 190 to 475, then
    // UI at 7 * 95 = 665 with rows from 760.
    Ref<Alphabet> title = make<Alphabet>(0, (line + 1) * kRowHeight, category.get<String>("name"), true);
    title->screenCenter(0x01);
    add(title);
    line += 2;
    for (Record setting : category.get<Array<Record>>("settings")) {
      String name = setting.get<String>("name"), sheet, arrow;
      if (name.view().starts_with("{note")) {
        sheet = "game/notes/default";
        arrow = "red0";
        for (auto [note, prefix] : kArrows)
          if (name == note) arrow = prefix;
        // Cuts the five characters "{note" and the closing brace: "{noteLeft}" becomes "Left". It
        // comes after the comparison with kArrows, which needs the full name.
        setting.set("name", name = name.substring(5, name.length() - 1));
      }
      Ref<KeybindSetting> row =
          make<KeybindSetting>(100, line++ * kRowHeight, name, setting.get<String>("control"), sheet, arrow);
      if (!isSubState) row->bind1->color = row->bind2->color = 0xff000000;
      alphabets->add(row);
    }
  }
}

// update() also calls this with a change of 0, so it refreshes the row alphas and the camera
// target each time. Only a real step asks for the sound.
void KeybindsOptions::changeSelection(int change) {
  menus::ui::moveSelection(
      curSelected, alphabets->length, change, [&](auto& event) { event->playMenuSFX = change != 0; }, 0.4);
  auto rows = alphabets->members.as<Ref<KeybindSetting>>();
  const double middle = FlxG::height * 0.5;
  double lowest = middle;
  for (const Ref<KeybindSetting>& row : rows) {
    if (!row) continue;  // removed by a script
    row->alpha = 0.45;
    // The last row leaves its value here: the camera centre at which that row's bottom meets the
    // bottom edge of the screen. With a height of 720 and a row from 2000 to 2070, it is 2070 -
    // 360 = 1710.
    lowest = row->y + row->height - middle;
  }
  Ref<KeybindSetting> row = rows[curSelected];
  if (!row) return;
  row->p2Selected = p2Selected;
  row->alpha = 1;
  // clamp() needs a lower bound that isn't above the upper one, so a short list gets middle
  // instead.
  camFollow->setPosition(FlxG::width * 0.5,
                         lowest > middle ? std::clamp(row->y + row->height * 0.5 - 35, middle, lowest) : middle);
}

void KeybindsOptions::tint() {
  if (isSubState) {
    bg->alpha = lerp(bg->alpha, 0.1, 0.125);
  } else if (curSelected < noteColors.length()) {
    const int note = noteColors[curSelected];
    // An invisible background takes the colour at once; a visible one blends from the colour it
    // has.
    coloredBG->color = coloredBG->alpha == 0 ? note : CoolUtil::lerpColor(coloredBG->color, note, 0.0625);
    coloredBG->alpha = lerp(coloredBG->alpha, 1, 0.0625);
  } else {
    coloredBG->alpha = lerp(coloredBG->alpha, 0, 0.0625);
  }
}

// Selects the clicked row and, if the click is on a key, that player's column. Returns whether there was a click.
bool KeybindsOptions::selectByClick() {
  if (!FlxG::mouse->justReleased) return false;
  // World coordinates, because the camera scrolls with the selection while the rows keep their
  // positions.
  Ref<flixel::FlxBasePoint> place = FlxG::mouse->getWorldPosition(isSubState ? settingCam : FlxG::camera);
  auto rows = alphabets->members.as<Ref<KeybindSetting>>();
  for (int i = 0; i < rows.length(); ++i) {
    if (!rows[i] || place->y < rows[i]->y || place->y >= rows[i]->y + kRowHeight) continue;
    if (place->x >= rows[i]->bind1->x) p2Selected = place->x >= rows[i]->bind2->x;
    // Passed as a difference: from row 2 to row 5 it is 3.
    changeSelection(i - curSelected);
    rows[i]->update(0);  // shows the new selection: the menu isn't updated while the row waits for a key
  }
  return true;
}

void KeybindsOptions::leave() {
  if (isSubState) {
    close();
  } else {
    // Going back from the options menu must lead to the main menu. By default it would lead back to this screen.
    if (!TreeMenu::lastState) TreeMenu::lastState = classOf<menus::MainMenuState>();
    FlxG::switchState(make<OptionsMenu>());
    // Asked after switchState(), so that the next screen's opening transition is skipped only if
    // the leaving has begun.
    backend::MusicBeatState::skipTransIn = backend::MusicBeatTransition::isLeaving();
  }
  Options::applyKeybinds();
  Options::save();
}

void KeybindsOptions::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  tint();
  if (canSelect) {
    Ref<backend::system::Controls> keys = controls;
    changeSelection(menus::ui::steps(keys, true));
    if (keys->BACK || FlxG::mouse->justReleasedRight) return leave();
    // ACCEPT is tested first, so a click in the same frame doesn't move the selection.
    if (!skipThisFrame && (keys->ACCEPT || selectByClick())) {
      Ref<KeybindSetting> row = alphabets->members[curSelected].as<KeybindSetting>();
      if (!row) return;
      canSelect = false;
      CoolUtil::playMenuSFX(CoolSfx::CONFIRM);
      auto done = flixel::util::whileAlive(this, [this] { canSelect = true; });
      return row->changeKeybind(done, done, p2Selected);
    }
    if (Ref<KeybindSetting> row = alphabets->members[curSelected].as<KeybindSetting>();
        row && (keys->LEFT_P || keys->RIGHT_P)) {
      CoolUtil::playMenuSFX(CoolSfx::SCROLL, 0.7);
      // Kept in the menu as well, so that changeSelection() can carry the column over to the next
      // row.
      row->p2Selected = p2Selected = !p2Selected;
    }
  }
  MusicBeatSubstate::update(elapsed);  // a second time, because scripts of this menu rely on two updates per frame
  skipThisFrame = false;
}

void KeybindsOptions::destroy() {
  MusicBeatSubstate::destroy();
  FlxG::cameras->remove(settingCam);
  instance = nullptr;
}

}  // namespace jivo::options::keybinds
