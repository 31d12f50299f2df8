// A bitmap that sprites share, and the lists of frames made from it.
//
// Graphics are stored by key in a cache (FlxG.bitmap) and reference-counted: their users call incrementUseCount() and
// decrementUseCount(). Without users a graphic is destroyed, unless "persist" is set or "destroyOnNoUse" is off.
#pragma once

#include "runtime/runtime.h"

namespace openfl::display {
class BitmapData;
}
namespace flixel::graphics::frames {
class FlxFramesCollection;
class FlxFrameCollectionType;
class FlxImageFrame;
}  // namespace flixel::graphics::frames

namespace flixel::graphics {

class FlxGraphic : public Object {
 public:
  using Self = FlxGraphic;
  void construct(const String& key, const Ref<openfl::display::BitmapData>& bitmap, Null<bool> persist = {});

  static inline bool defaultPersist = false;
  // These functions return the cached graphic if there is one, or create a graphic. "unique" always creates a new
  // graphic, which no other caller gets.
  static Ref<FlxGraphic> fromAssetKey(const String& source, bool unique = false, const String& key = nullptr,
                                      bool cache = true);
  static Ref<FlxGraphic> fromBitmapData(const Ref<openfl::display::BitmapData>& source, bool unique = false,
                                        const String& key = nullptr, bool cache = true);
  static Ref<FlxGraphic> fromGraphic(const Ref<FlxGraphic>& source, bool unique = false, const String& key = nullptr);
  static Ref<FlxGraphic> fromFrames(const Ref<frames::FlxFramesCollection>& source, bool unique = false,
                                    const String& key = nullptr);
  static Ref<FlxGraphic> fromRectangle(int width, int height, int color, bool unique = false,
                                       const String& key = nullptr);

  String key;
  String assetsKey;                                    // id of the asset that the bitmap was read from, if any
  PROPERTY(Ref<openfl::display::BitmapData>, bitmap);  // null after destroy()
  PROPERTY_READER(int, width);
  PROPERTY_READER(int, height);
  PROPERTY_READER(bool, isDestroyed);
  bool persist = false;      // survives state switches
  bool mustDestroy = false;  // set at a state switch: destroyed after the switch if still unused
  bool unique = false;
  PROPERTY(bool, destroyOnNoUse) = true;
  PROPERTY(int, useCount) = 0;
  // Frame collections by type. Each USER("NAME") is a type of its own.
  Map<Ref<frames::FlxFrameCollectionType>, Array<Ref<frames::FlxFramesCollection>>> frameCollections;
  Array<Ref<frames::FlxFrameCollectionType>> frameCollectionTypes;
  PROPERTY_READER(Ref<frames::FlxImageFrame>, imageFrame);  // the whole bitmap as one frame

  virtual void incrementUseCount() { useCount = std::max(useCount.value, -kMostUsers) + 1; }
  virtual void decrementUseCount() { useCount = std::min(useCount.value, +kMostUsers) - 1; }
  virtual void addFrameCollection(const Ref<frames::FlxFramesCollection>& collection);
  Array<Ref<frames::FlxFramesCollection>> getFramesCollections(const Ref<frames::FlxFrameCollectionType>& type);
  Ref<frames::FlxFramesCollection> getFramesCollection(const Ref<frames::FlxFrameCollectionType>& type);
  virtual void destroy();

  virtual Ref<openfl::display::BitmapData> set_bitmap(const Ref<openfl::display::BitmapData>& value);
  virtual int get_width();
  virtual int get_height();
  virtual bool get_isDestroyed() { return !bitmap.value; }
  virtual bool set_destroyOnNoUse(bool value);
  virtual int set_useCount(int value);
  virtual Ref<frames::FlxImageFrame> get_imageFrame();
  String toString() override;

 private:
  static constexpr int kMostUsers = 1 << 30;
  void checkUseCount();
  Ref<frames::FlxImageFrame> imageFrame_;
  int width_ = 0, height_ = 0;
};

}  // namespace flixel::graphics
