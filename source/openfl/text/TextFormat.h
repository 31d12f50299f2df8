#pragma once

#include "openfl/text/Companions.h"

namespace openfl::text {

// Format of a piece of text. When it is applied, members that are null change nothing.
class TextFormat : public Object {
 public:
  Null<int> align;        // TextFormatAlign
  Null<int> blockIndent;  // of the whole paragraph, in pixels like all lengths here
  Null<bool> bold;
  Null<bool> bullet;
  Null<int> color;   // RGB
  String font;       // name of a registered font, or the path of a font file
  Null<int> indent;  // of a paragraph's first line
  Null<bool> italic;
  Null<bool> kerning;
  Null<int> leading;  // space between lines
  Null<int> leftMargin;
  Null<double> letterSpacing;
  Null<int> rightMargin;
  Null<int> size;
  Array<int> tabStops;
  String target;
  Null<bool> underline;
  String url;

  void construct(const String& font = {}, Null<int> size = {}, Null<int> color = {}, Null<bool> bold = {},
                 Null<bool> italic = {}, Null<bool> underline = {}, const String& url = {}, const String& target = {},
                 Null<int> align = {}, Null<int> leftMargin = {}, Null<int> rightMargin = {}, Null<int> indent = {},
                 Null<int> leading = {});
  Ref<TextFormat> clone() const;

  // Copies the members of the other format that aren't null.
  HIDDEN void merge(const TextFormat& other);
  // Sets members to null that differ in the other format.
  HIDDEN void keepCommon(const TextFormat& other);
  HIDDEN bool equals(const TextFormat& other) const;
};

}  // namespace openfl::text
