/*
 * Loads a speaker's portrait from an XML file and moves it on and off the screen, asking a script
 * before the main steps. show() and hide() work alike: they record the new state in
 * curAnimContext, hand the script an event it may change or cancel, and then act on the values in
 * the event. The movement is either an animation, which animationEnded() completes, or a slide
 * kept in curTween. Positions mean the lower left corner of the portrait, which load() arranges
 * through the sprite's offset.
 */
#include "jivo/game/cutscenes/dialogue/DialogueCharacter.h"

#include "flixel/animation/FlxAnimationController.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/events/PlayAnimEvent.h"
#include "jivo/backend/scripting/events/dialogue/DialogueCharHideEvent.h"
#include "jivo/backend/scripting/events/dialogue/DialogueCharShowEvent.h"
#include "jivo/backend/scripting/events/dialogue/DialogueCharStructureEvent.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/game/cutscenes/DialogueCutscene.h"

namespace jivo::game::cutscenes::dialogue {

using backend::JivoSprite;
using backend::assets::Paths;
using backend::scripting::endScript;
using backend::scripting::EventManager;
using backend::scripting::OneArgument;
using backend::scripting::events::Delivery;
using backend::scripting::events::PlayAnimEvent;
using backend::system::Level;
using backend::system::Logs;
using flixel::tweens::FlxEase;
using flixel::tweens::FlxTween;
using flixel::util::whileAlive;
namespace events = backend::scripting::events::dialogue;

// The script has to be loaded before load() runs, because load() calls "create" in it and gives up
// if the script cancels.
void DialogueCharacter::construct(const String& name, const String& position) {
  cutscene = DialogueCutscene::cutscene;
  JivoSprite::construct();
  dialogueCharScript = backend::scripting::Script::create(Paths::script("data/"_s + defPath + name));
  dialogueCharScript->setParent(this);
  dialogueCharScript->load();
  if (!load(name, position)) return;
  visible = false;
  dialogueCharScript->call("postCreate"_s);
}

// The script is asked twice: with "create" before the file is read, when it can still choose
// another name, and with "structureLoaded" when it can change the parsed data. An error while
// reading or building is logged and passed to "loadingError", but the result is still true, so
// construct() goes on to "postCreate".
bool DialogueCharacter::load(String name, const String& position) {
  auto event = EventManager::get<events::DialogueCharStructureEvent>()->recycle(name, position, nullptr);
  const Delivery delivery(event);
  dialogueCharScript->call("create"_s, {event});
  if (event->cancelled) return false;
  try {
    event->charData = backend::utils::DataFile::readXml(Paths::xml(defPath + event->name));
    dialogueCharScript->call("structureLoaded"_s, {event});
    if (event->cancelled) return false;
    // The values are taken back from the event because the script may have replaced them.
    name = event->name;
    positionName = event->position;
    charData = event->charData;

    // A file without these attributes uses the image named like the character, and a hitbox fitted
    // to it.
    if (!charData->exists("sprite"_s)) charData->set("sprite"_s, name);
    if (!charData->exists("updateHitbox"_s)) charData->set("updateHitbox"_s, "true"_s);
    backend::utils::XMLUtil::loadSpriteFromXML(this, charData, defPath, backend::XMLAnimType::LOOP);
    animationController()->finishCallback = whileAlive(this, [this](String ended) { animationEnded(ended); });
    // Moves the position from loading into the offset, which Flixel subtracts when drawing. With y
    // = 20 and a height of 300, the offset is 320, so a portrait shown at y = 600 has its top at
    // 280. Height must be final by now, so this comes after the sprite is loaded.
    offset->set(x, y + height);
    setPosition(0, 0);
  } catch (...) {
    const String error = currentErrorText();
    Logs::trace("Failed to load dialogue character "_s + name + ": "_s + error, Level::ERROR);
    dialogueCharScript->call("loadingError"_s, {error});
  }
  return true;
}

// Completes what show() and hide() began with an animation. After "happy-show" the portrait goes
// on with defaultAnim, not with "happy"; after "happy-hide" it becomes transparent.
// finishAnimCallback comes first and is called for other animations too.
void DialogueCharacter::animationEnded(const String& name) {
  if (finishAnimCallback) finishAnimCallback(name);
  if (!name) return;
  if (name == "show" || name.view().ends_with("-show")) {
    if (hasAnimation(defaultAnim))
      playAnim(defaultAnim, true);
    else
      stopAnimation();
  } else if (name == "hide" || name.view().ends_with("-hide")) {
    alpha = 0;
  }
}

String DialogueCharacter::transition(const String& animation, const String& kind) {
  const String own = animation + "-"_s + kind;
  return hasAnimation(own) ? own : hasAnimation(kind) ? kind : String();
}

void DialogueCharacter::endSlide() {
  // Empties the field before cancelling, so curTween never refers to a cancelled tween. An old
  // slide left running would keep pulling y and alpha against the new movement.
  if (Ref<FlxTween> running = std::exchange(curTween, nullptr)) running->cancel();
}

void DialogueCharacter::show(double x, double y, const String& animation, bool force) {
  // A forced call pretends that the opposite state came before, so the check below lets it
  // through. The state changes before the script is asked, so a cancelled show still counts as
  // POPIN, and the next unforced show does nothing unless the script changes lastAnimContext.
  const int before = force ? DialogueCharAnimContext::POPOUT : curAnimContext;
  curAnimContext = DialogueCharAnimContext::POPIN;
  auto event =
      EventManager::get<events::DialogueCharShowEvent>()->recycle(x, y, animation ? animation : defaultAnim, before);
  const Delivery delivery(event);
  dialogueCharScript->call("show"_s, {event});
  if (event->cancelled || event->lastAnimContext == DialogueCharAnimContext::POPIN) return;

  // Needed for the first show, since construct() made the sprite invisible. hide() works through
  // alpha alone, so both branches below set alpha as well.
  visible = true;
  endSlide();
  if (const String coming = transition(event->animation, "show"_s)) {
    playAnim(coming, true);
    setPosition(event->x, event->y);
    alpha = 1;
  } else {
    // Starts 100 pixels too low and transparent: for y = 500 the portrait rises from 600 to 500 in
    // 0.2 seconds.
    setPosition(event->x, event->y + 100);
    playAnim(event->animation, true);
    alpha = 0;
    curTween = FlxTween::tween(
        this, {{"y", event->y}, {"alpha", 1}}, 0.2,
        {{"ease", Function(FlxEase::quintOut)}, {"onComplete", whileAlive(this, [this](Ref<FlxTween> tween) {
                                                   dialogueCharScript->call("showTweenCompleted"_s, {tween});
                                                 })}});
  }
  dialogueCharScript->call("postShow"_s, {event});
}

void DialogueCharacter::hide(const String& animation, bool force) {
  // Mirrors show(). A portrait that was never shown has the state NONE, which passes the check
  // below, so hiding it isn't skipped.
  const int before = force ? DialogueCharAnimContext::POPIN : curAnimContext;
  curAnimContext = DialogueCharAnimContext::POPOUT;
  auto event = EventManager::get<events::DialogueCharHideEvent>()->recycle(animation ? animation : defaultAnim, before);
  const Delivery delivery(event);
  dialogueCharScript->call("hide"_s, {event});
  if (event->cancelled || event->lastAnimContext == DialogueCharAnimContext::POPOUT) return;

  // Stops a slide-in where it is. The slide-out then starts from that height, and the next show()
  // sets the position anew, so the 100 pixels don't add up.
  endSlide();
  if (const String going = transition(event->animation, "hide"_s)) {
    playAnim(going, true);
  } else {
    curTween = FlxTween::tween(
        this, {{"y", y + 100}, {"alpha", 0}}, 0.2,
        {{"ease", Function(FlxEase::quintIn)}, {"onComplete", whileAlive(this, [this](Ref<FlxTween> tween) {
                                                  dialogueCharScript->call("hideTweenCompleted"_s, {tween});
                                                })}});
  }
  dialogueCharScript->call("postHide"_s, {event});
}

void DialogueCharacter::playAnim(const String& animName, Null<bool> force, const String& context, bool reversed,
                                 int frame) {
  auto event = EventManager::get<PlayAnimEvent>()->recycle(animName, force, reversed, frame, context);
  const Delivery delivery(event);
  // There is no script until construct() has created one. The script may replace the arguments, so
  // the base class gets those of the event.
  if (dialogueCharScript) dialogueCharScript->call("playAnim"_s, {event});
  if (!event->cancelled)
    JivoSprite::playAnim(event->animName, event->force, event->context, event->reverse, event->startingFrame);
}

void DialogueCharacter::beatHit(int curBeat) {
  JivoSprite::beatHit(curBeat);
  dialogueCharScript->call("beatHit"_s, {curBeat});
}

void DialogueCharacter::update(double elapsed) {
  JivoSprite::update(elapsed);
  dialogueCharScript->call("update"_s, OneArgument(elapsed));
}

void DialogueCharacter::destroy() {
  // The slide and the script both refer to this sprite, so they end before the base class takes it
  // apart.
  endSlide();
  endScript(dialogueCharScript);
  JivoSprite::destroy();
}

}  // namespace jivo::game::cutscenes::dialogue
