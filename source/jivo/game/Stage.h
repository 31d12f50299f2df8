// The place where a song is sung: data/stages/NAME.xml, with a script of the same name.
//
// What the file lists goes into the screen in that order, so it is drawn in that order: props, the layer of
// the ratings, and between them the places for the characters. The scripts of the song hear of each element
// and can change it.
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
  // Without a screen: the song that plays, else the one that is open.
  void construct(const String& stage, const Ref<FlxState>& state = nullptr);

  String stageName = "";  // null it never is, empty without a file
  Ref<Xml> stageXML;
  String stagePath;
  Map<String, Ref<FlxSprite>> stageSprites = Map<String, Ref<FlxSprite>>::make();
  Ref<Script> stageScript;
  Ref<FlxState> state;
  Map<String, Ref<StageCharPos>> characterPoses = Map<String, Ref<StageCharPos>>::make();
  Array<Ref<XMLImportedScriptInfo>> xmlImportedScripts = Array<Ref<XMLImportedScriptInfo>>::make();
  String spritesParentFolder = "";

  virtual Ref<FlxSprite> getSprite(const String& name);
  virtual void setStagesSprites(const Ref<Script>& script);  // each under its name
  virtual Ref<XMLImportedScriptInfo> prepareInfos(const Ref<Xml>& node);
  virtual void __pushNcheckNode(Array<Ref<Xml>> array, const Ref<Xml>& node);
  // The record has what a place starts with: x, y, flip and scroll.
  virtual Ref<StageCharPos> addCharPos(const String& name, const Ref<Xml>& node, const Record& nonXMLInfo = {});
  // Puts a character into its place: one of its own name, else the one of its position. "id" counts those who
  // share it.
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
