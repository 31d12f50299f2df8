// A font file, opened with FreeType. openfl/text draws its glyphs through face().
#pragma once

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

struct FT_FaceRec_;

namespace lime::text {

class Font : public Object {
 public:
  using Self = Font;
  String name;  // as the file declares it
  Ref<Bytes> src;
  PROPERTY_READER(int, ascender);  // in font units, like the other metrics
  PROPERTY_READER(int, descender);
  PROPERTY_READER(int, height);
  PROPERTY_READER(int, numGlyphs);
  PROPERTY_READER(int, underlinePosition);
  PROPERTY_READER(int, underlineThickness);
  PROPERTY_READER(int, unitsPerEM);

  void construct(const String& name = {}) { this->name = name; }
  // If the data is no font, both log one line, which begins with the name, and return null.
  static Ref<Font> fromBytes(const Ref<Bytes>& bytes, const String& name = "What is in memory");
  static Ref<Font> fromFile(const String& path);
  // Opens a font of the system; null if it is missing. FreeType reads only the glyphs in use, because loading a whole
  // Chinese font would delay the game. So the file must not change while the game runs.
  HIDDEN static Ref<Font> ofSystem(const char* path);

  int get_ascender() const;
  int get_descender() const;
  int get_height() const;
  int get_numGlyphs() const;
  int get_underlinePosition() const;
  int get_underlineThickness() const;
  int get_unitsPerEM() const;
  // Null for a font without a file. All callers share the face, so set its size before each use.
  HIDDEN FT_FaceRec_* face() const noexcept { return face_; }

 protected:
  ~Font() override;

 private:
  static Ref<Font> open(const Ref<Bytes>& bytes, const String& what);
  static Ref<Font> of(FT_FaceRec_* face);
  FT_FaceRec_* face_ = nullptr;
};

}  // namespace lime::text
