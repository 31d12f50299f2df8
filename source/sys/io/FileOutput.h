#pragma once

#include <memory>

#include "runtime/Output.h"
#include "sys/io/FileInput.h"

namespace sys::io {

// Buffered output to a file: a full disk may be reported only by flush() or close().
class FileOutput : public Output {
 public:
  HIDDEN void construct(FILE* file) { file_.reset(file, std::fclose); }
  int writeBytes(const Ref<Bytes>& buffer, int position, int length) override;
  void flush() override;
  void close() override;
  void seek(int64_t offset, FileSeek from);
  int64_t tell();

 private:
  std::shared_ptr<FILE> file_;
};

}  // namespace sys::io
