/*
 * Reads and writes numbers, text and raw bytes at a moving position, and packs or unpacks the
 * whole buffer. Reads go through take, which checks the range, and writes through room, which
 * grows the buffer; both advance the position and return a pointer to where it was. Such a pointer
 * must be used before the next resize.
 */
#include "openfl/utils/ByteArray.h"

#include <algorithm>
#include <bit>

#include "lime/utils/Bytes.h"
#include "runtime/Packing.h"

namespace openfl::utils {

Ref<ByteArrayData> ByteArray::fromBytes(const Ref<Bytes>& bytes) {
  if (!bytes) return nullptr;
  if (Ref<ByteArrayData> same = bytes.as<ByteArrayData>()) return same;
  Ref<ByteArrayData> made = make<ByteArrayData>(bytes->get_length());
  made->blit(0, bytes, 0, bytes->get_length());
  return made;
}

Ref<ByteArrayData> ByteArray::fromFile(const String& path) { return fromBytes(lime::utils::Bytes::fromFile(path)); }

int ByteArrayData::set_length(int value) {
  resize(value);
  // Shrinking pulls the position back to the new end: at position 8, a new length of 5 gives
  // position 5. Growing leaves it alone.
  position = std::min(position, value);
  return value;
}

void ByteArrayData::clear() { set_length(0); }

const uint8_t* ByteArrayData::take(int bytes) {
  // A negative position needs its own test, because get_bytesAvailable reports 0 for it and a read
  // of 0 bytes would pass.
  if (bytes < 0 || position < 0 || bytes > get_bytesAvailable()) throwError("End of file");
  position += bytes;
  return data() + position - bytes;
}

uint8_t* ByteArrayData::room(int bytes) {
  // Subtracting from kMaxLength avoids the integer overflow that position + bytes could cause.
  // After this check the sums below are in range.
  if (position < 0 || bytes < 0 || bytes > kMaxLength - position) throwError("Outside bounds");
  if (position + bytes > get_length()) resize(position + bytes);
  position += bytes;
  return data() + position - bytes;
}

uint64_t ByteArrayData::read(int bytes) {
  const uint8_t* from = take(bytes);
  uint64_t value = 0;
  // Takes the most significant byte first. The bytes 01 02 give 0x0102 (258) in big endian, and
  // 0x0201 (513) in little endian, where the index runs backwards.
  for (int i = 0; i < bytes; ++i) value = value << 8 | from[endian == Endian::BIG_ENDIAN_ ? i : bytes - 1 - i];
  return value;
}

void ByteArrayData::write(uint64_t value, int bytes) {
  uint8_t* to = room(bytes);
  for (int i = 0; i < bytes; ++i) {
    // Mirrors read, but starts with the lowest byte: 0x0102 in two big endian bytes puts 02 at
    // index 1, then 01 at index 0.
    to[endian == Endian::BIG_ENDIAN_ ? bytes - 1 - i : i] = static_cast<uint8_t>(value);
    value >>= 8;
  }
}

double ByteArrayData::readFloat() { return std::bit_cast<float>(static_cast<uint32_t>(read(4))); }
double ByteArrayData::readDouble() { return std::bit_cast<double>(read(8)); }
void ByteArrayData::writeFloat(double value) { write(std::bit_cast<uint32_t>(static_cast<float>(value)), 4); }
void ByteArrayData::writeDouble(double value) { write(std::bit_cast<uint64_t>(value), 8); }

String ByteArrayData::readUTFBytes(int length) {
  const uint8_t* from = take(length);
  return std::string_view(reinterpret_cast<const char*>(from), static_cast<size_t>(length));
}

void ByteArrayData::writeUTF(const String& value) {
  const size_t length = value.view().size();
  // The length counts bytes, not characters, and must fit in 16 bits, so 65535 is the most.
  // Checking first means that nothing is written on failure.
  if (length > 0xFFFF) throwError("The text is too long for its length field");
  writeShort(static_cast<int>(length));
  writeUTFBytes(value);
}

void ByteArrayData::writeUTFBytes(const String& value) {
  const std::string_view text = value.view();
  std::copy(text.begin(), text.end(), room(static_cast<int>(text.size())));
}

void ByteArrayData::readBytes(const Ref<ByteArrayData>& bytes, int offset, int length) {
  if (length == 0) length = get_bytesAvailable();
  const int from = position;
  take(length);
  const Ref<Bytes> part = sub(from, length);  // a copy, because "bytes" may be this array
  // Borrows the target's position so that room writes at offset and grows the array if needed.
  // Restoring it afterwards also keeps the advance made by take when both arrays are the same.
  const int before = std::exchange(bytes->position, offset);
  std::copy_n(part->data(), length, bytes->room(length));
  bytes->position = before;
}

void ByteArrayData::writeBytes(const Ref<Bytes>& bytes, int offset, int length) {
  if (length == 0) length = bytes->get_length() - offset;
  const Ref<Bytes> part = bytes->sub(offset, length);  // checks the range; a copy, because "bytes" may be this array
  std::copy_n(part->data(), length, room(length));
}

// ---- Compression

namespace {

// ZLIB is DEFLATE with this header and a checksum at the end.
constexpr uint8_t kZlib[] = {0x78, 0x9C};

bool isFramed(int algorithm) {
  if (algorithm == CompressionAlgorithm::LZMA) throwError("LZMA isn't supported");
  return algorithm == CompressionAlgorithm::ZLIB;
}

}  // namespace

void ByteArrayData::replace(const std::vector<uint8_t>& content) {
  if (content.size() > kMaxLength) throwError("Too many bytes");
  set_length(static_cast<int>(content.size()));
  std::copy(content.begin(), content.end(), data());
}

void ByteArrayData::compress(int algorithm) {
  std::vector<uint8_t> packed = packing::pack(view(), 6);
  if (isFramed(algorithm)) {
    // The checksum covers the unpacked content, so it must be computed before replace overwrites
    // it.
    const uint32_t sum = packing::adler32(view());
    packed.insert(packed.begin(), std::begin(kZlib), std::end(kZlib));
    // ZLIB stores the checksum with its highest byte first, whatever endian says: 0x11223344 is
    // appended as 11 22 33 44.
    for (const int shift : {24, 16, 8, 0}) packed.push_back(static_cast<uint8_t>(sum >> shift));
  }
  replace(packed);
  position = get_length();
}

void ByteArrayData::uncompress(int algorithm) {
  std::string_view packed = view();
  // The limit keeps remove_prefix within range when the buffer has fewer than two bytes.
  if (isFramed(algorithm)) packed.remove_prefix(std::min(std::size(kZlib), packed.size()));
  // The unpacked bytes are in a vector of their own, so resizing this buffer doesn't disturb the
  // view that was read.
  replace(packing::unpack(packed, kMaxLength));
  position = 0;
}

}  // namespace openfl::utils
