// Reads the headers that stand before each entry of a zip archive, one after the other from the start.
// The directory at the archive's end only tells which of them are links, and the sizes of those that were written
// before anybody knew them.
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
  Record readEntryHeader();  // null behind the last entry

  // The names of entries that are links: their content is the place they lead to. Known behind the last entry.
  HIDDEN const std::set<std::string>& links();
  // The entry's bytes, unpacked from those that stand in the archive.
  HIDDEN static Ref<Bytes> unpack(const Record& entry, const Ref<Bytes>& data);

 protected:
  struct Sizes {
    int data = 0, file = 0;
  };
  virtual Ref<Bytes> next(int count) = 0;  // from the archive
  void readDirectory();                    // from behind its first signature

  int signature_ = 0;               // of the header that is being read
  std::map<int64_t, Sizes> sizes_;  // by the places of the entries' headers

 private:
  std::set<std::string> links_;
};

}  // namespace jivo::backend::utils
