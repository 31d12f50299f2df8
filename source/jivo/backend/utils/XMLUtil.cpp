/*
 * Reads numbers from attributes and prepares texts from XML. fixSpacingInNode cleans a node's
 * direct texts in place, and getTextFormats flattens nested "format" elements into one list in
 * reading order. Neither depends on the other, but spacing has to be fixed before the texts are
 * copied into records.
 */
#include "jivo/backend/utils/XMLUtil.h"

#include <cmath>

#include "runtime/Stack.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

namespace jivo::backend::utils {

double XMLUtil::number(const Ref<Xml>& node, const String& name, double otherwise) {
  const double value = Std::parseFloat(node->get(name));
  return std::isnan(value) ? otherwise : value;
}

String XMLUtil::fixXMLText(const String& text) {
  auto lines = Array<String>::make();
  for (const String& line : text.split("\n"_s))
    if (String trimmed = StringTools::trim(line); !trimmed.isEmpty()) lines.push(trimmed);
  return lines.join("\n"_s);
}

Ref<Xml> XMLUtil::fixSpacingInNode(const Ref<Xml>& node) {
  node->ensureElementType();
  int last = node->children.length() - 1;
  for (int i = 0; i <= last; ++i) {
    Ref<Xml> child = node->children[i];
    if (child->get_nodeType() != Xml::PCData) continue;
    String text = child->get_nodeValue();
    // Only the outer ends of the node are trimmed here; a space next to an inner element separates
    // words and has to stay.
    if (i == 0) text = StringTools::ltrim(text);
    if (i == last) text = StringTools::rtrim(text);
    Array<String> lines = text.split("\n"_s);
    // Trims around line breaks only: "Hello \n  world " becomes "Hello\nworld ", with its last
    // space kept.
    for (int k = 0, end = lines.length() - 1; k <= end; ++k) {
      if (k > 0) lines.set(k, StringTools::ltrim(lines[k]));
      if (k < end) lines.set(k, StringTools::rtrim(lines[k]));
    }
    child->nodeValue = lines.join("\n"_s);
  }
  return node;
}

Array<Record> XMLUtil::getTextFormats(const Ref<Xml>& node, const Record& currentFormat,
                                      const Array<Record>& segments) {
  // The method calls itself for each nested "format" element, so the depth depends on the file.
  checkStack();
  node->ensureElementType();
  Record inherited = currentFormat ? currentFormat : Record::make();
  Array<Record> all = segments ? segments : Array<Record>::make();
  for (const Ref<Xml>& child : node->children) {
    if (child->get_nodeType() == Xml::PCData) {
      // Each record gets its own copy, so changing one format later doesn't affect the others.
      all.push(Record{{"text", child->get_nodeValue()}, {"format", inherited.copy()}});
    } else if (child->get_nodeType() == Xml::Element && child->get_nodeName() == "format"_s) {
      Record format = inherited.copy();
      // An inner attribute replaces an outer one of the same name; the others are inherited.
      for (const auto& [name, value] : child->attributeMap) format.set(name, value);
      getTextFormats(child, format, all);
    }
  }
  return all;
}

}  // namespace jivo::backend::utils
