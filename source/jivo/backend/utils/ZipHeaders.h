// Reads the headers that stand before each entry of a zip archive, one after the other from the start.
// The directory at the archive's end is never needed.
//
// An entry is a record: fileName, fileSize, fileTime, compressed, dataSize, data, crc32, extraFields.
#pragma once

#include "runtime/Input.h"

namespace jivo::backend::utils {

class ZipHeaders : public Object {
 public:
  Record readEntryHeader();  // null behind the last entry

  // The entry's bytes, unpacked from those that stand in the archive.
  HIDDEN static Ref<Bytes> unpack(const Record& entry, const Ref<Bytes>& data);

 protected:
  virtual Ref<Bytes> next(int count) = 0;  // from the archive
};

}  // namespace jivo::backend::utils
