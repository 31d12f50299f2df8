// Writes a tree of Xml nodes as text, for all XML that the engine saves. "pretty" puts every node on a line of its own,
// indented with tabs. Attributes that are empty or only white space are left out.
#pragma once

#include "runtime/Xml.h"

class XmlPrinter : public Object {
 public:
  static String print(const Ref<Xml>& node, bool pretty = false);

 private:
  void writeNode(const Ref<Xml>& node);
  void writeElement(const Ref<Xml>& element);
  void writeAttributes(const Ref<Xml>& element);
  void indent();
  void newline();
  static bool hasChildren(const Ref<Xml>& element);

  std::string output_;
  bool pretty_ = false;
  int tabs_ = 0;
  int depth_ = 0;
};
