// A picture: pixels in memory, on the graphics card, or both. Changed parts are uploaded when the picture
// is next drawn. Nothing here needs a graphics context.
//
// In memory colours are ARGB and not multiplied by alpha, so that what was written is read back exactly.
// A picture that only the card has (readable is false) comes back into memory when somebody asks for its pixels;
// threads without the card read 0.
#pragma once

#include <cstdint>

#include "openfl/display/IBitmapDrawable.h"
#include "runtime/runtime.h"

class Bytes;

namespace lime::graphics {
class Image;
}
namespace openfl::display3D {
class Context3D;
}
namespace openfl::display3D::textures {
class TextureBase;
}
namespace openfl::filters {
class BitmapFilter;
}
namespace openfl::geom {
class ColorTransform;
class Matrix;
class Point;
class Rectangle;
}  // namespace openfl::geom
namespace openfl::renderer {
class Texture;
}
namespace openfl::utils {
class ByteArrayData;
}

namespace openfl::display {

class PNGEncoderOptions : public Object {
 public:
  void construct(bool fastCompression = false) { this->fastCompression = fastCompression; }
  bool fastCompression = false;
};
class JPEGEncoderOptions : public Object {
 public:
  void construct(int quality = 80) { this->quality = quality; }
  int quality = 80;  // 1 to 100
};

class BitmapData : public Object, public IBitmapDrawable {
 public:
  using Self = BitmapData;
  PROPERTY_READER(int, width);
  PROPERTY_READER(int, height);
  bool transparent = true;  // else alpha is always 255
  bool readable = false;
  Ref<lime::graphics::Image> image;  // the pixels in memory
  Ref<geom::Rectangle> rect;
  bool __isValid = false;
  int __textureWidth = 0;
  int __textureHeight = 0;
  Ref<display3D::textures::TextureBase> __texture;

  // Both sizes may be 0, to be filled by __fromImage. One that no picture can have gives a single pixel
  // and a line in the log.
  void construct(int width, int height, bool transparent = true, int fillColor = -1);
  // These give null for what isn't a picture.
  static Ref<BitmapData> fromImage(const Ref<lime::graphics::Image>& image, bool transparent = true);
  static Ref<BitmapData> fromBytes(const Ref<Bytes>& bytes);
  static Ref<BitmapData> fromBase64(const String& base64, const String& type = {});
  static Ref<BitmapData> fromFile(const String& path);
  static Ref<BitmapData> fromTexture(const Ref<display3D::textures::TextureBase>& texture);

  int get_width() const { return width_; }
  int get_height() const { return height_; }
  int getPixel(int x, int y);    // without alpha
  int getPixel32(int x, int y);  // 0 outside
  void setPixel(int x, int y, int color);
  void setPixel32(int x, int y, int color);
  // Four bytes a pixel, row after row: alpha, red, green, blue.
  Ref<utils::ByteArrayData> getPixels(OPTIONAL geom::Rectangle* rect);
  void setPixels(OPTIONAL geom::Rectangle* rect, utils::ByteArrayData* byteArray);
  void fillRect(OPTIONAL geom::Rectangle* rect, int color);
  void floodFill(int x, int y, int color);
  // Replaces the pixels, or with mergeAlpha lays the copy over them.
  void copyPixels(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                  BitmapData* alphaBitmapData = nullptr, geom::Point* alphaPoint = nullptr, bool mergeAlpha = false);
  void copyChannel(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                   int sourceChannel, int destChannel);
  void colorTransform(OPTIONAL geom::Rectangle* rect, geom::ColorTransform* colorTransform);
  void scroll(int x, int y);
  // A picture or a display object; of its own place only the matrix given here counts.
  void draw(IBitmapDrawable* source, geom::Matrix* matrix = nullptr, geom::ColorTransform* colorTransform = nullptr,
            Null<int> blendMode = {}, geom::Rectangle* clipRect = nullptr, bool smoothing = false);
  void applyFilter(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                   filters::BitmapFilter* filter);
  // Replaces the pixels for which "(pixel & mask) operation (threshold & mask)" holds; counts them.
  int threshold(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                const String& operation, int threshold, int color = 0, int mask = -1, bool copySource = false);
  // Mixes another picture in: for each channel so many 256ths of it.
  void merge(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
             int redMultiplier, int greenMultiplier, int blueMultiplier, int alphaMultiplier);
  // Whether a point, a rectangle or another picture meets a pixel here whose alpha reaches the threshold.
  // Places are those of the top left corners; of another picture only such pixels count as well.
  bool hitTest(geom::Point* firstPoint, int firstAlphaThreshold, const Value& secondObject,
               geom::Point* secondBitmapDataPoint = nullptr, int secondAlphaThreshold = 1);
  // What surrounds all pixels for which "(pixel & mask) == color" holds, or doesn't.
  Ref<geom::Rectangle> getColorBoundsRect(int mask, int color, bool findColor = true);
  // A file's content: PNG, or with JPEGEncoderOptions that. Written behind the position of a byte array, if there is
  // one.
  Ref<utils::ByteArrayData> encode(OPTIONAL geom::Rectangle* rect, const Value& compressor = {},
                                   const Ref<utils::ByteArrayData>& byteArray = nullptr);
  // Each pixel by chance, the same for the same seed. Channels are bits of BitmapDataChannel.
  void noise(int randomSeed, int low = 0, int high = 255, int channelOptions = 7, bool grayScale = false);
  // Clouds: waves of that size, and of half, a quarter and so on, laid over each other.
  void perlinNoise(double baseX, double baseY, int numOctaves, int randomSeed, bool stitch = false,
                   bool fractalNoise = true, int channelOptions = 7, bool grayScale = false,
                   const Array<Ref<geom::Point>>& offsets = nullptr);
  // 0 when both are equal, -3 or -4 when their widths or heights differ; else a picture of the differences.
  Value compare(BitmapData* otherBitmapData);
  // Replaces each channel's value by what the list has at that place; all four are added.
  void paletteMap(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                  const Array<int>& redArray = nullptr, const Array<int>& greenArray = nullptr,
                  const Array<int>& blueArray = nullptr, const Array<int>& alphaArray = nullptr);
  Ref<BitmapData> clone();
  // Changes are uploaded together anyhow.
  void lock() {}
  void unlock(geom::Rectangle* = nullptr) {}
  void dispose();
  // Keeps only what is on the graphics card.
  void disposeImage();
  // On the card now, not when it's first drawn; null without a context.
  Ref<display3D::textures::TextureBase> getTexture(const Ref<display3D::Context3D>& context = nullptr);
  // The pixels, fetched from the card if only that has them.
  virtual Ref<lime::graphics::Image> getSurface();
  virtual void __fromImage(const Ref<lime::graphics::Image>& image);

  // ARGB, row after row; null when there are none. Whoever writes them says where: markDirty().
  HIDDEN uint32_t* pixels();
  HIDDEN void markDirty(int x, int y, int width, int height);
  HIDDEN void markDirty() { markDirty(0, 0, width, height); }
  // For drawing, with all changes. Null when it can't be on the card.
  HIDDEN renderer::Texture* texture();
  HIDDEN void render(Canvas& canvas, const RenderTransform& at) override;
  HIDDEN bool needsGpu() override { return !readable; }

 protected:
  ~BitmapData() override;

 private:
  struct Area {
    int left = 0, top = 0, right = 0, bottom = 0;
  };
  void setSize(int width, int height);
  uint32_t* memory() const;  // null as well when somebody put an image of another size in place
  void upload();
  // A source to copy from: of the picture itself a copy, or pixels would be read after they were written.
  Ref<BitmapData> apart(BitmapData* source);
  int width_ = 0, height_ = 0;
  Area dirty_;
  int uploadedVersion_ = 0;
};

}  // namespace openfl::display
