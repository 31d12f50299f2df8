// How a frame collection was created: the key by which a graphic stores its collections.
#pragma once

#include "runtime/runtime.h"

namespace flixel::graphics::frames {

class FlxFrameCollectionType : public EnumValue {
 public:
  static Ref<FlxFrameCollectionType> IMAGE() { return value<FlxFrameCollectionType>(0); }
  static Ref<FlxFrameCollectionType> TILES() { return value<FlxFrameCollectionType>(1); }
  static Ref<FlxFrameCollectionType> ATLAS() { return value<FlxFrameCollectionType>(2); }
  static Ref<FlxFrameCollectionType> FONT() { return value<FlxFrameCollectionType>(3); }
  static Ref<FlxFrameCollectionType> USER(String type) { return value<FlxFrameCollectionType>(4, type); }
  static Ref<FlxFrameCollectionType> FILTER() { return value<FlxFrameCollectionType>(5); }
};

}  // namespace flixel::graphics::frames
