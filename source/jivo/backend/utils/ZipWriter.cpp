#include "jivo/backend/utils/ZipWriter.h"

#include "runtime/Date.h"
#include "runtime/Packing.h"

namespace jivo::backend::utils {
namespace {

void put(std::string& out, int size, uint32_t number) {
  for (; size > 0; --size, number >>= 8) out += static_cast<char>(number);
}

// Fields that an entry's local header and its central directory header have in common.
std::string shared(const Record& entry, std::string_view name, uint32_t size, uint32_t crc) {
  Ref<Date> time = entry.get<Ref<Date>>("fileTime"_s);
  if (!time) time = Date::now();
  std::tm parts = time->local();
  const bool compressed = entry.get<bool>("compressed"_s);
  std::string out;
  put(out, 2, 20);  // zip version needed to unpack the entry
  put(out, 2, 0);   // general purpose flags
  put(out, 2, compressed ? 8 : 0);
  put(out, 2, parts.tm_hour << 11 | parts.tm_min << 5 | parts.tm_sec / 2);
  put(out, 2, std::clamp(parts.tm_year - 80, 0, 127) << 9 | (parts.tm_mon + 1) << 5 | parts.tm_mday);
  put(out, 4, crc);
  put(out, 4, size);
  put(out, 4, compressed ? static_cast<uint32_t>(entry.get<int>("fileSize"_s)) : size);
  put(out, 2, static_cast<uint32_t>(name.size()));
  put(out, 2, 0);  // length of the extra fields
  return out;
}

}  // namespace

void ZipWriter::write(const std::string& bytes) { output_->write(Bytes::of({bytes.begin(), bytes.end()})); }

void ZipWriter::writeEntryHeader(const Record& entry) {
  Ref<Bytes> data = entry.get<Ref<Bytes>>("data"_s);
  String name = entry.get<String>("fileName"_s);
  int size = data->get_length();
  Value crc = entry["crc32"_s];
  if (!crc) {
    if (entry.get<bool>("compressed"_s)) throwError("A packed entry needs the crc32 of what it holds");
    crc = static_cast<int>(packing::crc32(data->view()));
  }
  // Larger numbers would overflow the format's fields and damage the archive without an error.
  if (entries_ == 65535 || offset_ + size + directory_.size() > 0xFF000000 || name.view().size() > 65535)
    throwError("Too much for a zip archive");

  std::string header = shared(entry, name.view(), size, crc.to<uint32_t>()), local;
  put(local, 4, 0x04034B50);
  write(local + header + name.str());

  ++entries_;
  put(directory_, 4, 0x02014B50);
  put(directory_, 2, 20);  // zip version of the writer
  directory_ += header;
  for (int field = 0; field < 3; ++field) put(directory_, 2, 0);  // comment length, disk number, internal attributes
  put(directory_, 4, 0);
  put(directory_, 4, static_cast<uint32_t>(offset_));
  directory_ += name.view();
  offset_ += static_cast<int64_t>(30 + name.view().size()) + size;
}

void ZipWriter::writeFile(const Record& entry) {
  writeEntryHeader(entry);
  output_->write(entry.get<Ref<Bytes>>("data"_s));
}

void ZipWriter::writeCDR() {
  std::string end;
  put(end, 4, 0x06054B50);
  put(end, 4, 0);  // disk numbers
  put(end, 2, entries_);
  put(end, 2, entries_);
  put(end, 4, static_cast<uint32_t>(directory_.size()));
  put(end, 4, static_cast<uint32_t>(offset_));
  put(end, 2, 0);  // length of the archive comment
  write(directory_ + end);
  complete_ = true;
}

void ZipWriter::flush() { output_->flush(); }
void ZipWriter::close() { output_->close(); }

}  // namespace jivo::backend::utils
