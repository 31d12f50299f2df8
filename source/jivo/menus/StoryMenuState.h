// The weeks of the story: what each is called, its songs and people, the best score, and the difficulties.
//
// "data/weeks/weeks.txt" names them in their order; without it there are all files of "data/weeks/weeks". Those of
// mods take the place of the game's own. Scripts may refuse or redirect what the player does: onChangeWeek,
// onChangeDifficulty, onWeekSelect, onGoBack.
#pragma once

#include "jivo/backend/MusicBeatState.h"
#include "jivo/menus/MenuCharacterSprite.h"
#include "jivo/menus/StoryWeek.h"

namespace flixel::text {
class FlxText;
}
namespace flixel::tweens {
class FlxTween;
}
namespace jivo::backend {
class JivoText;
}

namespace jivo::menus {

class StoryMenuState : public backend::MusicBeatState {
 public:
  using Self = StoryMenuState;

  Map<String, MenuCharacterInfo> characters = Map<String, MenuCharacterInfo>::make();
  Array<StoryWeek> weeks = Array<StoryWeek>::make();
  Ref<backend::JivoText> scoreText;
  Ref<backend::JivoText> tracklist;
  Ref<flixel::text::FlxText> weekTitle;
  int curDifficulty = 0;
  int curWeek = 0;
  Map<String, Ref<flixel::FlxSprite>> difficultySprites = Map<String, Ref<flixel::FlxSprite>>::make();
  Ref<flixel::FlxSprite> weekBG;
  Ref<flixel::FlxSprite> leftArrow;
  Ref<flixel::FlxSprite> rightArrow;
  Ref<flixel::FlxSprite> blackBar;
  double lerpScore = 0;  // shown, on its way to the next one
  int intendedScore = 0;
  bool canSelect = true;
  Ref<flixel::FlxTypedGroup> weekSprites;
  Ref<flixel::FlxTypedGroup> characterSprites;
  Ref<flixel::tweens::FlxTween> __lastDifficultyTween;
  String __oldDiffName;

  void create() override;
  void update(double elapsed) override;
  void destroy() override;
  HIDDEN void onSwitchVetoed() override;
  virtual void goBack();
  virtual void changeWeek(int change, bool force = false);
  virtual void changeDifficulty(int change, bool force = false);
  virtual void loadXMLs();
  virtual void addCharacter(const String& charName);
  // Adds the names of its files; true when a source has none.
  virtual bool getWeeksFromSource(Array<String> weeks, Null<bool> source);
  virtual void selectWeek();

 private:
  StoryWeek week() const;     // null when there is none
  String difficulty() const;  // likewise
  void addArrows();
  void addWeek(const StoryWeek& week, int place);
  StoryWeek readWeek(const String& id, int place);
};

}  // namespace jivo::menus
