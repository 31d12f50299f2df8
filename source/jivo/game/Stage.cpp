/*
 * Builds the background of a song from an XML file and lets scripts take part. The constructor
 * loads the file and the stage's script, collects the elements in a flat list, and turns them one
 * by one into sprites, boxes, character positions or imported scripts. Sprites and positions are
 * stored by name, so that scripts and applyCharStuff() can find them later. Events go out before
 * the elements are built, after an element, and at the end, so the stage script has to be loaded
 * first. Without an open play state no events are sent.
 */
#include "jivo/game/Stage.h"

#include <optional>

#include "flixel/FlxG.h"
#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/events/StageNodeEvent.h"
#include "jivo/backend/scripting/events/StageXMLEvent.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/RotatingSpriteGroup.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/game/Character.h"
#include "jivo/game/PlayState.h"
#include "jivo/options/Options.h"
#include "openfl/utils/Assets.h"
#include "runtime/Std.h"

namespace jivo::game {
namespace {

using backend::XMLAnimType;
using backend::assets::Paths;
using backend::scripting::EventManager;
using backend::scripting::ScriptPack;
using backend::scripting::events::Delivery;
using backend::scripting::events::StageNodeEvent;
using backend::scripting::events::StageXMLEvent;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::CoolUtil;
using backend::utils::DataFile;
using backend::utils::XMLUtil;
using openfl::utils::Assets;

// Defaults for the positions of the three usual characters.
struct UsualPlace {
  double x, y;
  bool flip;
  double scroll;
};
constexpr std::pair<const char*, UsualPlace> kPlaces[] = {
    {"girlfriend", {400, 130, false, 0.95}}, {"dad", {100, 100, false, 1}}, {"boyfriend", {770, 100, true, 1}}};

bool isOneOf(const String& name, std::initializer_list<std::string_view> names) {
  return std::find(names.begin(), names.end(), name.view()) != names.end();
}

constexpr auto number = XMLUtil::number;

bool isSprite(const String& element) { return isOneOf(element, {"sprite", "spr", "sparrow"}); }
bool isBox(const String& element) { return isOneOf(element, {"box", "solid"}); }

Record placeOf(const String& name) {
  for (const auto& [known, place] : kPlaces)
    if (name == known) return {{"x", place.x}, {"y", place.y}, {"flip", place.flip}, {"scroll", place.scroll}};
  return nullptr;
}

// Name of the position that an element describes; null for other elements.
String placeNamed(const String& element) {
  // The aliases share one key in characterPoses, so "bf" and "player" both set the place of
  // "boyfriend".
  if (isOneOf(element, {"boyfriend", "bf", "player"})) return "boyfriend";
  if (isOneOf(element, {"girlfriend", "gf"})) return "girlfriend";
  if (isOneOf(element, {"dad", "opponent"})) return "dad";
  return nullptr;
}

Ref<FlxSprite> buildBox(const Ref<Xml>& node) {
  Ref<FlxSprite> box = make<FlxSprite>(number(node, "x", 0), number(node, "y", 0));
  box->name = node->get("name");
  // A missing or unreadable size counts as 0. The default colour -1 is 0xFFFFFFFF, opaque white.
  const int width = Std::parseInt(node->get("width")).value_or(0),
            height = Std::parseInt(node->get("height")).value_or(0),
            color = CoolUtil::getColorFromDynamic(node->get("color")).value_or(-1);
  // The box has no graphic then, but buildObject() still registers it, so that scripts can find it
  // by name.
  if (width <= 0 || height <= 0) return box;
  // makeGraphic() creates a bitmap on which scripts can draw. For a very large box, this bitmap would only waste
  // memory.
  if (node->nodeName == "solid" || width > 4096 || height > 4096)
    box->makeSolid(width, height, color);
  else
    box->makeGraphic(width, height, color);
  return box;
}

}  // namespace

// ---- Construction

void Stage::construct(const String& stage, const Ref<FlxState>& state) {
  FlxBasic::construct();
  const Ref<PlayState> game = PlayState::instance;
  this->state = state ? state : game ? Ref<FlxState>(game) : flixel::FlxG::state;
  loadXML(stage);
  const Ref<ScriptPack> scripts = game ? game->scripts : nullptr;
  if (scripts) {
    stageScript = Script::create(Paths::script("data/stages/"_s + stage));
    scripts->add(stageScript);
    stageScript->load();
  }
  Ref<StageXMLEvent> parsed;
  std::optional<Delivery> delivery;  // marks the event as in use until it is sent the second time
  if (stageXML) {
    readAttributes(stage);
    Array<Ref<Xml>> nodes = gatherNodes();
    if (scripts) {
      parsed = EventManager::get<StageXMLEvent>()->recycle(this, stageXML, nodes);
      delivery.emplace(parsed);
      scripts->event("onStageXMLParsed", parsed);
      nodes = parsed->elems;
    }
    for (int i = 0; i < nodes.length(); ++i) buildNode(nodes[i]);  // by index: scripts may add nodes meanwhile
  }
  // Runs after the file's elements, so a position from the file wins and only missing ones get
  // defaults. These are added in the order of kPlaces, which puts the girlfriend behind the other
  // two.
  for (const auto& [name, place] : kPlaces)
    if (!characterPoses.exists(name)) addCharPos(name, nullptr, placeOf(name));
  if (!scripts) return;

  // The sprites exist only now, so the stage script gets its variables here and not when it is
  // loaded.
  setStagesSprites(stageScript);
  for (const auto& info : xmlImportedScripts)
    if (Ref<Script> guest = info->importStageSprites ? info->getScript() : nullptr) setStagesSprites(guest);
  if (parsed) scripts->event("onPostStageCreation", parsed);
  // Short-lived scripts go only after the last event, so that they can receive onPostStageCreation
  // too.
  for (const auto& info : xmlImportedScripts)
    if (Ref<Script> guest = info->shortLived ? info->getScript() : nullptr) {
      scripts->remove(guest);
      guest->destroy();
    }
}

void Stage::loadXML(const String& stage) {
  stagePath = Paths::xml("stages/"_s + stage);
  // A stage may consist of a script alone. stageXML stays null then, and "There is no stage" is
  // logged only if both files are missing.
  if (Assets::exists(stagePath))
    stageXML = DataFile::xml(stagePath, "Couldn't load stage \""_s + stage + "\"");
  else if (!Assets::exists(Paths::script("data/stages/"_s + stage)))
    Logs::trace("There is no stage "_s + stage + ".", Level::ERROR);
}

void Stage::readAttributes(const String& stage) {
  stageName = stageXML->exists("name") ? stageXML->get("name") : stage;
  if (const Ref<PlayState> game = PlayState::instance) {
    if (game->camFollow) {
      game->camFollow->x = number(stageXML, "startCamPosX", game->camFollow->x);
      game->camFollow->y = number(stageXML, "startCamPosY", game->camFollow->y);
    }
    game->defaultCamZoom = number(stageXML, "zoom", game->defaultCamZoom);
  }
  if (!stageXML->exists("folder")) return;
  spritesParentFolder = stageXML->get("folder");
  if (!spritesParentFolder.view().ends_with('/')) spritesParentFolder += "/"_s;
}

Array<Ref<Xml>> Stage::gatherNodes() {
  auto nodes = Array<Ref<Xml>>::make();
  for (const Ref<Xml>& node : Access::elements(stageXML)) {
    // The children take the group's place in the list, which keeps the z-order. In low-memory mode
    // the group itself is listed, and buildObject() creates nothing for it.
    if (node->nodeName == "high-memory" && !options::Options::lowMemoryMode)
      for (const Ref<Xml>& inner : Access::elements(node)) __pushNcheckNode(nodes, inner);
    else
      __pushNcheckNode(nodes, node);
  }
  return nodes;
}

void Stage::__pushNcheckNode(Array<Ref<Xml>> array, const Ref<Xml>& node) {
  // Array is a handle, so push() changes the caller's list.
  array.push(node);
  // Such imports are prepared while the list is gathered, before onStageXMLParsed is sent and
  // before any element is built. The element stays in the list, and buildObject() skips it later.
  if (XMLImportedScriptInfo::isImport(node) && XMLImportedScriptInfo::shouldLoadBefore(node)) prepareInfos(node);
}

Ref<XMLImportedScriptInfo> Stage::prepareInfos(const Ref<Xml>& node) {
  const Ref<PlayState> game = PlayState::instance;
  // The callback records each info, because the constructor goes through them at the end to share
  // sprites and to remove short-lived scripts.
  return XMLImportedScriptInfo::prepareInfos(
      node, game ? game->scripts : nullptr,
      [this](const Ref<XMLImportedScriptInfo>& info) { xmlImportedScripts.push(info); });
}

void Stage::buildNode(const Ref<Xml>& node) {
  if (!node || node->nodeType != Xml::Element) {
    Logs::trace("A script put something into the stage "_s + stageName + " that is no element.", Level::WARNING);
    return;
  }
  Value built;
  if (!buildObject(node, built)) return;
  // An element counts as unknown if it gave no object and isn't of a kind that normally gives
  // none. A script can still claim it, by supplying a sprite or by mentioning the element's name.
  bool unknown = built.isNull() && !XMLImportedScriptInfo::isImport(node) && node->nodeName != "high-memory";
  if (PlayState::instance && PlayState::instance->scripts) {
    auto event = EventManager::get<StageNodeEvent>()->recycle(this, node, built, node->nodeName);
    PlayState::instance->scripts->event("onStageNodeParsed", event);
    // Scripts can replace the object here, and the properties below then go to the replacement.
    // The original is already on the screen at this point.
    built = event->sprite;
    unknown &= built.isNull() && !PlayState::instance->scripts->mentions(node->nodeName);
  }
  if (unknown)
    Logs::trace(stagePath + ": there is no element \""_s + node->nodeName + "\" in stages"_s, Level::WARNING);
  if (built.isNull()) return;
  for (const Ref<Xml>& property : Access::nodes(node, "property")) XMLUtil::applyXMLProperty(built, property);
}

// Creates the object that an element describes. Returns false if the element lacks required attributes: the element is
// ignored then, and scripts get no event.
bool Stage::buildObject(const Ref<Xml>& node, Value& built) {
  const String kind = node->nodeName;
  auto has = [&](std::initializer_list<const char*> attributes) {
    return std::all_of(attributes.begin(), attributes.end(), [&](const char* name) { return node->exists(name); });
  };
  if (isSprite(kind)) {
    if (!has({"sprite", "name"})) return false;
    built = keep(XMLUtil::loadSpriteFromXML(make<backend::JivoSprite>(), node, spritesParentFolder, XMLAnimType::LOOP));
  } else if (isBox(kind)) {
    if (!has({"name", "width", "height"})) return false;
    built = keep(buildBox(node));
  } else if (isOneOf(kind, {"char", "character"})) {
    if (!has({"name"})) return false;
    built = addCharPos(node->get("name"), node);
  } else if (String place = placeNamed(kind)) {
    built = addCharPos(place, node, placeOf(place));
  } else if (isOneOf(kind, {"combo", "ratings"})) {
    const Ref<PlayState> game = PlayState::instance;
    // The ratings layer belongs to the play state, so the element is ignored elsewhere.
    if (!game || !game->comboGroup) return false;
    game->comboGroup->setPosition(number(node, "x", game->comboGroup->x), number(node, "y", game->comboGroup->y));
    built = game->add(game->comboGroup);
  } else if (XMLImportedScriptInfo::isImport(node)) {
    // False for an import that __pushNcheckNode() has already prepared, or it would be prepared
    // twice. For another import that yields an info, the result is true with no object, so scripts
    // still get the event.
    return !XMLImportedScriptInfo::shouldLoadBefore(node) && prepareInfos(node);
  }
  return true;
}

Ref<FlxSprite> Stage::keep(const Ref<FlxSprite>& sprite) {
  // A later sprite with the same name replaces the earlier one in the map, but both stay on the
  // screen.
  stageSprites.set(sprite->name, sprite);
  state->add(sprite);
  return sprite;
}

Ref<FlxSprite> Stage::getSprite(const String& name) { return stageSprites.get(name); }

void Stage::setStagesSprites(const Ref<Script>& script) {
  // Defines a null variable for each sprite that low-memory mode leaves out, or scripts that use it would fail.
  if (stageXML && options::Options::lowMemoryMode)
    for (const Ref<Xml>& group : Access::nodes(stageXML, "high-memory"))
      for (const Ref<Xml>& node : Access::elements(group))
        if ((isSprite(node->nodeName) || isBox(node->nodeName)) && node->exists("name"))
          script->set(node->get("name"), Value());
  // Runs after the null variables are set, so a sprite that does exist keeps its variable.
  for (const auto& [name, sprite] : stageSprites) script->set(name, sprite);
}

Array<String> Stage::getList(bool mods) {
  auto names = Array<String>::make();
  for (const String& path : Paths::getFolderContent("data/stages/", true, mods ? Null<bool>(false) : Null<bool>())) {
    if (!path.view().ends_with(".xml") && !path.view().ends_with(".hx")) continue;
    const String name = CoolUtil::getFilename(path);
    // A stage with both an .xml and an .hx file is listed once.
    if (names.indexOf(name) < 0) names.push(name);
  }
  return names;
}

// ---- Positions of characters

Ref<StageCharPos> Stage::addCharPos(const String& name, const Ref<Xml>& node, const Record& nonXMLInfo) {
  Ref<StageCharPos> place = make<StageCharPos>();
  // The defaults go in first, and each attribute falls back on the value already there: a "dad"
  // element with only x = 250 ends at x 250, y 100 with scroll factor 1.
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
    // Either attribute replaces the default, and a value other than "true" counts as false: flip =
    // "false" alone turns off the boyfriend's default of true.
    if (node->exists("flip") || node->exists("flipX"))
      place->flipX = node->get("flip") == "true" || node->get("flipX") == "true";
    const double scale = number(node, "scale", place->scale->x);
    place->scale->set(scale, scale);
    // The attribute "scroll" sets both axes and takes precedence over "scrollx" and "scrolly".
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
  // The character takes the index of the position, which moves up by one. With the position at 3,
  // the first character gets 3 and the next one 4, so later characters are drawn in front.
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
