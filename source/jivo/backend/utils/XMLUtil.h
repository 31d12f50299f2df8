#pragma once

#include "runtime/Xml.h"

namespace jivo::backend::utils {

// What data files in XML describe, made ready for use.
class XMLUtil : public Object {
 public:
  // Without empty lines and the white space round the others.
  static String fixXMLText(const String& text);
  // The same for texts among elements: blanks that separate words from a neighbouring element stay.
  // Changes the node and returns it.
  static Ref<Xml> fixSpacingInNode(const Ref<Xml>& node);
  // The texts of a node, {text, format}, with the attributes of all "format" elements around each.
  static Array<Record> getTextFormats(const Ref<Xml>& node, const Record& currentFormat = {},
                                      const Array<Record>& segments = {});
};

}  // namespace jivo::backend::utils
