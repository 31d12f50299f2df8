/*
 * Runs a menu whose open option screens lie side by side, one screen width apart, and slides the
 * default camera to the last one. createPost() builds the bar and the tree, whose callbacks lead
 * back here: onMenuChange() moves the camera and rebuilds the path, or calls exit() when no screen
 * is left. The static lastState and opener_ outlive the menu and say where exit() goes. They may
 * disagree, so exit() compares their classes before it recreates opener_.
 */
#include "jivo/options/TreeMenu.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/MusicBeatTransition.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/options/OptionsScreen.h"
#include "jivo/options/OptionsTree.h"

namespace jivo::options {

using backend::JivoText;
using flixel::FlxG;
using flixel::tweens::FlxEase;
using flixel::tweens::FlxTween;

void TreeMenu::construct() {
  // A class set beforehand wins, and then opener_ isn't touched here either.
  if (!lastState && FlxG::state) {
    opener_ = FlxG::state;
    lastState = opener_->getClass();
  }
  UIState::construct();
}

void TreeMenu::forgetOpener() {
  lastState = nullptr;
  opener_ = nullptr;
}

// The inner curve hurries the outer one: at t = 0.5, cubeOut gives 0.875 and quintInOut turns that
// into about 0.9995, so the slide is nearly done at half time.
double TreeMenu::menuTransitionEase(double t) { return FlxEase::quintInOut(FlxEase::cubeOut(t)); }

void TreeMenu::createPost() {
  if (!main) throwError("\"main\" variable has not been set in extended class!");
  // Starts one width to the left of the first screen, whose target in onMenuChange() is x = 0, so
  // that it slides in.
  FlxG::camera->scroll->set(-FlxG::width, 0);

  auto line = [](double top, const String& text, int size) {
    Ref<JivoText> label = make<JivoText>(4.0, top, FlxG::width - 8.0, text, size);
    label->scrollFactor->set();
    return label;
  };
  pathLabel = line(4, "> Tree Menu", 32);
  pathLabel->borderSize = 1.25;
  pathDesc = line(pathLabel->y + pathLabel->height + 2, "Current Tree Menu Description", 16);
  pathBG = make<flixel::FlxSprite>()->makeGraphic(1, 1, 0xff000000);
  pathBG->alpha = 0.25;
  pathBG->scrollFactor->set();
  fitBar();

  optionsTree = make<OptionsTree>();
  optionsTree->onMenuChange = Function(this, &TreeMenu::onMenuChange);
  optionsTree->onMenuClose = Function(this, &TreeMenu::onMenuClose);
  optionsTree->treeParent = this;
  optionsTree->add(main);
  add(optionsTree);
  // The bar has a camera of its own, because option screens may zoom the default camera to the beat.
  const Ref<flixel::FlxCamera> still = backend::overlayCamera();
  for (const Ref<flixel::FlxBasic>& part : Array<Ref<flixel::FlxBasic>>{pathBG, pathLabel, pathDesc}) {
    part->camera = still;
    add(part);
  }
  UIState::createPost();
}

void TreeMenu::fitBar() {
  // The graphic is one pixel, so the scale equals the size in pixels. Without updateHitbox(), the
  // height that update() reads would stay at its old value.
  pathBG->scale->set(FlxG::width, pathDesc->y + pathDesc->height + 2);
  pathBG->updateHitbox();
}

void TreeMenu::update(double elapsed) {
  // No screen is open if a script has vetoed the exit, or if "main" was never set. The player must still be able to
  // go back.
  const bool empty = !optionsTree || !optionsTree->top();
  if (empty && (controls->BACK || FlxG::mouse->justReleasedRight) && !backend::MusicBeatTransition::isLeaving()) exit();
  UIState::update(elapsed);
  if (!optionsTree) return;
  backend::system::framerate::Framerate::offset->y = pathBG->height;
  pathLabel->x = lerp(pathLabel->x, std::max(0.0, FlxG::width - 4 - pathLabel->width), 0.125);
}

void TreeMenu::onMenuChange() {
  Ref<OptionsScreen> screen = optionsTree->top();
  if (!screen) return exit();
  // A cancelled tween doesn't complete, so clearLastMenu() waits for the newest slide.
  if (menuChangeTween) menuChangeTween->cancel();
  auto arrived = flixel::util::whileAlive(this, [this](const Value&) {
    optionsTree->clearLastMenu();
    menuChangeTween = nullptr;
  });
  // With three screens open on a width of 1280, the target is 1280 * 2 = 2560.
  menuChangeTween = FlxTween::tween(FlxG::camera->scroll, {{"x", FlxG::width * (optionsTree->length - 1)}}, 1.5,
                                    {{"ease", Function(&menuTransitionEase)}, {"onComplete", arrived}});
  String path = "";
  for (const Ref<OptionsScreen>& open : optionsTree->members.as<Ref<OptionsScreen>>()) path = path + open->name + " > ";
  pathLabel->text = path;
  screen->updateMenuDesc();
}

void TreeMenu::updateDesc(const String& desc) {
  Ref<OptionsScreen> screen = optionsTree->top();
  String text = screen ? screen->desc : ""_s;
  pathDesc->text = desc && !desc.isEmpty() ? text + "\n" + desc : text;
  fitBar();
}

void TreeMenu::onMenuClose(const Ref<OptionsScreen>&) {
  backend::utils::CoolUtil::playMenuSFX(backend::utils::CoolSfx::CANCEL);
}

void TreeMenu::exit() {
  Ref<flixel::FlxState> next;
  // Other code may have set lastState while opener_ still holds an earlier screen, so opener_ is
  // recreated only if the classes match. If next stays null, the main menu opens.
  if (lastState)
    next = backend::utils::DataFile::attempt("There is no way back to "_s + lastState->name(), [] {
      if (opener_ && opener_->getClass() == lastState.get()) return FlxG::game->recreate(opener_);
      return lastState->create(nullptr, 0).to<Ref<flixel::FlxState>>();
    });
  leaving_ = true;
  FlxG::switchState(next ? next : make<menus::MainMenuState>());
}

// Reopens the first screen, which was closed when the player went back.
void TreeMenu::onSwitchVetoed() {
  UIState::onSwitchVetoed();
  leaving_ = false;
  const Ref<OptionsScreen> page = optionsTree && !optionsTree->top() ? optionsTree->lastMenu : nullptr;
  if (!page) return;
  // Emptied before add(), because clearLastMenu() runs after the slide and this page is open
  // again.
  optionsTree->lastMenu = nullptr;
  page->__firstFrame = true;  // ignores the key that closed the screen, which is still down
  optionsTree->add(page);
}

void TreeMenu::destroy() {
  UIState::destroy();
  // A menu destroyed without exit() keeps the way back.
  if (leaving_) forgetOpener();
}

}  // namespace jivo::options
