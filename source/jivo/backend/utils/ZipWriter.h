// Writes a zip archive to any stream: first the entries, then the central directory (writeCDR), once. Entries are
// records like those of ZipReader.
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
