#pragma once

#include "runtime/Output.h"
#include "sys/io/FileInput.h"

namespace sys::io {

// Reports a full disk at the latest when it is closed.
class FileOutput : public Output {
 public:
  HIDDEN void construct(FILE* file) { file_ = file; }
  int writeBytes(const Ref<Bytes>& buffer, int position, int length) override;
  void flush() override;
  void close() override;
  void seek(int64_t offset, FileSeek from);
  int64_t tell();

 protected:
  ~FileOutput() override;

 private:
  FILE* file();
  FILE* file_ = nullptr;
};

}  // namespace sys::io
