/*
 * Decides from frame to frame and beat to beat which animation a character shows, and draws it
 * mirrored where its side of the stage demands it. Singing and dancing both end in playAnim, which
 * asks the scripts first and notes the song time of a sung or missed note; tryDance uses that time
 * and the animation's context to choose when to dance again. The flip state recorded by fixChar is
 * what draw and the trail functions later compare with. A null globalOffset marks a destroyed
 * character, so destroy clears it after the scripts have ended.
 */
#include "jivo/game/Character.h"

#include "flixel/math/FlxPoint.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/events/DanceEvent.h"
#include "jivo/backend/scripting/events/DirectionAnimEvent.h"
#include "jivo/backend/scripting/events/PlayAnimEvent.h"
#include "jivo/backend/scripting/events/PointEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::game {
namespace {

using namespace backend::scripting::events;
using backend::scripting::endScript;
using backend::scripting::EventManager;
using backend::scripting::GlobalScript;
using backend::scripting::OneArgument;
using backend::system::Conductor;
using flixel::math::FlxPoint;

constexpr double kStunnedTime = 1 / 12.0;  // in seconds

bool sings(const String& context) { return context == "SING" || context == "MISS"; }

}  // namespace

void Character::destroy() {
  endScript(scripts);
  JivoSprite::destroy();
  for (Ref<FlxBasePoint>* offset : {&cameraOffset, &globalOffset}) {
    if (*offset) (*offset)->put();
    *offset = nullptr;
  }
  beforeTrailCache = afterTrailCache = nullptr;
}

// Calls a function of the character's scripts. Does nothing for a destroyed character: beats and notes may still reach
// it, but its scripts have ended.
void Character::callScripts(const String& hook, const Value& what) {
  if (globalOffset) scripts->call(hook, OneArgument(what));
}

// ---- Singing and dancing

void Character::playAnim(const String& animName, Null<bool> force, const String& context, bool reversed, int frame) {
  if (!globalOffset) return;  // the character was destroyed
  auto event = EventManager::get<PlayAnimEvent>()->recycle(animName, force, reversed, frame, context);
  callScripts("onPlayAnim"_s, event);
  if (event->cancelled) return;
  // Copied because the event object is recycled: a nested playAnim during the base call would
  // overwrite its context.
  const String reason = event->context;
  JivoSprite::playAnim(event->animName, event->force, reason, event->reverse, event->startingFrame);
  offset->set(globalOffset->x * (isPlayer == playerOffsets ? -1 : 1), -globalOffset->y);
  if (sings(reason)) lastHit = Conductor::songPosition;
}

void Character::playSingAnim(int direction, const String& suffix, const String& context, Null<bool> force,
                             bool reversed, int frame) {
  const int count = singAnims ? singAnims.length() : 0;
  if (count == 0) return;
  // The double remainder keeps the index in range for negative lanes too: with four names, -1
  // gives (-1 + 4) % 4 = 3, and 5 gives 1.
  const String name = singAnims[(direction % count + count) % count] + suffix;
  auto event =
      EventManager::get<DirectionAnimEvent>()->recycle(name, direction, suffix, context, reversed, frame, force);
  callScripts("onPlaySingAnim"_s, event);
  if (!event->cancelled) playAnim(event->animName, event->force, event->context, event->reversed, event->frame);
}

void Character::dance() {
  if (debugMode) return;
  auto event = EventManager::get<DanceEvent>()->recycle(danced);
  callScripts("onDance"_s, event);
  if (event->cancelled) return;
  String move = "idle"_s;
  if (isDanceLeftDanceRight) move = (danced = !danced) ? "danceLeft"_s : "danceRight"_s;
  playAnim(move + idleSuffix, {}, "DANCE"_s);
}

void Character::tryDance() {
  if (sings(lastAnimContext)) {
    // With a stepCrochet of 150 and a holdTime of 4, a note at 1000 is held until the position is
    // past 1600.
    if (Conductor::songPosition > lastHit + Conductor::stepCrochet * holdTime) dance();
  } else if (lastAnimContext == "DANCE" || !getAnimName() || (lastAnimContext != "LOCK" && isAnimFinished())) {
    dance();
  }
}

void Character::beatHit(int curBeat) {
  callScripts("beatHit"_s, curBeat);
  // An interval of 2 with an offset of 1 dances on beats 1, 3 and 5. The 64-bit sum can't
  // overflow, and the lower limit of 1 prevents a division by zero.
  if (danceOnBeat && (int64_t{curBeat} + beatOffset) % std::max<int>(beatInterval, 1) == 0 && !__lockAnimThisFrame)
    tryDance();
}

void Character::stepHit(int curStep) { callScripts("stepHit"_s, curStep); }

void Character::update(double elapsed) {
  JivoSprite::update(elapsed);
  if (std::exchange(reloads_, GlobalScript::reloads) != GlobalScript::reloads) scripts->reload();
  callScripts("update"_s, elapsed);
  if (stunned && (__stunnedTime += elapsed) > kStunnedTime) stunned = false;
  // Ends a sung note or follows a finished animation between beats. A dance is left to beatHit, as
  // it would otherwise restart in every frame.
  if (!__lockAnimThisFrame && lastAnimContext != "DANCE") tryDance();
  __lockAnimThisFrame = false;
}

// Each assignment restarts the timer, so a second stun lasts its full twelfth of a second.
bool Character::set_stunned(bool value) {
  __stunnedTime = 0;
  return stunned.value = value;
}

// ---- Camera position and mirroring

Ref<FlxBasePoint> Character::getCameraPosition() {
  if (!globalOffset) return FlxPoint::get(x, y);
  Ref<FlxBasePoint> middle = getMidpoint();
  // A midpoint of (400, 300) without offsets gives (550, 200) for an opponent and (300, 200) for a
  // player.
  auto event =
      EventManager::get<PointEvent>()->recycle(middle->x + (isPlayer ? -100 : 150) + globalOffset->x + cameraOffset->x,
                                               middle->y - 100 + globalOffset->y + cameraOffset->y);
  callScripts("onGetCamPos"_s, event);
  return middle->set(event->x, event->y);
}

void Character::fixChar(bool switchAnims, bool autoInterval) {
  isDanceLeftDanceRight = hasAnimation("danceLeft") && hasAnimation("danceRight");
  if (isDanceLeftDanceRight && autoInterval) beatInterval = 1;
  __autoInterval = autoInterval;
  if (isPlayer != playerOffsets && switchAnims) swapLeftRightAnimations();
  Ref<FlxBasePoint> place = getAnimOffset(getAnimName());
  frameOffset->set(place->x, place->y);
  place->putWeak();
  // Needs flipX as the file gives it. The result becomes the base for isFlippedOffsets, so that
  // later flips can be told apart from this one.
  if (isPlayer) flipX = !flipX;
  __baseFlipped = flipX;
}

void Character::swapLeftRightAnimations() {
  for (const String& suffix : {""_s, "miss"_s}) {
    const String left = "singLEFT"_s + suffix, right = "singRIGHT"_s + suffix;
    backend::utils::CoolUtil::switchAnimFrames(animation->getByName(right), animation->getByName(left));
    switchOffset(left, right);
  }
  __swappedLeftRightAnims = true;
}

// Two reversals cancel: a player drawn for the other side is mirrored, until something toggles
// flipX after fixChar.
bool Character::isFlippedOffsets() { return (isPlayer == playerOffsets) != (flipX == __baseFlipped); }

void Character::mirror() {
  flipX = !flipX;
  scale->x = -scale->x;
}

void Character::draw() {
  if (!isFlippedOffsets()) return JivoSprite::draw();
  __reverseDrawProcedure = true;
  mirror();
  JivoSprite::draw();
  mirror();
  __reverseDrawProcedure = false;
}

Ref<FlxRect> Character::getScreenBounds(Ref<FlxRect> newRect, FlxCamera* camera) {
  if (!__reverseDrawProcedure) return JivoSprite::getScreenBounds(std::move(newRect), camera);
  // Bounds are measured with the scale from before mirror, and the mirrored one is put back for
  // the rest of the drawing.
  scale->x = -scale->x;
  Ref<FlxRect> bounds = JivoSprite::getScreenBounds(std::move(newRect), camera);
  scale->x = -scale->x;
  return bounds;
}

bool Character::isOnScreen(FlxCamera* camera) { return debugMode || JivoSprite::isOnScreen(camera); }

void Character::mirrorForTrail() {
  if (!isFlippedOffsets()) return;
  mirror();
  // mirror has changed flipX, so isFlippedOffsets would now give the opposite answer; the flag
  // tells mirrorBack what was done.
  __reverseTrailProcedure = true;
}

void Character::mirrorBack() {
  if (!__reverseTrailProcedure) return;
  mirror();
  __reverseTrailProcedure = false;
}

}  // namespace jivo::game
