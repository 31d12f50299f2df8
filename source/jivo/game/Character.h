// Someone who dances to the beat and sings the notes of a strum line.
//
// A character is the file data/characters/NAME.xml: its picture, its animations and where they stand, and
// a script of the same name beside it. Scripts hear of every step while it is built and of everything it
// does afterwards.
//
// Why an animation plays says when the character goes back to dancing: after a sung or missed note once it
// was held long enough; "LOCK" never; without a reason when the animation is over.
//
// A file is drawn for one side of the stage. On the other one the character is mirrored, with left and right
// exchanged, so that it still sings towards the arrow.
#pragma once

#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/scripting/ScriptPack.h"
#include "jivo/backend/utils/XMLImportedScriptInfo.h"
#include "runtime/Xml.h"

namespace jivo::game {

using backend::scripting::Script;
using backend::scripting::ScriptPack;
using backend::utils::XMLImportedScriptInfo;
using flixel::FlxCamera;
using flixel::math::FlxBasePoint;
using flixel::math::FlxRect;

class Character : public backend::JivoSprite {
 public:
  using Self = Character;
  void construct(double x, double y, const String& character = "bf", bool isPlayer = false, bool switchAnims = true,
                 bool disableScripts = false);

  static inline const String FALLBACK_CHARACTER = "bf";
  static inline const String FALLBACK_DEAD_CHARACTER = "bf-dead";
  // What the engine knows of a file, in the order in which it writes it.
  static inline Array<String> characterProperties{
      "x",    "y",        "sprite", "scale", "antialiasing", "flipX",   "camx",
      "camy", "isPlayer", "icon",   "color", "gameOverChar", "holdTime"};
  static inline Array<String> characterAnimProperties{"name", "anim", "x", "y", "fps", "loop", "indices"};

  bool isPlayer = false;  // stands on the player's side
  String curCharacter = "bf";
  String sprite = "bf";                                       // the picture's name
  double lastHit = -std::numeric_limits<double>::infinity();  // when it last sang or missed, in song time
  double holdTime = 4;                                        // steps for which it holds a note's pose
  bool playerOffsets = false;                                 // the file is drawn for the player's side
  String icon;                                                // null: named like the character
  Null<int> iconColor;
  String gameOverCharacter = FALLBACK_DEAD_CHARACTER;
  Ref<FlxBasePoint> cameraOffset;
  Ref<FlxBasePoint> globalOffset;
  Ref<Xml> xml;
  Ref<ScriptPack> scripts;
  Array<Ref<XMLImportedScriptInfo>> xmlImportedScripts = Array<Ref<XMLImportedScriptInfo>>::make();
  PROPERTY(Ref<Script>, script);
  String idleSuffix = "";
  PROPERTY(bool, stunned) = false;
  double __stunnedTime = 0;
  bool __lockAnimThisFrame = false;  // whoever plays an animation now keeps it for this frame
  bool __switchAnims = true;
  bool __swappedLeftRightAnims = false;
  bool __autoInterval = false;
  bool __baseFlipped = false;
  bool isDanceLeftDanceRight = false;  // else it dances "idle"
  bool danced = false;                 // the last one was "danceLeft"
  bool danceOnBeat = true;
  PROPERTY_ACCESSORS(int, danceInterval);  // beatInterval
  bool __reverseDrawProcedure = false;
  Array<String> singAnims{"singLEFT", "singDOWN", "singUP", "singRIGHT"};  // by lane
  bool __reverseTrailProcedure = false;
  // Round the drawing of a trail's picture, which then faces where the character does.
  Function beforeTrailCache;
  Function afterTrailCache;

  virtual Ref<XMLImportedScriptInfo> prepareInfos(const Ref<Xml>& node);
  virtual void fixChar(bool switchAnims = false, bool autoInterval = false);
  virtual void swapLeftRightAnimations();
  virtual void dance();
  virtual void tryDance();
  virtual bool isFlippedOffsets();  // drawn mirrored
  virtual void playSingAnim(int direction, const String& suffix = "", const String& context = "SING",
                            Null<bool> force = {}, bool reversed = false, int frame = 0);
  virtual void applyXML(const Ref<Xml>& xml);  // builds it anew
  virtual Array<String> getAnimOrder();        // as in its file
  void buildCharacter(const Ref<Xml>& xml);
  // Its file as it is now; animations that are not in the list are left out.
  Ref<Xml> buildXML(const Array<String>& animsOrder = nullptr);
  Ref<FlxBasePoint> getCameraPosition();  // the caller gives it back
  String getIcon();
  // An animation that gets another name keeps what its file said beyond what the engine knows. Twice is as before.
  HIDDEN void swapUnknown(const String& anim, const String& otherAnim);

  // Whether a custom value of this name can stand in a file. If not, the console says so.
  HIDDEN static bool checkValueName(const String& name);

  // The root element of a character's file, by name or for a character, which learns of it when another one
  // takes its place.
  static Ref<Xml> getXMLFromCharName(const Value& character);
  static String getIconFromCharName(const String& curCharacter = nullptr);
  static Array<String> getList(bool mods = false);

  void playAnim(const String& animName, Null<bool> force = {}, const String& context = nullptr, bool reversed = false,
                int frame = 0) override;
  void beatHit(int curBeat) override;
  void stepHit(int curStep) override;
  void destroy() override;
  void update(double elapsed) override;
  void draw() override;
  bool isOnScreen(FlxCamera* camera = nullptr) override;
  Ref<FlxRect> getScreenBounds(Ref<FlxRect> newRect = nullptr, FlxCamera* camera = nullptr) override;

  virtual bool set_stunned(bool value);
  virtual int set_danceInterval(int value) { return beatInterval = value; }
  virtual int get_danceInterval() { return beatInterval; }
  virtual Ref<Script> set_script(const Ref<Script>& value);

 private:
  void tell(const String& hook, const Value& what);
  bool readAttributes();
  Ref<Xml> buildAnim(const Record& anim);
  void keepUnknown(const Ref<Xml>& root);
  void mirror();
  void mirrorForTrail();
  void mirrorBack();
  int reloads_ = backend::scripting::GlobalScript::reloads;  // those that its scripts know of
  // What its file has beyond what the engine knows: elements, and attributes of animations.
  Array<Ref<Xml>> otherNodes_ = Array<Ref<Xml>>::make();
  Map<String, Map<String, String>> animAttributes_ = Map<String, Map<String, String>>::make();
};

}  // namespace jivo::game
