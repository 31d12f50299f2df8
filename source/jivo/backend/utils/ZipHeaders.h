// Reads the entries of a zip archive in order, from the local header before each of them. The central directory at the
// archive's end is used only to find links, and for the sizes of entries whose local header doesn't contain them.
//
// An entry is a record: fileName, fileSize, fileTime, compressed, dataSize, data, crc32, extraFields.
#pragma once

#include <map>
#include <set>
#include <string>

#include "runtime/Input.h"

namespace jivo::backend::utils {

class ZipHeaders : public Object {
 public:
  Record readEntryHeader();  // null after the last entry

  // Names of the entries that are symbolic links; their content is the target's path. Call it after the last entry.
  HIDDEN const std::set<std::string>& links();
  // Returns the entry's content. "data": its bytes as stored in the archive.
  HIDDEN static Ref<Bytes> unpack(const Record& entry, const Ref<Bytes>& data);

 protected:
  struct Sizes {
    int data = 0, file = 0;
  };
  virtual Ref<Bytes> next(int count) = 0;  // reads the next "count" bytes of the archive
  void readDirectory();                    // call it after reading the directory's first signature

  int signature_ = 0;               // of the header that is being read
  std::map<int64_t, Sizes> sizes_;  // sizes of each entry, by the position of its header

 private:
  std::set<std::string> links_;
};

}  // namespace jivo::backend::utils
