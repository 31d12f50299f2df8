// Background of a song, with the positions of the characters: data/stages/NAME.xml, and a script of the same name.
//
// The elements of the file are added to the screen in their order, which is the z-order: props, positions of
// characters, and the layer of the ratings. The song's scripts get an event for each element and can change it.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/FlxState.h"
#include "jivo/backend/scripting/Script.h"
#include "jivo/backend/system/interfaces/IBeatReceiver.h"
#include "jivo/backend/utils/XMLImportedScriptInfo.h"
#include "jivo/game/StageCharPos.h"
#include "runtime/Xml.h"

namespace jivo::game {

using backend::scripting::Script;
using backend::utils::XMLImportedScriptInfo;
using flixel::FlxSprite;
using flixel::FlxState;

class Stage : public flixel::FlxBasic, public backend::system::interfaces::IBeatReceiver {
 public:
  using Self = Stage;
  // If "state" is null, the stage is added to the open play state, or else to the open screen.
  void construct(const String& stage, const Ref<FlxState>& state = nullptr);

  String stageName = "";  // never null; empty if there is no file
  Ref<Xml> stageXML;
  String stagePath;
  Map<String, Ref<FlxSprite>> stageSprites = Map<String, Ref<FlxSprite>>::make();
  Ref<Script> stageScript;
  Ref<FlxState> state;
  Map<String, Ref<StageCharPos>> characterPoses = Map<String, Ref<StageCharPos>>::make();
  Array<Ref<XMLImportedScriptInfo>> xmlImportedScripts = Array<Ref<XMLImportedScriptInfo>>::make();
  String spritesParentFolder = "";

  virtual Ref<FlxSprite> getSprite(const String& name);
  virtual void setStagesSprites(const Ref<Script>& script);  // defines a variable for each named sprite
  virtual Ref<XMLImportedScriptInfo> prepareInfos(const Ref<Xml>& node);
  virtual void __pushNcheckNode(Array<Ref<Xml>> array, const Ref<Xml>& node);
  // "nonXMLInfo" has the defaults: x, y, flip and scroll.
  virtual Ref<StageCharPos> addCharPos(const String& name, const Ref<Xml>& node, const Record& nonXMLInfo = {});
  // Adds a character to the screen, at the position with the character's name or else at posName. "id" is the
  // character's index among the characters at that position.
  virtual void applyCharStuff(const Ref<Character>& character, const String& posName, double id = 0);
  bool isCharFlipped(const String& posName, bool fallback = false);
  static Array<String> getList(bool mods = false);

  void beatHit(int) override {}
  void stepHit(int) override {}
  void measureHit(int) override {}

 private:
  void loadXML(const String& stage);
  void readAttributes(const String& stage);
  Array<Ref<Xml>> gatherNodes();
  void buildNode(const Ref<Xml>& node);
  bool buildObject(const Ref<Xml>& node, Value& built);
  Ref<FlxSprite> keep(const Ref<FlxSprite>& sprite);
};

}  // namespace jivo::game
