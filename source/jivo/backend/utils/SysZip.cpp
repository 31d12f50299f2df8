#include "jivo/backend/utils/SysZip.h"

#include "sys/io/File.h"

namespace jivo::backend::utils {

Ref<SysZip> SysZip::openFromFile(const String& path) { return make<SysZip>(sys::io::File::read(path)); }

Ref<Bytes> SysZip::next(int count) { return fileInput->read(count); }

Array<Record> SysZip::read() {
  if (entries) return entries;
  auto found = Array<Record>::make();
  const int64_t size = fileInput->size();
  fileInput->seek(0, sys::io::FileSeek::SeekBegin);
  while (Record entry = readEntryHeader()) {
    int64_t data = fileInput->tell(), end = data + entry.get<int>("dataSize"_s);
    if (end > size) throwError("Invalid Zip Data");
    entry.set("seekPos"_s, data);
    found.push(entry);
    fileInput->seek(end, sys::io::FileSeek::SeekBegin);
  }
  return entries = found;
}

Ref<Bytes> SysZip::readEntryData(const Record& entry) {
  return fileInput->readAt(entry.get<int64_t>("seekPos"_s), entry.get<int>("dataSize"_s));
}

Ref<Bytes> SysZip::unzipEntry(const Record& entry) { return unpack(entry, readEntryData(entry)); }

void SysZip::dispose() { fileInput->close(); }

}  // namespace jivo::backend::utils
