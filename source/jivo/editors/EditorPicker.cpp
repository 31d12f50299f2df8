/*
 * Runs a menu of editors on a camera of its own. update() turns keyboard and mouse input into one
 * selection until accept() sets "selected"; from then on input is ignored and the camera scrolls
 * away. The chosen row flickers, then the camera fades, and then leave() switches the state. If
 * the switch is vetoed, onSwitchVetoed() puts back what accept() and update() changed.
 */
#include "jivo/editors/EditorPicker.h"

#include "flixel/FlxG.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/DebugOptions.h"
#include "jivo/editors/EditorPickerOption.h"
#include "jivo/editors/UIDebugState.h"
#include "jivo/editors/character/CharacterSelection.h"
#include "jivo/editors/charter/CharterSelection.h"
#include "jivo/menus/ui/Choice.h"

namespace jivo::editors {

using backend::MusicBeatState;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::math::FlxPoint;
using flixel::util::whileAlive;

constexpr int kBlack = 0xff000000;

void EditorPicker::construct(bool scriptsAllowed, const String& scriptName) {
  MusicBeatSubstate::construct(scriptsAllowed, scriptName);
  oldMousePos = FlxPoint::get();
  curMousePos = FlxPoint::get();
  options = {{{"name", "Chart Editor"}, {"iconID", 0}, {"state", classOf<charter::CharterSelection>()}},
             {{"name", "Character Editor"}, {"iconID", 1}, {"state", classOf<character::CharacterSelection>()}},
             {{"name", "Stage Editor"}, {"iconID", 2}, {"state", nullptr}},
             {{"name", "UI Debug State"}, {"iconID", 3}, {"state", classOf<UIDebugState>()}},
             {{"name", "Debug Options"}, {"iconID", 4}, {"state", classOf<DebugOptions>()}}};
}

void EditorPicker::create() {
  MusicBeatSubstate::create();
  camera = subCam = backend::overlayCamera();
  bg = make<flixel::FlxSprite>();
  bg->makeSolid(FlxG::width, FlxG::height, kBlack);
  bg->scrollFactor->set();
  bg->alpha = 0;
  add(bg);

  cursorBefore_ = FlxG::mouse->visible;  // restored in destroy(), because the rows make the cursor visible
  // The rows share the full height: 720 pixels and five options give 144 each.
  optionHeight = static_cast<double>(FlxG::height) / options.length();
  for (int i = 0; i < options.length(); ++i) {
    auto row = make<EditorPickerOption>(options[i].get<String>("name"), options[i].get<int>("iconID"), optionHeight);
    row->y = optionHeight * i;
    add(row);
    sprites.push(row);
  }
  sprites[0]->selected = true;
  FlxG::mouse->getScreenPosition(subCam, oldMousePos);  // so that the mouse selects nothing until it moves
}

void EditorPicker::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  bg->alpha = CoolUtil::fpsLerp(bg->alpha, selected ? 1 : 0.5, 0.25);
  if (selected) {
    // The speed grows by two screen widths per second every second, so the rows have moved about
    // one width after the first second.
    camVelocity += elapsed * FlxG::width * 2;
    subCam->scroll->x += camVelocity * elapsed;
    return;
  }
  changeSelection(menus::ui::steps(controls, true));
  followMouse();
  // A click anywhere accepts the current row, which followMouse() has just updated if the pointer
  // moved.
  if (controls->ACCEPT || FlxG::mouse->justReleased)
    accept();
  else if (controls->BACK)
    close();
}

void EditorPicker::followMouse() {
  FlxG::mouse->getScreenPosition(subCam, curMousePos);
  if (curMousePos->x == oldMousePos->x && curMousePos->y == oldMousePos->y) return;
  oldMousePos->set(curMousePos->x, curMousePos->y);
  // The row under the pointer, as a step from the current one: y = 300 with rows of 144 is row 2,
  // so from row 0 the change is 2. The lower limit keeps a pointer above the top on row 0.
  changeSelection(static_cast<int>(std::max<double>(curMousePos->y, 0) / optionHeight) - curSelected);
}

void EditorPicker::changeSelection(int change) {
  if (change == 0) return;
  curSelected = flixel::math::FlxMath::wrap(curSelected + change, 0, sprites.length() - 1);
  for (int i = 0; i < sprites.length(); ++i) sprites[i]->selected = i == curSelected;
}

void EditorPicker::accept() {
  const Value screen = options[curSelected]["state"];
  // With a null state, "selected" stays false, so the menu remains usable after the web page
  // opens.
  if (screen.isNull()) return CoolUtil::openURL("https://github.com/Quillmere/VantorEngine");
  selected = true;
  CoolUtil::playMenuSFX(backend::utils::CoolSfx::CONFIRM);
  MusicBeatState::skipTransIn = MusicBeatState::skipTransOut = true;
  if (Ref<flixel::sound::FlxSound> music = FlxG::sound->music)
    music->fadeOut(0.7, 0, Function([music] { music->stop(); }));
  auto fade = [this, screen] {
    subCam->fade(kBlack, 0.25, false, whileAlive(this, [this, screen] { leave(screen); }));
  };
  sprites[curSelected]->flicker(whileAlive(this, fade));
}

void EditorPicker::leave(const Value& screen) {
  const Ref<Class> type = screen.to<Ref<Class>>();  // null if a script's entry contains a screen object, not a class
  // A null result means that there is nothing to switch to; the state below is then told as if the
  // switch had been vetoed.
  const auto next = (type ? type->create(nullptr, 0) : screen).to<Ref<flixel::FlxState>>();
  if (next)
    FlxG::switchState(next);
  else if (auto below = parent.as<MusicBeatState>())
    below->onSwitchVetoed();
}

void EditorPicker::onSwitchVetoed() {
  MusicBeatSubstate::onSwitchVetoed();
  selected = false;
  camVelocity = subCam->scroll->x = 0;
  // The last argument forces the fade; without it, flixel would ignore the call while the earlier
  // fade still covers the camera.
  subCam->fade(kBlack, 0.25, true, {}, true);
  // The flicker ends with the label hidden.
  sprites[curSelected]->label->visible = true;
  CoolUtil::playMenuSong();
}

void EditorPicker::destroy() {
  MusicBeatSubstate::destroy();
  FlxG::mouse->visible = cursorBefore_;
  // The exchange leaves null behind, so a repeated destroy() can't put the same point into the
  // pool twice.
  for (Ref<flixel::math::FlxBasePoint>* point : {&oldMousePos, &curMousePos})
    if (auto old = std::exchange(*point, nullptr)) old->put();
  FlxG::cameras->remove(subCam);
}

}  // namespace jivo::editors
