#include "away3d/loaders/misc/AssetLoaderContext.h"

#include <algorithm>

#include "away3d/loaders/Model.h"
#include "openfl/utils/Assets.h"

namespace away3d::loaders::misc {

using openfl::utils::Assets;

Ref<Bytes> AssetLoaderContext::find(std::string_view path) const {
  const std::string name = fileName(path);
  for (const auto& [known, data] : data_)
    if (fileName(known.view()) == name)
      if (const auto bytes = data.to<Ref<Bytes>>()) return bytes;
  if (!dependencyBaseUrl) return nullptr;
  // Tries the path as given, then only its file name, because the path may refer to the disk of the model's author.
  const std::string_view own = dependencyBaseUrl.view();
  const std::string folder(own.substr(0, own.find_last_of("/:") + 1));
  std::string inside(path);
  std::replace(inside.begin(), inside.end(), '\\', '/');
  if (inside.starts_with("./")) inside.erase(0, 2);
  for (const std::string& candidate : {inside, inside.substr(inside.rfind('/') + 1)}) {
    if (candidate.empty() || candidate[0] == '/' || candidate.find("..") != candidate.npos ||
        candidate.find(':') != candidate.npos)
      continue;
    if (const String id(folder + candidate); Assets::exists(id)) return Assets::getBytes(id);
  }
  return nullptr;
}

}  // namespace away3d::loaders::misc
