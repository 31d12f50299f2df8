#pragma once

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace away3d::loaders::misc {

// Finds the files that a model refers to, such as textures and materials.
class AssetLoaderContext : public Object {
 public:
  // Asset id of the model. Files are searched for in its folder, and log messages name it.
  String dependencyBaseUrl;

  void construct() {}
  // Sets the content of a file that the model refers to by this name.
  void mapUrlToData(const String& originalUrl, const Value& data) { data_.set(originalUrl, data); }

  // Returns null if there is no such file. Ignores data of mapUrlToData() that isn't a Bytes object.
  HIDDEN Ref<Bytes> find(std::string_view path) const;

 private:
  Map<String, Value> data_ = Map<String, Value>::make();
};

}  // namespace away3d::loaders::misc
