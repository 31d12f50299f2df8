/*
 * Converts between PNG or JPEG files and rows of four-byte pixels, using libpng and libjpeg.
 * decodeImage() picks the decoder by the file's first bytes; each decoder reads the header, has
 * sizeIsSane() check it and only then allocates the pixels. Errors inside the libraries jump back
 * to the setjmp of the running function, which frees the library's state and reports failure. The
 * encoders work the same way, but return an empty vector without a message.
 */
#include "lime/graphics/Codecs.h"

#include <cstdio>  // jpeglib.h needs it

#include <jpeglib.h>
#include <png.h>

#include <csetjmp>
#include <cstdlib>
#include <cstring>

#include "lime/graphics/Image.h"
#include "lime/graphics/PlainPng.h"

// Both libraries report errors with longjmp, which skips destructors and restores old register values. So variables
// that are used after a jump are declared before setjmp, and the library has their addresses, so that the compiler
// keeps them in memory, not in registers.

namespace lime::graphics {
namespace {

// Checks the size that a header claims, before memory is allocated for it. Both limits matter:
// 16384 x 8192 is exactly kMaxPixels and passes, while 16384 x 16384 keeps to the side limit but
// has twice too many pixels.
bool sizeIsSane(uint64_t width, uint64_t height, size_t fileSize, uint64_t mostPerByte, std::string& error) {
  uint64_t limit = Image::kMaxSide;
  if (!width || !height || width > limit || height > limit || width * height > kMaxPixels) {
    error = "it is " + std::to_string(width) + " x " + std::to_string(height) + " pixels large, where " +
            std::to_string(limit) + " a side and " + std::to_string(kMaxPixels) + " in all are the most";
    return false;
  }
  // No compression achieves this ratio: the file is incomplete, or its header is wrong.
  if (width * height / mostPerByte > fileSize) {
    error = "the file ends early";
    return false;
  }
  return true;
}

// What the callbacks of libpng share with decodePng(). It is declared before setjmp, so "rows" is
// still freed normally when the function returns after a jump.
struct PngSource {
  std::string_view rest;
  std::string* error;
  std::vector<png_bytep> rows{};
};

bool decodePng(std::string_view file, Pixels& image, std::string& error) {
  PngSource source{file, &error};
  png_structp png = png_create_read_struct(
      PNG_LIBPNG_VER_STRING, &source,
      [](png_structp self, png_const_charp message) {
        *static_cast<PngSource*>(png_get_error_ptr(self))->error = message;
        // libpng doesn't expect its error handler to return, so this must jump. The message is
        // stored first, because decodePng() only returns false after the jump.
        png_longjmp(self, 1);
      },
      [](png_structp, png_const_charp) {});
  png_infop info = png ? png_create_info_struct(png) : nullptr;
  if (!info) {
    png_destroy_read_struct(&png, nullptr, nullptr);
    error = "out of memory";
    return false;
  }
  if (setjmp(png_jmpbuf(png))) {
    png_destroy_read_struct(&png, &info, nullptr);
    return false;
  }
  png_set_user_limits(png, PNG_UINT_31_MAX, PNG_UINT_31_MAX);  // sizeIsSane() checks the size, with a clearer message
  // Limits the memory for a single chunk to 8 MiB.
  png_set_chunk_malloc_max(png, 8 << 20);
  // Colour profiles are ignored, because a mod's colours must look as drawn. So a damaged profile is no error.
  png_set_option(png, PNG_SKIP_sRGB_CHECK_PROFILE, PNG_OPTION_ON);
  // Image data with a wrong checksum is used all the same; optional chunks with a wrong checksum
  // are dropped. The warnings go to the empty handler above.
  png_set_crc_action(png, PNG_CRC_WARN_USE, PNG_CRC_WARN_DISCARD);
  png_set_read_fn(png, &source, [](png_structp self, png_bytep to, size_t count) {
    auto& from = static_cast<PngSource*>(png_get_io_ptr(self))->rest;
    // png_error() doesn't return, so the copy below never reads past the end of the file.
    if (count > from.size()) png_error(self, "the file ends early");
    std::memcpy(to, from.data(), count);
    from.remove_prefix(count);
  });
  png_read_info(png, info);
  uint32_t width = png_get_image_width(png, info), height = png_get_image_height(png, info);
  // Maximum number of pixels per byte of the file: deflate compresses to 1/1032 at best, and a pixel may be a single
  // bit.
  if (!sizeIsSane(width, height, file.size(), 1032 * 8 / png_get_bit_depth(png, info), error)) {
    png_destroy_read_struct(&png, &info, nullptr);
    return false;
  }
  image.width = static_cast<int>(width);
  image.height = static_cast<int>(height);
  // Must be read before png_read_update_info(): after that, the colour type includes the alpha
  // channel added below. A tRNS chunk gives transparency to images without an alpha channel.
  image.transparent = (png_get_color_type(png, info) & PNG_COLOR_MASK_ALPHA) || png_get_valid(png, info, PNG_INFO_tRNS);
  // These steps turn each PNG format into 8-bit BGRA: palettes, small bit depths and tRNS are
  // expanded, 16 bits become 8, grey becomes RGB, and a missing alpha becomes 255. They must be
  // set before png_read_update_info(), which works out the resulting row size.
  png_set_expand(png);
  png_set_scale_16(png);
  png_set_gray_to_rgb(png);
  png_set_bgr(png);
  png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
  png_set_interlace_handling(png);
  png_read_update_info(png, info);
  // The row pointers below assume exactly four bytes per pixel; with longer rows, libpng would
  // write past the buffer.
  if (png_get_rowbytes(png, info) != size_t(width) * 4) png_error(png, "unknown pixel format");
  image.data.resize(size_t(width) * height * 4);
  source.rows.resize(height);
  // The rows point into image.data, which must not be resized until png_read_image() is done.
  for (uint32_t y = 0; y < height; ++y) source.rows[y] = image.data.data() + size_t(y) * width * 4;
  png_read_image(png, source.rows.data());  // no png_read_end(): chunks after the last row aren't needed
  png_destroy_read_struct(&png, &info, nullptr);
  return true;
}

// Derives from the library's error manager, so that the callbacks can cast self->err back and
// reach the jump buffer and the message.
struct JpegErrors : jpeg_error_mgr {
  std::jmp_buf jump;
  char message[JMSG_LENGTH_MAX] = "";
  JpegErrors() {
    // Fills in the default handlers, so it must come before the two replacements. The default
    // error_exit would end the process.
    jpeg_std_error(this);
    error_exit = [](j_common_ptr self) {
      auto* errors = static_cast<JpegErrors*>(self->err);
      errors->format_message(self, errors->message);
      std::longjmp(errors->jump, 1);
    };
    output_message = [](j_common_ptr) {};
  }
};

bool decodeJpeg(std::string_view file, Pixels& image, std::string& error) {
  JpegErrors errors;
  // Limits the number of scans: progressive files have about a dozen, and a file with thousands of empty scans would
  // take minutes.
  jpeg_progress_mgr progress{};
  progress.progress_monitor = [](j_common_ptr self) {
    constexpr int kMostScans = 200;
    if (reinterpret_cast<j_decompress_ptr>(self)->input_scan_number <= kMostScans) return;
    auto* errors = static_cast<JpegErrors*>(self->err);
    std::strcpy(errors->message, "too many scans");
    std::longjmp(errors->jump, 1);
  };
  // Zeroed, so that jpeg_destroy_decompress() has nothing to free if creation itself fails.
  jpeg_decompress_struct jpeg{};
  jpeg.err = &errors;
  if (setjmp(errors.jump)) {
    error = errors.message;
    jpeg_destroy_decompress(&jpeg);
    return false;
  }
  jpeg_create_decompress(&jpeg);
  // Set only now, because jpeg_create_decompress() clears the struct except for a few fields such
  // as "err".
  jpeg.progress = &progress;
  // Limits the library's own working memory to 512 MiB; image.data isn't part of it.
  jpeg.mem->max_memory_to_use = 512 << 20;
  jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
  jpeg_read_header(&jpeg, TRUE);
  // With 600 pixels per byte, an image of 1000 x 1000 pixels needs a file of at least 1666 bytes.
  if (!sizeIsSane(jpeg.image_width, jpeg.image_height, file.size(), 600, error)) {
    jpeg_destroy_decompress(&jpeg);
    return false;
  }
  // libjpeg has no conversion from these colour spaces to RGB.
  if (jpeg.jpeg_color_space == JCS_CMYK || jpeg.jpeg_color_space == JCS_YCCK) {
    error = "its colours are those of a printer (CMYK): save it with RGB colours";
    jpeg_destroy_decompress(&jpeg);
    return false;
  }
  // The library fills the alpha byte with 255, and image.transparent keeps its default, false.
  jpeg.out_color_space = JCS_EXT_BGRA;
  jpeg_start_decompress(&jpeg);
  image.width = static_cast<int>(jpeg.output_width);
  image.height = static_cast<int>(jpeg.output_height);
  image.data.resize(size_t(jpeg.output_width) * jpeg.output_height * 4);
  // jpeg_read_scanlines() advances output_scanline, so the row pointer is calculated anew each
  // time.
  while (jpeg.output_scanline < jpeg.output_height) {
    JSAMPROW row = image.data.data() + size_t(jpeg.output_scanline) * jpeg.output_width * 4;
    jpeg_read_scanlines(&jpeg, &row, 1);
  }
  jpeg_finish_decompress(&jpeg);
  jpeg_destroy_decompress(&jpeg);
  return true;
}

}  // namespace

// On failure returns nothing and leaves the reason in "error". decodePlainPng() handles common
// PNGs; if it declines, decodePng() starts again from the first byte and replaces whatever is in
// "image".
std::optional<Pixels> decodeImage(std::string_view file, std::string& error) {
  Pixels image;
  bool decoded = false;
  try {
    if (file.substr(0, 8) == "\x89PNG\r\n\x1a\n")
      decoded = decodePlainPng(file, image) || decodePng(file, image, error);
    else if (file.substr(0, 3) == "\xFF\xD8\xFF")
      decoded = decodeJpeg(file, image, error);
    else
      error = file.empty() ? "the file is empty" : "neither PNG nor JPEG";
  } catch (const std::bad_alloc&) {
    error = "out of memory";
  }
  if (!decoded) return {};
  return image;
}

// "file" is declared before setjmp, so what was written before an error is freed on return.
std::vector<uint8_t> encodePng(const uint8_t* pixels, int width, int height, bool transparent) {
  std::vector<uint8_t> file;
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png ? png_create_info_struct(png) : nullptr;
  if (!info || setjmp(png_jmpbuf(png))) {
    png_destroy_write_struct(&png, &info);
    return {};
  }
  png_set_write_fn(
      png, &file,
      [](png_structp self, png_bytep from, size_t count) {
        auto& to = *static_cast<std::vector<uint8_t>*>(png_get_io_ptr(self));
        to.insert(to.end(), from, from + count);
      },
      nullptr);
  png_set_IHDR(png, info, static_cast<png_uint_32>(width), static_cast<png_uint_32>(height), 8,
               transparent ? PNG_COLOR_TYPE_RGB_ALPHA : PNG_COLOR_TYPE_RGB, PNG_INTERLACE_NONE,
               PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  png_write_info(png, info);
  // The input has four bytes per pixel in BGR order. For an opaque image, the filler setting makes
  // libpng skip the fourth byte. It must follow png_write_info(), because it depends on the colour
  // type set there.
  png_set_bgr(png);
  if (!transparent) png_set_filler(png, 0, PNG_FILLER_AFTER);
  for (int y = 0; y < height; ++y) png_write_row(png, pixels + size_t(y) * static_cast<size_t>(width) * 4);
  png_write_end(png, info);
  png_destroy_write_struct(&png, &info);
  return file;
}

std::vector<uint8_t> encodeJpeg(const uint8_t* pixels, int width, int height, int quality) {
  JpegErrors errors;
  jpeg_compress_struct jpeg{};
  jpeg.err = &errors;
  // While this is null, jpeg_mem_dest() makes the library allocate the output with malloc. The
  // caller has to free it.
  unsigned char* memory = nullptr;
  unsigned long size = 0;
  if (setjmp(errors.jump)) {
    jpeg_destroy_compress(&jpeg);
    return {};
  }
  jpeg_create_compress(&jpeg);
  jpeg_mem_dest(&jpeg, &memory, &size);
  jpeg.image_width = static_cast<JDIMENSION>(width);
  jpeg.image_height = static_cast<JDIMENSION>(height);
  jpeg.input_components = 4;
  // Must be set before jpeg_set_defaults(), which chooses the file's colour space by it. The X
  // stands for an ignored byte: alpha is lost.
  jpeg.in_color_space = JCS_EXT_BGRX;
  jpeg_set_defaults(&jpeg);
  jpeg_set_quality(&jpeg, quality, TRUE);
  jpeg_start_compress(&jpeg, TRUE);
  while (jpeg.next_scanline < jpeg.image_height) {
    auto* row = const_cast<JSAMPROW>(pixels + size_t(jpeg.next_scanline) * static_cast<size_t>(width) * 4);
    jpeg_write_scanlines(&jpeg, &row, 1);
  }
  jpeg_finish_compress(&jpeg);
  jpeg_destroy_compress(&jpeg);
  // "memory" and "size" are final after jpeg_finish_compress(). The buffer isn't freed by
  // jpeg_destroy_compress(), so it can still be copied here.
  std::vector<uint8_t> file(memory, memory + size);
  std::free(memory);
  return file;
}

}  // namespace lime::graphics
