/*
 * Loads an archive from an input that is only read forward. All parsing goes through next(), which
 * uses up ahead_ before it touches the input. unpackToItsEnd() fills ahead_, because the end of a
 * streamed entry shows only while unpacking, and the bytes behind it belong to the descriptor and
 * the next header. A successful read() is kept in "files" and not repeated.
 */
#include "jivo/backend/utils/ZipReader.h"

#include "runtime/Packing.h"

namespace jivo::backend::utils {

constexpr int kDescriptor = 0x08074B50;

Ref<Bytes> ZipReader::next(int count) {
  int have = ahead_ ? std::min(count, ahead_->get_length()) : 0;
  if (!have) return input_->read(count);
  Ref<Bytes> bytes = ahead_->sub(0, have);
  ahead_ = ahead_->sub(have, ahead_->get_length() - have);
  // With 10 bytes ahead and a count of 26, the other 16 come from the input.
  if (have < count) {
    Ref<Bytes> rest = input_->read(count - have);
    bytes->resize(count);
    bytes->blit(have, rest, 0, count - have);
  }
  return bytes;
}

Array<Record> ZipReader::read() {
  if (files) return files;
  error_ = {};
  try {
    auto found = Array<Record>::make();
    while (Record entry = readEntryHeader()) {
      if (entry["crc32"_s])
        entry.set("data"_s, next(entry.get<int>("dataSize"_s)));
      else
        readStreamedEntry(entry);
      found.push(entry);
    }
    return files = found;
  } catch (...) {
    error_ = currentErrorValue();
    return Array<Record>::make();
  }
}

Ref<SysZip> ZipReader::onDisk() {
  Ref<sys::io::FileInput> file = input_.as<sys::io::FileInput>();
  // A subclass may override read(), which a SysZip would bypass, so only a plain ZipReader
  // qualifies.
  if (!file || files || getClass() != classOf<ZipReader>() || file->tell() != 0) return nullptr;
  Ref<SysZip> zip = make<SysZip>(file);
  try {
    zip->read();
    zip->links();
  } catch (...) {
    zip = nullptr;
  }
  // Back to the start, so that read() still works on the same input if the SysZip failed.
  file->seek(0, sys::io::FileSeek::SeekBegin);
  return zip;
}

// Reads an entry that was written as a stream: a data descriptor after the data contains its size and checksum.
void ZipReader::readStreamedEntry(Record entry) {
  Ref<Bytes> data = entry.get<bool>("compressed"_s) ? unpackToItsEnd() : next(entry.get<int>("dataSize"_s));
  int crc = next(4)->getInt32(0);
  // The descriptor's signature is optional: without it, the first four bytes are already the
  // checksum.
  if (crc == kDescriptor) crc = next(4)->getInt32(0);
  next(8);
  entry.set("data"_s, data);
  entry.set("crc32"_s, crc);
  entry.set("compressed"_s, false);
  entry.set("fileSize"_s, data->get_length());
  entry.set("dataSize"_s, data->get_length());
}

Ref<Bytes> ZipReader::unpackToItsEnd() {
  packing::Unpacker unpacker;
  std::vector<uint8_t> content;
  while (!unpacker.done()) {
    if (!ahead_ || !ahead_->get_length()) {
      ahead_ = Bytes::alloc(65536);
      ahead_->resize(input_->readBytes(ahead_, 0, 65536));
    }
    int used = static_cast<int>(unpacker.add(ahead_->view(), content));
    ahead_ = ahead_->sub(used, ahead_->get_length() - used);
    // Checked after each chunk, to stop before the content outgrows what a Bytes can hold.
    if (content.size() > Bytes::kMaxLength) throwError("Invalid Zip Data");
  }
  return Bytes::of(std::move(content));
}

}  // namespace jivo::backend::utils
