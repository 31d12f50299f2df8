// Reads a whole archive from any stream, every entry with its data.
#pragma once

#include "jivo/backend/utils/SysZip.h"

namespace jivo::backend::utils {

class ZipReader : public ZipHeaders {
 public:
  Array<Record> files;  // null until a read succeeded

  void construct(const Ref<Input>& input) { input_ = input; }
  virtual Array<Record> read();  // none when the archive is damaged

  // The same archive as one that stays on disk, if it is a file that can be read so.
  HIDDEN Ref<SysZip> onDisk();
  // What was wrong with it; null when nothing was.
  HIDDEN const Value& error() const { return error_; }

 protected:
  Ref<Bytes> next(int count) override;

 private:
  void readDescribed(Record entry);
  Ref<Bytes> unpackToItsEnd();

  Ref<Input> input_;
  Ref<Bytes> ahead_;  // read already, but not used up
  Value error_;
};

}  // namespace jivo::backend::utils
