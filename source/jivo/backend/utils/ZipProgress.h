// How far a job with an archive is. Whoever started it looks here; when done is true, the rest is final.
#pragma once

#include <atomic>

#include "runtime/Exception.h"

namespace jivo::backend::utils {

class ZipProgress : public Object {
 public:
  using Self = ZipProgress;
  Ref<Exception> error;              // null when all went well
  PROPERTY_ACCESSORS(int, curFile);  // counts up while the job runs
  int fileCount = 0;
  bool done = false;
  PROPERTY_READER(double, percentage);  // from 0 to 1

  int get_curFile() const { return curFile_; }
  int set_curFile(int file) { return curFile_ = file; }
  double get_percentage() const { return fileCount > 0 ? static_cast<double>(curFile_) / fileCount : 0; }

 private:
  std::atomic<int> curFile_ = 0;  // the only one that changes without the world's lock
};

}  // namespace jivo::backend::utils
