// The screen in which a song is played, from the countdown to the stored score.
//
// A menu chooses the song with loadSong() or loadWeek(), then switches to a new PlayState. The progress in a week is
// stored in static fields, because each song of the week has a PlayState of its own.
//
// The strum lines detect which notes are hit or missed. The play state rates them, moves the cameras and runs the chart
// events. Before each of these actions it sends an event to the song's scripts, which can change or cancel the action.
//
// Its .cpp files: PlayStateSong (loading of song and chart), PlayStateCreate (the scene), PlayStateCountdown (from the
// cutscene to the first note), PlayStateUpdate (a frame), PlayStateJudge (hits and misses), PlayStateEvents (chart
// events and beats), PlayStateEnd (scores, next song, game over), PlayStatePause, PlayStatePlaytest (playtests of the
// chart editor).
#pragma once

#include "flixel/system/Contain.h"
#include "jivo/backend/MusicBeatState.h"
#include "jivo/backend/chart/ChartData.h"
#include "jivo/backend/utils/FieldSnapshot.h"
#include "jivo/game/ComboRating.h"

namespace flixel {
class FlxObject;
class FlxSprite;
}  // namespace flixel
namespace flixel::graphics {
class FlxGraphic;
}
namespace flixel::sound {
class FlxSound;
}
namespace flixel::text {
class FlxTextFormat;
}
namespace flixel::tweens {
class FlxTween;
}
namespace flixel::ui {
class FlxBar;
}
namespace flixel::util {
class FlxTimer;
}
namespace jivo::backend {
class JivoText;
}
namespace jivo::backend::scripting::events {
class NoteHitEvent;
class NoteUpdateEvent;
}  // namespace jivo::backend::scripting::events
namespace jivo::backend::system {
class RotatingSpriteGroup;
}

namespace jivo::savedata {
enum class HighscoreChange;
}

namespace jivo::game {

using backend::chart::ChartData;
using backend::chart::ChartEvent;
class Character;
class HealthIcon;
class HudCamera;
class Note;
class SplashHandler;
class Stage;
class StrumLine;

class PlayState : public backend::MusicBeatState {
 public:
  using Self = PlayState;
  void construct(bool scriptsAllowed = true, const String& scriptName = nullptr);

  // ---- The current song and week, which outlive a play state
  static inline Ref<PlayState> instance;  // the open play state, or null
  static inline ChartData SONG;           // the chart that is played
  static inline bool isStoryMode = false;
  static inline Record storyWeek;
  static inline Array<String> storyPlaylist = Array<String>::make();  // the remaining songs, the current one first
  static inline String difficulty = "normal";
  static inline bool fromMods = false;
  static inline bool chartingMode = false;  // the song was opened from the chart editor
  static inline bool opponentMode = false;  // the player sings the opponent's part
  static inline bool coopMode = false;      // two players sing both parts
  static inline int deathCounter = 0;
  static inline Record smoothTransitionData;  // camera position and zoom, for the next song if it has the same stage
  static inline int campaignScore = 0;
  static inline int campaignMisses = 0;
  STATIC_PROPERTY(double, campaignAccuracy);  // setting it has no effect
  static inline double campaignAccuracyTotal = 0;
  static inline double campaignAccuracyCount = 0;
  static inline double daPixelZoom = 6;
  static inline bool seenCutscene = false;

  Ref<backend::scripting::ScriptPack> scripts;
  Ref<flixel::FlxTypedGroup> strumLines;  // usually in this order: opponent, player, girlfriend
  String gameOverSong = "gameOver";
  String lossSFX = "gameOverSFX";
  String retrySFX = "gameOverEnd";
  Ref<Stage> stage;
  bool validScore = true;  // false: no highscore is stored
  bool canDie = true;
  bool ghostTapping = true;  // pressing a key without a note to hit isn't a miss
  bool canDadDie = false;
  double scrollSpeed = 0;
  PROPERTY_ACCESSORS(bool, downscroll);
  Ref<flixel::sound::FlxSound> inst;
  Ref<flixel::sound::FlxSound> vocals;
  // The first character of strum line 0 (dad), 2 (gf) and 1 (boyfriend). Setting one of these fields replaces all
  // characters of that strum line.
  PROPERTY_ACCESSORS(Ref<Character>, dad);
  PROPERTY_ACCESSORS(Ref<Character>, gf);
  PROPERTY_ACCESSORS(Ref<Character>, boyfriend);
  Ref<flixel::FlxObject> strumLine;  // its y is the default position of strum lines
  int ratingNum = 0;
  Ref<flixel::FlxObject> camFollow;
  // Strum lines 1 (the player's) and 0, each under two names. Setting them has no effect.
  PROPERTY_ACCESSORS(Ref<StrumLine>, playerStrums);
  PROPERTY_ACCESSORS(Ref<StrumLine>, cpuStrums);
  PROPERTY_ACCESSORS(Ref<StrumLine>, player);
  PROPERTY_ACCESSORS(Ref<StrumLine>, cpu);
  Ref<SplashHandler> splashHandler;
  bool muteVocalsOnMiss = true;
  bool canAccessDebugMenus = true;
  bool allowAltPause = true;
  bool doIconBop = true;
  bool camZooming = false;     // beats zoom the cameras; off until the first note is hit
  int camZoomingInterval = 4;  // beats from one zoom to the next
  double camZoomingStrength = 1;
  double maxCamZoom = 1.35;  // at this zoom or above, beats no longer zoom in
  String curSong = "";
  PROPERTY_ACCESSORS(String, curStage);
  PROPERTY_ACCESSORS(int, gfSpeed);
  double health = 1;
  PROPERTY_FULL(double, maxHealth) = 2;
  int combo = 0;
  bool comboBreaks = false;  // misses are labelled "Combo Breaks"
  Ref<flixel::FlxSprite> healthBarBG;
  Ref<flixel::ui::FlxBar> healthBar;
  bool generatedMusic = false;
  bool startingSong = false;  // the scene is complete, but the music hasn't started
  Ref<HealthIcon> iconP1;
  Ref<HealthIcon> iconP2;
  Ref<HudCamera> camHUD;
  Ref<flixel::FlxCamera> camGame;
  int songScore = 0;
  int misses = 0;
  PROPERTY_ACCESSORS(double, accuracy);  // 0 to 1, -1 before the first note
  double accuracyPressedNotes = 0;
  double totalAccuracyAmount = 0;
  Ref<backend::JivoText> scoreTxt;
  Ref<backend::JivoText> missesTxt;
  Ref<backend::JivoText> accuracyTxt;
  double defaultCamZoom = 1.05;
  double camGameZoomLerp = 0.05;
  double defaultHudZoom = 1;
  double camHUDZoomLerp = 0.05;
  bool inCutscene = false;
  bool playCutscenes = false;
  String cutscene;     // path of the script of the cutscene before the song; null: none
  String endCutscene;  // path of the script of the cutscene after the song; null: none
  Ref<ComboRating> curRating;
  Ref<flixel::util::FlxTimer> startTimer;                // timer of the countdown
  Array<ChartEvent> events = Array<ChartEvent>::make();  // events that are still to be executed, the next one last
  int curCameraTarget = 0;                               // index of the strum line whose characters the camera shows
  int introLength = 5;                                   // length of the countdown, in beats
  Array<String> introSprites{String(), "game/ready", "game/set", "game/go"};
  Array<String> introSounds{"intro3", "intro2", "intro1", "introGo"};
  bool paused = false;
  bool startedCountdown = false;
  bool canPause = true;
  Ref<flixel::text::FlxTextFormat> accFormat;  // format of the rating in the accuracy text
  bool endingSong = false;
  Ref<backend::system::RotatingSpriteGroup> comboGroup;
  Array<String> noteTypesArray{String()};
  double hitWindow = 250;  // in milliseconds; see Note::earlyPressWindow
  bool _startCountdownCalled = false;
  bool _endSongCalled = false;
  double __vocalOffsetViolation = 0;  // seconds for which the vocals have been out of sync
  Array<Ref<ComboRating>> comboRatings;
  String detailsText = "";  // text of the rich presence (Discord) during the song
  String detailsPausedText = "";
  // Graphics that scripts keep for the song. Their use counts are decremented when the play state is destroyed.
  Array<Ref<flixel::graphics::FlxGraphic>> __cachedGraphics = Array<Ref<flixel::graphics::FlxGraphic>>::make();
  Ref<flixel::tweens::FlxTween> scrollSpeedTween;
  Ref<backend::scripting::events::NoteUpdateEvent> __updateNote_event;
  // Shows the song in the rich presence (Discord). Scripts can call and replace this function, but Reflect.fields()
  // doesn't list it.
  HIDDEN Function updateDiscordPresence;
  Function get_updateDiscordPresence() { return updateDiscordPresence; }
  Function set_updateDiscordPresence(const Function& value) { return updateDiscordPresence = value; }
  // Camera that darkens the song when the player leaves from the pause menu. The transition is drawn in front of it.
  HIDDEN Ref<flixel::FlxCamera> dimCamera;

  virtual bool set_downscroll(bool value);
  virtual bool get_downscroll();
  virtual double get_accuracy();
  virtual double set_accuracy(double value);  // returns the new totalAccuracyAmount
  virtual void updateRating();
  double get_maxHealth() const { return maxHealth.value; }
  virtual double set_maxHealth(double value);
  virtual String get_curStage();
  virtual String set_curStage(const String& value);

  void create() override;
  void createPost() override;
  void destroy() override;
  void update(double elapsed) override;
  void loadScript() override;
  void draw() override;
  void openSubState(const Ref<flixel::FlxSubState>& subState) override;
  void closeSubState() override;
  bool switchTo(const Ref<flixel::FlxState>& nextState) override;
  HIDDEN void onSwitchVetoed() override;
  void onFocus() override;
  void onFocusLost() override;
  void stepHit(int curStep) override;
  void measureHit(int curMeasure) override;
  void beatHit(int curBeat) override;

  // Plays the song's cutscene, if any: a script, a dialogue or a video. Then calls "callback", or startCountdown().
  virtual void startCutscene(const String& prefix = "", const String& cutsceneScriptPath = nullptr,
                             const Function& callback = {}, bool checkSeen = false);
  virtual void startCountdown();
  virtual void countdown(int swagCounter);
  virtual void startSong();
  virtual void generateSong(const ChartData& songData = nullptr);
  virtual int sortByShit(const Ref<Note>& a, const Ref<Note>& b);
  void generateStrums(int amount = 4);
  String getIconRPC();
  virtual void resyncVocals();
  virtual void pauseGame();
  virtual void saveWarn(bool closingWindow = true);  // asks before the player leaves a playtest with unsaved changes
  virtual void updateIconPositions();
  virtual void updateRatingStuff();
  virtual void executeEvent(const ChartEvent& event);
  virtual void gameOver(const Ref<Character>& character = nullptr, const String& deathCharID = nullptr,
                        const String& gameOverSong = nullptr, const String& lossSFX = nullptr,
                        const String& retrySFX = nullptr);
  virtual void endSong();
  virtual void nextSong();
  virtual void registerSmoothTransition();
  void keyShit();
  // Called when "note" was missed. If "note" is null, the key of lane "direction" was pressed without a note to hit,
  // and "player" is the strum line's ID.
  virtual void noteMiss(const Ref<StrumLine>& strumLine, const Ref<Note>& note, Null<int> direction = {},
                        Null<int> player = {});
  virtual String getNoteType(int id);
  virtual void goodNoteHit(const Ref<StrumLine>& strumLine, const Ref<Note>& note);
  virtual void displayRating(const String& rating,
                             const Ref<backend::scripting::events::NoteHitEvent>& event = nullptr);
  virtual void displayCombo(const Ref<backend::scripting::events::NoteHitEvent>& event = nullptr);
  void deleteNote(const Ref<Note>& note);
  virtual void addScript(const String& file);

  Ref<StrumLine> get_player();
  Ref<StrumLine> set_player(const Ref<StrumLine>& value) { return value; }
  Ref<StrumLine> get_cpu();
  Ref<StrumLine> set_cpu(const Ref<StrumLine>& value) { return value; }
  virtual Ref<Character> get_boyfriend();
  virtual Ref<Character> set_boyfriend(const Ref<Character>& value);
  virtual Ref<Character> get_dad();
  virtual Ref<Character> set_dad(const Ref<Character>& value);
  virtual Ref<Character> get_gf();
  virtual Ref<Character> set_gf(const Ref<Character>& value);
  Ref<StrumLine> get_cpuStrums() { return get_cpu(); }
  Ref<StrumLine> set_cpuStrums(const Ref<StrumLine>& value) { return value; }
  Ref<StrumLine> get_playerStrums() { return get_player(); }
  Ref<StrumLine> set_playerStrums(const Ref<StrumLine>& value) { return value; }
  int get_gfSpeed();
  int set_gfSpeed(int value);

  static void resetSongInfos();
  HIDDEN static void backToEditor();
  HIDDEN static void backToMenu();  // opens the menu in which the song was chosen
  HIDDEN void leave();  // ends the cutscene or the song, without an event that scripts could cancel: see WayOut.h
  HIDDEN bool playsCutscene() const { return static_cast<bool>(afterCutscene_); }
  static Array<savedata::HighscoreChange> getSongChanges();
  static double get_campaignAccuracy();
  static double set_campaignAccuracy(double value) { return value; }
  static void loadWeek(const Record& week, const String& difficulty = "normal");
  static void loadSong(const String& name, const String& difficulty = "normal", bool opponentMode = false,
                       bool coopMode = false);
  static void __loadSong(const String& name, const String& difficulty);

 private:
  void addSongScripts(const String& folder);
  void addNoteTypeScripts();
  void buildStrumLines();
  void placeCamera();
  void buildHUD();
  void followMusic(double elapsed);
  void runSilently(double elapsed);
  void runDueEvents();
  void moveCamera();
  Null<double> playtestStart() const;
  void guardPlaytest();
  bool pauseUnderSubState(const Ref<flixel::FlxSubState>& menu, bool drawsSong = true);
  void resumeSong();
  void updatePresence();
  void addAccuracy(double share);
  void setVoices(const Ref<StrumLine>& line, double volume);
  void updateAccuracyText();
  Ref<flixel::FlxSprite> popUp(const String& picture, double x, double y,
                               const Ref<backend::scripting::events::NoteHitEvent>& event, bool isDigit);

  Ref<StrumLine> lineAt(int index) const;  // null if there is no such strum line
  Ref<Character> singerOf(int index) const;
  Ref<Character> replaceSingers(int index, const Ref<Character>& character);

  // Indices of tracks: the instrumental, the vocals, then the vocals of each strum line.
  enum { kInst, kVocals, kLineVocals };
  Ref<flixel::sound::FlxSound> trackAt(int index) const;
  int trackCount() const;
  template <class Do>
  void eachTrack(Do action, int from = kInst) const {
    for (int i = from; i < trackCount(); ++i)
      if (Ref<flixel::sound::FlxSound> track = trackAt(i)) action(track);
  }

  // Runs an action for both health icons. If a script has removed one, an error is logged and the song continues.
  template <class Do>
  void eachIcon(Do action) {
    flixel::system::contain(this, "iconP1", [&] { action(*iconP1, true); });
    flixel::system::contain(this, "iconP2", [&] { action(*iconP2, false); });
  }

  // Snapshots of the global settings that can slow down or stop the game, taken before the song starts
  // (settingsBefore_) and when the player leaves it (settingsOfSong_).
  backend::utils::FieldSnapshot settingsBefore_, settingsOfSong_;
  bool dying_ = false;      // a game over was opened, and the song hasn't continued since
  int pausesFrom_ = 0;      // the pause key is ignored before this time (FlxGame::ticks)
  Function afterCutscene_;  // called when the cutscene ends; null: none is playing
  double silentEnd_ = 0;    // end of the last note or of the vocals, for songs without an instrumental
};

}  // namespace jivo::game
