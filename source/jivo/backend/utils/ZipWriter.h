// Writes a zip archive into any stream: entry by entry, then the directory, once. Entries are the
// records that ZipReader gives.
#pragma once

#include <string>

#include "runtime/Output.h"

namespace jivo::backend::utils {

class ZipWriter : public Object {
 public:
  void construct(const Ref<Output>& output) { output_ = output; }

  virtual void flush();
  virtual void writeFile(const Record& entry);
  virtual void close();
  void writeEntryHeader(const Record& entry);
  void writeCDR();

 protected:
  bool isComplete() const { return complete_; }

 private:
  void write(const std::string& bytes);

  Ref<Output> output_;
  std::string directory_;
  int entries_ = 0;
  int64_t offset_ = 0;
  bool complete_ = false;
};

}  // namespace jivo::backend::utils
