/*
 * Plays a dialogue from an XML file, with a script of the same name beside it. The script is
 * loaded in construct(); create() then calls load(), which builds the characters, the queue of
 * lines and the box, and shows the first line. From then on the accept key drives it: next() takes
 * a line off the queue and show() hands it to the box, until the queue is empty and end() leads to
 * close(). Scripts are called along the way and can cancel the loading, the next line and the
 * closing.
 */
#include "jivo/game/cutscenes/DialogueCutscene.h"

#include "flixel/FlxG.h"
#include "flixel/animation/FlxAnimationController.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/tweens/FlxTween.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/events/DynamicEvent.h"
#include "jivo/backend/scripting/events/dialogue/DialogueStructureEvent.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/JivoParentDisabler.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/cutscenes/dialogue/DialogueBox.h"
#include "jivo/game/cutscenes/dialogue/DialogueCharacter.h"
#include "runtime/Trace.h"

namespace jivo::game::cutscenes {

using backend::assets::Paths;
using backend::scripting::endScript;
using backend::scripting::EventManager;
using backend::scripting::OneArgument;
using backend::scripting::Script;
using backend::scripting::events::CancellableEvent;
using backend::scripting::events::Delivery;
using backend::scripting::events::DynamicEvent;
using backend::scripting::events::dialogue::DialogueStructureEvent;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::XMLUtil;
using dialogue::DialogueBox;
using dialogue::DialogueCharacter;
using flixel::FlxG;
using flixel::sound::FlxSound;

namespace {

// The default replaces a missing attribute, not an empty one: char="" gives an empty speaker, for
// which show() prints no warning.
String attribute(const Ref<Xml>& node, const String& name, const String& otherwise = nullptr) {
  return node->exists(name) ? node->get(name) : otherwise;
}

Ref<FlxSound> sound(const String& key) { return key ? FlxG::sound->load(Paths::sound(key)) : nullptr; }

}  // namespace

Ref<FlxSound> DialogueLine::sound(const String& name) const { return get<Ref<FlxSound>>(name); }

void DialogueCutscene::construct(const String& dialoguePath, const Function& callback) {
  Cutscene::construct(callback);
  this->dialoguePath = dialoguePath;
  camera = dialogueCamera = backend::overlayCamera();

  // The path without its extension names the script, so "assets/data/intro.xml" leads to the
  // script key "assets/data/intro".
  const String key = backend::assets::AssetPathParts(dialoguePath.view()).withoutExtension;
  dialogueScript = backend::scripting::Script::create(Paths::script(key, nullptr, key.view().starts_with("assets")));
  // Both this and the parent are set before load(), so that code which the script runs while
  // loading can already reach the cutscene.
  cutscene = this;
  dialogueScript->setParent(this);
  dialogueScript->load();
}

// The dialogue's own script comes last. Characters and the box may be null here, because close()
// also uses this when loading stopped before they were created.
template <class Do>
void DialogueCutscene::eachScript(Do action) {
  for (const auto& [name, character] : charMap)
    if (character) action(character->dialogueCharScript);
  if (dialogueBox) action(dialogueBox->dialogueBoxScript);
  action(dialogueScript);
}

// Once the cutscene has been created, a further call means a reload, which must reach the scripts
// of the characters and the box too.
void DialogueCutscene::loadScript() {
  Cutscene::loadScript();
  if (postCreated) eachScript([](const Ref<Script>& script) { script->reload(); });
}

void DialogueCutscene::create() {
  Cutscene::create();
  parentDisabler = make<backend::utils::JivoParentDisabler>();
  dialogueCamera->paused = false;  // parentDisabler has paused all cameras, including dialogueCamera
  add(parentDisabler);
  try {
    // False means that the script cancelled the structure. There is then no box, so update()
    // ignores the accept key, and the script has to call close() itself.
    if (!load()) return;
  } catch (...) {
    // The error ends the cutscene instead of leaving an empty screen: unless a script vetoes it,
    // close() runs the callback and the game goes on.
    Logs::trace("Error while loading dialogue at "_s + dialoguePath + ": "_s + currentErrorText(), Level::ERROR);
    trace(backend::utils::CoolUtil::getLastExceptionStack());
    close();
  }
  dialogueScript->call("postCreate"_s);
}

// The order matters: readLine() looks up the typing sound of a speaker, so the characters must
// exist before the lines, and next() needs both the lines and the box.
bool DialogueCutscene::load() {
  auto event = EventManager::get<DialogueStructureEvent>()->recycle(dialogueData);
  const Delivery delivery(event);
  event->dialogueData = backend::utils::DataFile::readXml(dialoguePath);
  dialogueScript->call("structureLoaded"_s, {event});
  if (event->cancelled) return false;
  // Taken from the event, not from the file, because the script may have put another document
  // there.
  dialogueData = event->dialogueData;

  addCharacters();
  const bool forceBoxSound = dialogueData->get("forceBoxDefaultTxtSound"_s) == "true"_s;
  for (const Ref<Xml>& node : Access::nodes(dialogueData, "line"_s)) dialogueLines->push(readLine(node, forceBoxSound));
  // Added after the characters, and the text after the box, so that each is drawn over the one
  // before.
  add(dialogueBox = make<DialogueBox>(attribute(dialogueData, "box"_s, "default"_s)));
  if (dialogueBox->text) add(dialogueBox->text);
  next(true);
  return true;
}

void DialogueCutscene::addCharacters() {
  for (const Ref<Xml>& node : Access::nodes(dialogueData, "char"_s)) {
    const String name = node->get("name"_s);
    if (!name) continue;
    if (charMap->exists(name))
      Logs::trace("2 dialogue characters share the same name ("_s + name + ", "_s + name +
                  "). The old character has been replaced."_s);
    auto character = make<DialogueCharacter>(name, attribute(node, "position"_s, "default"_s));
    if (const String anim = node->get("defaultAnim"_s)) character->defaultAnim = anim;
    charMap->set(name, character);
    add(character);
  }
}

// Turns a <line> node into a record and loads its sounds right away, so that show() only has to
// play them. The full text is the sum of the formatted pieces, which are kept as well.
DialogueLine DialogueCutscene::readLine(const Ref<Xml>& node, bool forceBoxSound) {
  const Array<Record> format = XMLUtil::getTextFormats(XMLUtil::fixSpacingInNode(node));
  String text = "";
  for (const Record& piece : format) text += piece.get<String>("text"_s);

  const String speaker = attribute(node, "char"_s, "boyfriend"_s);
  String typing = node->get("textSound"_s);
  // The typing sound comes from the line, else from its speaker, unless the file forces the box's
  // sound. If neither has one, it stays null, and show() passes no list of sounds to the box.
  if (!typing && !forceBoxSound)
    if (Ref<DialogueCharacter> who = charMap->get(speaker); who && who->charData)
      typing = who->charData->get("textSound"_s);

  // Null means that the line leaves the volume alone. New music without a volume of its own starts
  // at 0.8.
  Null<double> musicVolume;
  if (node->exists("musicVolume"_s)) musicVolume = XMLUtil::number(node, "musicVolume"_s, 0.8);
  const String music = node->get("changeMusic"_s);
  return Record{
      {"text", text},
      {"format", format},
      {"char", speaker},
      {"bubble", attribute(node, "bubble"_s, "normal"_s)},
      {"callback", node->get("callback"_s)},
      {"changeDefAnim", node->get("changeDefAnim"_s)},
      {"speed", XMLUtil::number(node, "speed"_s, 0.05)},
      {"musicVolume", musicVolume},
      {"changeMusic", music ? FlxG::sound->load(Paths::music(music), musicVolume.value_or(0.8), true) : nullptr},
      {"playSound", sound(node->get("playSound"_s))},
      {"nextSound", sound(node->get("nextSound"_s))},
      {"textSound", sound(typing)}};
}

// Keeps the previous line, since end() needs its bubble for the closing animation when curLine is
// already null.
DialogueLine DialogueCutscene::set_curLine(const DialogueLine& value) {
  lastLine = curLine;
  return curLine.value = value;
}

void DialogueCutscene::next(bool playFirst) {
  // The script gets only playFirst as its argument, but it can take the event from EventManager and cancel it.
  const auto event = EventManager::get<DynamicEvent>()->recycle(playFirst);
  dialogueScript->call("next"_s, {playFirst});
  // Returns before the queue is touched, so a held-back line is not lost: the following call to
  // next() shows it.
  if (event->cancelled || !canProceed) return;
  // An empty queue gives a null line, which leads to end() without a call of postNext.
  curLine = dialogueLines->isEmpty() ? DialogueLine() : dialogueLines->shift();
  if (!curLine) return end();
  show(curLine, playFirst);
  dialogueScript->call("postNext"_s, {playFirst});
}

void DialogueCutscene::show(const DialogueLine& line, bool playFirst) {
  auto warn = [this](const String& slip) { Logs::trace(dialoguePath + ": "_s + slip, Level::WARNING); };
  // Runs before the characters and the box change, so the callback can still prepare them. A wrong
  // name gives a warning, but the call is made anyway.
  if (const String callback = line.callback()) {
    if (!dialogueScript->get(callback).to<Function>())
      warn("the callback \""_s + callback + "\" is no function of the script beside it"_s);
    dialogueScript->call(callback, {playFirst});
  }
  const String speaker = line.speaker(), bubble = line.bubble();
  for (const auto& [name, character] : charMap)
    if (character && name != speaker) character->hide();
  if (dialogueBox) {
    if (Ref<DialogueCharacter> who = charMap->get(speaker)) {
      const String anim = line.changeDefAnim();
      // The new default stays with the character for later lines.
      if (anim) who->defaultAnim = anim;
      dialogueBox->popupChar(who, static_cast<bool>(anim));
    } else if (!speaker.isEmpty()) {
      warn("\""_s + speaker + "\" speaks, but stands in no <char> above"_s);
    }
    // Picks the opening animation that the box really has. For a first line with the bubble
    // "normal" it tries "normal-firstOpen", then "normal-open", and otherwise leaves the suffix
    // empty. Later lines start with "-open".
    auto opening = [&](const char* suffix) { return dialogueBox->hasAnimation(bubble + suffix) ? suffix : ""; };
    String suffix = playFirst ? opening("-firstOpen") : "";
    if (suffix.isEmpty()) suffix = opening("-open");
    const Ref<FlxSound> typing = line.sound("textSound"_s);
    dialogueBox->playBubbleAnim(bubble, suffix, line.text(), line.format(), line.speed(), line.sound("nextSound"_s),
                                typing ? Array<Ref<FlxSound>>{typing} : nullptr, !suffix.isEmpty(), !playFirst);
  }
  if (const Ref<FlxSound> once = line.sound("playSound"_s)) once->play(true);
  changeMusic(line);
}

void DialogueCutscene::changeMusic(const DialogueLine& line) {
  if (const Ref<FlxSound> music = line.sound("changeMusic"_s)) {
    if (curMusic) curMusic->destroy();
    curMusic = music;
    // The sound still has the volume with which readLine() loaded it; this becomes the target of
    // the fade, which takes one second from silence.
    const double volume = music->volume;
    music->play();
    music->fadeIn(1, 0, volume);
  } else if (const Null<double> volume = line.musicVolume(); volume && curMusic) {
    // A running fade would overwrite the new volume in the next frame.
    if (curMusic->fadeTween) curMusic->fadeTween->cancel();
    curMusic->volume = *volume;
  }
}

// Plays the closing animation of the last bubble, if the box has one, and closes when it finishes.
// ending_ marks that this has begun: a second call during the animation closes at once, without
// the sound.
void DialogueCutscene::end() {
  const String closing = lastLine ? lastLine.bubble() + "-close"_s : String();
  if (dialogueBox && dialogueBox->active && !ending_ && dialogueBox->hasAnimation(closing)) {
    ending_ = true;
    dialogueBox->playBubbleAnim(lastLine.bubble(), "-close"_s);
    dialogueBox->animationController()->finishCallback = flixel::util::whileAlive(this, [this] { close(); });
    return;
  }
  if (dialogueBox && !ending_) FlxG::sound->play(dialogueBox->nextSFX);
  close();
}

void DialogueCutscene::update(double elapsed) {
  Cutscene::update(elapsed);
  dialogueScript->call("update"_s, OneArgument(elapsed));
  // While the box is still busy with a line, the key only hurries it; moving on takes another
  // press.
  if (!dialogueBox || !controls->ACCEPT) return;
  if (dialogueBox->dialogueEnded)
    next();
  else
    dialogueBox->hurry();
}

void DialogueCutscene::beatHit(int curBeat) {
  Cutscene::beatHit(curBeat);
  dialogueScript->call("beatHit"_s, {curBeat});
}

// One event goes to all the scripts, so each of them can veto, and the others are still called.
// After a veto the cutscene stays open and the callback is kept, until close() is called again.
void DialogueCutscene::close() {
  auto event = make<CancellableEvent>();
  eachScript([&](const Ref<Script>& script) { script->call("close"_s, {event}); });
  if (!event->cancelled) Cutscene::close();
}

void DialogueCutscene::destroy() {
  // Music marked as persistent plays on after the dialogue.
  if (curMusic && !curMusic->persist) curMusic->destroy();
  endScript(dialogueScript);
  Cutscene::destroy();
  if (cutscene.get() == this) cutscene = nullptr;  // the callback may have opened another dialogue
  // Comes last, because the members use this camera until Cutscene::destroy() has released them.
  FlxG::cameras->remove(dialogueCamera);
}

}  // namespace jivo::game::cutscenes
