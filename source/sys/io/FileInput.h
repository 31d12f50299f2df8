#pragma once

#include <cstdio>
#include <memory>

#include "runtime/Input.h"

namespace sys::io {

enum class FileSeek { SeekBegin, SeekCur, SeekEnd };

class FileInput : public Input {
 public:
  HIDDEN void construct(FILE* file) { file_.reset(file, std::fclose); }
  int readBytes(const Ref<Bytes>& buffer, int position, int length) override;
  int readByte() override;
  void close() override;
  void seek(int64_t offset, FileSeek from);
  int64_t tell();
  bool eof();  // true after a read has reached the end

  HIDDEN int64_t size();
  // Reads bytes at "position", without changing the stream's current position.
  HIDDEN Ref<Bytes> readAt(int64_t position, int length);
  HIDDEN const std::shared_ptr<FILE>& file() const { return file_; }  // for worker threads; null when closed

 private:
  std::shared_ptr<FILE> file_;
};

// Like FileInput::readAt, but doesn't need the global lock, so worker threads may use it. Returns false if the file
// ends too early or can't be read.
bool readAt(FILE* file, int64_t position, uint8_t* to, size_t length);

}  // namespace sys::io
