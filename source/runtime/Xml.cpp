/*
 * Implements the XML tree and the by-name lookups that loaders use. Every node type shares one
 * class, and the ensure functions check the type before a method touches the node's data. A link
 * between parent and child is stored on both sides, in "children" and in "parent_", so addChild(),
 * insertChild() and removeChild() update the two together. Code that changes "children" directly
 * has to do the same. Access builds on the public methods of Xml and adds errors that name the
 * element concerned.
 */
#include "runtime/Xml.h"

#include "runtime/XmlPrinter.h"

// Returns the same reference, not a copy, so callers that change the tree must copy it first.
static const Ref<Xml>& given(const Ref<Xml>& node) {
  if (!node) throwNullReference();
  return node;
}

String XmlType::toString(int type) {
  // The type is the index, so the order must match the constants: 3 gives "Comment".
  static const char* const kNames[] = {"Element", "PCData", "CData", "Comment", "DocType", "ProcessingInstruction",
                                       "Document"};
  return type >= 0 && type <= Document ? kNames[type] : nullptr;
}

Ref<Xml> Xml::create(int type, const String& text) {
  Ref<Xml> node = make<Xml>();
  node->type_ = type;
  node->text_ = text;
  return node;
}
Ref<Xml> Xml::createElement(const String& name) { return create(Element, name); }
Ref<Xml> Xml::createPCData(const String& text) { return create(PCData, text); }
Ref<Xml> Xml::createCData(const String& text) { return create(CData, text); }
Ref<Xml> Xml::createComment(const String& text) { return create(Comment, text); }
Ref<Xml> Xml::createDocType(const String& text) { return create(DocType, text); }
Ref<Xml> Xml::createProcessingInstruction(const String& text) { return create(ProcessingInstruction, text); }
Ref<Xml> Xml::createDocument() { return create(Document, nullptr); }

void Xml::ensureElement() const {
  if (type_ != Element) throwValue("Bad node type, expected Element but found "_s + XmlType::toString(type_));
}
void Xml::ensureText() const {
  if (type_ == Element || type_ == Document) throwValue("Bad node type, unexpected "_s + XmlType::toString(type_));
}
void Xml::ensureElementType() const {
  if (type_ != Element && type_ != Document)
    throwValue("Bad node type, expected Element or Document but found "_s + XmlType::toString(type_));
}

// In these one-line methods the comma operator runs the check first. If it throws, the text or
// attribute is neither read nor changed.
String Xml::get_nodeName() const { return ensureElement(), text_; }
String Xml::set_nodeName(const String& name) { return ensureElement(), text_ = name; }
String Xml::get_nodeValue() const { return ensureText(), text_; }
String Xml::set_nodeValue(const String& text) { return ensureText(), text_ = text; }

String Xml::get(const String& name) const { return ensureElement(), attributeMap.get(name); }
void Xml::set(const String& name, const String& value) { ensureElement(), attributeMap.set(name, value); }
void Xml::remove(const String& name) { ensureElement(), attributeMap.remove(name); }
bool Xml::exists(const String& name) const { return ensureElement(), attributeMap.exists(name); }

Ref<Iterator> Xml::attributes() const {
  ensureElement();
  auto names = Array<String>::make();
  for (auto [name, value] : attributeMap) names.push(name);
  return names.object()->iterator();
}

Ref<Iterator> Xml::iterator() const { return ensureElementType(), children.object()->iterator(); }
// The cast is needed because Access takes a non-const reference. The search itself only reads the
// node.
Ref<Iterator> Xml::elements() const { return Access::elements(const_cast<Xml*>(this)).object()->iterator(); }
Ref<Iterator> Xml::elementsNamed(const String& name) const {
  return Access::nodes(const_cast<Xml*>(this), name).object()->iterator();
}

Ref<Xml> Xml::firstChild() const { return ensureElementType(), children.first(); }

Ref<Xml> Xml::firstElement() const {
  ensureElementType();
  for (const Ref<Xml>& child : children)
    if (child->type_ == Element) return child;
  return nullptr;
}

void Xml::addChild(const Ref<Xml>& node) {
  ensureElementType();
  // "node" may refer to an entry of the very list it is about to be removed from, as in
  // addChild(x->children[0]). The copy keeps the child valid and alive until it is in its new
  // place.
  Ref<Xml> held = given(node);
  // This also applies if the node is already a child of this one: adding A to [A, B] gives [B, A].
  if (held->parent_) held->parent_->removeChild(held);
  children.push(held);
  held->parent_ = this;
}

void Xml::insertChild(const Ref<Xml>& node, int position) {
  ensureElementType();
  Ref<Xml> held = given(node);
  // Removal comes before insertion, so "position" refers to the list without the node. Moving A to
  // position 2 in [A, B, C] first leaves [B, C] and then gives [B, C, A].
  if (held->parent_) held->parent_->children.remove(held);
  children.insert(position, held);
  held->parent_ = this;
}

bool Xml::removeChild(const Ref<Xml>& node) {
  ensureElementType();
  Ref<Xml> held = node;
  // A node that isn't a child here keeps its parent.
  if (!children.remove(held)) return false;
  held->parent_ = nullptr;
  return true;
}

String Xml::toString() { return XmlPrinter::print(this); }

String Access::name(const Ref<Xml>& node) {
  // A document has no name, and get_nodeName() would throw for it. It still throws for text and
  // comments.
  return node->nodeType == Xml::Document ? "Document"_s : node->get_nodeName();
}

bool Access::has(const Ref<Xml>& node, const String& attribute) { return node->exists(attribute); }

String Access::att(const Ref<Xml>& node, const String& attribute) {
  String value = node->get(attribute);
  // Only a null value counts as missing; an attribute with empty text is returned as it is.
  if (value.isNull()) throwValue(name(node) + " is missing attribute "_s + attribute);
  return value;
}

bool Access::hasNode(const Ref<Xml>& node, const String& name) { return !nodes(node, name).isEmpty(); }

Ref<Xml> Access::node(const Ref<Xml>& node, const String& wanted) {
  Ref<Xml> found = nodes(node, wanted).first();
  if (!found) throwValue(name(node) + " is missing element "_s + wanted);
  return found;
}

// Collects the direct children that are elements and satisfy "wanted", in document order; deeper
// descendants aren't searched. The result is a new array, so callers may change the tree while
// they loop over it.
template <class Wanted>
static Array<Ref<Xml>> select(const Ref<Xml>& node, Wanted wanted) {
  node->ensureElementType();
  auto found = Array<Ref<Xml>>::make();
  for (const Ref<Xml>& child : node->children)
    if (child->nodeType == Xml::Element && wanted(child)) found.push(child);
  return found;
}

Array<Ref<Xml>> Access::nodes(const Ref<Xml>& node, const String& name) {
  return select(node, [&](const Ref<Xml>& child) { return child->get_nodeName() == name; });
}
Array<Ref<Xml>> Access::elements(const Ref<Xml>& node) {
  return select(node, [](const Ref<Xml>&) { return true; });
}

String Access::innerData(const Ref<Xml>& node) {
  // Only a node without any children fails here. One that contains just a comment passes and gives
  // empty text.
  if (!node->firstChild()) throwValue(name(node) + " does not have data"_s);
  std::string text;
  for (const Ref<Xml>& child : node->children) {
    // Pieces are joined in order and comments are skipped, so "a", a comment and a CData "b" give
    // "ab". Any other type of child is an error.
    if (child->nodeType == Xml::PCData || child->nodeType == Xml::CData)
      text += child->get_nodeValue().view();
    else if (child->nodeType != Xml::Comment)
      throwValue(name(node) + " does not only have data"_s);
  }
  return String(text);
}

String Access::innerHTML(const Ref<Xml>& node) {
  std::string text;
  // Prints the children one after another without the node's own tag, so an element without
  // children gives empty text.
  for (const Ref<Xml>& child : node->children) text += XmlPrinter::print(child).view();
  return String(text);
}
