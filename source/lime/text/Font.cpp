/*
 * Opens font faces with FreeType, from memory or from a path, and wraps them in Font objects. Each
 * way in ends in of(), and from there the Font owns the face until its destructor closes it.
 */
#include "lime/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include "lime/utils/Bytes.h"
#include "lime/utils/Log.h"

namespace lime::text {
namespace {
// FreeType starts on the first call, and later calls get the same handle. It stays null if the
// start fails, so callers test it before they open a face.
FT_Library library() {
  static FT_Library open = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return open;
}

}  // namespace

Font::~Font() {
  // The face is closed before the member "src" is released, so its data is still there.
  if (face_) FT_Done_Face(face_);
}

Ref<Font> Font::open(const Ref<Bytes>& bytes, const String& what) {
  FT_Face face = nullptr;
  // The order matters: null bytes must end the test before data() is reached.
  if (!bytes || !library() || FT_New_Memory_Face(library(), bytes->data(), bytes->length, 0, &face) != 0) {
    utils::Log::error(what + (bytes ? " is no font" : " can't be read"), "lime.text.Font");
    return nullptr;
  }
  Ref<Font> font = of(face);
  font->src = bytes;  // keeps the data alive, because the face reads from it
  return font;
}

Ref<Font> Font::of(FT_Face face) {
  Ref<Font> font = make<Font>();
  font->face_ = face;
  font->name = face->family_name;
  FT_Select_Charmap(face, FT_ENCODING_UNICODE);
  return font;
}

Ref<Font> Font::fromBytes(const Ref<Bytes>& bytes, const String& name) { return bytes ? open(bytes, name) : nullptr; }

Ref<Font> Font::fromFile(const String& path) {
  return path.isEmpty() ? nullptr : open(utils::Bytes::fromFile(path), path);
}

Ref<Font> Font::ofSystem(const char* path) {
  FT_Face face = nullptr;
  return library() && FT_New_Face(library(), path, 0, &face) == 0 ? of(face) : nullptr;
}

// The metrics are 0 for a Font without a face.
int Font::get_ascender() const { return face_ ? face_->ascender : 0; }
int Font::get_descender() const { return face_ ? face_->descender : 0; }
int Font::get_height() const { return face_ ? face_->height : 0; }
int Font::get_numGlyphs() const { return face_ ? static_cast<int>(face_->num_glyphs) : 0; }
int Font::get_underlinePosition() const { return face_ ? face_->underline_position : 0; }
int Font::get_underlineThickness() const { return face_ ? face_->underline_thickness : 0; }
int Font::get_unitsPerEM() const { return face_ ? face_->units_per_EM : 0; }

}  // namespace lime::text
