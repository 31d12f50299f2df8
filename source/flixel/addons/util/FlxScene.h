// Scene that is loaded from an XML file: layers of sprites and texts, and named constants.
//
//   <scene name="harbour">
//     <const id="tide" value="12.5"/>
//     <layer id="back"><sprite id="ship" graphic="assets/images/ship.png" x="40" y="10" alpha="0.5"/></layer>
//   </scene>
//
//   var scene = new FlxScene("assets/data/harbour.xml");
//   scene.spawn(this); scene.object("ship").velocity.x = scene.constant("tide");
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "runtime/Xml.h"

namespace flixel::addons::util {

class FlxScene : public Object {
 public:
  using Self = FlxScene;
  // "data" is an asset id, or the XML itself.
  void construct(const Value& data = {});
  virtual void load(const Value& data);

  String name;
  String version;
  // Creates the sprites of one layer, or of all layers, and adds them to "container" (null: the current state). Each
  // attribute sets the sprite's property of that name; names of nested properties, such as "scale.x", are allowed.
  virtual void spawn(const Ref<FlxBasic>& container = nullptr, const String& layerId = nullptr);
  virtual Ref<FlxBasic> object(const String& id) { return objects_.get(id); }  // the sprite created last with this id
  virtual Value constant(const String& id) { return constants_.get(id); }

 private:
  Ref<Xml> root_;
  Map<String, Value> constants_ = Map<String, Value>::make();
  Map<String, Ref<FlxBasic>> objects_ = Map<String, Ref<FlxBasic>>::make();
};

}  // namespace flixel::addons::util
