// What packing and unpacking share: a job that tells its ZipProgress how it ends. Most of its work is done on
// plain bytes, without the world's lock, and fails with a std::runtime_error.
#pragma once

#include <stdexcept>

#include "jivo/backend/utils/ZipProgress.h"
#include "runtime/Files.h"

namespace jivo::backend::utils {

[[noreturn]] inline void fail(const std::string& path, const char* reason) {
  throw std::runtime_error(path + ": " + reason);
}

inline Ref<ZipProgress> orNew(const Ref<ZipProgress>& progress) { return progress ? progress : make<ZipProgress>(); }

template <class Job>
Ref<ZipProgress> run(const Ref<ZipProgress>& progress, Job job) {
  try {
    job();
  } catch (...) {
    progress->error = make<Exception>(currentErrorText());
  }
  files::invalidateCache();
  progress->done = true;
  return progress;
}

}  // namespace jivo::backend::utils
