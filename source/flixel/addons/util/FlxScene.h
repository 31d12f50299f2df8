// A screen's furniture in a file: layers of sprites, and numbers and texts that go with them.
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
  // An asset id or the text itself.
  void construct(const Value& data = {});
  virtual void load(const Value& data);

  String name;
  String version;
  // Makes the sprites of a layer, or of all, and adds them. Attributes are members of theirs; "scale.x" works, too.
  virtual void spawn(const Ref<FlxBasic>& container = nullptr, const String& layerId = nullptr);
  virtual Ref<FlxBasic> object(const String& id) { return objects_.get(id); }  // made by the last spawn
  virtual Value constant(const String& id) { return constants_.get(id); }

 private:
  Ref<Xml> root_;
  Map<String, Value> constants_ = Map<String, Value>::make();
  Map<String, Ref<FlxBasic>> objects_ = Map<String, Ref<FlxBasic>>::make();
};

}  // namespace flixel::addons::util
