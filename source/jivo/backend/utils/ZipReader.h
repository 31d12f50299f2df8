// Reads a complete zip archive from any stream, including the content of all entries.
#pragma once

#include "jivo/backend/utils/SysZip.h"

namespace jivo::backend::utils {

class ZipReader : public ZipHeaders {
 public:
  Array<Record> files;  // null until a read succeeded

  void construct(const Ref<Input>& input) { input_ = input; }
  virtual Array<Record> read();  // empty if the archive is damaged

  // Returns a SysZip for the same archive, which reads entries on demand instead of loading all of them into memory.
  // Null if that isn't possible, for example because the input isn't a file.
  HIDDEN Ref<SysZip> onDisk();
  // Why read() failed; null if it didn't.
  HIDDEN const Value& error() const { return error_; }

 protected:
  Ref<Bytes> next(int count) override;

 private:
  void readStreamedEntry(Record entry);
  Ref<Bytes> unpackToItsEnd();

  Ref<Input> input_;
  Ref<Bytes> ahead_;  // read-ahead buffer
  Value error_;
};

}  // namespace jivo::backend::utils
