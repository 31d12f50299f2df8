// Named frames of a sprite sheet, read from its atlas data: a file in which the packing tool lists the frames. These
// files come from mods: if a file has errors, the errors are logged and the valid frames are used.
//
// "source" is the sheet: an asset id, a graphic or a bitmap. "xml" or "description" is the atlas data: an asset id or
// the text itself.
#pragma once

#include "flixel/graphics/frames/FlxFramesCollection.h"

namespace flixel::graphics::frames {

class FlxAtlasFrames : public FlxFramesCollection {
 public:
  void construct(const Ref<FlxGraphic>& parent, const Ref<FlxBasePoint>& border = nullptr) {
    FlxFramesCollection::construct(parent, FlxFrameCollectionType::ATLAS(), border);
  }

  // The "from" functions return null if the image is missing or the atlas data is null. If the graphic already has
  // atlas frames, the functions return the existing frames.
  static Ref<FlxAtlasFrames> fromSparrow(const Value& source, const Value& xml);
  static Ref<FlxAtlasFrames> fromSpriteSheetPacker(const Value& source, const Value& description);
  static Ref<FlxAtlasFrames> fromTexturePackerJson(const Value& source, const Value& description,
                                                   bool useFrameDuration = false);
  static Ref<FlxAtlasFrames> findFrame(const Ref<FlxGraphic>& graphic, const Ref<FlxBasePoint>& border = nullptr);
  // Adds the frames of another atlas. Frames whose names exist already are skipped, unless overwriteHash is set.
  Ref<FlxAtlasFrames> addAtlas(const Ref<FlxFramesCollection>& collection, bool overwriteHash = false);
  // Returns a new atlas with the frames of both atlases.
  Ref<FlxAtlasFrames> concat(const Ref<FlxFramesCollection>& collection, bool overwriteHash = false);
  // Returns a new atlas whose frames are cut by this many pixels on each side.
  Ref<FlxAtlasFrames> addBorder(const Ref<FlxBasePoint>& border);
  // Sets FlxFrame::offset of these frames. "frameNames" is a name or an array of names.
  void setFrameOffset(const Value& frameNames, double offsetX, double offsetY);
};

}  // namespace flixel::graphics::frames
