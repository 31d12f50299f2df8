#pragma once

#include "runtime/String.h"

namespace jivo::backend::utils {

// Markdown as the HTML that text fields know. Lines stay lines, so that a list or a verse needs no markup,
// and emphasis is left to MarkdownUtil, whose markers pass through.
String markdownToHtml(const String& markdown);

}  // namespace jivo::backend::utils
