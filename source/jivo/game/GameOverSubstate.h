// A lost song: the singer falls where it stood, and its death goes on to music until the player tries again or
// leaves.
//
// The script hears of every step, may change all names and places before anything is built, and by cancelling the
// creation have the screen to itself.
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"

namespace flixel {
class FlxCamera;
class FlxObject;
}  // namespace flixel
namespace flixel::group {
class FlxTypedSpriteGroup;
}
namespace flixel::sound {
class FlxSound;
}

namespace jivo::game {

class Character;
class PlayState;

class GameOverSubstate : public backend::MusicBeatSubstate {
 public:
  using Self = GameOverSubstate;
  void construct(double x, double y, const String& character = "bf-dead", bool player = true,
                 const String& gameOverSong = "gameOver", const String& lossSFX = "gameOverSFX",
                 const String& retrySFX = "gameOverEnd");

  Ref<Character> character;
  String characterName = "bf-dead";
  String gameOverSong = "gameOver";
  double gameOverSongBPM = 0;  // until the music tells its own
  String lossSFXName = "gameOverSFX";
  String retrySFX = "gameOverEnd";
  bool player = true;  // the character stands on the player's side
  Ref<flixel::FlxObject> camFollow;
  Ref<flixel::group::FlxTypedSpriteGroup> keyCaps;  // seen as soon as the music plays
  Ref<backend::scripting::Script> gameoverScript;
  Ref<PlayState> game;
  bool __cancelDefault = false;
  double x = 0;
  double y = 0;
  Ref<flixel::sound::FlxSound> lossSFX;
  bool isEnding = false;             // the player tries again
  static inline String script = "";  // without "assets/"; a new play state forgets it

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  void stepHit(int curStep) override;
  void beatHit(int curBeat) override;
  void loadScript() override;
  HIDDEN void onSwitchVetoed() override;
  virtual void endBullshit();  // tries again

 private:
  void startMusic();
  void addKeyCaps();
  void fadeOut();
  void restart();
  void leave();
  String missingSong_;  // asked for once, not in every frame
  double fade_ = 0;     // seconds of the curtain before the next try
  bool opening_ = true;
  bool leaving_ = false;  // the first request for another screen wins
  Ref<flixel::FlxCamera> stillCamera_;
};

}  // namespace jivo::game
