// An ordered list of frames with their names.
#pragma once

#include "flixel/graphics/frames/FlxFrame.h"
#include "flixel/graphics/frames/FlxFrameCollectionType.h"

namespace flixel::graphics::frames {

class FlxFramesCollection : public Object {
 public:
  using Self = FlxFramesCollection;
  // Joins the lists that the graphic keeps.
  void construct(const Ref<FlxGraphic>& parent, const Ref<FlxFrameCollectionType>& type = nullptr,
                 const Ref<FlxBasePoint>& border = nullptr);

  Array<Ref<FlxFrame>> frames;
  Map<String, Ref<FlxFrame>> framesHash;
  Ref<FlxGraphic> parent;
  Ref<FlxFrameCollectionType> type;
  Ref<FlxBasePoint> border;  // cut off all round each frame
  PROPERTY_READER(int, numFrames);

  Ref<FlxFrame> getByName(const String& name) { return framesHash.get(name); }
  Ref<FlxFrame> getByIndex(int index) { return frames[index]; }
  int getIndexByName(const String& name);
  bool exists(const String& name) { return framesHash.exists(name); }
  // A name that is there already keeps its frame, which is returned.
  virtual Ref<FlxFrame> pushFrame(const Ref<FlxFrame>& frame);
  virtual Ref<FlxFrame> addEmptyFrame(const Ref<FlxRect>& size);
  virtual Ref<FlxFrame> addSpriteSheetFrame(const Ref<FlxRect>& region);
  // "region" is in the sheet, "sourceSize" and "offset" tell what trimming took away.
  virtual Ref<FlxFrame> addAtlasFrame(const Ref<FlxRect>& region, const Ref<FlxBasePoint>& sourceSize,
                                      const Ref<FlxBasePoint>& offset, const String& name = nullptr, int angle = 0,
                                      bool flipX = false, bool flipY = false, double duration = 0);
  virtual void destroy();
  int get_numFrames() { return frames ? frames.length() : 0; }
  String toString() override;
};

}  // namespace flixel::graphics::frames
