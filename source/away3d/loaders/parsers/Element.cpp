/*
 * Turns XML text into a tree of elements in one pass, and finds elements in that tree. The parser
 * jumps from one "<" to the next and keeps a stack of the elements that are still open, so each
 * new element becomes a child of the innermost one. Afterwards, the tree can be followed by child
 * names or indexed by id.
 */
#include "away3d/loaders/parsers/Element.h"

#include <algorithm>
#include <stdexcept>

namespace away3d::loaders::parsers {

static constexpr std::string_view kBlanks = " \t\r\n";

static std::string_view trimmed(std::string_view text) {
  const size_t first = text.find_first_not_of(kBlanks);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(kBlanks) - first + 1);
}

Element Element::parse(std::string_view file) {
  constexpr size_t kDeepest = 200;
  const auto end = [&](size_t from, std::string_view mark) {
    const size_t found = file.find(mark, from);
    if (found == file.npos) throw std::runtime_error("it ends too early");
    return found + mark.size();
  };
  Element document;
  // The bottom entry stands for the document itself. The pointers stay valid because a list of
  // children grows only while its owner is the innermost open element, when none of those children
  // is on the stack.
  std::vector<Element*> open{&document};
  for (size_t at = 0; (at = file.find('<', at)) != file.npos;) {
    if (file.substr(at, 4) == "<!--") {
      at = end(at, "-->");
    } else if (file.substr(at, 2) == "<?" || file.substr(at, 2) == "<!") {
      at = end(at, ">");
    } else if (file.substr(at, 2) == "</") {
      if (open.size() == 1) throw std::runtime_error("its elements are in disorder");
      open.pop_back();
      at = end(at, ">");
    } else {
      // Also limits the recursion in collect(), which goes as deep as the tree.
      if (open.size() > kDeepest) throw std::runtime_error("its elements are nested too deeply");
      const size_t behind = end(at, ">");
      // "behind" is one past the ">", so the 2 leaves out both brackets.
      std::string_view tag = file.substr(at + 1, behind - at - 2);
      const bool isWhole = tag.ends_with('/');
      if (isWhole) tag.remove_suffix(1);
      Element& element = open.back()->children.emplace_back();
      element.name = tag.substr(0, tag.find_first_of(kBlanks));
      tag.remove_prefix(element.name.size());
      for (size_t sign; (sign = tag.find('=')) != tag.npos;) {
        const size_t quote = tag.find_first_of("\"'", sign);
        const size_t close = quote == tag.npos ? quote : tag.find(tag[quote], quote + 1);
        if (close == tag.npos) throw std::runtime_error("an attribute has no end");
        element.attributes.emplace_back(trimmed(tag.substr(0, sign)), tag.substr(quote + 1, close - quote - 1));
        tag.remove_prefix(close + 1);
      }
      at = behind;
      if (isWhole) continue;
      element.text = trimmed(file.substr(at, file.find('<', at) - at));
      open.push_back(&element);
    }
  }
  if (open.size() > 1 || document.children.empty()) throw std::runtime_error("it ends too early");
  return std::move(document.children[0]);
}

std::string_view Element::attribute(std::string_view key) const {
  for (const auto& [name, value] : attributes)
    if (name == key) return value;
  return {};
}

const Element* Element::at(std::initializer_list<std::string_view> path) const {
  const Element* found = this;
  for (const std::string_view step : path) {
    const auto child = std::find_if(found->children.begin(), found->children.end(),
                                    [&](const Element& one) { return one.name == step; });
    if (child == found->children.end()) return nullptr;
    found = &*child;
  }
  return found;
}

void Element::collect(Ids& ids) const {
  // If an id occurs twice, the first element keeps it. The map points into the tree, which must
  // stay in place while the map is used.
  if (const std::string_view id = attribute("id"); !id.empty()) ids.emplace(id, this);
  for (const Element& child : children) child.collect(ids);
}

}  // namespace away3d::loaders::parsers
