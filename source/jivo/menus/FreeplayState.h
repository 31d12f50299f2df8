// The list of songs, and what is known of the chosen one: the best score, its difficulties, the ways to play it.
// A song that stays chosen for a moment is heard.
//
// Scripts may refuse or redirect each choice: onChangeSelection, onChangeDiff, onChangeCoopMode, onSelect,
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
  int lerpScore = 0;  // shown, on its way to the next one
  int intendedScore = 0;
  Ref<FreeplaySonglist> songList;
  Ref<flixel::FlxSprite> scoreBG;
  Ref<flixel::FlxSprite> bg;
  bool canSelect = true;
  Ref<flixel::FlxTypedGroup> grpSongs;  // the names as Alphabet
  bool curPlaying = false;              // free for scripts
  Array<Ref<game::HealthIcon>> iconArray = Array<Ref<game::HealthIcon>>::make();
  Ref<backend::utils::FlxInterpolateColor> interpColor;
  double timeUntilAutoplay = 1;  // seconds with a song before it is heard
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
  virtual void convertChart();  // writes it into the game's own files, in the engine's layout
  virtual void changeDiff(int change = 0, bool force = false);
  virtual void updateScore();
  virtual void changeCoopMode(int change = 0, bool force = false);
  virtual void changeSelection(int change = 0, bool force = false);
  virtual void updateOptionsAlpha();

 private:
  backend::chart::ChartMetaData song() const;  // null when there is none
  String difficulty() const;                   // likewise
  void chooseByKeys();
  void placePanel();
  void hearSong();
};

}  // namespace jivo::menus
