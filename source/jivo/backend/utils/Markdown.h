#pragma once

#include "runtime/String.h"

namespace jivo::backend::utils {

// Converts Markdown to the HTML that text fields support. Line breaks are kept, so that lists and verses need no
// markup. Emphasis is handled by MarkdownUtil, whose markers are copied unchanged.
String markdownToHtml(const String& markdown);

}  // namespace jivo::backend::utils
