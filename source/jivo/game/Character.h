// Sprite that dances to the beat and sings the notes of a strum line.
//
// A character is defined by data/characters/NAME.xml (its image, its animations and their offsets) and an optional
// script of the same name beside it. The script gets an event for each step of the creation and for each animation.
//
// The context of an animation decides when the character dances again: after "DANCE" on its next beat, after "SING" and
// "MISS" when holdTime is over, after "LOCK" never, otherwise when the animation has ended.
//
// The animations are drawn for one side of the stage. On the other side the character is mirrored, and its left and
// right animations are swapped, so that they still match the arrows.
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
  // Attributes of a character's file that the engine knows, in the order in which they are saved.
  static inline Array<String> characterProperties{
      "x",    "y",        "sprite", "scale", "antialiasing", "flipX",   "camx",
      "camy", "isPlayer", "icon",   "color", "gameOverChar", "holdTime"};
  static inline Array<String> characterAnimProperties{"name", "anim", "x", "y", "fps", "loop", "indices"};

  bool isPlayer = false;  // the character stands on the player's side
  String curCharacter = "bf";
  String sprite = "bf";                                       // name of its image
  double lastHit = -std::numeric_limits<double>::infinity();  // when it last sang or missed, in song time
  double holdTime = 4;                                        // steps after a note until the character dances again
  bool playerOffsets = false;                                 // the animations are drawn for the player's side
  String icon;                                                // name of the health icon; null: the character's name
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
  bool __lockAnimThisFrame = false;  // true: dancing doesn't replace the animation in this frame
  bool __switchAnims = true;
  bool __swappedLeftRightAnims = false;
  bool __autoInterval = false;
  bool __baseFlipped = false;
  bool isDanceLeftDanceRight = false;  // false: dances with "idle"
  bool danced = false;                 // the last dance was "danceLeft"
  bool danceOnBeat = true;
  PROPERTY_ACCESSORS(int, danceInterval);  // the same as beatInterval
  bool __reverseDrawProcedure = false;
  Array<String> singAnims{"singLEFT", "singDOWN", "singUP", "singRIGHT"};  // index: lane
  bool __reverseTrailProcedure = false;
  // For scripts that draw a trail: call beforeTrailCache before and afterTrailCache after drawing the trail's bitmap,
  // so that the bitmap is mirrored like the character.
  Function beforeTrailCache;
  Function afterTrailCache;

  virtual Ref<XMLImportedScriptInfo> prepareInfos(const Ref<Xml>& node);
  virtual void fixChar(bool switchAnims = false, bool autoInterval = false);
  virtual void swapLeftRightAnimations();
  virtual void dance();
  virtual void tryDance();
  virtual bool isFlippedOffsets();  // whether the character is drawn mirrored
  virtual void playSingAnim(int direction, const String& suffix = "", const String& context = "SING",
                            Null<bool> force = {}, bool reversed = false, int frame = 0);
  virtual void applyXML(const Ref<Xml>& xml);  // rebuilds the character from the root element of a file
  virtual Array<String> getAnimOrder();        // animation names in the order of the file
  void buildCharacter(const Ref<Xml>& xml);
  // Creates the XML to save. Animations that are missing in animsOrder are left out; null: all are written.
  Ref<Xml> buildXML(const Array<String>& animsOrder = nullptr);
  Ref<FlxBasePoint> getCameraPosition();  // the caller returns the point to the pool
  String getIcon();
  // Swaps the XML attributes that the engine doesn't know between two animation names. Call it when an animation is
  // renamed, so that the attributes are saved with the new name; a second call undoes the first.
  HIDDEN void swapUnknown(const String& anim, const String& otherAnim);

  // Whether this is a valid name for a custom value in a character's file. If not, a warning is logged.
  HIDDEN static bool checkValueName(const String& name);

  // Returns the root element of a character's file. If the file is missing or damaged, FALLBACK_CHARACTER's file is
  // used. "character" is a name or a Character; a Character's curCharacter is set to the name that was used.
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
  void callScripts(const String& hook, const Value& what);
  bool readAttributes();
  Ref<Xml> buildAnim(const Record& anim);
  void keepUnknown(const Ref<Xml>& root);
  void mirror();
  void mirrorForTrail();
  void mirrorBack();
  int reloads_ = backend::scripting::GlobalScript::reloads;  // value when the character's scripts were last loaded
  // XML nodes of the character's file that the engine doesn't know. They are written back when the character is saved.
  Array<Ref<Xml>> otherNodes_ = Array<Ref<Xml>>::make();
  // Attributes of animations that the engine doesn't know, by animation name and attribute name. Also written back.
  Map<String, Map<String, String>> animAttributes_ = Map<String, Map<String, String>>::make();
};

}  // namespace jivo::game
