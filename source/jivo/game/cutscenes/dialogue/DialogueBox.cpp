/*
 * Draws the dialogue box, types the lines into it and places the portraits. Construction loads the
 * script, then the XML with the sprite, sounds, portrait positions and text field. For a line,
 * playBubbleAnim() plays the opening animation and hands over to startText(), at once or when the
 * animation has ended. startText() clears the field through resetText() and types; dialogueEnded
 * becomes true when the line is complete. These methods first pass an event to the script, which
 * can change its values or cancel it.
 */
#include "jivo/game/cutscenes/dialogue/DialogueBox.h"

#include "flixel/FlxG.h"
#include "flixel/animation/FlxAnimationController.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/events/PlayAnimEvent.h"
#include "jivo/backend/scripting/events/dialogue/DialogueBoxCharPopupEvent.h"
#include "jivo/backend/scripting/events/dialogue/DialogueBoxPlayBubbleEvent.h"
#include "jivo/backend/scripting/events/dialogue/DialogueBoxSetTextEvent.h"
#include "jivo/backend/scripting/events/dialogue/DialogueBoxStructureEvent.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/game/cutscenes/DialogueCutscene.h"
#include "jivo/game/cutscenes/dialogue/DialogueCharacter.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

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
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::sound::FlxSound;
using flixel::text::FlxTextBorderStyle;
using flixel::util::whileAlive;
namespace events = backend::scripting::events::dialogue;

namespace {

constexpr auto number = backend::utils::XMLUtil::number;

// Falls back to "otherwise" when the attribute yields no colour.
int colour(const Ref<Xml>& node, const String& attribute, unsigned otherwise) {
  return CoolUtil::getColorFromDynamic(node->get(attribute)).value_or(static_cast<int>(otherwise));
}

FlxTextBorderStyle borderStyle(const String& name) {
  // Case and outer spaces don't matter, so " Shadow " gives SHADOW. An unknown word gives OUTLINE.
  const String word = StringTools::trim(name).toLowerCase();
  return word == "none"           ? FlxTextBorderStyle::NONE
         : word == "outline_fast" ? FlxTextBorderStyle::OUTLINE_FAST
         : word == "shadow"       ? FlxTextBorderStyle::SHADOW
                                  : FlxTextBorderStyle::OUTLINE;
}

}  // namespace

void DialogueBox::construct(const String& name) {
  cutscene = DialogueCutscene::cutscene;
  nextSFX = Paths::sound("dialogue/next");
  JivoSprite::construct();
  dialogueBoxScript = backend::scripting::Script::create(Paths::script("data/"_s + defPath + name));
  dialogueBoxScript->setParent(this);
  dialogueBoxScript->load();
  if (load(name)) dialogueBoxScript->call("postCreate"_s);
}

// The script sees the same event twice: in "create" it can replace the name before the file is
// read, and in "structureLoaded" it can change the parsed data. Cancelling either returns false,
// and construct() then leaves out "postCreate". A read error isn't a cancellation: the result is
// still true, and the sounds at the end are loaded regardless.
bool DialogueBox::load(String name) {
  auto event =
      EventManager::get<events::DialogueBoxStructureEvent>()->recycle(name, Paths::sound("dialogue/text"), nullptr);
  const Delivery delivery(event);
  dialogueBoxScript->call("create"_s, {event});
  if (event->cancelled) return false;
  // Read here already, because an error in the file can skip the second assignment.
  String typing = event->textTypeSFX;
  try {
    event->dialogueBoxData = backend::utils::DataFile::readXml(Paths::xml(defPath + event->name));
    dialogueBoxScript->call("structureLoaded"_s, {event});
    if (event->cancelled) return false;
    name = event->name;
    typing = event->textTypeSFX;
    dialogueBoxData = event->dialogueBoxData;

    if (!dialogueBoxData->exists("sprite"_s)) dialogueBoxData->set("sprite"_s, name);
    backend::utils::XMLUtil::loadSpriteFromXML(this, dialogueBoxData, defPath, backend::XMLAnimType::NONE);
    visible = false;
    // Centres the box at the bottom edge and keeps the position it had after loading as an offset:
    // in a 1280 wide game, a 1000 wide box moves 140 to the right.
    setPosition(x + (FlxG::width - width) * 0.5, y + FlxG::height - height);
    // A sound named in the file takes precedence over the one in the event.
    if (const String key = dialogueBoxData->get("textSound"_s)) typing = Paths::sound(key);
    if (const String key = dialogueBoxData->get("nextSound"_s)) nextSFX = Paths::sound(key);
    for (const Ref<Xml>& place : Access::nodes(dialogueBoxData, "charpos"_s))
      if (const String key = place->get("name"_s))
        positions.set(key, {{"x", number(place, "x", 0)},
                            {"y", number(place, "y", 0)},
                            {"flipBubble", place->get("flipBubble"_s) == "true"_s}});
    makeText();
  } catch (...) {
    // From here on popupChar() shows no portraits, and playBubbleAnim() doesn't wait for an
    // opening animation.
    active = false;
    Logs::trace("Couldn't load dialogue box \""_s + name + "\": "_s + currentErrorText(), Level::ERROR);
  }
  defaultTextTypeSFX = {FlxG::sound->load(typing)};
  FlxG::sound->cache(nextSFX);
  return true;
}

void DialogueBox::makeText() {
  if (!Access::hasNode(dialogueBoxData, "text"_s)) throwValue("The dialog box XML requires one text element."_s);
  const Ref<Xml> node = Access::node(dialogueBoxData, "text"_s);
  const String size = Access::att(node, "size"_s), font = node->get("font"_s);
  const Null<int> fieldWidth = node->exists("width"_s) ? Std::parseInt(node->get("width"_s)) : Null<int>();
  // The file's y counts up from the bottom of the screen: 180 in a 720 high game gives 540.
  // Without a width, the field is as wide as the screen.
  text = make<flixel::addons::text::FlxTypeText>(number(node, "x", 0), FlxG::height - number(node, "y", 0),
                                                 fieldWidth.value_or(FlxG::width), "");
  text->color = colour(node, "color"_s, 0xff000000);
  text->size = Std::parseInt(size).value_or(20);
  text->font = Paths::font(font ? font : "vcr.ttf"_s);
  text->antialiasing = node->get("antialiasing"_s) == "true"_s;
  // The other border attributes count only together with borderStyle.
  if (!node->exists("borderStyle"_s)) return;
  text->borderStyle = borderStyle(node->get("borderStyle"_s));
  text->borderQuality = number(node, "borderQuality", 1);
  text->shadowOffset->set(number(node, "shadowOffsetX", 1), number(node, "shadowOffsetY", 1));
  text->borderSize = number(node, "borderSize", 1);
  text->borderColor = colour(node, "borderColor"_s, 0xffffffff);
}

void DialogueBox::popupChar(const Ref<DialogueCharacter>& char_, bool force) {
  auto event = EventManager::get<events::DialogueBoxCharPopupEvent>()->recycle(char_, force);
  const Delivery delivery(event);
  dialogueBoxScript->call("popupChar"_s, {event});
  // The script may have replaced the portrait or set it to null.
  if (event->cancelled || !event->char_ || !active) return;
  const Record place = positions.get(event->char_->positionName);
  if (!place) return;
  // x counts from the middle of the screen and y up from the bottom: -300 and 200 in a 1280x720
  // game give 340 and 520.
  event->char_->show(FlxG::width * 0.5 + place.get<double>("x"_s), FlxG::height - place.get<double>("y"_s), nullptr,
                     event->force);
  flipX = place.get<bool>("flipBubble"_s);
  dialogueBoxScript->call("postPopupChar"_s, {event});
}

void DialogueBox::playBubbleAnim(const String& bubble, const String& suffix, const String& text,
                                 const Array<Record>& format, double speed, const Ref<FlxSound>& customSFX,
                                 const Array<Ref<FlxSound>>& customTypeSFX, bool setTextAfter, bool allowDefault) {
  auto event = EventManager::get<events::DialogueBoxPlayBubbleEvent>()->recycle(
      bubble, suffix ? suffix : ""_s, text ? text : ""_s, format, speed, customSFX, customTypeSFX, setTextAfter,
      allowDefault);
  const Delivery delivery(event);
  dialogueBoxScript->call("playBubbleAnim"_s, {event});
  if (event->cancelled) return;
  if (event->customSFX)
    event->customSFX->play();
  else if (event->allowDefault)
    FlxG::sound->play(nextSFX);

  // If the previous bubble is still opening, its waiting text and finish callback are dropped;
  // otherwise the old line could start in this bubble.
  if (std::exchange(afterOpening_, nullptr)) animationController()->finishCallback = nullptr;
  dialogueEnded = false;
  resetText();
  const String opening = event->bubble + event->suffix;
  if (hasAnimation(opening)) playAnim(opening, true);
  // The closure holds copies of the event's values, because it may run after this method has
  // returned. A blank line types nothing and counts as shown at once.
  auto type = [this, speaks = text && !StringTools::trim(text).isEmpty(), line = event->text, format = event->format,
               speed = event->speed, sounds = event->customTypeSFX] {
    if (speaks)
      startText(line, format, speed, sounds);
    else
      dialogueEnded = true;
  };
  if (event->setTextAfter && active) {
    afterOpening_ = whileAlive(this, [this, type, bubble = event->bubble] {
      playAnim(bubble);
      type();
    });
    animationController()->finishCallback = whileAlive(this, [this, opening](String ended) {
      // Another animation may finish meanwhile, so the name is compared: with bubble "normal" and
      // suffix "-open", only the end of "normal-open" starts the text.
      if (ended == opening) endOpening();
    });
  } else {
    type();  // an inactive box (its file couldn't be read) has no opening animation to wait for
  }
  visible = true;
  dialogueBoxScript->call("postPlayBubbleAnim"_s, {event});
}

void DialogueBox::endOpening() {
  // Emptied before the call, so the text starts once even if the end of the animation and hurry()
  // both lead here.
  const Function next = std::exchange(afterOpening_, nullptr);
  if (!next) return;
  animationController()->finishCallback = nullptr;
  next();
}

void DialogueBox::hurry() {
  // This must come first: it starts a line that still waits for the opening animation, which
  // skip() can then complete.
  endOpening();
  if (text) text->skip();
  dialogueEnded = true;  // if a script shows the line itself, or no line, nothing else sets this
}

void DialogueBox::startText(const String& text, const Array<Record>& format, Null<double> speed,
                            const Array<Ref<FlxSound>>& customTypeSFX) {
  auto event = EventManager::get<events::DialogueBoxSetTextEvent>()->recycle(text, format, speed, customTypeSFX);
  const Delivery delivery(event);
  dialogueBoxScript->call("startText"_s, {event});
  if (event->cancelled) return;
  // Passing the event on lets "resetText" work on the same object as "startText", so changes the
  // script made there carry over.
  resetText(event->text, event->format, event);
  if (auto& typed = this->text) {
    typed->sounds = event->customTypeSFX ? event->customTypeSFX : defaultTextTypeSFX;
    typed->start(event->speed.value_or(0), true);
    typed->completeCallback = whileAlive(this, [this] { dialogueEnded = true; });
  } else {
    // Without a text field there is nothing to type, so the line counts as shown.
    dialogueEnded = true;
  }
  dialogueBoxScript->call("postStartText"_s);
}

void DialogueBox::resetText(const String& text, const Array<Record>& format,
                            const Ref<events::DialogueBoxSetTextEvent>& given) {
  const auto event =
      given ? given : EventManager::get<events::DialogueBoxSetTextEvent>()->recycle(text, format, {}, nullptr);
  const Delivery delivery(event);
  dialogueBoxScript->call("resetText"_s, {event});
  if (event->cancelled) return;
  if (auto& typed = this->text) {
    // Formats of the previous line would otherwise stay on the new text.
    typed->clearFormats();
    if (format) CoolUtil::autoSetFormat(typed, format);
    typed->resetText(event->text);
  }
  dialogueBoxScript->call("postResetText"_s);
}

void DialogueBox::playAnim(const String& animName, Null<bool> force, const String& context, bool reversed, int frame) {
  auto event = EventManager::get<PlayAnimEvent>()->recycle(animName, force, reversed, frame, context);
  const Delivery delivery(event);
  // The script is null until construct() has created it, which happens after
  // JivoSprite::construct().
  if (dialogueBoxScript) dialogueBoxScript->call("onPlayAnim"_s, {event});
  if (!event->cancelled)
    JivoSprite::playAnim(event->animName, event->force, event->context, event->reverse, event->startingFrame);
}

void DialogueBox::beatHit(int curBeat) {
  JivoSprite::beatHit(curBeat);
  dialogueBoxScript->call("beatHit"_s, {curBeat});
}

void DialogueBox::update(double elapsed) {
  JivoSprite::update(elapsed);
  dialogueBoxScript->call("update"_s, OneArgument(elapsed));
}

void DialogueBox::destroy() {
  // The script ends first, while the sprite that is its parent is still intact.
  endScript(dialogueBoxScript);
  afterOpening_ = nullptr;
  JivoSprite::destroy();
  positions = nullptr;
}

}  // namespace jivo::game::cutscenes::dialogue
