// Freeplay menu: a list of songs. For the selected song it shows the best score, the difficulty and the play mode, and
// after a moment it plays the song's music.
//
// Events that scripts can cancel or change: onChangeSelection, onChangeDiff, onChangeCoopMode, onSelect,
// onUpdateOptionsAlpha.
#pragma once

#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/chart/ChartData.h"

namespace flixel {
class FlxSprite;
}
namespace flixel::text {
class FlxText;
}
namespace jivo::backend::utils {
class FlxInterpolateColor;
}
namespace jivo::game {
class HealthIcon;
}

namespace jivo::menus {

class FreeplaySonglist;

class FreeplayState : public backend::MusicBeatState {
 public:
  using Self = FreeplayState;

  Array<backend::chart::ChartMetaData> songs = Array<backend::chart::ChartMetaData>::make();
  int curSelected = 0;
  int curDifficulty = 1;
  int curCoopMode = 0;
  Ref<flixel::text::FlxText> scoreText;
  Ref<flixel::text::FlxText> diffText;
  Ref<flixel::text::FlxText> coopText;
  int lerpScore = 0;  // the score that is shown; moves towards intendedScore
  int intendedScore = 0;
  Ref<FreeplaySonglist> songList;
  Ref<flixel::FlxSprite> scoreBG;
  Ref<flixel::FlxSprite> bg;
  bool canSelect = true;
  Ref<flixel::FlxTypedGroup> grpSongs;  // the song names, each an Alphabet
  bool curPlaying = false;              // not used by the engine
  Array<Ref<game::HealthIcon>> iconArray = Array<Ref<game::HealthIcon>>::make();
  Ref<backend::utils::FlxInterpolateColor> interpColor;
  double timeUntilAutoplay = 1;  // debounce: seconds from the last change of the selection until its music starts
  bool disableAutoPlay = false;
  bool disableAsyncLoading = false;
  double autoplayElapsed = 0;
  bool songInstPlaying = true;
  String curPlayingInst;
  bool __opponentMode = false;
  bool __coopMode = false;
  Array<String> coopLabels{"[TAB] Solo", "[TAB] Opponent Mode", "[TAB] Co-Op Mode", "[TAB] Co-Op Mode (Switched)"};

  void create() override;
  void update(double elapsed) override;
  virtual void updateCoopModes();
  virtual void select();
  virtual void convertChart();  // saves the selected chart in the game's own folder, in the engine's format
  virtual void changeDiff(int change = 0, bool force = false);
  virtual void updateScore();
  virtual void changeCoopMode(int change = 0, bool force = false);
  virtual void changeSelection(int change = 0, bool force = false);
  virtual void updateOptionsAlpha();

 private:
  backend::chart::ChartMetaData song() const;  // the selected song, or null
  String difficulty() const;                   // the selected difficulty, or null
  void chooseByKeys();
  void placePanel();
  void showCoopMode();
  void playSelectedSong();
};

}  // namespace jivo::menus
