// XML as a tree of nodes (DOM). Each XML data file is read into such a tree, and XmlPrinter writes the tree as text.
//
//   for (const Ref<Xml>& anim : Access::nodes(Xml::parse(text)->firstElement(), "anim")) ...
//
// A node and its parent refer to each other, so a reference to one node keeps the whole tree alive; the garbage
// collector frees unused trees. Calling a method that a node's type doesn't support throws, before anything is changed.
#pragma once

#include "runtime/runtime.h"

struct XmlType : Abstract {
  static constexpr int Element = 0, PCData = 1, CData = 2, Comment = 3, DocType = 4, ProcessingInstruction = 5,
                       Document = 6;
  static String toString(int type);  // null if there is no such type
};

class Xml : public Object {
 public:
  using Self = Xml;
  static constexpr int Element = 0, PCData = 1, CData = 2, Comment = 3, DocType = 4, ProcessingInstruction = 5,
                       Document = 6;

  // Parses XML leniently: unknown entities and a lone "&" stay as they are, and there may be several top-level
  // elements. Other errors throw a message with the position.
  static Ref<Xml> parse(const String& text);
  static Ref<Xml> createElement(const String& name);
  static Ref<Xml> createPCData(const String& text);
  static Ref<Xml> createCData(const String& text);
  static Ref<Xml> createComment(const String& text);
  static Ref<Xml> createDocType(const String& text);
  static Ref<Xml> createProcessingInstruction(const String& text);
  static Ref<Xml> createDocument();

  PROPERTY_READER(int, nodeType);
  PROPERTY_ACCESSORS(String, nodeName);   // name of an element
  PROPERTY_ACCESSORS(String, nodeValue);  // text of any node except elements and documents
  PROPERTY_READER(Ref<Xml>, parent);
  Array<Ref<Xml>> children = Array<Ref<Xml>>::make();
  Map<String, String> attributeMap = Map<String, String>::make();
  // If not null, the printer writes only these attributes, in this order.
  Array<String> attributeOrder;

  int get_nodeType() const { return type_; }
  Ref<Xml> get_parent() const { return parent_; }
  String get_nodeName() const;
  String set_nodeName(const String& name);
  String get_nodeValue() const;
  String set_nodeValue(const String& text);

  // Attributes of an element.
  String get(const String& name) const;  // null when there is none
  void set(const String& name, const String& value);
  void remove(const String& name);
  bool exists(const String& name) const;
  Ref<Iterator> attributes() const;  // a snapshot of the names

  // Children of an element or document.
  Ref<Iterator> iterator() const;  // includes changes during the loop; elements() and elementsNamed() use a snapshot
  Ref<Iterator> elements() const;
  Ref<Iterator> elementsNamed(const String& name) const;
  Ref<Xml> firstChild() const;
  Ref<Xml> firstElement() const;
  // Adds a node at the end. If the node has a parent already, it is removed there first.
  void addChild(const Ref<Xml>& node);
  bool removeChild(const Ref<Xml>& node);                // false if it wasn't a child
  void insertChild(const Ref<Xml>& node, int position);  // a negative position counts from the end; clamped to the list
  void ensureElementType() const;

  String toString() override;

 private:
  static Ref<Xml> create(int type, const String& text);
  void ensureElement() const;
  void ensureText() const;
  String text_;  // name of an element; text of any other node
  Ref<Xml> parent_;
  int type_ = Document;
};

// Reads elements and attributes by name, for loaders. If a required element or attribute is missing, the error names
// it.
struct Access : Abstract {
  static String name(const Ref<Xml>& node);  // name of an element; "Document" for a document
  static bool has(const Ref<Xml>& node, const String& attribute);
  static String att(const Ref<Xml>& node, const String& attribute);  // throws if the attribute is missing
  static bool hasNode(const Ref<Xml>& node, const String& name);
  static Ref<Xml> node(const Ref<Xml>& node, const String& name);  // first child with that name; throws if none exists
  static Array<Ref<Xml>> nodes(const Ref<Xml>& node, const String& name);
  static Array<Ref<Xml>> elements(const Ref<Xml>& node);
  static String innerData(const Ref<Xml>& node);  // text of an element; throws if it is empty or contains elements
  static String innerHTML(const Ref<Xml>& node);  // the element's content as XML
};
