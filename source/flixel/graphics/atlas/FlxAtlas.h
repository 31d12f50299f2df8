// Texture atlas that is filled at run time: sprites that share it are drawn in one batch.
#pragma once

#include "flixel/graphics/FlxGraphic.h"
#include "flixel/math/FlxRect.h"

namespace flixel::graphics::frames {
class FlxAtlasFrames;
class FlxImageFrame;
class FlxTileFrames;
}  // namespace flixel::graphics::frames

namespace flixel::graphics::atlas {

class FlxAtlas;

// Area of one image in the atlas.
class FlxNode : public Object {
 public:
  using Self = FlxNode;
  void construct(const Ref<math::FlxRect>& rect = {}, const Ref<FlxAtlas>& atlas = {}, const String& key = nullptr) {
    this->rect = rect;
    this->atlas = atlas;
    this->key = key;
  }
  String key;
  Ref<math::FlxRect> rect;
  Ref<FlxAtlas> atlas;

  Ref<frames::FlxImageFrame> getImageFrame();
  Ref<frames::FlxTileFrames> getTileFrames(const Ref<math::FlxBasePoint>& tileSize);
};

class FlxAtlas : public Object {
 public:
  using Self = FlxAtlas;
  static inline int defaultMinSize = 128, defaultMaxSize = 2048;
  void construct(const String& name, bool powerOfTwo = false, int border = 1, bool rotate = false, int minSize = 0,
                 int maxSize = 0);

  String name;
  int border = 1;  // pixels between two images
  bool powerOfTwo = false;
  bool persist = false;
  Ref<FlxGraphic> graphic;
  Map<String, Ref<FlxNode>> nodes = Map<String, Ref<FlxNode>>::make();

  // Copies an image into the atlas. "graphic" is anything that FlxG.bitmap.add accepts. Returns the image's node (the
  // existing node if the key exists), or null if the image is missing or doesn't fit.
  virtual Ref<FlxNode> addNode(const Value& graphic, const String& key = nullptr);
  Ref<FlxNode> getNode(const String& key) { return nodes.get(key); }
  bool hasNodeWithName(const String& key) { return nodes.exists(key); }
  Ref<frames::FlxAtlasFrames> getAtlasFrames();  // frames of all images, named by their keys
  virtual void clear();
  virtual void destroy();

 private:
  // Images are packed in rows (shelf packing); the first image of a row determines its height.
  struct Row {
    int top, height, used;
  };
  void grow(int width, int height);
  std::vector<Row> rows_;
  int minSize_ = 0, maxSize_ = 0;
};

}  // namespace flixel::graphics::atlas
