// An archive that stays on disk: the entries are listed once, and each is read when somebody asks for
// it. Several threads may ask at once.
#pragma once

#include "jivo/backend/utils/ZipHeaders.h"
#include "sys/io/FileInput.h"

namespace jivo::backend::utils {

class SysZip : public ZipHeaders {
 public:
  Ref<sys::io::FileInput> fileInput;
  Array<Record> entries;  // null until they were read

  static Ref<SysZip> openFromFile(const String& path);
  void construct(const Ref<sys::io::FileInput>& input) { fileInput = input; }

  virtual Array<Record> read();                           // without data, but with its place in the file: seekPos
  virtual Ref<Bytes> readEntryData(const Record& entry);  // as it stands in the archive
  virtual Ref<Bytes> unzipEntry(const Record& entry);
  virtual void dispose();

 protected:
  Ref<Bytes> next(int count) override;

 private:
  void findDirectory();
};

}  // namespace jivo::backend::utils
