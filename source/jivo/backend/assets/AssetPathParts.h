#pragma once

#include <string>
#include <string_view>

namespace jivo::backend::assets {

// Splits a path into folder, name and extension (without the dot).
struct AssetPathParts {
  std::string_view folder, name, extension;
  std::string_view withoutExtension;  // folder and name

  explicit AssetPathParts(std::string_view path) : withoutExtension(path) {
    size_t start = path.size();
    while (start > 0 && path[start - 1] != '/' && path[start - 1] != '\\') --start;
    folder = path.substr(0, start > 0 ? start - 1 : 0);
    name = path.substr(start);
    size_t dot = name.rfind('.');
    if (dot == name.npos) return;
    extension = name.substr(dot + 1);
    name = name.substr(0, dot);
    withoutExtension.remove_suffix(extension.size() + 1);
  }

  // "folder/LIB_Name.ext" means the file "folder.ext" of the mod Name.
  bool isLibFile() const { return name.starts_with("LIB_"); }
  std::string libFile() const { return std::string(folder) + "." + std::string(extension); }
};

}  // namespace jivo::backend::assets
