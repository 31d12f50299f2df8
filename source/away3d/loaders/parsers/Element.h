// XML as plain data, for threads that take no part in the object world. Names and texts point into the file.
#pragma once

#include <string_view>
#include <unordered_map>
#include <vector>

namespace away3d::loaders::parsers {

struct Element {
  std::string_view name, text;  // the text before the first child, without blanks around it
  std::vector<std::pair<std::string_view, std::string_view>> attributes;
  std::vector<Element> children;

  // The outermost element; throws when the file isn't whole.
  static Element parse(std::string_view file);

  std::string_view attribute(std::string_view key) const;  // empty when there is none
  // The first that is reached by these names, one in the other.
  const Element* at(std::initializer_list<std::string_view> path) const;
  using Ids = std::unordered_map<std::string_view, const Element*>;
  void collect(Ids& ids) const;
};

}  // namespace away3d::loaders::parsers
