// Pixels in memory: what a PNG or JPEG decodes to, and what bitmaps draw on.
#pragma once

#include <optional>

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace lime::graphics {

// Order of the four bytes of a pixel in memory.
struct PixelFormat : Abstract {
  static constexpr int RGBA32 = 0, ARGB32 = 1, BGRA32 = 2;
};

class ImageBuffer : public Object {
 public:
  int bitsPerPixel = 32;
  Ref<Bytes> data;  // pixel rows from the top, without gaps; null if only the GPU has the pixels
  int format = PixelFormat::BGRA32;
  int height = 0;
  bool premultiplied = false;  // colours are multiplied by alpha
  bool transparent = true;
  int width = 0;

  void construct(const Ref<Bytes>& data = {}, int width = 0, int height = 0);
};

class Image : public Object {
 public:
  using Self = Image;
  static constexpr int kMaxSide = 16384;  // many GPUs support no larger textures; larger files are rejected

  Ref<ImageBuffer> buffer;
  int version = 0;  // increase it after writing pixels, so that the texture is updated
  PROPERTY_READER(int, width);
  PROPERTY_READER(int, height);
  PROPERTY_READER(Ref<Bytes>, data);
  PROPERTY_READER(int, format);
  PROPERTY_ACCESSORS(bool, premultiplied);
  PROPERTY_READER(bool, transparent);

  // If "buffer" is null, creates one, filled with an ARGB colour.
  void construct(const Ref<ImageBuffer>& buffer = {}, int width = 0, int height = 0, Null<int> color = {});
  // The next three functions decode a PNG or JPEG file to BGRA32. On failure they log one line, which begins with the
  // image's name or path, and return null.
  static Ref<Image> fromBytes(const Ref<Bytes>& bytes, const String& name = "Image from memory");
  static Ref<Image> fromFile(const String& path);
  static Ref<Image> fromBase64(const String& text, const String& type = {});
  // Encodes the image as "png" or "jpg". Returns null if that fails.
  Ref<Bytes> encode(const String& format = "png", int quality = 90);
  Ref<Image> clone();

  int get_width() const { return buffer ? buffer->width : 0; }
  int get_height() const { return buffer ? buffer->height : 0; }
  Ref<Bytes> get_data() const { return buffer ? buffer->data : nullptr; }
  int get_format() const { return buffer ? buffer->format : PixelFormat::BGRA32; }
  bool get_premultiplied() const { return buffer && buffer->premultiplied; }
  bool set_premultiplied(bool value) { return buffer->premultiplied = value; }  // doesn't change the pixels
  bool get_transparent() const { return buffer && buffer->transparent; }
  // Pointer to the first pixel. Null if the data is too short for width and height: mods may change a buffer's fields.
  HIDDEN uint32_t* pixels() const;
};

// A decoded image. Consists of plain bytes, so that any thread can decode images.
struct Pixels {
  int width = 0;
  int height = 0;
  bool transparent = false;
  std::vector<uint8_t> data;  // BGRA, straight alpha
};
std::optional<Pixels> decodeImage(std::string_view file, std::string& error);
Ref<Image> imageOf(Pixels pixels);

}  // namespace lime::graphics
