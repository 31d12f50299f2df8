// Reads the little HTML that text fields know.
#pragma once

#include <string>
#include <vector>

#include "openfl/text/TextLayout.h"

namespace openfl::text {

struct HtmlText {
  std::u16string text;
  std::vector<TextSpan> spans;
};

// "base" is the format of what no tag changes. Nothing is an error: unknown tags are passed over, what is
// left open ends with the text.
HtmlText readHtml(const String& html, const TextFormat& base, bool condenseWhite);

}  // namespace openfl::text
