// The list of a library's assets, a JSON file that ships with them.
#pragma once

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace lime::utils {

class AssetManifest : public Object {
 public:
  Array<Record> assets = Array<Record>::make();  // with id, path (relative to the root) and type
  Array<String> libraryArgs = Array<String>::make();
  String libraryType;
  String name;
  String rootPath;
  int version = 2;

  void construct() {}
  // All three functions return null if the data is no manifest.
  static Ref<AssetManifest> parse(const String& data, const String& rootPath = {});
  static Ref<AssetManifest> fromBytes(const Ref<::Bytes>& bytes, const String& rootPath = {});
  static Ref<AssetManifest> fromFile(const String& path, const String& rootPath = {});
};

}  // namespace lime::utils
