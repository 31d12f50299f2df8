/*
 * Runs the story menu, from building the screen to starting the chosen week. create() loads the
 * weeks and then forces changeWeek(), which fills in what depends on the week and in turn forces
 * changeDifficulty(), which sets the score and the difficulty picture. update() passes key presses
 * to the same two methods. Changes, going back and selecting a week are first offered to scripts
 * as events. canSelect blocks the keys from the moment a week is chosen.
 */
#include "jivo/menus/StoryMenuState.h"

#include "flixel/FlxG.h"
#include "flixel/tweens/misc/VarTween.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxTimer.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/events/WeekSelectEvent.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/utils/DiscordUtil.h"
#include "jivo/game/PlayState.h"
#include "jivo/menus/MainMenuState.h"
#include "jivo/menus/MenuItem.h"
#include "jivo/menus/ui/Choice.h"
#include "jivo/savedata/JivoSave.h"

namespace jivo::menus {
namespace {

using backend::JivoText;
using backend::assets::Paths;
using backend::scripting::EventManager;
using backend::utils::CoolSfx;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::text::FlxText;
using flixel::tweens::FlxTween;
using game::PlayState;
namespace events = backend::scripting::events;

constexpr int kCharacterCount = 3;  // number of characters that the menu shows for a week

Ref<FlxSprite> block(double y, int height, int color) {
  auto sprite = make<FlxSprite>(0, y);
  sprite->makeSolid(FlxG::width, height);
  sprite->color = color;
  // The layout reads the height of these blocks, so the hitbox has to match the drawn size.
  sprite->updateHitbox();
  return sprite;
}

}  // namespace

StoryWeek StoryMenuState::week() const {
  // Null if the index is out of range, as it is when no weeks were loaded. Callers test for this.
  return curWeek >= 0 && curWeek < weeks.length() ? weeks[curWeek] : StoryWeek();
}

String StoryMenuState::difficulty() const {
  const Array<String> names = week() ? week().difficulties() : nullptr;
  return names && curDifficulty >= 0 && curDifficulty < names.length() ? names[curDifficulty] : String();
}

// The week titles are added before blackBar and weekBG, because the titles scroll behind both.
void StoryMenuState::create() {
  MusicBeatState::create();
  // Has to come before the loops below, which make a title and difficulty pictures for each loaded
  // week.
  loadXMLs();
  // Keeps the menu running and visible behind a substate.
  persistentUpdate = persistentDraw = true;
  bgColor = 0xff0b1b2b;

  const String font = Paths::font("vcr.ttf");
  blackBar = block(0, 56, 0xff000000);
  backend::system::framerate::Framerate::offset->y = blackBar->height;  // moves the frame rate display below the score
  scoreText = make<JivoText>(10, 10, 0, "SCORE: -", 36);
  scoreText->setFormat(font, 32);
  weekTitle = make<FlxText>(10, 10, FlxG::width - 20, "", 32);
  weekTitle->setFormat(font, 32, -1, "right");
  weekTitle->alpha = 0.7;
  weekBG = block(56, 400, 0xfff9cf51);
  // Needs weekBG for its height. It also has to precede addWeek(), which fits the difficulty
  // pictures between the two arrows.
  addArrows();
  tracklist = make<JivoText>(16, weekBG->y + weekBG->height + 44, static_cast<int>((FlxG::width - 400) * 0.5 - 80),
                             "TRACKS", 32);
  tracklist->alignment = "center";
  tracklist->color = 0xffe55777;

  add(weekSprites = make<flixel::FlxTypedGroup>());
  for (const Ref<FlxSprite>& part : Array<Ref<FlxSprite>>{blackBar, scoreText, weekTitle, weekBG, tracklist}) {
    // Keeps the part in place when the camera scrolls.
    part->scrollFactor->set();
    add(part);
  }
  add(characterSprites = make<flixel::FlxTypedGroup>());
  // The sprites stand for positions, not characters. changeWeek() gives each one the character of
  // the selected week.
  for (int i = 0; i < kCharacterCount; ++i) characterSprites->add(make<MenuCharacterSprite>(i));
  for (int i = 0; i < weeks.length(); ++i) addWeek(weeks[i], i);

  // Forced, because a change of 0 would otherwise return at once and leave the texts and
  // characters empty.
  changeWeek(0, true);
  backend::utils::DiscordUtil::call("onMenuLoaded", {"Story Menu"});
  CoolUtil::playMenuSong();
}

void StoryMenuState::addArrows() {
  const double y = weekBG->y + weekBG->height + 20;
  // On a screen 1280 wide, the left arrow starts at 840.
  leftArrow = make<FlxSprite>((FlxG::width + 400) * 0.5, y);
  rightArrow = make<FlxSprite>(FlxG::width - 10, y);
  auto show = [this](const Ref<FlxSprite>& arrow, const String& direction) {
    arrow->frames = Paths::getFrames("menus/storymenu/assets");
    arrow->animation->addByPrefix("idle", "arrow "_s + direction);
    arrow->animation->addByPrefix("press", "arrow push "_s + direction, 24, false);
    arrow->animation->play("idle");
    arrow->antialiasing = true;
    add(arrow);
  };
  show(leftArrow, "left");
  show(rightArrow, "right");
  // The width is known only after show() has loaded the frames. The right edge ends up 10 pixels
  // from the edge of the screen.
  rightArrow->x -= rightArrow->width;
}

void StoryMenuState::addWeek(const StoryWeek& week, int place) {
  // Titles start 120 pixels apart: the first at 480, the third at 720. changeWeek() then sets the
  // targetY of each.
  weekSprites->add(make<MenuItem>(0, place * 120 + 480, "menus/storymenu/weeks/"_s + week.sprite()));
  const double left = leftArrow->x + leftArrow->width;
  for (const String& difficulty : week.difficulties()) {
    const String name = difficulty.toLowerCase();
    // Weeks share one picture per difficulty, whatever the case of the name: "Hard" and "hard" are
    // the same entry.
    if (difficultySprites.exists(name)) continue;
    auto sprite = make<FlxSprite>(left, leftArrow->y);
    CoolUtil::loadAnimatedGraphic(sprite, Paths::image("menus/storymenu/difficulties/"_s + name));
    // The available space runs from the right edge of the left arrow to the left edge of the right
    // arrow.
    CoolUtil::setUnstretchedGraphicSize(sprite, static_cast<int>(rightArrow->x - left),
                                        static_cast<int>(leftArrow->height), false, 1);
    sprite->antialiasing = true;
    sprite->scrollFactor->set();
    add(sprite);
    difficultySprites.set(name, sprite);
  }
}

void StoryMenuState::update(double elapsed) {
  MusicBeatState::update(elapsed);
  lerpScore = lerp(lerpScore, intendedScore, 0.5);
  // Adding 0.5 before rounding down rounds to the nearest number, so 999.6 is shown as 1000.
  scoreText->text = "WEEK SCORE:"_s + Value(CoolUtil::floorInt(lerpScore + 0.5)).toString();

  Ref<backend::system::Controls> keys = controls;
  if (leftArrow) leftArrow->animation->play(canSelect && keys->LEFT ? "press"_s : "idle"_s);
  if (rightArrow) rightArrow->animation->play(canSelect && keys->RIGHT ? "press"_s : "idle"_s);
  // The score and arrows above are still updated after a week is chosen, but keys no longer have
  // an effect.
  if (!canSelect) return;

  if (keys->BACK) goBack();
  changeDifficulty(keys->RIGHT_P - keys->LEFT_P);
  changeWeek(ui::steps(keys));
  // Comes after both changes, so a selection that moved in the same frame is the one that gets
  // accepted.
  if (keys->ACCEPT) selectWeek();
}

void StoryMenuState::goBack() {
  if (event("onGoBack"_s, make<events::CancellableEvent>())->cancelled) return;
  CoolUtil::playMenuSFX(CoolSfx::CANCEL);
  FlxG::switchState(make<MainMenuState>());
}

void StoryMenuState::changeWeek(int change, bool force) {
  if (change == 0 && !force) return;
  auto ask = [&](auto& choice) {
    event("onChangeWeek"_s, choice);
    // Set after the scripts have seen the choice. A forced change, such as the one in create(), is
    // therefore silent.
    choice->playMenuSFX = !force;
  };
  if (!ui::moveSelection(curWeek, weeks.length(), change, ask, 1)) return;
  // Distance from the selected week, which gets 0. The title before it gets -1 and the one after
  // it 1.
  for (int i = 0; i < weekSprites->length; ++i)
    if (Ref<MenuItem> item = weekSprites->members[i].as<MenuItem>()) item->targetY = i - curWeek;

  const StoryWeek shown = week();
  auto tracks = Array<String>::make();
  if (shown)
    for (const StoryWeekSong& song : shown.songs())
      if (!song.hide()) tracks.push(song.name().toUpperCase());
  tracklist->text = "TRACKS\n\n"_s + tracks.join("\n");
  // Back to full size before fitting, or the size fitted to the previous week's tracks would carry
  // over.
  tracklist->size = 32;
  ui::fitText(tracklist, FlxG::width, FlxG::height - tracklist->y - 10);
  weekTitle->text = shown && shown.name() ? shown.name() : ""_s;
  const auto people = shown ? shown.chars() : Array<String>::make();
  for (int i = 0; i < characterSprites->length; ++i)
    if (auto place = characterSprites->members[i].as<MenuCharacterSprite>()) {
      // Positions beyond the end of the list get no character. Neither does a name whose file
      // couldn't be read, since it isn't in the map.
      const String name = i < people.length() ? people[i] : String();
      place->changeCharacter(name ? characters.get(name) : MenuCharacterInfo());
    }
  // The new week can have other difficulties and has its own score, so this runs even though the
  // index is unchanged.
  changeDifficulty(0, true);
}

void StoryMenuState::changeDifficulty(int change, bool force) {
  if ((change == 0 && !force) || !week()) return;
  auto ask = [this](auto& choice) { event("onChangeDifficulty"_s, choice); };
  if (!ui::moveSelection(curDifficulty, week().difficulties().length(), change, ask, 0)) return;
  const String name = difficulty() ? difficulty().toLowerCase() : ""_s;
  // Read before the comparison of names below: another week with the same difficulty still has a
  // different score.
  intendedScore = savedata::JivoSave::getWeekHighscore(week().id(), name).score();
  // The right picture is already showing, so its entrance isn't played again.
  if (name == __oldDiffName) return;
  __oldDiffName = name;
  for (const auto& [other, sprite] : difficultySprites) sprite->visible = false;
  Ref<FlxSprite> sprite = difficultySprites.get(name);
  if (!sprite) return;
  // A tween that is still running would go on writing the position and alpha set below.
  if (__lastDifficultyTween) __lastDifficultyTween->cancel();
  sprite->visible = true;
  sprite->alpha = 0;
  sprite->y = leftArrow->y - 15;
  // The picture drops 15 pixels into place while it fades in.
  __lastDifficultyTween = FlxTween::tween(sprite, {{"y", leftArrow->y.get()}, {"alpha", 1}}, 0.07);
}

void StoryMenuState::selectWeek() {
  if (!week()) return;
  // Scripts can change the values in the event, so the code below reads the week and difficulty
  // from it and not from the selection.
  auto event = EventManager::get<events::WeekSelectEvent>()->recycle(week(), difficulty(), curWeek, curDifficulty);
  if (this->event("onWeekSelect"_s, event)->cancelled) return;
  PlayState::loadWeek(event->week, event->difficulty);
  canSelect = false;
  CoolUtil::playMenuSFX(CoolSfx::CONFIRM);
  for (const Ref<MenuCharacterSprite>& person : characterSprites->members.as<Ref<MenuCharacterSprite>>())
    if (person && person->animation->exists("confirm")) person->animation->play("confirm");
  // Leaves a second for the confirm animations and the flashing title before the song's state
  // replaces the menu.
  make<flixel::util::FlxTimer>()->start(1,
                                        flixel::util::whileAlive(this, [] { FlxG::switchState(make<PlayState>()); }));
  // The index comes from the event, where a script may have set it, so it is checked first.
  if (event->weekID >= 0 && event->weekID < weekSprites->length)
    if (auto item = weekSprites->members[event->weekID].as<MenuItem>()) item->startFlashing();
}

void StoryMenuState::onSwitchVetoed() {
  MusicBeatState::onSwitchVetoed();
  // The switch was refused and the menu stays, so the keys that selectWeek() turned off have to
  // work again.
  canSelect = true;
}

void StoryMenuState::destroy() {
  MusicBeatState::destroy();
  // Returns the points that addCharacter() took from the pool.
  for (const auto& [name, character] : characters)
    if (character && character.offset()) character.offset()->put();
}

}  // namespace jivo::menus
