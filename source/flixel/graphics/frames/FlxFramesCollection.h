// An ordered list of frames with their names.
#pragma once

#include "flixel/graphics/frames/FlxFrame.h"
#include "flixel/graphics/frames/FlxFrameCollectionType.h"

namespace flixel::graphics::frames {

class FlxFramesCollection : public Object {
 public:
  using Self = FlxFramesCollection;
  // Adds the collection to the graphic's frameCollections.
  void construct(const Ref<FlxGraphic>& parent, const Ref<FlxFrameCollectionType>& type = nullptr,
                 const Ref<FlxBasePoint>& border = nullptr);

  Array<Ref<FlxFrame>> frames;
  Map<String, Ref<FlxFrame>> framesHash;
  Ref<FlxGraphic> parent;
  Ref<FlxFrameCollectionType> type;
  Ref<FlxBasePoint> border;  // pixels that are cut off on each side of the frames
  PROPERTY_READER(int, numFrames);

  Ref<FlxFrame> getByName(const String& name) { return framesHash.get(name); }
  Ref<FlxFrame> getByIndex(int index) { return frames[index]; }
  int getIndexByName(const String& name);
  bool exists(const String& name) { return framesHash.exists(name); }
  // Adds the frame and returns it. If a frame with the same name exists, adds nothing and returns the existing frame.
  virtual Ref<FlxFrame> pushFrame(const Ref<FlxFrame>& frame);
  virtual Ref<FlxFrame> addEmptyFrame(const Ref<FlxRect>& size);
  virtual Ref<FlxFrame> addSpriteSheetFrame(const Ref<FlxRect>& region);
  // "region" is the area in the sheet; for "sourceSize" and "offset" see FlxFrame.
  virtual Ref<FlxFrame> addAtlasFrame(const Ref<FlxRect>& region, const Ref<FlxBasePoint>& sourceSize,
                                      const Ref<FlxBasePoint>& offset, const String& name = nullptr, int angle = 0,
                                      bool flipX = false, bool flipY = false, double duration = 0);
  virtual void destroy();
  int get_numFrames() { return frames ? frames.length() : 0; }
  String toString() override;
};

}  // namespace flixel::graphics::frames
