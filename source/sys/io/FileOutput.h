#pragma once

#include <memory>

#include "runtime/Output.h"
#include "sys/io/FileInput.h"

namespace sys::io {

// Output to a file. It is buffered, so a full disk may be reported only by flush() or close(). Pipes and devices have
// no buffer.
class FileOutput : public Output {
 public:
  HIDDEN void construct(FILE* file);
  int writeBytes(const Ref<Bytes>& buffer, int position, int length) override;
  void flush() override;
  void close() override;
  void seek(int64_t offset, FileSeek from);
  int64_t tell();

 private:
  std::shared_ptr<FILE> file_;
  bool isBuffered_ = true;
};

}  // namespace sys::io
