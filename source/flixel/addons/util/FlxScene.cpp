/*
 * Turns an XML description into sprites and texts. load() accepts an Xml object, XML text or an
 * asset id, keeps the root element and reads the constants; spawn() then walks the layers, creates
 * an object for each element, sets its properties by reflection and records it under its id.
 * spawn() does nothing until a scene is loaded, and can be called again to create further copies.
 */
#include "flixel/addons/util/FlxScene.h"

#include "flixel/FlxG.h"
#include "flixel/group/FlxTypedSpriteGroup.h"
#include "flixel/system/FlxAssets.h"
#include "flixel/text/FlxText.h"
#include "runtime/Reflect.h"
#include "runtime/Std.h"

namespace flixel::addons::util {
namespace {

// Converts an attribute to a number, a bool or a string, depending on how it is written.
Value valueOf(const String& text) {
  if (text == "true" || text == "false") return text == "true";
  if (text.view().starts_with("0x"))
    if (Null<int> color = Std::parseInt(text)) return *color;
  // Text such as "e" passes this test but parses to NaN, which isn't equal to itself, so it stays
  // a string.
  const bool number = !text.isEmpty() && text.view().find_first_not_of("0123456789+-.eE") == std::string_view::npos;
  const double value = number ? Std::parseFloat(text) : 0;
  return number && value == value ? Value(value) : Value(text);
}

void set(const Value& object, const String& path, const Value& value) {
  Array<String> names = path.split(".");
  Value owner = object;
  // For "scale.x" this fetches scale, and x is then set on it; a plain name skips the loop.
  for (int i = 0; i + 1 < names.length(); ++i) owner = Reflect::getProperty(owner, names[i]);
  Reflect::setProperty(owner, names.last(), value);
}

}  // namespace

void FlxScene::construct(const Value& data) {
  if (!data.isNull()) load(data);
}

void FlxScene::load(const Value& data) {
  auto xml = data.to<Ref<Xml>>();
  if (!xml) {
    const String given = data.toString();
    // An asset id is told from XML text by the missing "<".
    const String text = given.view().find('<') == std::string_view::npos ? system::FlxAssets::getText(given) : given;
    if (!text) return;
    xml = Xml::parse(text);
  }
  root_ = xml->nodeType == Xml::Document ? xml->firstElement() : xml;
  if (!root_) throwError("A scene needs an element");
  name = root_->get("name");
  version = root_->get("version");
  constants_.clear();
  for (const Ref<Xml>& one : Access::nodes(root_, "const")) constants_.set(one->get("id"), valueOf(one->get("value")));
}

void FlxScene::spawn(const Ref<FlxBasic>& container, const String& layerId) {
  if (!root_) return;
  const Ref<group::FlxTypedSpriteGroup> sprites = container.as<group::FlxTypedSpriteGroup>();
  const Ref<group::FlxTypedGroup> group =
      (container ? container : Ref<FlxBasic>(FlxG::get_state())).as<group::FlxTypedGroup>();
  if (!sprites && !group) throwError("A scene needs a group");
  for (const Ref<Xml>& layer : Access::nodes(root_, "layer")) {
    if (layerId && !(layer->get("id") == layerId)) continue;
    for (const Ref<Xml>& node : Access::elements(layer)) {
      const bool isText = Access::name(node) == "text";
      const Ref<FlxSprite> made = isText ? Ref<FlxSprite>(make<flixel::text::FlxText>()) : make<FlxSprite>();
      // Loaded before the attributes are set, because loading a graphic sets the size and would
      // undo a width or height given in the XML.
      if (const String graphic = node->get("graphic")) made->loadGraphic(graphic);
      for (const auto& [attribute, value] : node->attributeMap)
        if (!(attribute == "id") && !(attribute == "graphic")) {
          const Value read = valueOf(value);
          set(made, attribute, isText && attribute == "text" ? Value(value) : read);
        }
      if (const String id = node->get("id")) objects_.set(id, made);
      sprites ? (void)sprites->add(made) : (void)group->add(made);
    }
  }
}

}  // namespace flixel::addons::util
