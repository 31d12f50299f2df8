// Zip archive that stays on disk: lists its entries once, and reads the content of each on demand. Several threads may
// read at the same time.
#pragma once

#include "jivo/backend/utils/ZipHeaders.h"
#include "sys/io/FileInput.h"

namespace jivo::backend::utils {

class SysZip : public ZipHeaders {
 public:
  Ref<sys::io::FileInput> fileInput;
  Array<Record> entries;  // null until read() is called

  static Ref<SysZip> openFromFile(const String& path);
  void construct(const Ref<sys::io::FileInput>& input) { fileInput = input; }

  virtual Array<Record> read();                           // entries contain no data, only its position: seekPos
  virtual Ref<Bytes> readEntryData(const Record& entry);  // returns the data as stored in the archive, not unpacked
  virtual Ref<Bytes> unzipEntry(const Record& entry);
  virtual void dispose();

 protected:
  Ref<Bytes> next(int count) override;

 private:
  void findDirectory();
};

}  // namespace jivo::backend::utils
