// Character files: finds and reads them, creates the character, and writes them.
//
// The character editor knows only the parts of a file for which Character has fields. Everything else (imported
// scripts, elements of mods, further attributes of animations) is kept and written back.
#include <cmath>

#include "flixel/math/FlxMath.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/util/FlxColor.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/events/CharacterNodeEvent.h"
#include "jivo/backend/scripting/events/CharacterXMLEvent.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/game/Character.h"
#include "openfl/utils/Assets.h"
#include "runtime/Stack.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

namespace jivo::game {
namespace {

using backend::XMLAnimType;
using backend::assets::Paths;
using backend::scripting::DummyScript;
using backend::scripting::EventManager;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::CoolUtil;
using backend::utils::DataFile;
using backend::utils::ifPresent;
using backend::utils::XMLUtil;
using flixel::math::FlxMath;
using flixel::math::FlxPoint;
using flixel::util::FlxColor;
using openfl::utils::Assets;

String rounded(double value, int decimals) { return Std::string(FlxMath::roundDecimal(value, decimals)); }

// Copies an XML node without the white space around elements and text nodes, because the printer adds its own.
Ref<Xml> copyOf(const Ref<Xml>& node) {
  // Recursion follows the nesting of the file, so the stack is checked at each level.
  checkStack();
  if (node->nodeType == Xml::PCData) return Xml::createPCData(StringTools::trim(node->nodeValue));
  if (node->nodeType != Xml::Element) return Xml::parse(node->toString())->firstChild();
  Ref<Xml> copy = Xml::createElement(node->nodeName);
  copy->attributeMap = node->attributeMap.copy();
  for (const Ref<Xml>& child : node->children)
    if (child->nodeType != Xml::PCData || !StringTools::trim(child->nodeValue).isEmpty()) copy->addChild(copyOf(child));
  return copy;
}

// Returns the root element, or null if the file can't be read.
Ref<Xml> readFile(const String& name) {
  return DataFile::attempt("Error while loading character "_s + name, [&] {
    Ref<Xml> root = Xml::parse(Assets::getText(Paths::xml("characters/"_s + name)))->firstElement();
    // A text that parses but holds no element is thrown as well, so that it is handled in the same
    // way as a damaged file.
    if (!root) throwValue("Missing \"character\" node in XML."_s);
    return root;
  });
}

}  // namespace

// ---- Finding files

Ref<Xml> Character::getXMLFromCharName(const Value& character) {
  Ref<Character> owner = character.to<Ref<Character>>();
  const String asked = owner ? owner->curCharacter : character.to<String>();
  auto read = [&](const String& name) -> Ref<Xml> {
    if (Assets::exists(Paths::xml("characters/"_s + name))) return readFile(name);
    // Logged only when a Character is created: the editors also look up icons by name, and would log every unknown
    // name.
    if (owner) Logs::trace("There is no character "_s + name + ".", Level::ERROR);
    return nullptr;
  };
  if (Ref<Xml> root = read(asked)) return root;
  // The name changes before the file is read, so even an empty result belongs to
  // FALLBACK_CHARACTER. If that was the name asked for, its file has just failed and isn't read
  // twice; the caller then gets an empty element, never null.
  if (owner) owner->curCharacter = FALLBACK_CHARACTER;
  Ref<Xml> root = asked == FALLBACK_CHARACTER ? nullptr : read(FALLBACK_CHARACTER);
  return root ? root : Xml::createElement("character");
}

String Character::getIconFromCharName(const String& curCharacter) {
  if (!curCharacter) return "face";
  // For an unknown name this is the icon in FALLBACK_CHARACTER's file; only if that has none
  // either does the unknown name itself come back.
  String icon = getXMLFromCharName(curCharacter)->get("icon");
  return icon ? icon : curCharacter;
}

String Character::getIcon() { return icon ? icon : curCharacter; }

Array<String> Character::getList(bool mods) {
  auto names = Array<String>::make();
  // The same file name can turn up in several folders; the first one counts and later ones are
  // skipped.
  for (const String& path : Paths::getFolderContent("data/characters/", true, mods ? Null<bool>(false) : Null<bool>()))
    if (String name = CoolUtil::getFilename(path); path.view().ends_with(".xml") && names.indexOf(name) < 0)
      names.push(name);
  return names;
}

Array<String> Character::getAnimOrder() {
  auto names = Array<String>::make();
  for (const Ref<Xml>& anim : Access::nodes(xml, "anim"))
    if (String name = anim->get("name")) names.push(name);
  return names;
}

// ---- Construction

void Character::construct(double x, double y, const String& character, bool isPlayer, bool switchAnims,
                          bool disableScripts) {
  // Both points must exist before the build starts: readAttributes writes to them, and playAnim
  // and callScripts take a null globalOffset for a destroyed character.
  cameraOffset = FlxPoint::get();
  globalOffset = FlxPoint::get();
  beforeTrailCache = Function(this, &Character::mirrorForTrail);
  afterTrailCache = Function(this, &Character::mirrorBack);
  JivoSprite::construct(x, y);
  curCharacter = character;
  this->isPlayer = isPlayer;
  __switchAnims = switchAnims;
  antialiasing = true;
  // Comes before the script is looked up, because a missing file changes curCharacter, and the
  // script must match the file in use.
  xml = getXMLFromCharName(this);

  if (disableScripts)
    script = make<DummyScript>(curCharacter);
  else
    script = Script::create(Paths::script("assets/data/characters/"_s + curCharacter, nullptr, true));
  // Loaded before the build, so that the script receives the events of the parsed file and of its
  // nodes.
  script->load();
  buildCharacter(xml);
  scripts->call("create");
  // A script may have set the property to null during create.
  if (!script) script = make<DummyScript>(curCharacter);
  scripts->call("postCreate");
}

Ref<Script> Character::set_script(const Ref<Script>& value) {
  // The first assignment, in construct, creates the pack that buildCharacter and callScripts need.
  if (!scripts) {
    scripts = make<ScriptPack>("Character");
    scripts->setParent(this);
  }
  const Ref<Script> old = script;
  // The new script takes the old one's place, so that the order of calls stays the same. With no
  // old script, the -1 ends as 0 and the new one goes to the front.
  const int position = old ? scripts->scripts.indexOf(old) : -1;
  if (position >= 0) scripts->remove(old);
  if (value) scripts->insert(std::max(position, 0), value);
  return script.value = value;
}

// Records imports in xmlImportedScripts, where buildCharacter finds the paths already loaded and
// the scripts to remove after the build.
Ref<XMLImportedScriptInfo> Character::prepareInfos(const Ref<Xml>& node) {
  return XMLImportedScriptInfo::prepareInfos(
      node, scripts, [this](const Ref<XMLImportedScriptInfo>& info) { xmlImportedScripts.push(info); });
}

// Puts back defaults first, because readAttributes leaves a field alone when its attribute is
// missing. flipX needs this in particular: fixChar toggles it for a player, so a value left from
// the last build would be toggled back.
void Character::applyXML(const Ref<Xml>& next) {
  gameOverCharacter = FALLBACK_DEAD_CHARACTER;
  cameraOffset->set(0, 0);
  globalOffset->set(0, 0);
  playerOffsets = false;
  flipX = false;
  holdTime = 4;
  iconColor = {};
  animation->destroyAnimations();
  animDatas.clear();
  __baseFlipped = false;
  // Has to run while xml is still the previous file; buildCharacter replaces it.
  if (xml)  // remove custom values of the previous file
    for (const auto& [name, text] : xml->attributeMap)
      if (characterProperties.indexOf(name) < 0) extra.remove(name);
  buildCharacter(next);
}

void Character::buildCharacter(const Ref<Xml>& given) {
  // Reads the file as given, before a script can replace the XML in the event, so that what is
  // written back later comes from the file.
  keepUnknown(given);
  auto importScript = [this](const Ref<Xml>& node) {
    const String path = XMLImportedScriptInfo::pathOf(node);
    for (const auto& info : xmlImportedScripts)
      if (info->path == path) return;  // this script was loaded when the character was first built
    prepareInfos(node);
  };
  // Imports that ask to load early come first, so that they too receive the event with the parsed
  // XML below.
  for (const Ref<Xml>& node : Access::elements(given))
    if (XMLImportedScriptInfo::isImport(node) && XMLImportedScriptInfo::shouldLoadBefore(node)) importScript(node);

  auto event = EventManager::get<backend::scripting::events::CharacterXMLEvent>()->recycle(this, given);
  scripts->event("onCharacterXMLParsed", event);
  xml = event->xml->nodeType == Xml::Element ? event->xml : given;
  const bool ownInterval = readAttributes();
  loadSprite(Paths::image("characters/"_s + sprite, nullptr, true));

  // Nodes are taken in file order, so a script imported here gets the events of its own node and
  // of those after it, not of earlier ones.
  for (const Ref<Xml>& node : Access::elements(xml)) {
    if (node->nodeName == "anim") {
      XMLUtil::addXMLAnimation(this, node);
      if (!node->get("name"))
        Logs::trace("Character "_s + curCharacter + ": an animation without a name is left out.", Level::WARNING);
    } else if (XMLImportedScriptInfo::isImport(node)) {
      if (XMLImportedScriptInfo::shouldLoadBefore(node)) continue;
      importScript(node);
    }
    scripts->event(
        "onCharacterNodeParsed",
        EventManager::get<backend::scripting::events::CharacterNodeEvent>()->recycle(this, node, node->nodeName));
  }
  // interval isn't in characterProperties, so it ends up in extra too, and that is how buildXML
  // writes it back.
  for (const auto& [name, text] : xml->attributeMap)
    if (characterProperties.indexOf(name) < 0) extra.set(name, text);
  // Looks up animations by name, so they must be loaded by now. It also chooses between idle and
  // the left and right dance for the call that follows. An interval from the file stays; otherwise
  // a left and right dance gets 1.
  fixChar(__switchAnims, !ownInterval);
  dance();
  for (const auto& info : xmlImportedScripts)
    if (Ref<Script> guest = info->shortLived ? info->getScript() : nullptr) {
      // Leaves the pack before it is destroyed, so that later hooks don't reach it.
      scripts->remove(guest);
      guest->destroy();
    }
}

// Reads the attributes that the engine knows. Returns true if they set the interval at which the character dances.
bool Character::readAttributes() {
  // Text that isn't a number leaves the field as it was.
  auto number = [this](const String& name, auto use) {
    ifPresent(xml, name, [&](const String& text) {
      if (double value = Std::parseFloat(text); !std::isnan(value)) use(value);
    });
  };
  sprite = curCharacter;
  spriteAnimType = XMLAnimType::BEAT;
  ifPresent(xml, "isPlayer", [&](const String& text) { playerOffsets = text == "true"; });
  number("x", [&](double x) { globalOffset->x = x; });
  number("y", [&](double y) { globalOffset->y = y; });
  ifPresent(xml, "gameOverChar", [&](const String& text) { gameOverCharacter = text; });
  number("camx", [&](double x) { cameraOffset->x = x; });
  number("camy", [&](double y) { cameraOffset->y = y; });
  number("holdTime", [&](double steps) { holdTime = steps; });
  ifPresent(xml, "flipX", [&](const String& text) { flipX = text == "true"; });
  ifPresent(xml, "icon", [&](const String& text) { icon = text; });
  ifPresent(xml, "color", [&](const String& text) { iconColor = FlxColor::fromString(text); });
  ifPresent(xml, "scale", [&](const String& text) {
    const double size = Std::parseFloat(text);
    scale->set(std::isnan(size) ? 1 : size, std::isnan(size) ? 1 : size);
    updateHitbox();
  });
  ifPresent(xml, "antialiasing", [&](const String& text) { antialiasing = text == "true"; });
  ifPresent(xml, "sprite", [&](const String& text) { sprite = text; });
  bool ownInterval = false;
  ifPresent(xml, "interval", [&](const String& text) {
    // Unreadable text becomes 0, which beatHit treats as 1, and still counts as an interval of the
    // file's own.
    beatInterval = Std::parseInt(text).value_or(0);
    ownInterval = true;
  });
  return ownInterval;
}

// ---- Writing files

void Character::keepUnknown(const Ref<Xml>& root) {
  auto others = Array<Ref<Xml>>::make();
  for (const Ref<Xml>& node : root->children) {
    const bool element = node->nodeType == Xml::Element;
    const String anim = element && node->nodeName == "anim" ? node->get("name") : String();
    // Keeps comments and every element but a named animation: imports, elements of mods and
    // animations without a name. Text between elements is dropped.
    if (node->nodeType == Xml::Comment || (element && !anim)) others.push(node);
    if (!anim) continue;
    for (const auto& [name, text] : node->attributeMap) {
      if (characterAnimProperties.indexOf(name) >= 0) continue;
      Map<String, String> known = animAttributes_.get(anim);
      if (!known) animAttributes_.set(anim, known = Map<String, String>::make());
      known.set(name, text);
    }
  }
  if (!others.isEmpty()) otherNodes_ = others;
}

bool Character::checkValueName(const String& name) {
  try {
    // The name is tried out in a tiny element. Parsing alone isn't enough: a name such as b="" c
    // gives two valid attributes, neither of them with the whole text as its name, so exists
    // returns false.
    if (Xml::parse("<a "_s + name + "=\"\"/>")->firstElement()->exists(name)) return true;
  } catch (...) {
  }
  Logs::trace("A character's file can't hold a value called \""_s + name + "\".", Level::WARNING);
  return false;
}

void Character::swapUnknown(const String& anim, const String& otherAnim) {
  // Either side may have no entry; it is then stored as null, which buildAnim and keepUnknown
  // treat like a missing one.
  Map<String, String> attributes = animAttributes_.get(anim);
  animAttributes_.set(anim, animAttributes_.get(otherAnim));
  animAttributes_.set(otherAnim, attributes);
}

Ref<Xml> Character::buildXML(const Array<String>& animsOrder) {
  Ref<Xml> root = Xml::createElement("character");
  root->attributeOrder = characterProperties.copy();
  // Numbers left out here and below stand for the defaults: 0 for the offsets, 4 for holdTime, 1
  // for the scale. icon and sprite are written in any case.
  auto unlessZero = [&](const String& name, double value) {
    if (value != 0) root->set(name, rounded(value, 2));
  };
  unlessZero("x", globalOffset->x);
  unlessZero("y", globalOffset->y);
  unlessZero("camx", cameraOffset->x);
  unlessZero("camy", cameraOffset->y);
  if (holdTime != 4) root->set("holdTime", rounded(holdTime, 4));
  if (flipX) root->set("flipX", "true");
  root->set("icon", getIcon());
  if (gameOverCharacter != FALLBACK_DEAD_CHARACTER) root->set("gameOverChar", gameOverCharacter);
  // The alpha part is dropped: 0xff00ff80 becomes #00FF80.
  if (iconColor) root->set("color", "#"_s + StringTools::hex(*iconColor & 0xffffff, 6));
  root->set("sprite", sprite);
  if (scale->x != 1) root->set("scale", rounded(scale->x, 4));
  if (!antialiasing) root->set("antialiasing", "false");
  if (playerOffsets) root->set("isPlayer", "true");

  if (animsOrder) {
    for (const String& name : animsOrder)
      if (Record anim = animDatas.get(name)) root->addChild(buildAnim(anim));
  } else {
    for (const auto& [name, anim] : animDatas) root->addChild(buildAnim(anim));
  }
  // Adds copies, so that the kept originals stay available for the next save.
  for (const Ref<Xml>& node : otherNodes_) root->addChild(copyOf(node));
  for (const auto& [name, value] : extra) {
    // Skips names already in the order, among them those of characterProperties, and names that
    // XML can't hold.
    if (root->attributeOrder.indexOf(name) >= 0 || !checkValueName(name)) continue;
    root->attributeOrder.push(name);
    root->set(name, value.toString());
  }
  // The saved tree becomes the current one, which getAnimOrder and the next applyXML read.
  return xml = root;
}

Ref<Xml> Character::buildAnim(const Record& anim) {
  const String name = anim.get<String>("name");
  Ref<Xml> node = Xml::createElement("anim");
  node->attributeOrder = characterAnimProperties.copy();
  node->set("name", name);
  if (String prefix = anim.get<String>("anim")) node->set("anim", prefix);
  node->set("loop", anim.get<bool>("loop") ? "true" : "false");
  node->set("fps", rounded(anim.get<double>("fps"), 2));
  Ref<FlxBasePoint> place = getAnimOffset(name);
  node->set("x", rounded(place->x, 2));
  node->set("y", rounded(place->y, 2));
  place->putWeak();
  if (auto indices = anim.get<Array<int>>("indices"); indices && !indices.isEmpty())
    node->set("indices", CoolUtil::formatNumberRange(indices));
  // These can't overwrite a value set above, because keepUnknown skips the names in
  // characterAnimProperties.
  if (Map<String, String> known = animAttributes_.get(name))
    for (const auto& [attribute, text] : known) {
      node->attributeOrder.push(attribute);
      node->set(attribute, text);
    }
  return node;
}

}  // namespace jivo::game
