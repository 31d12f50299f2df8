// Common code for packing and unpacking: run() executes a job, stores its error in a ZipProgress, and sets "done" at
// the end. Jobs run mostly without the global lock, which objects need, so they throw a std::runtime_error instead of
// an Exception object.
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
