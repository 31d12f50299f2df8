#pragma once

#include <cstdio>

#include "runtime/Input.h"

namespace sys::io {

enum class FileSeek { SeekBegin, SeekCur, SeekEnd };

class FileInput : public Input {
 public:
  HIDDEN void construct(FILE* file) { file_ = file; }
  int readBytes(const Ref<Bytes>& buffer, int position, int length) override;
  int readByte() override;
  void close() override;
  void seek(int64_t offset, FileSeek from);
  int64_t tell();
  bool eof();  // true once a read has met the end

 protected:
  ~FileInput() override;

 private:
  FILE* file();
  FILE* file_ = nullptr;
};

}  // namespace sys::io
