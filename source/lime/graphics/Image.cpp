/*
 * Creates images from a colour, a file, bytes or Base64 text, and encodes them again. The loading
 * functions all go through decode(), which has decodeImage() produce plain pixels and then wraps
 * them with imageOf(). Code that touches pixels gets them from pixels(), which checks the buffer's
 * fields against its data.
 */
#include "lime/graphics/Image.h"

#include <algorithm>
#include <cstring>

#include "lime/graphics/Codecs.h"
#include "lime/utils/Log.h"
#include "runtime/Base64.h"
#include "runtime/Files.h"

namespace lime::graphics {
namespace {

constexpr const char* kName = "lime.graphics.Image";

Ref<Image> decode(std::string_view file, const std::string& what) {
  std::string error;
  std::optional<Pixels> pixels;
  {
    // Covers only the decoding, which works on plain bytes. imageOf() creates runtime objects, so
    // it is called after this scope.
    World::Unlock unlock;
    pixels = decodeImage(file, error);
  }
  if (pixels) return imageOf(std::move(*pixels));
  utils::Log::error(String(what + ": " + error), kName);
  return nullptr;
}

}  // namespace

void ImageBuffer::construct(const Ref<Bytes>& data, int width, int height) {
  this->data = data;
  this->width = width;
  this->height = height;
}

void Image::construct(const Ref<ImageBuffer>& given, int width, int height, Null<int> color) {
  buffer = given;
  // A given buffer is used as it is; size and colour are ignored.
  if (buffer) return;
  // The limit also keeps the byte count below within an int: 16384 x 16384 x 4 = 1073741824.
  width = std::clamp(width, 0, kMaxSide);
  height = std::clamp(height, 0, kMaxSide);
  if (!width || !height) {
    buffer = make<ImageBuffer>(Ref<Bytes>(), width, height);
    return;
  }
  buffer = make<ImageBuffer>(Bytes::alloc(width * height * 4), width, height);
  // In little-endian memory, an ARGB number is stored as BGRA: 0xFF112233 becomes 33 22 11 FF.
  std::fill_n(pixels(), width * height, static_cast<uint32_t>(color.value_or(0)));
}

uint32_t* Image::pixels() const {
  if (!buffer || !buffer->data || buffer->width < 0 || buffer->height < 0) return nullptr;
  // Calculated in 64 bits, because changed fields such as 65536 x 65536 would overflow an int.
  const int64_t size = int64_t{buffer->width} * buffer->height * 4;
  return size <= buffer->data->get_length() ? reinterpret_cast<uint32_t*>(buffer->data->data()) : nullptr;
}

Ref<Image> imageOf(Pixels pixels) {
  Ref<ImageBuffer> buffer = make<ImageBuffer>(Bytes::of(std::move(pixels.data)), pixels.width, pixels.height);
  buffer->transparent = pixels.transparent;
  return make<Image>(buffer);
}

Ref<Image> Image::fromBytes(const Ref<Bytes>& bytes, const String& name) {
  return bytes ? decode(bytes->view(), name.str()) : nullptr;
}

Ref<Image> Image::fromFile(const String& path) {
  if (path.isEmpty()) return nullptr;
  std::optional<std::string> file = files::readText(path.view());
  if (!file) {
    utils::Log::error("Can't read " + path, kName);
    return nullptr;
  }
  return decode(*file, path.str());
}

Ref<Image> Image::fromBase64(const String& text, const String&) {
  if (text.isNull()) return nullptr;
  std::string_view digits = text.view();
  // Drops the prefix of a data URL: in "data:image/png;base64,…" the comma is at 21, so 22
  // characters go. Without a comma, npos + 1 wraps to 0 and nothing is removed.
  if (digits.substr(0, 5) == "data:") digits.remove_prefix(std::min(digits.find(',') + 1, digits.size()));
  std::vector<uint8_t> bytes = Base64::bytesOf(digits);
  return decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, "Image from text");
}

Ref<Bytes> Image::encode(const String& format, int quality) {
  // pixels() has checked that the data covers width x height, which the copy below relies on.
  if (!pixels() || !width || !height) return nullptr;
  // Image files store straight alpha: undo the premultiplication.
  std::vector<uint8_t> straight(data->data(), data->data() + static_cast<size_t>(width) * height * 4);
  if (premultiplied) {
    for (size_t i = 0; i < straight.size(); i += 4) {
      int alpha = straight[i + 3];
      // Alpha 0 would divide by zero, and alpha 255 leaves colours unchanged.
      if (alpha == 0 || alpha == 255) continue;
      // Adding alpha / 2 rounds to the nearest value: 64 with alpha 128 gives (16320 + 64) / 128 =
      // 128. A colour greater than its alpha would exceed 255, hence the limit.
      for (size_t c = i; c < i + 3; ++c)
        straight[c] = static_cast<uint8_t>(std::min(255, (straight[c] * 255 + alpha / 2) / alpha));
    }
  }
  String lower = format.toLowerCase();
  bool jpeg = lower == "jpg" || lower == "jpeg";
  // Any format other than "jpg" or "jpeg" gives a PNG, which ignores the quality.
  std::vector<uint8_t> file = jpeg ? encodeJpeg(straight.data(), width, height, std::clamp(quality, 1, 100))
                                   : encodePng(straight.data(), width, height, transparent);
  return file.empty() ? nullptr : Bytes::of(std::move(file));
}

Ref<Image> Image::clone() {
  Ref<Image> copy = make<Image>();
  // Without a buffer, the copy keeps the empty 0 x 0 buffer from its constructor.
  if (!buffer) return copy;
  copy->buffer = make<ImageBuffer>(data ? data->sub(0, data->length) : nullptr, buffer->width, buffer->height);
  copy->buffer->format = buffer->format;
  copy->buffer->premultiplied = buffer->premultiplied;
  copy->buffer->transparent = buffer->transparent;
  return copy;
}

}  // namespace lime::graphics
