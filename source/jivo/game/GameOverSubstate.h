// Game over: the character falls where it stood, then its animation loops to music until the player retries or leaves.
//
// The script of this screen is called when the screen is created, on steps and beats, and when the player tries again.
// Before anything is created, the script can change the character, its position, the music and the sounds, or cancel
// the creation to show a screen of its own.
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
  double gameOverSongBPM = 0;  // tempo before the music starts; then the music's own tempo applies
  String lossSFXName = "gameOverSFX";
  String retrySFX = "gameOverEnd";
  bool player = true;  // the character stands on the player's side
  Ref<flixel::FlxObject> camFollow;
  Ref<flixel::group::FlxTypedSpriteGroup> keyCaps;  // fade in when the music starts
  Ref<backend::scripting::Script> gameoverScript;
  Ref<PlayState> game;
  bool __cancelDefault = false;
  double x = 0;
  double y = 0;
  Ref<flixel::sound::FlxSound> lossSFX;
  bool isEnding = false;             // the player has chosen to try again
  static inline String script = "";  // path of the script, without "assets/"; each new play state resets it

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  void stepHit(int curStep) override;
  void beatHit(int curBeat) override;
  void loadScript() override;
  HIDDEN void onSwitchVetoed() override;
  virtual void endBullshit();  // restarts the song after a short animation

 private:
  void startMusic();
  void addKeyCaps();
  void fadeOut();
  void restart();
  void leave();
  String missingSong_;  // music that couldn't be played: don't load it again in every frame
  double fade_ = 0;     // seconds for which the screen fades out before the next try
  bool opening_ = true;
  bool leaving_ = false;  // another screen was requested: ignore all later requests
  Ref<flixel::FlxCamera> stillCamera_;
};

}  // namespace jivo::game
