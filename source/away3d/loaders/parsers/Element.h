// XML parser for worker threads: plain data that doesn't need the global lock. Names and texts are views into the file,
// which must stay in memory.
#pragma once

#include <string_view>
#include <unordered_map>
#include <vector>

namespace away3d::loaders::parsers {

struct Element {
  std::string_view name, text;  // the text before the first child, without surrounding whitespace
  std::vector<std::pair<std::string_view, std::string_view>> attributes;
  std::vector<Element> children;

  // Returns the root element. Throws if the XML is malformed.
  static Element parse(std::string_view file);

  std::string_view attribute(std::string_view key) const;  // empty when there is none
  // Follows a path of child names, always to the first match. Null if a child is missing.
  const Element* at(std::initializer_list<std::string_view> path) const;
  using Ids = std::unordered_map<std::string_view, const Element*>;
  void collect(Ids& ids) const;
};

}  // namespace away3d::loaders::parsers
