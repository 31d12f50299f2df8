/*
 * Parses the archive strictly forward, from the bytes that a subclass delivers through next().
 * readEntryHeader() leaves the signature it has read in signature_. If that belongs to the central
 * directory, it returns null, and readDirectory() goes on right behind this signature. Between two
 * calls the caller must read or skip the entry's data, or the next signature would be taken from
 * the middle of it.
 */
#include "jivo/backend/utils/ZipHeaders.h"

#include "runtime/Date.h"
#include "runtime/Packing.h"

namespace jivo::backend::utils {
namespace {

constexpr int kEntry = 0x04034B50, kDirectory = 0x02014B50, kEnd = 0x06054B50;
constexpr int kUnicodePath = 0x7075;

// Each field is a 16-bit tag, a 16-bit size and that many bytes. A Unicode path of size 9 holds a
// version byte, a checksum and a name of 9 - 5 = 4 bytes.
Array<Record> extraFields(const Ref<Bytes>& bytes, bool utf8) {
  auto fields = Array<Record>::make();
  if (utf8) fields.push(Record{{"utf8", true}});
  for (int at = 0, length = bytes->get_length(); at < length;) {
    if (length - at < 4) throwError("Invalid extra fields data");
    int tag = bytes->getUInt16(at), size = bytes->getUInt16(at + 2);
    at += 4;
    if (size > length - at) throwError("Invalid extra fields data");
    if (tag == kUnicodePath && size >= 5 && bytes->get(at) == 1)
      fields.push(Record{{"crc32", bytes->getInt32(at + 1)}, {"name", bytes->getString(at + 5, size - 5)}});
    else
      fields.push(Record{{"tag", tag}, {"data", bytes->sub(at, size)}});
    at += size;
  }
  return fields;
}

}  // namespace

Record ZipHeaders::readEntryHeader() {
  World::yield();  // lets other threads run: there may be tens of thousands of entries
  signature_ = next(4)->getInt32(0);
  if (signature_ == kDirectory || signature_ == kEnd) return nullptr;
  if (signature_ != kEntry) throwError("Invalid Zip Data");
  Ref<Bytes> header = next(26);
  int flags = header->getUInt16(2), method = header->getUInt16(4);
  int time = header->getUInt16(6), date = header->getUInt16(8);
  int dataSize = header->getInt32(14), fileSize = header->getInt32(18);
  if (flags & 0xF7F1) throwValue("Unsupported flags "_s + Value(flags).toString());
  if (method != 0 && method != 8) throwValue("Unsupported compression "_s + Value(method).toString());
  // False if sizes and checksum follow in a data descriptor (flag 8), or if the sizes are in a Zip64 field.
  const bool hasSizes = !(flags & 8) && (dataSize & fileSize) != -1;
  // The sizes are unsigned in the archive, so one of 2 GB or more is negative here. The "&" above
  // gives -1 only if both are -1; a single -1 ends in this error.
  if (hasSizes && (dataSize < 0 || fileSize < 0)) throwError("Invalid Zip Data");
  String name = next(header->getUInt16(22))->toString();
  return Record{
      {"fileName", name},
      {"fileSize", fileSize},
      {"fileTime",
       make<Date>(1980 + (date >> 9), (date >> 5 & 15) - 1, date & 31, time >> 11, time >> 5 & 63, (time & 31) * 2)},
      {"compressed", method == 8},
      {"dataSize", dataSize},
      {"data", nullptr},
      {"crc32", hasSizes ? Value(header->getInt32(10)) : Value()},
      {"extraFields", extraFields(next(header->getUInt16(24)), flags & 0x800)},
  };
}

void ZipHeaders::readDirectory() {
  constexpr int kUnix = 3, kType = 0170000, kLink = 0120000;
  for (; signature_ == kDirectory; signature_ = next(4)->getInt32(0)) {
    World::yield();
    Ref<Bytes> record = next(42);
    String name = next(record->getUInt16(24))->toString();
    next(record->getUInt16(26) + record->getUInt16(28));
    if (record->get(1) == kUnix && (record->getUInt16(36) & kType) == kLink) links_.insert(name.str());
    // The cast keeps positions from 2 GB to 4 GB positive: 0x80000000 becomes 2147483648.
    sizes_[static_cast<uint32_t>(record->getInt32(38))] = {record->getInt32(16), record->getInt32(20)};
  }
}

const std::set<std::string>& ZipHeaders::links() {
  try {
    readDirectory();
  } catch (const Thrown&) {  // the entries are usable without the central directory
    // Stops a later call from reading on in the middle of a damaged directory. Links found before
    // the damage are kept.
    signature_ = 0;
  }
  return links_;
}

Ref<Bytes> ZipHeaders::unpack(const Record& entry, const Ref<Bytes>& data) {
  if (!entry.get<bool>("compressed"_s)) return data;
  // An own reference keeps the packed bytes alive if the caller's variable changes while the lock
  // is released.
  Ref<Bytes> held = data, content;
  int size = entry.get<int>("fileSize"_s);
  // Checked before allocating, so that a false size in a header can't demand far more memory than
  // the data could fill.
  bool whole = size >= 0 && static_cast<uint64_t>(size) <= packing::maxUnpackedSize(held->view().size());
  if (whole) {
    content = Bytes::alloc(size);
    World::Unlock unlock;
    whole = packing::unpack(held->view(), content->data(), content->view().size());
  }
  if (!whole) throwValue("Invalid compressed data for "_s + entry.get<String>("fileName"_s));
  return content;
}

}  // namespace jivo::backend::utils
