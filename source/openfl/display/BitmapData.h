// A bitmap: pixels in memory, in a texture on the GPU, or both. The changed area (dirty rectangle) is uploaded when the
// bitmap is next drawn. Programs without a graphics context can also use bitmaps, but not filters, masks and shaders.
//
// Pixels in memory are ARGB with straight alpha, so that reading returns exactly what was written. If only the texture
// exists (readable is false), the pixels are downloaded when they are first accessed; threads without the graphics
// context read 0.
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
  bool transparent = true;  // false: alpha is always 255
  bool readable = false;
  Ref<lime::graphics::Image> image;  // the pixels in memory
  Ref<geom::Rectangle> rect;
  bool __isValid = false;
  int __textureWidth = 0;
  int __textureHeight = 0;
  Ref<display3D::textures::TextureBase> __texture;

  // Width and height may be 0: __fromImage sets them later. An invalid size is logged and replaced by 1 x 1.
  void construct(int width, int height, bool transparent = true, int fillColor = -1);
  // The from… functions return null if the source isn't a valid image.
  static Ref<BitmapData> fromImage(const Ref<lime::graphics::Image>& image, bool transparent = true);
  static Ref<BitmapData> fromBytes(const Ref<Bytes>& bytes);
  static Ref<BitmapData> fromBase64(const String& base64, const String& type = {});
  static Ref<BitmapData> fromFile(const String& path);
  static Ref<BitmapData> fromTexture(const Ref<display3D::textures::TextureBase>& texture);

  int get_width() const { return width_; }
  int get_height() const { return height_; }
  int getPixel(int x, int y);    // without alpha
  int getPixel32(int x, int y);  // 0 outside the bitmap
  void setPixel(int x, int y, int color);
  void setPixel32(int x, int y, int color);
  // Four bytes per pixel, row by row: alpha, red, green, blue.
  Ref<utils::ByteArrayData> getPixels(OPTIONAL geom::Rectangle* rect);
  void setPixels(OPTIONAL geom::Rectangle* rect, utils::ByteArrayData* byteArray);
  void fillRect(OPTIONAL geom::Rectangle* rect, int color);
  void floodFill(int x, int y, int color);
  // Copies an area of another bitmap. With mergeAlpha, or if this bitmap isn't transparent, blends the area over the
  // existing pixels instead of replacing them.
  void copyPixels(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                  BitmapData* alphaBitmapData = nullptr, geom::Point* alphaPoint = nullptr, bool mergeAlpha = false);
  void copyChannel(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                   int sourceChannel, int destChannel);
  void colorTransform(OPTIONAL geom::Rectangle* rect, geom::ColorTransform* colorTransform);
  void scroll(int x, int y);
  // Draws a bitmap or a display object. The object's own transform is ignored: only "matrix" counts.
  void draw(IBitmapDrawable* source, geom::Matrix* matrix = nullptr, geom::ColorTransform* colorTransform = nullptr,
            Null<int> blendMode = {}, geom::Rectangle* clipRect = nullptr, bool smoothing = false);
  void applyFilter(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                   filters::BitmapFilter* filter);
  // Sets the pixels for which "(pixel & mask) operation (threshold & mask)" is true to "color", and returns their
  // number.
  int threshold(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                const String& operation, int threshold, int color = 0, int mask = -1, bool copySource = false);
  // Mixes another bitmap with this one. The multipliers are the other bitmap's share of each channel, 0..256.
  void merge(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
             int redMultiplier, int greenMultiplier, int blueMultiplier, int alphaMultiplier);
  // Pixel-perfect hit test: whether a point, a rectangle or another bitmap touches a pixel of this bitmap whose alpha
  // reaches the first threshold. Pixels of the other bitmap count only if they reach the second threshold. The two
  // points are the positions of the bitmaps' top left corners.
  bool hitTest(geom::Point* firstPoint, int firstAlphaThreshold, const Value& secondObject,
               geom::Point* secondBitmapDataPoint = nullptr, int secondAlphaThreshold = 1);
  // Bounding box of all pixels for which "(pixel & mask) == color" is true; if findColor is false, of all other pixels.
  Ref<geom::Rectangle> getColorBoundsRect(int mask, int color, bool findColor = true);
  // Encodes an area as an image file: JPEG if the compressor is a JPEGEncoderOptions, else PNG. Writes the file at the
  // position of "byteArray"; if "byteArray" is null, to a new ByteArray.
  Ref<utils::ByteArrayData> encode(OPTIONAL geom::Rectangle* rect, const Value& compressor = {},
                                   const Ref<utils::ByteArrayData>& byteArray = nullptr);
  // Random pixels, always the same for the same seed. channelOptions combines bits of BitmapDataChannel.
  void noise(int randomSeed, int low = 0, int high = 255, int channelOptions = 7, bool grayScale = false);
  // Perlin noise, which looks like clouds. It is the sum of several octaves: the first octave has details of size baseX
  // x baseY; in each further octave, the details are half as large.
  void perlinNoise(double baseX, double baseY, int numOctaves, int randomSeed, bool stitch = false,
                   bool fractalNoise = true, int channelOptions = 7, bool grayScale = false,
                   const Array<Ref<geom::Point>>& offsets = nullptr);
  // 0 if both bitmaps are equal, -3 if the widths differ, -4 if the heights differ; else a bitmap of the differences.
  Value compare(BitmapData* otherBitmapData);
  // Replaces each colour by the sum of four array values, one for each channel: the channel's value is the index into
  // its array.
  void paletteMap(BitmapData* sourceBitmapData, OPTIONAL geom::Rectangle* sourceRect, OPTIONAL geom::Point* destPoint,
                  const Array<int>& redArray = nullptr, const Array<int>& greenArray = nullptr,
                  const Array<int>& blueArray = nullptr, const Array<int>& alphaArray = nullptr);
  Ref<BitmapData> clone();
  // No effect: changes are uploaded together anyway.
  void lock() {}
  void unlock(geom::Rectangle* = nullptr) {}
  void dispose();
  // Frees the pixels in memory and keeps the texture.
  void disposeImage();
  // The texture, uploaded now instead of when the bitmap is first drawn; null without a graphics context.
  Ref<display3D::textures::TextureBase> getTexture(const Ref<display3D::Context3D>& context = nullptr);
  // The pixels in memory; downloaded if only the texture exists.
  virtual Ref<lime::graphics::Image> getSurface();
  virtual void __fromImage(const Ref<lime::graphics::Image>& image);

  // The pixels as ARGB, row by row; null if there are none. Code that changes them must call markDirty().
  HIDDEN uint32_t* pixels();
  HIDDEN void markDirty(int x, int y, int width, int height);
  HIDDEN void markDirty() { markDirty(0, 0, width, height); }
  // The texture, with all changes uploaded; null if it can't be created.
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
  uint32_t* memory() const;  // pixels in memory; null without an image, or if a script has set one of another size
  void upload();
  // Returns the source, or a clone if the source is this bitmap itself: otherwise, copying would overwrite pixels
  // before it reads them.
  Ref<BitmapData> cloneIfSelf(BitmapData* source);
  int width_ = 0, height_ = 0;
  Area dirty_;
  int uploadedVersion_ = 0;
};

}  // namespace openfl::display
