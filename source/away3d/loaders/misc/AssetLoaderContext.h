#pragma once

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace away3d::loaders::misc {

// Where a model's further files come from.
class AssetLoaderContext : public Object {
 public:
  // The model's own asset id. Files that it names are looked for beside it, and the log calls it by this name.
  String dependencyBaseUrl;

  void construct() {}
  // The content of a file that the model asks for by this name.
  void mapUrlToData(const String& originalUrl, const Value& data) { data_.set(originalUrl, data); }

  // Null when there is none. Only bytes count.
  HIDDEN Ref<Bytes> find(std::string_view path) const;

 private:
  Map<String, Value> data_ = Map<String, Value>::make();
};

}  // namespace away3d::loaders::misc
