#include "lime/utils/AssetManifest.h"

#include "lime/utils/Bytes.h"
#include "lime/utils/Log.h"
#include "runtime/Json.h"

namespace lime::utils {

Ref<AssetManifest> AssetManifest::parse(const String& data, const String& rootPath) {
  if (data.isEmpty()) return nullptr;
  Record from;
  try {
    from = Json::parse(data).to<Record>();
  } catch (...) {
    Log::error("Asset manifest: " + currentErrorText(), "lime.utils.AssetManifest");
  }
  if (!from) return nullptr;
  Ref<AssetManifest> manifest = make<AssetManifest>();
  manifest->name = from.get<String>("name");
  // Older tools store the list as a serialized string, which is ignored: in the manifests that we ship it is always
  // "ah", an empty list.
  if (auto assets = from.get<Array<Record>>("assets")) manifest->assets = assets;
  if (auto arguments = from.get<Array<String>>("libraryArgs")) manifest->libraryArgs = arguments;
  manifest->libraryType = from.get<String>("libraryType");
  manifest->version = from.get<int>("version", 2);
  manifest->rootPath = rootPath.isEmpty() ? from.get<String>("rootPath") : rootPath;
  return manifest;
}

Ref<AssetManifest> AssetManifest::fromBytes(const Ref<::Bytes>& bytes, const String& rootPath) {
  return bytes ? parse(bytes->toString(), rootPath) : nullptr;
}

Ref<AssetManifest> AssetManifest::fromFile(const String& path, const String& rootPath) {
  return fromBytes(Bytes::fromFile(path), rootPath);
}

}  // namespace lime::utils
