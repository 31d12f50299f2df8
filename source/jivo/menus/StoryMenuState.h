// Story menu: a list of weeks. For the selected week it shows the title, tracks, characters, difficulty and best score.
//
// "data/weeks/weeks.txt" lists the weeks in order; without that file, all files in "data/weeks/weeks" are listed. If a
// mod has weeks, the game's own aren't shown. Events that scripts can cancel or change: onChangeWeek,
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
  double lerpScore = 0;  // the score that is shown; moves towards intendedScore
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
  // Adds the ids of one source's weeks to "weeks". Returns true if the source has none.
  virtual bool getWeeksFromSource(Array<String> weeks, Null<bool> source);
  virtual void selectWeek();

 private:
  StoryWeek week() const;     // the selected week, or null
  String difficulty() const;  // the selected difficulty, or null
  void addArrows();
  void addWeek(const StoryWeek& week, int place);
  StoryWeek readWeek(const String& id, int place);
};

}  // namespace jivo::menus
