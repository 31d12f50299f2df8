// Loads the asset libraries before the game begins.
#pragma once

#include "lime/app/Event.h"
#include "lime/utils/AssetLibrary.h"

namespace lime::utils {

class Preloader : public Object {
 public:
  bool complete = false;
  Ref<app::Event> onComplete = make<app::Event>();
  Ref<app::Event> onProgress = make<app::Event>();  // (loaded, total)

  void construct() {}
  void addLibrary(const Ref<AssetLibrary>& library);
  void addLibraryName(const String& name);
  void load();  // loads the libraries in the order in which they were added

 private:
  void next();
  Array<Value> libraries_ = Array<Value>::make();
  int loaded_ = 0;
};

}  // namespace lime::utils
