#include "jivo/game/Stage.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/game/Character.h"
#include "jivo/options/Options.h"
#include "openfl/utils/Assets.h"
#include "runtime/Std.h"

namespace jivo::game {
namespace {

using backend::XMLAnimType;
using backend::assets::Paths;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::CoolUtil;
using backend::utils::XMLUtil;
using openfl::utils::Assets;

bool isOneOf(const String& name, std::initializer_list<std::string_view> names) {
  return std::find(names.begin(), names.end(), name.view()) != names.end();
}
bool isImport(const Ref<Xml>& node) { return isOneOf(node->nodeName, {"use-extension", "extension", "ext"}); }

// The attribute, or what it is without one that is a number.
double number(const Ref<Xml>& node, const String& name, double otherwise) {
  const double value = Std::parseFloat(node->get(name));
  return std::isnan(value) ? otherwise : value;
}

}  // namespace

void Stage::construct(const String& stage, const Ref<FlxState>& state) {
  FlxBasic::construct();
  this->state = state ? state : flixel::FlxG::state;
  stagePath = Paths::xml("stages/"_s + stage);
  for (const char* position : {"girlfriend", "dad", "boyfriend"})
    if (!characterPoses.exists(position)) addCharPos(position, nullptr);
}

Ref<XMLImportedScriptInfo> Stage::prepareInfos(const Ref<Xml>&) { return nullptr; }

void Stage::__pushNcheckNode(Array<Ref<Xml>> array, const Ref<Xml>& node) {
  array.push(node);
  if (isImport(node) && XMLImportedScriptInfo::shouldLoadBefore(node)) prepareInfos(node);
}

Ref<FlxSprite> Stage::getSprite(const String& name) { return stageSprites.get(name); }

void Stage::setStagesSprites(const Ref<Script>& script) {
  for (const auto& [name, sprite] : stageSprites) script->set(name, sprite);
}

Array<String> Stage::getList(bool mods) {
  Array<String> names;
  for (const String& path : Paths::getFolderContent("data/stages/", true, mods ? Null<bool>(false) : Null<bool>())) {
    if (!path.view().ends_with(".xml") && !path.view().ends_with(".hx")) continue;
    const String name = CoolUtil::getFilename(path);
    if (names.indexOf(name) < 0) names.push(name);
  }
  return names;
}

// Places for the characters.

Ref<StageCharPos> Stage::addCharPos(const String& name, const Ref<Xml>& node, const Record& nonXMLInfo) {
  Ref<StageCharPos> place = make<StageCharPos>();
  if (nonXMLInfo) {
    place->setPosition(nonXMLInfo.get<double>("x"), nonXMLInfo.get<double>("y"));
    const double scroll = nonXMLInfo.get<double>("scroll");
    place->scrollFactor->set(scroll, scroll);
    place->flipX = nonXMLInfo.get<bool>("flip");
  }
  if (node) {
    place->x = number(node, "x", place->x);
    place->y = number(node, "y", place->y);
    place->camxoffset = number(node, "camxoffset", place->camxoffset);
    place->camyoffset = number(node, "camyoffset", place->camyoffset);
    place->skewX = number(node, "skewx", place->skewX);
    place->skewY = number(node, "skewy", place->skewY);
    place->alpha = number(node, "alpha", place->alpha);
    if (node->exists("flip") || node->exists("flipX"))
      place->flipX = node->get("flip") == "true" || node->get("flipX") == "true";
    const double scale = number(node, "scale", place->scale->x);
    place->scale->set(scale, scale);
    const bool both = node->exists("scroll");
    place->scrollFactor->set(number(node, both ? "scroll" : "scrollx", place->scrollFactor->x),
                             number(node, both ? "scroll" : "scrolly", place->scrollFactor->y));
  }
  state->add(place);
  characterPoses.set(name, place);
  return place;
}

void Stage::applyCharStuff(const Ref<Character>& character, const String& posName, double id) {
  Ref<StageCharPos> place = characterPoses.get(character->curCharacter);
  if (!place) place = characterPoses.get(posName);
  if (place) place->prepareCharacter(character, id);
  const int depth = place ? state->members.indexOf(place) : -1;
  if (depth >= 0)
    state->insert(depth, character);
  else
    state->add(character);
}

bool Stage::isCharFlipped(const String& posName, bool fallback) {
  Ref<StageCharPos> place = characterPoses.get(posName);
  return place ? place->flipX : fallback;
}

}  // namespace jivo::game
