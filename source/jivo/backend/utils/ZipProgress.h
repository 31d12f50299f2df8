// Progress of packing or unpacking an archive. Once "done" is true, the other fields don't change any more.
#pragma once

#include <atomic>

#include "runtime/Exception.h"

namespace jivo::backend::utils {

class ZipProgress : public Object {
 public:
  using Self = ZipProgress;
  Ref<Exception> error;              // null when all went well
  PROPERTY_ACCESSORS(int, curFile);  // index of the file that is being processed
  int fileCount = 0;
  bool done = false;
  PROPERTY_READER(double, percentage);  // from 0 to 1

  int get_curFile() const { return curFile_; }
  int set_curFile(int file) { return curFile_ = file; }
  double get_percentage() const { return fileCount > 0 ? static_cast<double>(curFile_) / fileCount : 0; }

 private:
  std::atomic<int> curFile_ = 0;  // atomic, because jobs change it without the global lock
};

}  // namespace jivo::backend::utils
