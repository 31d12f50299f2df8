/*
 * Gives the whole program static access to one game's services, input devices and settings, and
 * forwards requests to the game, its stage and its window. init() must come first, since it stores
 * the game and creates the remaining services; listen() then creates the input devices. A change
 * of state is only recorded as a request in the game, after the old state has agreed and finished
 * its outro. Collision tests flatten both groups into a list of boxes and sweep over it, and
 * collide() is the same test with a callback that separates the objects.
 */
#include "flixel/FlxG.h"

#include "flixel/FlxGame.h"
#include "flixel/FlxObject.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/input/gamepad/FlxGamepadManager.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/input/touch/FlxTouchManager.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/system/frontEnds/VCRFrontEnd.h"
#include "flixel/system/scaleModes/RatioScaleMode.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/tweens/FlxTweenManager.h"
#include "flixel/util/FlxCollision.h"
#include "flixel/util/FlxSave.h"
#include "flixel/util/FlxTimer.h"
#include "flixel/util/FlxTimerManager.h"
#include "lime/ui/Window.h"
#include "openfl/Lib.h"
#include "openfl/display/Stage.h"
#include "runtime/Stack.h"

namespace flixel {

using openfl::display::DisplayObject;
using openfl::display::Stage;
using openfl::display::StageDisplayState;
using system::scaleModes::BaseScaleMode;

namespace {

// Created by get_scaleMode() on first use, so a mode can be set or read before there is a game.
Ref<BaseScaleMode> mode;

// Removes all tweens except the music's fade, because the music may continue in the next state.
void clearTweens() {
  auto& tweens = *tweens::FlxTween::globalManager;
  Ref<tweens::FlxTween> fade = FlxG::sound->music ? FlxG::sound->music->fadeTween : nullptr;
  // Checks that the manager still holds the fade, because a finished one may still be referenced
  // by the music. Adding that one back would start it again.
  const bool fades = fade && tweens._tweens.contains(fade);
  if (fades) tweens.remove(fade, false);
  tweens.clear();
  if (fades) tweens.add(fade);
}

}  // namespace

// These objects are created during static initialization, so init() can already use worldBounds,
// plugins and signals. The random generator, sound, vcr and save don't exist until init() runs.
Ref<math::FlxRect> FlxG::worldBounds = make<math::FlxRect>();
Ref<system::frontEnds::ConsoleFrontEnd> FlxG::console = make<system::frontEnds::ConsoleFrontEnd>();
Ref<system::frontEnds::DebuggerFrontEnd> FlxG::debugger = make<system::frontEnds::DebuggerFrontEnd>();
Ref<system::frontEnds::WatchFrontEnd> FlxG::watch = make<system::frontEnds::WatchFrontEnd>();
Ref<system::frontEnds::BitmapFrontEnd> FlxG::bitmap = make<system::frontEnds::BitmapFrontEnd>();
Ref<system::frontEnds::BitmapLogFrontEnd> FlxG::bitmapLog = make<system::frontEnds::BitmapLogFrontEnd>();
Ref<system::frontEnds::CameraFrontEnd> FlxG::cameras = make<system::frontEnds::CameraFrontEnd>();
Ref<system::frontEnds::InputFrontEnd> FlxG::inputs = make<system::frontEnds::InputFrontEnd>();
Ref<system::frontEnds::LogFrontEnd> FlxG::log = make<system::frontEnds::LogFrontEnd>();
Ref<system::frontEnds::PluginFrontEnd> FlxG::plugins = make<system::frontEnds::PluginFrontEnd>();
Ref<system::frontEnds::SignalFrontEnd> FlxG::signals = make<system::frontEnds::SignalFrontEnd>();
Array<Ref<input::FlxSwipe>> FlxG::swipes = Array<Ref<input::FlxSwipe>>::make();

void FlxG::init(FlxGame* newGame, int newWidth, int newHeight) {
  game = newGame;
  width = initialWidth = newWidth;
  height = initialHeight = newHeight;
  worldBounds->set(0, 0, newWidth, newHeight);
  // The sound front end marks the first call. Later calls update only the game, the sizes and the
  // world bounds, so the plugins and the signal handler below aren't added twice.
  if (sound) return;
  random = make<math::FlxRandom>();
  sound = make<system::frontEnds::SoundFrontEnd>();
  vcr = make<system::frontEnds::VCRFrontEnd>();
  save = make<util::FlxSave>();
  save->bind("save");
  plugins->add(tweens::FlxTween::globalManager);
  plugins->add(util::FlxTimer::globalManager);
  // Clears tweens and timers only after the old state's destroy(), because destroy() may resume tweens and timers that
  // the state had paused. They must not run in the new state.
  signals->preStateCreate->add([](Ref<FlxState>) {
    clearTweens();
    util::FlxTimer::globalManager->clear();
  });
}

// "device" refers to the static field itself, so the assignment changes what the rest of the
// program sees. The old device leaves the input list before it is destroyed, so the list never
// holds a destroyed one. On the first call there is nothing to remove.
template <class Device>
static void replaceDevice(Ref<Device>& device, const Ref<Device>& next) {
  if (device) {
    FlxG::inputs->remove(device);
    device->destroy();
  }
  device = next;
  FlxG::inputs->add(next);
}

// Needs the game from init(), because the mouse uses its input container. Each call creates new
// devices, so references kept from before then point to destroyed ones.
void FlxG::listen() {
  replaceDevice(keys, make<input::keyboard::FlxKeyboard>());
  replaceDevice(mouse, make<input::mouse::FlxMouse>(game->_inputContainer));
  replaceDevice(gamepads, make<input::gamepad::FlxGamepadManager>());
  replaceDevice(touches, make<input::touch::FlxTouchManager>());
}

Ref<FlxState> FlxG::get_state() { return game ? game->_state : nullptr; }

// Without a game both rates read as 60, and setting them has no effect.
int FlxG::get_updateFramerate() { return game ? game->updateFramerate : 60; }
int FlxG::set_updateFramerate(int value) {
  if (game) game->updateFramerate = std::max(value, 1);
  return value;
}

int FlxG::get_drawFramerate() { return game ? game->drawFramerate : 60; }
int FlxG::set_drawFramerate(int value) {
  if (!game) return value;
  // The lowest rate is 1, so a value of 0 or less can't reach the game or the stage. The stage is
  // null until the game has been added to one.
  game->drawFramerate = std::max(value, 1);
  if (Ref<Stage> onStage = get_stage()) onStage->frameRate = game->drawFramerate;
  return value;
}

Ref<Stage> FlxG::get_stage() { return game ? game->stage.get() : nullptr; }

bool FlxG::get_fullscreen() {
  Ref<Stage> onStage = get_stage();
  // Any display state other than NORMAL counts as full screen.
  return onStage && onStage->displayState != StageDisplayState::NORMAL;
}
bool FlxG::set_fullscreen(bool value) {
  if (Ref<Stage> onStage = get_stage())
    onStage->displayState = value ? StageDisplayState::FULL_SCREEN_INTERACTIVE : StageDisplayState::NORMAL;
  return value;
}

Ref<BaseScaleMode> FlxG::get_scaleMode() {
  if (!mode) mode = make<system::scaleModes::RatioScaleMode>();
  return mode;
}
Ref<BaseScaleMode> FlxG::set_scaleMode(const Ref<BaseScaleMode>& value) {
  // Stored before measure() runs, so the new mode is the one in use there. After null, the next
  // get_scaleMode() creates a RatioScaleMode.
  mode = value;
  if (game) game->measure();
  return value;
}

void FlxG::switchState(const Ref<FlxState>& nextState) {
  // The local references are captured by the callback below and keep both states alive until the
  // outro has ended.
  Ref<FlxState> next = nextState, current = get_state();
  if (!game || !next) return;
  // The first state has no predecessor that could refuse or play an outro, so it is requested
  // directly.
  if (!current) {
    game->_requestedState = next;
    return;
  }
  // The current state can refuse the switch by returning false.
  if (!current->switchTo(next)) return;
  current->startOutro([current, next] {
    // Another switch may have been completed during the outro. Then this request is outdated.
    if (get_state().get() == current.get()) game->_requestedState = next;
  });
}

void FlxG::resetState() {
  // Without a current state this does nothing. Otherwise the new instance goes through
  // switchState(), so the old state can still refuse or play its outro.
  if (Ref<FlxState> current = get_state()) switchState(game->recreate(current));
}

void FlxG::resetGame() { game->resetGame(); }
void FlxG::resizeGame(int width, int height) { game->resizeGame(width, height); }

void FlxG::resizeWindow(int width, int height) {
  if (Ref<Stage> onStage = get_stage())
    if (onStage->window) onStage->window->resize(width, height);
}

void FlxG::openURL(const String& url, const String& target) {
  // Mail addresses need their own test because they contain no "://".
  bool complete = url.view().find("://") != std::string_view::npos || url.view().starts_with("mailto:");
  openfl::Lib::getURL(complete ? url : "http://"_s + url, target);
}

Ref<DisplayObject> FlxG::addChildBelowMouse(const Ref<DisplayObject>& child, int indexModifier) {
  // Inserting at the container's own index pushes the container up by one, so the child lies
  // directly below it. With the container at 3, a modifier of 0 puts the child at 3, and -5 is
  // limited to 0.
  int index = game->getChildIndex(game->_inputContainer) + indexModifier;
  return game->addChildAt(child, std::clamp<int>(index, 0, game->numChildren));
}

Ref<DisplayObject> FlxG::removeChild(const Ref<DisplayObject>& child) {
  return child && game->contains(child) ? game->removeChild(child) : nullptr;
}

namespace {

// An object and the bounding box of its movement in this frame.
struct Swept {
  // A counted reference, because callbacks may remove objects from their groups while the list is
  // still in use.
  Ref<FlxObject> object;
  double left, right, top, bottom;
  bool second;  // the object belongs to objectOrGroup2, not to objectOrGroup1
};

// Walks nested groups recursively and adds their objects to one flat list. A group that doesn't
// exist hides all its members, and objects that allow no collisions are left out.
void gather(FlxBasic* basic, bool second, std::vector<Swept>& all) {
  if (!basic || !basic->exists) return;
  if (Ref<group::FlxTypedGroup> group = group::groupOf(basic)) {
    checkStack();
    for (Ref<FlxBasic> member : group->members) gather(member, second, all);
  } else if (auto* o = dynamic_cast<FlxObject*>(basic); o && o->allowCollisions != util::FlxDirectionFlags::NONE) {
    // Spans the old and the new position, so a fast object is also tested against what it passed.
    // An object 10 wide that moved from x 0 to 30 gets the range 0 to 40.
    double left = std::min(o->x.value, o->last->x.value), right = std::max(o->x.value, o->last->x.value) + o->width;
    double top = std::min(o->y.value, o->last->y.value), bottom = std::max(o->y.value, o->last->y.value) + o->height;
    all.push_back({o, left, right, top, bottom, second});
  }
}

}  // namespace

// Sweep and prune: sorts the objects by left edge, and tests each object only against the objects whose left edge comes
// before its right edge.
bool FlxG::overlap(FlxBasic* objectOrGroup1, FlxBasic* objectOrGroup2, const Function& notifyCallback,
                   const Function& processCallback) {
  // Null as the first argument stands for the whole current state.
  Ref<FlxBasic> first = objectOrGroup1 ? Ref<FlxBasic>(objectOrGroup1) : get_state().as<FlxBasic>();
  // With one group, its members are tested against each other. They are gathered just once, so no
  // pair appears twice because of the second argument.
  const bool among = !objectOrGroup2 || objectOrGroup2 == first.get();
  std::vector<Swept> all;
  gather(first, false, all);
  if (!among) gather(objectOrGroup2, true, all);
  // The stable sort keeps objects with equal left edges in group order, so callbacks come in a
  // predictable order.
  std::stable_sort(all.begin(), all.end(), [](const Swept& a, const Swept& b) { return a.left < b.left; });
  bool found = false;
  // With the ranges 0 to 10, 5 to 8 and 12 to 20, the first object is tested against the second
  // and the loop stops at the third: everything after it starts even further right.
  for (size_t i = 0; i < all.size(); ++i)
    for (size_t j = i + 1; j < all.size() && all[j].left < all[i].right; ++j) {
      // Puts the object of the first group in "a", whichever comes first in the sorted list, so
      // callbacks get their arguments in the order of the groups.
      const Swept &a = all[i].second ? all[j] : all[i], &b = all[i].second ? all[i] : all[j];
      // An object can be in the list twice if it belongs to several groups, so it is compared with
      // itself here. "exists" is tested again because an earlier callback may have ended an
      // object. Boxes that only touch vertically don't overlap.
      if ((!among && a.second == b.second) || a.object.get() == b.object.get() || a.top >= b.bottom ||
          b.top >= a.bottom || !a.object->exists || !b.object->exists)
        continue;
      // A process callback has the last word on the pair and replaces the tilemap test below, so
      // it has to deal with empty tiles itself.
      if (processCallback) {
        if (!processCallback(a.object, b.object).toBool()) continue;
      } else if (a.object->flixelType == FlxType::TILEMAP || b.object->flixelType == FlxType::TILEMAP) {
        // Tests the solid tiles, because a tilemap's bounding box also covers empty tiles.
        if (!a.object->overlaps(b.object)) continue;
      }
      found = true;
      if (notifyCallback) notifyCallback(a.object, b.object);
    }
  return found;
}

bool FlxG::pixelPerfectOverlap(const Ref<FlxSprite>& sprite1, const Ref<FlxSprite>& sprite2, int alphaTolerance,
                               const Ref<FlxCamera>& camera) {
  return util::FlxCollision::pixelPerfectCheck(sprite1, sprite2, alphaTolerance, camera);
}

bool FlxG::collide(FlxBasic* objectOrGroup1, FlxBasic* objectOrGroup2, const Function& notifyCallback) {
  // A pair counts as a collision, and reaches notifyCallback, only if separate() returns true for
  // it.
  return overlap(objectOrGroup1, objectOrGroup2, notifyCallback, Function(&FlxObject::separate));
}

}  // namespace flixel
