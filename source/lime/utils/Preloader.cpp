/*
 * Loads queued libraries one after another: the end of each load reports progress and starts the
 * next, until the queue is finished and completion is announced.
 */
#include "lime/utils/Preloader.h"

#include "lime/utils/Assets.h"
#include "lime/utils/Log.h"

namespace lime::utils {

void Preloader::addLibrary(const Ref<AssetLibrary>& library) { libraries_.push(library); }
void Preloader::addLibraryName(const String& name) { libraries_.push(name); }
void Preloader::load() { next(); }

void Preloader::next() {
  int total = libraries_.length();
  // Already true for an empty queue, which therefore completes inside load().
  if (loaded_ == total) {
    complete = true;
    onComplete->dispatch();
    return;
  }
  Value one = libraries_[loaded_];
  Ref<AssetLibrary> library = one.to<Ref<AssetLibrary>>();
  Ref<app::Future> future = library ? library->load() : Assets::loadLibrary(one.to<String>());
  // Holds a strong reference, so the preloader lives until the load ends.
  Function go = [self = Ref<Preloader>(this), total] {
    self->onProgress->dispatch(++self->loaded_, total);
    self->next();
  };
  future->onError([go](const Value& error) {  // the game can begin without this library
    Log::error(error, "lime.utils.Preloader");
    go();
  });
  future->onComplete(go);
}

}  // namespace lime::utils
