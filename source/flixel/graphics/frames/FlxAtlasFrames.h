// Named frames from a sheet and the description that the packing tool wrote. Descriptions come from
// mods: what can't be read costs one line in the log, never the game.
//
// An image may be an asset id, a graphic or a bitmap; a description an asset id or its text.
#pragma once

#include "flixel/graphics/frames/FlxFramesCollection.h"

namespace flixel::graphics::frames {

class FlxAtlasFrames : public FlxFramesCollection {
 public:
  void construct(const Ref<FlxGraphic>& parent, const Ref<FlxBasePoint>& border = nullptr) {
    FlxFramesCollection::construct(parent, FlxFrameCollectionType::ATLAS(), border);
  }

  // All return null when the image is missing, and the frames made before when there are some.
  static Ref<FlxAtlasFrames> fromSparrow(const Value& source, const Value& xml);
  static Ref<FlxAtlasFrames> fromSpriteSheetPacker(const Value& source, const Value& description);
  static Ref<FlxAtlasFrames> fromTexturePackerJson(const Value& source, const Value& description,
                                                   bool useFrameDuration = false);
  static Ref<FlxAtlasFrames> findFrame(const Ref<FlxGraphic>& graphic, const Ref<FlxBasePoint>& border = nullptr);
  // Takes over the frames of another atlas; names that are here already stay.
  Ref<FlxAtlasFrames> addAtlas(const Ref<FlxFramesCollection>& collection, bool overwriteHash = false);
  // A new atlas with the frames of both.
  Ref<FlxAtlasFrames> concat(const Ref<FlxFramesCollection>& collection, bool overwriteHash = false);
  // A new one whose frames lack so many pixels all round.
  Ref<FlxAtlasFrames> addBorder(const Ref<FlxBasePoint>& border);
  // Moves the picture of these frames: a name, or a list of names.
  void setFrameOffset(const Value& frameNames, double offsetX, double offsetY);
};

}  // namespace flixel::graphics::frames
