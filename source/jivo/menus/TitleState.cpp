/*
 * Plays an intro of texts timed to the beats of the music, then shows the title screen until the
 * player continues to the main menu. construct() sets a default intro in titleLines, keyed by
 * beat, and loadXML() can replace it. beatHit() shows the entry for each beat and calls
 * skipIntro() at titleLength, while Enter or Start calls it sooner. After that, skippedIntro and
 * transitioning decide what the next press does.
 */
#include "jivo/menus/TitleState.h"

#include "flixel/FlxG.h"
#include "flixel/input/gamepad/FlxGamepadManager.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxAxes.h"
#include "flixel/util/FlxTimer.h"
#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/ui/Alphabet.h"
#include "jivo/options/Options.h"
#include "runtime/Std.h"

namespace jivo::menus {
namespace {

using backend::assets::Paths;
using backend::utils::CoolSfx;
using backend::utils::CoolUtil;
using backend::utils::DataFile;
using flixel::FlxG;
using flixel::FlxSprite;

constexpr int kBlack = 0xff000000;

Ref<FlxSprite> blackCover() {
  Ref<FlxSprite> cover = make<FlxSprite>();
  cover->makeGraphic(FlxG::width, FlxG::height, kBlack);
  return cover;
}

// Falls back to "otherwise" both when the attribute is missing and when its text isn't a number.
int number(const Ref<Xml>& node, const String& attribute, int otherwise) {
  const String text = node->get(attribute);
  const Null<int> value = text ? Std::parseInt(text) : Null<int>();
  return value ? *value : otherwise;
}

Record pictureOf(const Ref<Xml>& node) {
  Record picture{{"path", node->get("path"_s)}};
  // Left out of the record when missing, so that it can be told apart from a name that was given.
  // Flips count only if the text is exactly "true", and a missing scale becomes 1.
  if (node->exists("name"_s)) picture.set("name"_s, node->get("name"_s));
  picture.set("flipX"_s, node->get("flipX"_s) == "true"_s);
  picture.set("flipY"_s, node->get("flipY"_s) == "true"_s);
  const String scale = node->get("scale"_s);
  picture.set("scale"_s, CoolUtil::getDefault(scale ? Std::parseFloat(scale) : Value(), 1));
  return picture;
}

Array<Value> linesOf(const Ref<Xml>& text) {
  auto lines = Array<Value>::make();
  for (const Ref<Xml>& node : Access::elements(text)) {
    const String name = node->nodeName;
    if (name == "line"_s && node->exists("text"_s)) lines.push(node->get("text"_s));
    // Writes a placeholder in the same form as the default intro: line="2" becomes "{introText2}".
    // Nodes that lack their attribute are skipped.
    if (name == "introtext"_s && node->exists("line"_s)) lines.push("{introText"_s + node->get("line"_s) + "}"_s);
    if (name == "sprite"_s && node->exists("path"_s)) lines.push(pictureOf(node));
  }
  return lines;
}

}  // namespace

// Sets the default intro, which loadXML() replaces if titlescreen.xml describes an intro.
void TitleState::construct(bool scriptsAllowed, const String& scriptName) {
  // Each entry holds the full list of lines for its beat, so beat 3 repeats the four names of beat
  // 1 before adding "present". A beat without an entry, such as 2, leaves the screen as it is.
  auto at = [this](int beat, const Array<Value>& lines) { titleLines.set(beat, make<IntroText>(lines)); };
  const Record partner{{"path", "menus/titlescreen/brevane_logo"}, {"name", "brevaneLogo"}, {"scale", 0.8}};
  at(1, {"Wick", "Morrow", "Oona", "The Engine"});
  at(3, {"Wick", "Morrow", "Oona", "The Engine", "present"});
  at(4, nullptr);
  at(5, {"In association", "with"});
  at(7, {"In association", "with", "brevane", partner});
  at(8, nullptr);
  at(9, {"{introText1}"});
  at(11, {"{introText1}", "{introText2}"});
  at(12, nullptr);
  at(13, {"Lamps"});
  at(14, {"Lamps", "of"});
  at(15, {"Lamps", "of", "Lowlight"});
  MusicBeatState::construct(scriptsAllowed, scriptName);
}

void TitleState::create() {
  // Both bounds of the random number are inclusive, hence the - 1. Without any lines, curWacky
  // keeps the value it had.
  if (Array<Array<String>> lines = getIntroTextShit(); lines && !lines.isEmpty())
    curWacky = lines[FlxG::random->int_(0, lines.length() - 1)];
  skipTransIn = true;
  // Runs before the base class's create(), so the sprites and texts exist by the time scripts
  // load.
  startIntro();
  MusicBeatState::create();
  backend::utils::DiscordUtil::call("onMenuLoaded", {"Title Screen"});
}

Array<Array<String>> TitleState::getIntroTextShit() {
  auto lines = Array<Array<String>>::make();
  const String text = DataFile::attempt("Failed to load the title screen's intro text"_s,
                                        [] { return CoolUtil::assetText(Paths::txt("titlescreen/introText")); });
  // Each line of the file is one choice, cut into parts at "--": "a--b" gives "a" and "b". If the
  // file couldn't be loaded, the list stays empty.
  if (text)
    for (const String& line : text.split("\n"_s)) lines.push(line.split("--"_s));
  return lines;
}

void TitleState::startIntro() {
  persistentUpdate = true;
  // What is added later is drawn on top: background, sprites, prompt, black cover, intro texts.
  // The cover hides the title screen during the intro but not the texts.
  add(blackCover());
  add(titleScreenSprites = make<backend::MusicBeatGroup>());
  loadXML();
  // loadXML() may have set the prompt from a "press-enter" node. This is the default one.
  if (!titleText) {
    titleText = make<FlxSprite>(100, FlxG::height * 0.8);
    titleText->frames = Paths::getFrames("menus/titlescreen/titleEnter");
    titleText->animation->addByPrefix("idle", "Press Enter to Begin", 24);
    titleText->animation->addByPrefix("press", "ENTER PRESSED", 24);
    titleText->antialiasing = true;
    titleText->animation->play("idle");
    titleText->updateHitbox();
  }
  add(titleText);
  textGroup = make<flixel::FlxTypedGroup>();
  add(blackScreen = blackCover());
  FlxG::mouse->visible = false;
  // initialized is set at the end of this method, so a run that finds it set skips the intro and
  // leaves the music alone. skipIntro() needs both blackScreen and textGroup, so it can't be
  // called any earlier.
  if (initialized) skipIntro();
  add(textGroup);
  // Starts the music after the images and texts are loaded: the intro follows the beats of the music, and beats during
  // loading would be missed. Only the screen's scripts are loaded later.
  if (!std::exchange(initialized, true)) CoolUtil::playMenuSong(true);
}

// Reads titlescreen.xml. After an error in the file, the part before the error still applies.
void TitleState::loadXML() {
  const String complaint = "Failed to load titlescreen XML";
  xml = DataFile::xml(Paths::xml("titlescreen/titlescreen"), complaint);
  // Without an intro node the default intro stays, and the sprite groups aren't read either.
  if (!xml || !Access::hasNode(xml, "intro"_s)) return;
  DataFile::attempt(complaint, [this] {
    const Ref<Xml> intro = Access::node(xml, "intro"_s);
    // Starts from an empty map, or default texts would appear on beats that the file doesn't
    // mention.
    titleLines = Map<int, Ref<IntroText>>::make();
    if (intro->exists("length"_s)) titleLength = number(intro, "length"_s, 16);
    for (const Ref<Xml>& group : Access::nodes(xml, "sprites"_s)) loadSprites(group);
    // Texts without a valid beat go to beat 0, and of two texts for the same beat the later one
    // stays.
    for (const Ref<Xml>& text : Access::nodes(intro, "text"_s))
      titleLines.set(number(text, "beat"_s, 0), make<IntroText>(linesOf(text)));
    return true;
  });
}

void TitleState::loadSprites(const Ref<Xml>& group) {
  String folder = group->exists("folder"_s) ? group->get("folder"_s) : ""_s;
  // Adds the slash if it is missing, so "a/b" and "a/b/" give the same paths.
  if (!folder.isEmpty() && !folder.view().ends_with('/')) folder = folder + "/"_s;
  for (const Ref<Xml>& node : Access::elements(group)) {
    Ref<backend::JivoSprite> sprite = backend::utils::XMLUtil::createSpriteFromXML(node, folder);
    // The prompt stays out of the group, because startIntro() adds it separately, above these
    // sprites.
    if (node->nodeName == "press-enter"_s)
      titleText = sprite;
    else
      titleScreenSprites->add(sprite);
  }
}

void TitleState::beatHit(int curBeat) {
  MusicBeatState::beatHit(curBeat);
  if (skippedIntro) return;
  // Compared with >= so that the intro also ends if the exact beat is missed. With a length of 16,
  // beat 16 ends it.
  if (curBeat >= titleLength) return skipIntro();
  if (Ref<IntroText> text = titleLines.get(curBeat)) text->show();
}

void TitleState::update(double elapsed) {
  using flixel::input::keyboard::FlxKey;
  if (FlxG::keys->justPressed->check(FlxKey::F)) FlxG::fullscreen = !FlxG::fullscreen;
  const Ref<flixel::input::gamepad::FlxGamepad> pad = FlxG::gamepads->lastActive;
  if (FlxG::keys->justPressed->check(FlxKey::ENTER) || (pad && pad->justPressed->START)) {
    // The first press ends the intro, the second starts the move to the main menu, and a third one
    // during the wait goes there at once.
    if (!skippedIntro) {
      CoolUtil::playMenuSFX(CoolSfx::SCROLL, 0.7);
      skipIntro();
    } else if (!transitioning) {
      pressEnter();
    } else {
      // Ends the flash or fade that pressEnter() started.
      FlxG::camera->stopFX();
      goToMainMenu();
    }
  }
  MusicBeatState::update(elapsed);
}

void TitleState::showPrompt(const String& animation) {
  // A prompt from the XML file is a JivoSprite and plays through playAnim(), while the default one
  // is a plain FlxSprite.
  if (Ref<backend::JivoSprite> drawn = titleText.as<backend::JivoSprite>())
    drawn->playAnim(animation, true);
  else
    titleText->animation->play(animation);
}

void TitleState::onSwitchVetoed() {
  MusicBeatState::onSwitchVetoed();
  // The main menu isn't coming after all, so the next press has to count as a fresh pressEnter(),
  // with the prompt back in its idle animation.
  transitioning = false;
  showPrompt("idle");
}

void TitleState::flash(const Function& then) {
  if (options::Options::flashingMenu) return FlxG::camera->flash(-1, 1, then);
  // Without flashing, the screen fades to white for a second and back for another. "then"
  // therefore runs after two seconds instead of one.
  FlxG::camera->fade(-1, 1, false, Function([then] { FlxG::camera->fade(-1, 1, true, then); }));
}

void TitleState::pressEnter() {
  showPrompt("press");
  flash();
  CoolUtil::playMenuSFX(CoolSfx::CONFIRM, 0.7);
  transitioning = true;
  // Two seconds is also how long the gentler fade in flash() takes.
  make<flixel::util::FlxTimer>()->start(
      2, flixel::util::whileAlive(this, [this](Ref<flixel::util::FlxTimer>) { goToMainMenu(); }));
}

void TitleState::goToMainMenu() { FlxG::switchState(make<MainMenuState>()); }

void TitleState::skipIntro() {
  // Enter, the last beat and startIntro() can each lead here, but the cover may be removed and
  // destroyed only once.
  if (skippedIntro) return;
  if (options::Options::flashingMenu)
    FlxG::camera->flash(-1, 4);
  else
    FlxG::camera->fade(kBlack, 1, true);
  remove(blackScreen);
  blackScreen->destroy();
  // Removed but not destroyed, because startIntro() adds the group again after calling this
  // method.
  remove(textGroup);
  skippedIntro = true;
}

// Lines are 60 pixels apart, or more if the font is higher, so that they don't overlap.
void TitleState::addLine(const String& text, int place) {
  // A throwaway letter that is never added to the screen, used to measure the height of the font.
  Ref<ui::Alphabet> sample = make<ui::Alphabet>(0, 0, "A", true);
  const double distance = std::max(60.0, sample->height.get());
  sample->destroy();
  Ref<ui::Alphabet> line = make<ui::Alphabet>(0, 200 + distance * place, text, true);
  line->screenCenter(flixel::util::FlxAxes::X);
  textGroup->add(line);
}

void TitleState::createCoolText(const Array<String>& textArray) {
  // An empty text is skipped but keeps its place, which leaves a gap between the lines around it.
  for (int i = 0; i < textArray.length(); ++i)
    if (textArray[i] && !textArray[i].isEmpty()) addLine(textArray[i], i);
  fitOnScreen();
}

// If the lines don't fit, they start higher. If that isn't enough, they also get closer together.
void TitleState::fitOnScreen() {
  constexpr double kMargin = 20;
  const Array<Ref<FlxSprite>> lines = textGroup->members.as<Ref<FlxSprite>>();
  if (lines.isEmpty()) return;
  // "way" is the distance from the top of the first line to the top of the last one.
  const double first = lines[0]->y, way = lines.last()->y - first, height = lines.last()->height;
  const double room = FlxG::height - 2 * kMargin - height,
               start = std::min(first, FlxG::height - kMargin - height - way);
  // The last line already ends above the bottom margin, so nothing moves.
  if (start == first) return;
  // Take a screen 720 high and lines of height 60 that start at 200. With 11 lines, way is 600 and
  // start is 40, so they just move up by 160. With 13, way is 720 and start would be -80, so the
  // first line goes to 20 and the distances shrink by 620/720. The last line then starts at 640
  // and ends at 700, on the margin.
  for (const Ref<FlxSprite>& line : lines)
    line->y = std::max(start, kMargin) + (line->y - first) * std::min(1.0, room / way);
}

// Continues below the lines already there. Unlike createCoolText(), it doesn't move them to make
// room.
void TitleState::addMoreText(const String& text) { addLine(text, textGroup->length); }

void TitleState::deleteCoolText() {
  // The array shrinks with each pass, so the first entry is taken until none is left. Null entries
  // are dropped too.
  while (!textGroup->members.isEmpty()) {
    Ref<flixel::FlxBasic> first = textGroup->members[0];
    if (first) first->destroy();
    textGroup->members.shift();
  }
}

}  // namespace jivo::menus
