/*
 * Reduces paths to names that can be compared regardless of folder and ASCII case.
 */
#include "away3d/loaders/Model.h"

namespace away3d::loaders {

std::string fileName(std::string_view path) {
  // Without a separator, npos + 1 wraps to 0 and keeps the whole path.
  std::string name(path.substr(path.find_last_of("/\\") + 1));
  for (char& letter : name)
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  return name;
}

}  // namespace away3d::loaders
