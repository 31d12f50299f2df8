/*
 * Builds sprites from XML in a fixed order: image, animation type, position, size, colour, beat
 * settings and finally animations. An animation element is first turned into a record of data,
 * which is then registered with the sprite, so animations from code can take the same second step.
 * Single properties take another path: their text is converted by the named type and assigned
 * through reflection. Errors there become codes and log messages instead of exceptions, so one bad
 * property doesn't stop the caller.
 */
#include <cmath>

#include "flixel/graphics/frames/FlxFramesCollection.h"
#include "flixel/util/FlxColor.h"
#include "jivo/backend/JivoSprite.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/ErrorCode.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/game/Character.h"
#include "runtime/Reflect.h"
#include "runtime/Std.h"
#include "runtime/Type.h"

namespace jivo::backend::utils {
namespace {

using system::ErrorCode;
using system::Level;
using system::Logs;

// These two functions call use(number) if the attribute is a valid number.
template <class Use>
void ifNumber(const Ref<Xml>& node, const String& name, Use use) {
  double value = Std::parseFloat(node->get(name));
  if (!std::isnan(value)) use(value);
}
template <class Use>
void ifInteger(const Ref<Xml>& node, const String& name, Use use) {
  if (Null<int> value = Std::parseInt(node->get(name))) use(*value);
}

void applyPosition(JivoSprite& sprite, const Ref<Xml>& node) {
  ifNumber(node, "x"_s, [&](double x) { sprite.x = x; });
  ifNumber(node, "y"_s, [&](double y) { sprite.y = y; });
  // Sets both axes, so it has to come before the attributes for one axis: scroll 0.5 with scrollx
  // 1 gives 1 and 0.5.
  ifNumber(node, "scroll"_s, [&](double factor) { sprite.scrollFactor->set(factor, factor); });
  ifNumber(node, "scrollx"_s, [&](double factor) { sprite.scrollFactor->x = factor; });
  ifNumber(node, "scrolly"_s, [&](double factor) { sprite.scrollFactor->y = factor; });
  ifNumber(node, "skewx"_s, [&](double degrees) { sprite.skew->x = degrees; });
  ifNumber(node, "skewy"_s, [&](double degrees) { sprite.skew->y = degrees; });
}

// Later attributes win. setGraphicSize works by changing the scale, so it replaces "scale", and
// updateHitbox comes last because it computes width and height from the final scale.
void applySize(JivoSprite& sprite, const Ref<Xml>& node) {
  ifNumber(node, "width"_s, [&](double width) { sprite.width = width; });
  ifNumber(node, "height"_s, [&](double height) { sprite.height = height; });
  ifNumber(node, "scale"_s, [&](double scale) { sprite.scale->set(scale, scale); });
  ifNumber(node, "scalex"_s, [&](double scale) { sprite.scale->x = scale; });
  ifNumber(node, "scaley"_s, [&](double scale) { sprite.scale->y = scale; });
  ifInteger(node, "graphicSize"_s, [&](int side) { sprite.setGraphicSize(side, side); });
  // The 0 lets the other side follow in proportion.
  ifInteger(node, "graphicSizex"_s, [&](int width) { sprite.setGraphicSize(width, 0); });
  ifInteger(node, "graphicSizey"_s, [&](int height) { sprite.setGraphicSize(0, height); });
  if (node->get("updateHitbox"_s) == "true"_s) sprite.updateHitbox();
}

void applyBeatSettings(JivoSprite& sprite, const Ref<Xml>& node) {
  // Misleading name: with "true", the sprite doesn't dance during the countdown. Existing stages rely on that.
  ifPresent(node, "playOnCountdown"_s, [&](const String& text) { sprite.skipNegativeBeats = text == "true"_s; });
  // An invalid number sets 0, whereas a missing attribute keeps the sprite's value.
  ifPresent(node, "beatInterval"_s, [&](const String& text) { sprite.beatInterval = Std::parseInt(text).value_or(0); });
  ifPresent(node, "beatOffset"_s, [&](const String& text) { sprite.beatOffset = Std::parseInt(text).value_or(0); });
}

// Describes one animation of all frames, for sprites whose file lists none. Needs sprite.frames.
// There is no "anim" prefix, so addAnimToSprite selects the frames by their indices.
Record allFrames(const JivoSprite& sprite) {
  return {{"name", "idle"_s},
          {"fps", 24},
          {"loop", sprite.spriteAnimType == XMLAnimType::LOOP},
          {"animType", sprite.spriteAnimType},
          {"x", 0},
          {"y", 0},
          {"indices", CoolUtil::numberArray(sprite.frames->numFrames)}};
}

// Converts the text to the type. Returns null if the text isn't a value of that type, and Value::removed() if the type
// is unknown.
Value valueOf(const String& text, const String& type) {
  // Compares exactly, so the type must already be in lower case.
  auto is = [&](std::initializer_list<std::string_view> names) {
    return std::find(names.begin(), names.end(), type.view()) != names.end();
  };
  // Text other than "true" in any case means false, so this type never gives null.
  if (is({"b", "bool", "boolean"})) return text.toLowerCase() == "true"_s;
  if (is({"f", "float", "number"})) return CoolUtil::getDefault(Std::parseFloat(text), {});
  if (is({"color", "i", "int", "integer"})) return Std::parseInt(text);
  if (is({"s", "str", "string", "text"})) return text;
  return Value::removed();
}

// Follows the path to the owner of the last name, then sets that member. For "scale.x" the loop
// fetches "scale", and "x" is set on it.
void assign(Value target, const Array<String>& path, const Value& value) {
  for (int i = 0; i < path.length() - 1; ++i) target = Reflect::getProperty(target, path[i]);
  if (target.isNull()) throwNullReference();
  // Rejects values of a wrong type, because members convert them silently: a number would set a point to null, a string
  // would set a number to 0. The fields of records and script classes have no type.
  if (Reflect::member(target, path.last())) {
    const Value old = Reflect::getProperty(target, path.last());
    if (old.isObject() || (value.isString() && (old.isNumber() || old.isBool())))
      throwError("Can't be set to such a value");
  }
  Reflect::setProperty(target, path.last(), value);
}

}  // namespace

Ref<JivoSprite> XMLUtil::loadSpriteFromXML(const Ref<JivoSprite>& sprite, const Ref<Xml>& node,
                                           const String& parentFolder, int defaultAnimType) {
  sprite->name = node->get("name"_s);
  // A default, which the "antialiasing" attribute can override below.
  sprite->antialiasing = true;
  // Without a "sprite" attribute, the name also serves as the image's name.
  String picture = node->exists("sprite"_s) ? node->get("sprite"_s) : sprite->name;
  if (picture) {
    if (parentFolder) picture = parentFolder + picture;
    sprite->loadSprite(assets::Paths::image(picture, nullptr, true));
  }
  // Must be set before the animations are added, because addXMLAnimation uses it for those without
  // a type.
  sprite->spriteAnimType = defaultAnimType;
  ifPresent(node, "type"_s,
            [&](const String& type) { sprite->spriteAnimType = XMLAnimType::fromString(type, defaultAnimType); });
  applyPosition(*sprite, node);
  ifPresent(node, "antialiasing"_s, [&](const String& text) { sprite->antialiasing = text == "true"_s; });
  applySize(*sprite, node);
  ifNumber(node, "zoomfactor"_s, [&](double factor) { sprite->zoomFactor = factor; });
  ifNumber(node, "alpha"_s, [&](double alpha) { sprite->alpha = alpha; });
  // A colour that can't be parsed sets -1 instead of keeping the previous one.
  ifPresent(node, "color"_s,
            [&](const String& color) { sprite->color = flixel::util::FlxColor::fromString(color).value_or(-1); });
  applyBeatSettings(*sprite, node);
  // Listed animations replace the default one; "idle" with all frames is added only if there are
  // none and the image has frames.
  if (Access::hasNode(node, "anim"_s)) {
    for (const Ref<Xml>& anim : Access::nodes(node, "anim"_s)) addXMLAnimation(sprite, anim);
  } else if (sprite->frames && sprite->frames->frames) {
    addAnimToSprite(sprite, allFrames(*sprite));
  }
  return sprite;
}

Ref<JivoSprite> XMLUtil::createSpriteFromXML(const Ref<Xml>& node, const String& parentFolder, int defaultAnimType,
                                             const Ref<Class>& cl, const Array<Value>& args) {
  // The class must be JivoSprite or derived from it, because loadSpriteFromXML uses the result as
  // one without a check.
  Value sprite = Type::createInstance(cl ? cl : Ref(classOf<JivoSprite>()), args ? args : Array<Value>::make());
  return loadSpriteFromXML(sprite.to<Ref<JivoSprite>>(), node, parentFolder, defaultAnimType);
}

int XMLUtil::applyXMLProperty(const Value& object, const Ref<Xml>& property) {
  const String name = property->get("name"_s), type = property->get("type"_s), text = property->get("value"_s);
  if (!name || !type || !text) {
    Logs::trace("Failed to apply XML property: XML Element is missing name, type, or value attributes.",
                Level::WARNING);
    return ErrorCode::MISSING_PROPERTY;
  }
  const Value value = valueOf(text, type.toLowerCase());
  // Removed means an unknown type, and null means a text that doesn't fit a known type.
  if (value.isRemoved()) return ErrorCode::TYPE_INCORRECT;
  if (value.isNull()) return ErrorCode::VALUE_NULL;
  // Told before the assignment, so the listener also hears of properties that turn out not to
  // exist.
  if (auto* listener = dynamic_cast<IXMLEvents*>(object.object())) listener->onPropertySet(name, value);
  const Array<String> path = name.split("."_s);
  try {
    assign(object, path, value);
    return ErrorCode::OK;
  } catch (...) {
    // The object itself may be null, and then there is no class to name.
    Class* owner = Reflect::classOf(object);
    String message =
        "Failed to apply XML property: "_s + currentErrorText() + " on " + (owner ? owner->name() : "null"_s);
    if (path.length() > 1) message += " (Path: "_s + name + ")";
    Logs::trace(message, Level::WARNING);
    return ErrorCode::REFLECT_ERROR;
  }
}

Record XMLUtil::extractAnimFromXML(const Ref<Xml>& anim, int animType, bool loop) {
  // Defaults come first; the steps below replace only what the file contains in valid form. An
  // invalid "fps" therefore leaves 24.
  Record data{{"name", anim->get("name"_s)},
              {"anim", anim->get("anim"_s)},
              {"fps", 24},
              {"loop", loop},
              {"animType", animType},
              {"x", 0},
              {"y", 0},
              {"indices", Array<int>::make()}};
  ifPresent(anim, "type"_s,
            [&](const String& type) { data.set("animType"_s, XMLAnimType::fromString(type, animType)); });
  for (const String& name : {"fps"_s, "x"_s, "y"_s})
    ifNumber(anim, name, [&](double number) { data.set(name, number); });
  // "forced" gets no default above, so that addAnimToSprite can tell a missing value from false
  // and choose one by the sprite.
  for (const String& name : {"loop"_s, "forced"_s})
    ifPresent(anim, name, [&](const String& text) { data.set(name, text == "true"_s); });
  ifPresent(anim, "indices"_s, [&](const String& text) { data.set("indices"_s, CoolUtil::parseNumberRange(text)); });
  return data;
}

int XMLUtil::addAnimToSprite(const Ref<FlxSprite>& sprite, const Record& animData) {
  // Refers to the caller's record, so a corrected fps is visible there too.
  Record data = animData;
  const auto name = data.get<String>("name"_s), prefix = data.get<String>("anim"_s);
  if (!name) return ErrorCode::MISSING_PROPERTY;
  // Written as a negation so that NaN is caught as well: 0, -5 and NaN all become 24.
  if (!(data.get<double>("fps"_s, 24) > 0)) data.set("fps"_s, 24);
  const double fps = data.get<double>("fps"_s, 24);
  const bool loop = data.get<bool>("loop"_s);
  // Without indices, the prefix selects the frames. With both, the indices pick among the frames
  // with that prefix. With indices alone, they count through all frames of the image.
  const auto indices = data.get<Array<int>>("indices"_s);
  Ref<JivoSprite> dancer = sprite.as<JivoSprite>();
  if (dancer && dancer->animateAtlas) {
    // An atlas finds its animation by symbol name, so here the prefix is required even if there
    // are indices.
    if (!prefix) return ErrorCode::MISSING_PROPERTY;
    const bool some = indices && !indices.isEmpty();
    dancer->animateAtlas->anim->addBySymbolIndices(name, prefix, some ? indices : nullptr, fps, loop);
  } else if (!indices || indices.isEmpty())
    sprite->animation->addByPrefix(name, prefix ? prefix : ""_s, fps, loop);
  else if (prefix)
    sprite->animation->addByIndices(name, prefix, indices, "", fps, loop);
  else
    sprite->animation->add(name, indices, fps, loop);

  // Tests for the interface rather than for JivoSprite, so other sprites that support offsets get
  // theirs too.
  if (auto* owner = dynamic_cast<system::interfaces::IOffsetCompatible*>(sprite.get()))
    owner->addOffset(name, data.get<double>("x"_s), data.get<double>("y"_s));
  // The rest is state that only a JivoSprite has.
  if (!dancer) return ErrorCode::OK;
  const bool forced = data.get<bool>("forced"_s, defaultForcedCheck(dancer, name));
  const int kind = data.get<int>("animType"_s);
  if (kind == XMLAnimType::BEAT) dancer->beatAnims.push({{"name", name}, {"forced", forced}});
  // Looping animations start at once. The check skips those that couldn't be created, for instance
  // because no frame matches the prefix.
  if (kind == XMLAnimType::LOOP && dancer->hasAnimation(name)) {
    dancer->animationController()->play(name, forced);
    if (dancer->animateAtlas) dancer->atlasPlayingAnim = name;
  }
  dancer->animDatas.set(name, data);
  return ErrorCode::OK;
}

int XMLUtil::addXMLAnimation(const Ref<FlxSprite>& sprite, const Ref<Xml>& anim, bool loop) {
  Ref<JivoSprite> dancer = sprite.as<JivoSprite>();
  // The sprite's own type is the default for an animation without one; other sprites have none.
  return addAnimToSprite(sprite, extractAnimFromXML(anim, dancer ? dancer->spriteAnimType : XMLAnimType::NONE, loop));
}

// Names are compared by their beginning, so "idle-alt" counts as a dance too. A character's other
// animations, such as "hey", follow the sprite's type as props do.
bool XMLUtil::defaultForcedCheck(const Ref<JivoSprite>& sprite, const String& animName) {
  // Characters continue their dance animation; props restart theirs on every beat.
  if (sprite.as<game::Character>())
    for (std::string_view moves : {"idle", "danceLeft", "danceRight"})
      if (animName.view().starts_with(moves)) return false;
  return sprite->spriteAnimType == XMLAnimType::BEAT;
}

}  // namespace jivo::backend::utils
