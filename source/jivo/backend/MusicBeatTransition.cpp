/*
 * Scrolls a camera past a black sprite, so that the screen is covered or revealed; newState
 * decides which. The end of the tween, or Shift, leads to finish(), which requests the switch if
 * there is one and closes the sub-state. destroy() then either keeps the camera for the pending
 * switch or, if none is pending, removes it and gives the parent screen back its settings.
 */
#include "jivo/backend/MusicBeatTransition.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/tweens/misc/VarTween.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/JivoParentDisabler.h"

namespace jivo::backend {
namespace {

using flixel::FlxG;
using flixel::tweens::FlxEase;
using flixel::tweens::FlxTween;

// In seconds. 2.0 keeps the division in floating point; 2 / 3 would be 0.
constexpr double kDuration = 2.0 / 3;

}  // namespace

void MusicBeatTransition::construct(const Ref<flixel::FlxState>& newState) {
  MusicBeatSubstate::construct();
  this->newState = newState;
}

// transitionSprite is at y = 0. To cover a screen, blackSpr is directly above transitionSprite; to reveal a screen, it
// is directly below. Both are as high as the camera, which scrolls from below transitionSprite to above it.
void MusicBeatTransition::create() {
  const bool out = static_cast<bool>(newState);
  if (out) add(make<utils::JivoParentDisabler>(true));
  camera = transitionCamera = overlayCamera();
  const int width = transitionCamera->width, height = transitionCamera->height;

  blackSpr = make<FlxSprite>(0.0, out ? -height : height);
  blackSpr->makeGraphic(1, 1);
  // Scaling works about the sprite's centre. updateHitbox() below corrects the offset, so that the
  // top edge is really at the y given above.
  blackSpr->scale->set(width, height);
  blackSpr->color = 0xff000000;
  blackSpr->updateHitbox();
  add(blackSpr);

  transitionSprite = make<JivoSprite>();
  transitionSprite->loadSprite(assets::Paths::image("menus/transitionSpr"));
  if (transitionSprite->animateAtlas) {
    transitionSprite->setPosition((FlxG::width - transitionSprite->width) * 0.5,
                                  (FlxG::height - transitionSprite->height) * 0.5);
  } else {
    transitionSprite->setGraphicSize(width, height);
    transitionSprite->updateHitbox();
    transitionSprite->flipY = !out;  // its opaque edge must touch the black sprite, or there would be a gap
  }
  transitionCamera->flipY = !out;
  add(transitionSprite);

  // With a height of 720, the view moves from 720..1440 to -720..0. When covering, the black
  // sprite at -720 fills the last view; when revealing, the one at 720 fills the first.
  transitionCamera->scroll->y = height;
  transitionTween = FlxTween::tween(
      transitionCamera->scroll, {{"y", -height}}, kDuration,
      {{"ease", Function(&FlxEase::sineOut)}, {"onComplete", Function(this, &MusicBeatTransition::finish)}});
  MusicBeatSubstate::create();
}

bool MusicBeatTransition::isSwitchPending() {
  const Ref<flixel::FlxState> next = FlxG::game ? FlxG::game->_requestedState : nullptr;
  return next && next.get() != FlxG::state.get().get();
}

bool MusicBeatTransition::isLeaving() {
  Ref<flixel::FlxState> screen = FlxG::state;
  auto leaves = [](const Ref<flixel::FlxSubState>& open) {
    Ref<MusicBeatTransition> transition = open.as<MusicBeatTransition>();
    return transition && transition->newState;
  };
  // A sub-state that was just opened waits in _requestedSubState, so both places are checked.
  return isSwitchPending() || leaves(screen->subState) || leaves(screen->_requestedSubState);
}

void MusicBeatTransition::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  if (nextFrameSkip) return finish();
  // Shift counts only while the parent isn't updating. Revealing then ends at once; covering first
  // lets one frame pass in which the parent isn't drawn.
  if (!parent || parent->persistentUpdate || !FlxG::keys->pressed->check(flixel::input::keyboard::FlxKey::SHIFT))
    return;
  if (!newState) return finish();
  nextFrameSkip = true;
  parent->persistentDraw = false;
}

void MusicBeatTransition::finish() {
  // Requested while this transition is still open, because switchTo() recognises it by its
  // newState and lets the switch through.
  if (newState) FlxG::switchState(newState);
  close();
}

void MusicBeatTransition::destroy() {
  if (Ref<FlxTween> tween = std::exchange(transitionTween, nullptr)) {
    // A tween that went on would call finish() on the destroyed transition.
    tween->cancel();
    tween->destroy();
  }
  Ref<MusicBeatState> staying;
  if (newState && isSwitchPending()) {
    // Keeps the screen black until the switch replaces the cameras.
    if (transitionCamera) transitionCamera->bgColor = 0xff000000;
  } else {
    FlxG::cameras->remove(transitionCamera);
    if (parent && resumesParentUpdate) parent->persistentUpdate = true;
    // nextFrameSkip tells that update() has turned persistentDraw off; otherwise the parent's own
    // value stays.
    if (parent && nextFrameSkip) parent->persistentDraw = true;
    if (newState) staying = parent.as<MusicBeatState>();
  }
  MusicBeatSubstate::destroy();
  if (staying) staying->onSwitchVetoed();  // last, because overrides may use the restored screen
}

}  // namespace jivo::backend
