/*
 * Walks through the archive from one entry header to the next and records where each entry's data
 * lies. If a header has no checksum, the sizes come from the central directory at the end of the
 * file. The finished list is kept, and data is read later by the position in its record.
 */
#include "jivo/backend/utils/SysZip.h"

#include <algorithm>

#include "sys/io/File.h"

namespace jivo::backend::utils {

Ref<SysZip> SysZip::openFromFile(const String& path) { return make<SysZip>(sys::io::File::read(path)); }

Ref<Bytes> SysZip::next(int count) { return fileInput->read(count); }

Array<Record> SysZip::read() {
  if (entries) return entries;
  auto found = Array<Record>::make();
  const int64_t size = fileInput->size();
  fileInput->seek(0, sys::io::FileSeek::SeekBegin);
  for (int64_t header = 0; Record entry = readEntryHeader();) {
    // Must be taken before findDirectory, which moves the file position.
    const int64_t data = fileInput->tell();
    int64_t end = data + entry.get<int>("dataSize"_s);
    if (!entry["crc32"_s]) {
      if (sizes_.empty()) findDirectory();
      // sizes_ is keyed by header position, so the next key is where this entry must end. With
      // data at 40, 100 stored bytes and the next key at 156, 140 fits and the 16 bytes between
      // are skipped.
      const auto own = sizes_.find(header), next = sizes_.upper_bound(header);
      if (own == sizes_.end() || next == sizes_.end() || std::min(own->second.data, own->second.file) < 0 ||
          data + own->second.data > next->first)
        throwError("Invalid Zip Data");
      entry.set("dataSize"_s, own->second.data);
      entry.set("fileSize"_s, own->second.file);
      end = next->first;
    }
    if (end > size) throwError("Invalid Zip Data");
    entry.set("seekPos"_s, data);
    found.push(entry);
    fileInput->seek(header = end, sys::io::FileSeek::SeekBegin);
  }
  // Set only after a complete pass; if an error is thrown, entries stays null.
  return entries = found;
}

void SysZip::findDirectory() {
  constexpr int kSize = 22, kLongestComment = 65535;  // "end of central directory" record: size, longest comment
  const int64_t size = fileInput->size(), last = std::min<int64_t>(size, kSize + kLongestComment);
  const Ref<Bytes> end = fileInput->readAt(size - last, static_cast<int>(last));
  // Searches backwards, because the record stands at the end, followed only by its comment.
  const size_t at = end->view().rfind("PK\5\6");
  if (at == std::string_view::npos || at + kSize > end->view().size()) throwError("Invalid Zip Data");
  // Unsigned, so that positions from 2 GB on don't become negative.
  const auto directory = static_cast<uint32_t>(end->getInt32(static_cast<int>(at) + 16));
  fileInput->seek(directory, sys::io::FileSeek::SeekBegin);
  signature_ = next(4)->getInt32(0);
  readDirectory();
  sizes_[directory];  // adds the position of the central directory, because the last entry ends there
}

Ref<Bytes> SysZip::readEntryData(const Record& entry) {
  return fileInput->readAt(entry.get<int64_t>("seekPos"_s), entry.get<int>("dataSize"_s));
}

Ref<Bytes> SysZip::unzipEntry(const Record& entry) { return unpack(entry, readEntryData(entry)); }

void SysZip::dispose() { fileInput->close(); }

}  // namespace jivo::backend::utils
