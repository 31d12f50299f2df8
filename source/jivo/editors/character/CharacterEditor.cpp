/*
 * Runs the character editor: it loads a character's XML file, shows the character between the
 * windows and writes it back. create() reads the file first and stops if that fails, which leaves
 * "character" null; update() then shows the error and does nothing else. Otherwise update() lets
 * the windows react, runs the shortcuts of "topMenu" and moves the view. Saving, the window title
 * and the rescue copy all depend on whether "undos" reports unsaved changes. Building the file's
 * text is left to buildCharacter(), which saving, "Save As" and rescuing share.
 */
#include "jivo/editors/character/CharacterEditor.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/frontEnds/CameraFrontEnd.h"
#include "flixel/util/Alive.h"
#include "flxanimate/Atlas.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/backend/utils/WindowUtils.h"
#include "jivo/editors/Rescue.h"
#include "jivo/editors/SaveAsset.h"
#include "jivo/editors/SaveSubstate.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/UndoList.h"
#include "jivo/editors/character/CharacterAnimButtons.h"
#include "jivo/editors/character/CharacterChange.h"
#include "jivo/editors/character/CharacterGhostsHandler.h"
#include "jivo/editors/character/CharacterPropertiesWindow.h"
#include "jivo/editors/character/CharacterSelection.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/MenuOption.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UITopMenu.h"
#include "jivo/editors/ui/UIUtil.h"
#include "jivo/game/Character.h"
#include "runtime/Path.h"
#include "runtime/Std.h"
#include "runtime/XmlPrinter.h"

namespace jivo::editors::character {

using backend::assets::Paths;
using backend::system::framerate::Framerate;
using backend::utils::DataFile;
using backend::utils::WindowUtils;
using flixel::FlxCamera;
using flixel::FlxG;
using flixel::input::keyboard::FlxKey;
using flixel::math::FlxPoint;
using flixel::util::whileAlive;
using game::Character;
using ui::UIContextMenuOption;
using ui::UIUtil;

using Cameras = Array<Ref<FlxCamera>>;

void CharacterEditor::construct(const String& name) {
  // Without a name the present value stays, and create() falls back to the default character if
  // that is null too.
  if (name) __character = name;
  nextScroll = FlxPoint::get();
  mouse_ = FlxPoint::get();
  mouseDistance_ = FlxPoint::get();
  offsetChange_ = FlxPoint::get();
  undos = make<UndoList>();
  uiGroup = make<flixel::group::FlxTypedGroup>();
  UIState::construct();
}

// Null while another state is running, so callers have to test the result.
Ref<CharacterEditor> CharacterEditor::get_instance() { return FlxG::state.get().as<CharacterEditor>(); }

// The XML document of a character's file; null if it is missing or invalid.
static Ref<Xml> readFile(const String& name) {
  const String path = Paths::xml("characters/"_s + name);
  return DataFile::attempt("Can't open "_s + path, [&] {
    // A name with parts such as "a/../b" would give a path that differs from its normalized form.
    // The error makes the attempt return null, like a missing file.
    if (Path::normalize(path) != path) throwError("It would be saved elsewhere.");
    return DataFile::readXml(path)->get_parent();
  });
}

// The order matters: the file is checked before anything that could save is set up, the menu is
// made before the bar that shows it, and the windows need the loaded character.
void CharacterEditor::create() {
  UIState::create();
  WindowUtils::suffix = " (Character Editor)";
  SaveWarning::selectionClass = classOf<CharacterSelection>();
  if (!__character) __character = Character::FALLBACK_CHARACTER;
  Ref<Xml> file = readFile(__character);
  if (!file) return;  // update() shows the error
  // Collects the comments beside the root element, because buildCharacter() writes the file anew
  // and they would be lost. Those after the root element are moved in front of it.
  for (const Ref<Xml>& node : file->children)
    if (node->nodeType == Xml::Comment) leadingComments_ = leadingComments_ + node->toString() + "\n";
  SaveWarning::saveFunc = whileAlive(this, [this] { _file_save(); });
  Rescue::autosave();  // writes the changes of the previous editor, in case a script has left it without saving
  // Set after the autosave above, which still needs the previous editor's function.
  Rescue::save = whileAlive(this, [this] { return rescue(); });
  makeMenu();

  charCamera = FlxG::camera;
  uiCamera = make<FlxCamera>();
  animsCamera = make<FlxCamera>(777, 239, 473, 457);
  // Cameras are drawn in the order they are added, so the windows appear above the character. The
  // transparent background lets the character show through.
  for (const Ref<FlxCamera>& camera : {uiCamera, animsCamera}) {
    camera->bgColor = 0;
    FlxG::cameras->add(camera);
  }
  characterBG = make<backend::JivoSprite>(0, 0, Paths::image("editors/character/WOAH"));
  characterBG->screenCenter();
  // A scroll factor of 0 keeps the background in place while the view moves. moveView() makes up
  // for the zoom.
  characterBG->scrollFactor->set();
  character = make<Character>(0, 0, __character, false, false);
  character->debugMode = true;
  const String mod = Paths::getAssetsRoot(), folder = "/data/characters"_s;
  path_ = mod + folder + "/"_s + character->curCharacter + ".xml"_s;
  autosaveFolder_ = autosaveFolder(mod, folder);
  files_.recordContent(path_);
  notifyNewerAutosave(autosaveFolder_, character->curCharacter, path_);
  ghosts = make<CharacterGhostsHandler>(character);
  // The order of adding is the order of drawing: background, ghosts, character.
  for (const Ref<flixel::FlxBasic>& part :
       {Ref<flixel::FlxBasic>(characterBG), Ref<flixel::FlxBasic>(ghosts), Ref<flixel::FlxBasic>(character)}) {
    part->cameras = Cameras{charCamera};
    add(part);
  }
  makeWindows();
  const Array<String> names = animNames();
  // Must come before showWhole(), which measures the character as it is currently displayed.
  playAnimation(names.isEmpty() ? nullptr : names[0]);
  showWhole();
  Framerate::setCountersAlpha(0.4);
  backend::utils::DiscordUtil::call("onEditorLoaded", {"Character Editor", __character});
}

// Scrolls the view so that the character is in the centre of the area that no window covers. The position in the
// character's file is meant for a stage: here, the character could be outside of the view.
void CharacterEditor::showWhole() {
  auto bounds = character->getScreenBounds(nullptr, charCamera);
  double middleX = bounds->width / 2, middleY = bounds->height / 2;
  if (character->animateAtlas) {  // an atlas animation has no size of its own: use the centre of its first frame
    const Ref<flxanimate::Atlas> figure = flxanimate::Atlas::open(character->atlasPath);
    middleX = figure->middleX * character->scale->x;
    middleY = figure->middleY * character->scale->y;
  }
  // The offset of a mirrored character is applied in the opposite direction.
  if (character->isFlippedOffsets()) middleX += 2 * character->frameOffset->x * character->scale->x;
  // The list window begins at x = 777, so 388 is about the middle of the free width. If the bounds
  // start at 100 and "middleX" is 200, the scroll becomes -88 and the middle, at 300, appears at
  // 388. The bounds are screen positions, so the camera must not have been scrolled before.
  nextScroll->set(std::round(bounds->x + middleX - 388), std::round(bounds->y + middleY - 372));
  // Without this, moveView() would let the view glide to the character after opening.
  charCamera->scroll->copyFrom(nextScroll);
  bounds->put();
}

void CharacterEditor::makeWindows() {
  topMenuSpr = make<ui::UITopMenu>(topMenu);
  topMenuSpr->cameras = uiGroup->cameras = Cameras{uiCamera};
  uiGroup->add(characterPropertiresWindow = make<CharacterPropertiesWindow>());
  characterAnimsWindow = make<ui::UIButtonList>(777, 209, 473, 488, "Character Animations", FlxPoint::get(429, 32));
  characterAnimsWindow->addButton->callback = Function([] {
    if (Ref<CharacterEditor> editor = instance) editor->createAnimWithUI();
  });
  const Array<String> order = character->getAnimOrder();
  // Skips repeated names and names without data. In the order "idle", "hit", "idle", the last one
  // has index 2 but is first found at 0, so there are two rows.
  for (int i = 0; i < order.length(); ++i)
    if (order.indexOf(order[i]) == i && character->animDatas.exists(order[i])) addRow(order[i], -1);
  uiGroup->add(characterAnimsWindow);
  add(topMenuSpr);
  add(uiGroup);
}

// Keep "Character" as the third menu: moveView() opens the entry with index 2 as the context menu
// of the stage.
void CharacterEditor::makeMenu() {
  using namespace ui::dialog;
  using E = CharacterEditor;
  constexpr int ctrl = FlxKey::CONTROL, shift = FlxKey::SHIFT;
  topMenu = {menu("File", {command("New", this, &E::_file_new), nullptr,
                           command("Save", this, &E::_file_save, {ctrl, FlxKey::S}),
                           command("Save As...", this, &E::_file_saveas, {ctrl, shift, FlxKey::S}), nullptr,
                           command("Exit", this, &E::_file_exit)}),
             menu("Edit", {command("Undo", this, &E::_edit_undo, {ctrl, FlxKey::Z}),
                           command("Redo", this, &E::_edit_redo, {ctrl, FlxKey::Y}, {ctrl, shift, FlxKey::Z})}),
             menu("Character", {command("New Animation", this, &E::_char_add_anim, {ctrl, FlxKey::N}),
                                command("Edit Animation", this, &E::_char_edit_anim),
                                command("Delete Animation", this, &E::_char_remove_anim, {FlxKey::DELETE}), nullptr,
                                command("Edit Info", this, &E::_char_edit_info)}),
             menu("Playback", {command("Play Animation", this, &E::_playback_play_anim, {FlxKey::SPACE}),
                               command("Stop Animation", this, &E::_playback_stop_anim)}),
             menu("Offsets", {command("Move Left", this, &E::_offsets_left, {FlxKey::LEFT}),
                              command("Move Up", this, &E::_offsets_up, {FlxKey::UP}),
                              command("Move Down", this, &E::_offsets_down, {FlxKey::DOWN}),
                              command("Move Right", this, &E::_offsets_right, {FlxKey::RIGHT}), nullptr,
                              command("Move Extra Left", this, &E::_offsets_extra_left, {shift, FlxKey::LEFT}),
                              command("Move Extra Up", this, &E::_offsets_extra_up, {shift, FlxKey::UP}),
                              command("Move Extra Down", this, &E::_offsets_extra_down, {shift, FlxKey::DOWN}),
                              command("Move Extra Right", this, &E::_offsets_extra_right, {shift, FlxKey::RIGHT}),
                              nullptr, command("Clear Offsets", this, &E::_offsets_clear, {ctrl, FlxKey::R})}),
             menu("View", {command("Zoom in", this, &E::_view_zoomin, {ctrl, FlxKey::NUMPADPLUS}),
                           command("Zoom out", this, &E::_view_zoomout, {ctrl, FlxKey::NUMPADMINUS}),
                           command("Reset zoom", this, &E::_view_zoomreset, {ctrl, FlxKey::NUMPADZERO})})};
}

void CharacterEditor::destroy() {
  // Must run before the base class's destroy(), because rescue() still needs the character and the
  // undo list.
  Rescue::autosave();
  UIState::destroy();
  Framerate::setCountersAlpha(1);
}

// Shows that the character's file can't be read, then leaves the editor. The editor doesn't open the fallback character
// instead, because saving would overwrite the fallback character's file.
void CharacterEditor::showOpenError() {
  dialog::showMessage(
      this, "Can't open "_s + __character,
      "There is no file data/characters/"_s + __character + ".xml that can be read. The console says more.",
      Function([] { FlxG::switchState(make<CharacterSelection>()); }));
}

void CharacterEditor::update(double elapsed) {
  // Remembers the order of the rows at the press, before the base update lets the list react to
  // it. Once the button is released, recordOrder() can compare against it. The window is missing
  // if the file couldn't be read.
  if (characterAnimsWindow && FlxG::mouse->justPressed) {
    recordOrder();
    order_ = animNames();
  }
  UIState::update(elapsed);
  if (!character) {
    // An open substate means that the message is already showing, so it isn't opened again in each
    // frame.
    if (!subState) showOpenError();
    return;
  }
  if (order_ && !FlxG::mouse->pressed) recordOrder();  // the undo step of a drag must come before that of a shortcut
  const bool dragging = characterAnimsWindow->dragging || dragged_;
  // Shortcuts wait until a drag has ended. If one runs while the mouse is held, the order is
  // remembered anew; otherwise a row that the shortcut added or removed would look like a result
  // of dragging.
  if (FlxG::keys->justPressed->ANY && !dragging && UIUtil::processShortcuts(topMenu) && order_) order_ = animNames();
  updateInfoText();
  moveView();
  const bool unsaved = undos->unsaved;
  if (const String prefix = unsaved ? "* " : ""; WindowUtils::prefix != prefix) WindowUtils::prefix = prefix;
  SaveWarning::showWarning = unsaved;
}

void CharacterEditor::updateInfoText() {
  auto text = [](const Value& value) { return value.toString(); };
  auto brief = [&](const Value& value, int room) {  // shortened, because there are buttons beside the text
    // With room for 15 characters, a text of 20 becomes its first 14 and the ellipsis; a text of
    // exactly 15 stays whole.
    const String all = text(value);
    return all.length() > room ? all.substring(0, room - 1) + "…" : all;
  };
  characterPropertiresWindow->characterInfo->text =
      text(character->getNameList().length()) + " Animations\nFlipped: " + text(character->flipX.get()) +
      "\nSprite: " + brief(character->sprite, 15) + "\nAnim: " + brief(currentAnim(), 17) + "\nOffset: (" +
      text(character->frameOffset->x.get()) + ", " + text(character->frameOffset->y.get()) + ")";
}

void CharacterEditor::moveView() {
  // Measure the mouse's movement with uiCamera, because charCamera itself moves and zooms.
  const double oldX = mouse_->x, oldY = mouse_->y;
  FlxG::mouse->getScreenPosition(uiCamera, mouse_);
  // Converts screen pixels to distances in the character's world: at zoom 2, a movement of 10
  // pixels counts as 5. While nothing is held the factor is 0, so moving the mouse has no effect.
  const double size = UIUtil::isHeld() ? 1 / charCamera->zoom : 0;
  const double right = (mouse_->x - oldX) * size, down = (mouse_->y - oldY) * size;
  // Stands outside of the "onStage" test so that the drag goes on when the mouse passes over a
  // window.
  if (dragged_) dragOffset(right, down);
  const bool onStage =
      !characterPropertiresWindow->hovered && !characterAnimsWindow->hovered && !characterAnimsWindow->dragging;
  if (onStage) {
    if (FlxG::mouse->wheel) zoomBy(FlxG::mouse->wheel);
    if (FlxG::mouse->justReleasedRight && !FlxG::mouse->pressed) {
      closeCurrentContextMenu();
      constexpr int kCharacterMenu = 2;
      openContextMenu(topMenu[kCharacterMenu].childs(), {}, mouse_->x, mouse_->y);
    }
    // Shift and a press drag the offset of the animation shown now. The name is kept, and while it
    // is set the view isn't moved. If no animation is playing, the view moves as usual.
    if (FlxG::mouse->justPressed && FlxG::keys->pressed->SHIFT) dragged_ = character->getAnimName();
    // Subtracts because the view has to scroll left for the picture to follow the mouse to the
    // right.
    if (FlxG::mouse->pressed && !dragged_) nextScroll->subtract(right, down);
  }
  // While the button is held over a window, the cursor is left alone.
  if (onStage || !FlxG::mouse->pressed) currentCursor = onStage && FlxG::mouse->pressed ? "hand" : "arrow";

  // The mouse and the menu change just the targets; the camera covers part of the remaining way in
  // each frame.
  charCamera->scroll->set(lerp(charCamera->scroll->x, nextScroll->x, 0.35),
                          lerp(charCamera->scroll->y, nextScroll->y, 0.35));
  charCamera->zoom = lerp(charCamera->zoom, __camZoom, 0.125);
  // Dividing by the zoom cancels the camera's enlargement, so the background fills the screen at
  // any zoom. The sprite's width isn't affected by its scale, so the result doesn't build up over
  // the frames.
  characterBG->scale->set(FlxG::width / characterBG->width / charCamera->zoom,
                          FlxG::height / characterBG->height / charCamera->zoom);
}

// This zoom is an exponent of 2, while "__camZoom" is the factor itself. The ends of this range,
// about 0.09 and 3.36, lie just outside of the factor's limits, so the factor is cut to 0.1 and 3.
double CharacterEditor::set_zoom(double value) { return zoom.value = std::clamp(value, -3.5, 1.75); }
double CharacterEditor::set___camZoom(double value) { return __camZoom.value = std::clamp(value, 0.1, 3.0); }

// Four steps double or halve the size, so each step looks equally large at any zoom. moveView()
// then brings the camera to the new factor.
void CharacterEditor::zoomBy(double steps) {
  zoom += steps * 0.25;
  __camZoom = std::exp2(zoom);
}

void CharacterEditor::_view_zoomin(const Value&) { zoomBy(1); }
void CharacterEditor::_view_zoomout(const Value&) { zoomBy(-1); }
// Takes back exactly the steps made so far: at 0.75 it makes -3 steps, which gives 0 and thus the
// factor 1.
void CharacterEditor::_view_zoomreset(const Value&) { zoomBy(-4 * zoom); }

// ---- Files

String CharacterEditor::buildCharacter() {
  // The printed element contains neither the document type nor the comments from create(), so both
  // are put in front again.
  return "<!DOCTYPE vantor-engine-character>\n"_s + leadingComments_ +
         XmlPrinter::print(character->buildXML(animNames()), true);
}

void CharacterEditor::_file_save(const Value&) {
  Refusal refusal{whyIgnored(Paths::character(character->curCharacter))};
  if (!refusal) refusal = files_.save({{path_, buildCharacter()}});
  // Returns before undos->save(), so the changes still count as unsaved. The function passed along
  // repeats the whole save, including both checks.
  if (refusal) return files_.resolveRefusal(this, refusal, whileAlive(this, [this] { _file_save(); }));
  undos->save();
}

void CharacterEditor::_file_saveas(const Value&) {
  const String file = proposedFile(Paths::character(character->curCharacter), path_);
  auto dialog = make<SaveSubstate>(buildCharacter(), SaveSubstateOptions{{"defaultSaveFile", file}});
  dialog->onSaved = whileAlive(this, [this](const String& path) {
    files_.recordContent(path);
    // Has to come before undos->save(), after which "unsaved" would be false. For a copy under
    // another path, the original file's guard gets the current text if that was already saved,
    // otherwise null.
    if (!KnownFiles::isSame(path, path_)) files_.guard(path_, undos->unsaved ? String() : buildCharacter());
    undos->save();
  });
  openSubState(dialog);
}

void CharacterEditor::_file_exit(const Value&) {
  undos->unsaved ? SaveWarning::triggerWarning() : SaveWarning::leave(false);
}

// Returns a message about the copy, or null if there is nothing to rescue. The history isn't
// marked as saved, because the character's own file hasn't been written.
String CharacterEditor::rescue() {
  if (!undos->unsaved) return nullptr;
  const String name = character->curCharacter;
  String copy = unusedAutosaveName(autosaveFolder_, name, ".xml"_s);
  const String why = writeAutosave(autosaveFolder_, copy, ".xml"_s, buildCharacter());
  return "What wasn't saved of "_s + name +
         (why ? " is lost: "_s + why : " is in "_s + autosaveFolder_ + copy + ".xml"_s);
}

// ---- Playback

void CharacterEditor::_playback_play_anim(const Value&) {
  // A character may have no animations at all, and then there is no current one to play.
  if (!character->getNameList().isEmpty()) playAnimation(currentAnim());
}

void CharacterEditor::_playback_stop_anim(const Value&) {
  if (!character->getNameList().isEmpty()) character->stopAnimation();
}

}  // namespace jivo::editors::character
