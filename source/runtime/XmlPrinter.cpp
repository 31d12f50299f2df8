/*
 * Turns a node tree into text by recursion. print() creates a printer for one call, and output_
 * collects the text. writeNode() writes simple nodes itself and passes elements to writeElement(),
 * which calls writeNode() again for the children. Both limit the recursion through the shared
 * depth_, while tabs_ counts only elements, for the indentation.
 */
#include "runtime/XmlPrinter.h"

#include "runtime/StringTools.h"

namespace {

constexpr int kMaxDepth = 2000;  // deeper nesting means that a node contains itself

// Empty text counts as blank, too, because the search finds nothing in it.
bool isBlank(const String& text) { return text.view().find_first_not_of(" \t\n\v\f\r") == std::string_view::npos; }

// Appends text, but writes "broken" in place of each "mark", which would end the node too early.
void appendSplit(std::string& out, std::string_view text, std::string_view mark, std::string_view broken) {
  for (size_t at; (at = text.find(mark)) != std::string_view::npos; text.remove_prefix(at + mark.size()))
    out.append(text, 0, at).append(broken);
  out.append(text);
}

}  // namespace

String XmlPrinter::print(const Ref<Xml>& node, bool pretty) {
  Ref<XmlPrinter> printer = make<XmlPrinter>();
  printer->pretty_ = pretty;
  printer->writeNode(node);
  return String(printer->output_);
}

void XmlPrinter::indent() {
  if (pretty_) output_.append(tabs_, '\t');
}
void XmlPrinter::newline() {
  if (pretty_) output_ += '\n';
}

void XmlPrinter::writeNode(const Ref<Xml>& node) {
  switch (node->get_nodeType()) {
    case Xml::Element: writeElement(node); return;
    case Xml::Document:
      if (++depth_ > kMaxDepth) throwError("Too deeply nested for XML");
      for (const Ref<Xml>& child : node->children) writeNode(child);
      --depth_;
      return;
    case Xml::PCData:
      // Writes nothing, not even a line break. The node still counts in hasChildren(), so <a></a>
      // doesn't turn into <a/>.
      if (node->get_nodeValue().isEmpty()) return;
      indent();
      output_ += StringTools::htmlEscape(node->nodeValue).view();
      break;
    case Xml::CData:
      indent();
      output_ += "<![CDATA[";
      // "a]]>b" is written as two sections, one that ends with "a]]" and one that starts with
      // ">b". Read together, they give the old text.
      appendSplit(output_, node->get_nodeValue().view(), "]]>", "]]]]><![CDATA[>");
      output_ += "]]>";
      break;
    case Xml::Comment: {
      std::string text = node->get_nodeValue().str();
      // Must come before appendSplit(): removing a line break from between "--" and ">" can create
      // a new "-->".
      std::erase_if(text, [](char c) { return c == '\n' || c == '\r' || c == '\t'; });
      indent();
      output_ += "<!--";
      appendSplit(output_, text, "-->", "-- >");
      output_ += "-->";
      break;
    }
    case Xml::DocType: (output_ += "<!DOCTYPE ").append(node->get_nodeValue().view()) += '>'; break;
    default: (output_ += "<?").append(node->get_nodeValue().view()) += "?>";
  }
  newline();
}

void XmlPrinter::writeElement(const Ref<Xml>& element) {
  String name = element->nodeName;
  indent();
  (output_ += '<') += name.view();
  writeAttributes(element);
  if (!hasChildren(element)) {
    output_ += "/>";
  } else {
    output_ += '>';
    newline();
    // Checked before going deeper, so a node that contains itself causes an error instead of a
    // stack overflow.
    if (++depth_ > kMaxDepth) throwError("Too deeply nested for XML");
    ++tabs_;
    for (const Ref<Xml>& child : element->children) writeNode(child);
    --tabs_;
    --depth_;
    indent();
    ((output_ += "</") += name.view()) += '>';
  }
  newline();
}

void XmlPrinter::writeAttributes(const Ref<Xml>& element) {
  auto write = [&](const String& name) {
    String value = element->get(name);
    if (isBlank(value)) return;
    ((output_ += ' ') += name.view()) += "=\"";
    (output_ += StringTools::htmlEscape(value, true).view()) += '"';
  };
  // Without a list of names in attributeOrder, the order is that of the map.
  if (element->attributeOrder)
    for (const String& name : element->attributeOrder) write(name);
  else
    for (const auto& [name, value] : element->attributeMap) write(name);
}

// Decides between "/>" and a closing tag. Elements and text count even if they are empty, CDATA
// and comments only if they aren't blank.
bool XmlPrinter::hasChildren(const Ref<Xml>& element) {
  for (const Ref<Xml>& child : element->children) switch (child->get_nodeType()) {
      case Xml::Element:
      case Xml::PCData: return true;
      case Xml::CData:
      case Xml::Comment:
        if (!isBlank(child->nodeValue)) return true;
    }
  return false;
}
