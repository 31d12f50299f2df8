// Parser for the subset of HTML that text fields support.
#pragma once

#include <string>
#include <vector>

#include "openfl/text/TextLayout.h"

namespace openfl::text {

struct HtmlText {
  std::u16string text;
  std::vector<TextSpan> spans;
};

// Never fails: unknown tags are ignored, and tags that aren't closed end with the text. "base" is the format of text
// outside of all tags.
HtmlText readHtml(const String& html, const TextFormat& base, bool condenseWhite);

}  // namespace openfl::text
