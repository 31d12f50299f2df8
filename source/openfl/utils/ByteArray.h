// Byte buffer with a position for reading and writing.
#pragma once

#include "openfl/utils/Companions.h"
#include "runtime/Bytes.h"

namespace openfl::utils {

class ByteArrayData : public Bytes {
 public:
  using Self = ByteArrayData;
  int position = 0;
  int endian = Endian::BIG_ENDIAN_;
  PROPERTY_READER(int, bytesAvailable);
  PROPERTY_ACCESSORS(int, length);  // growing it appends zeros

  int set_length(int value);
  int get_bytesAvailable() const { return position < 0 ? 0 : std::max(0, get_length() - position); }
  void clear();
  // Both replace the whole content. Afterwards the position is at the end (compress) or at the beginning (uncompress).
  void compress(int algorithm = CompressionAlgorithm::ZLIB);
  void uncompress(int algorithm = CompressionAlgorithm::ZLIB);
  void deflate() { compress(CompressionAlgorithm::DEFLATE); }
  void inflate() { uncompress(CompressionAlgorithm::DEFLATE); }

  // Reading beyond the end throws "End of file" and leaves the position unchanged.
  bool readBoolean() { return readUnsignedByte() != 0; }
  int readByte() { return static_cast<int8_t>(readUnsignedByte()); }
  int readUnsignedByte() { return static_cast<int>(read(1)); }
  int readShort() { return static_cast<int16_t>(read(2)); }
  int readUnsignedShort() { return static_cast<int>(read(2)); }
  int readInt() { return static_cast<int>(read(4)); }
  int readUnsignedInt() { return readInt(); }  // returned as a signed integer, because scripts have no unsigned ones
  double readFloat();
  double readDouble();
  String readUTF() { return readUTFBytes(readUnsignedShort()); }  // reads a 16-bit length, then the string
  String readUTFBytes(int length);
  // Copies bytes into another array, starting at its index "offset". A length of 0 means all remaining bytes.
  void readBytes(const Ref<ByteArrayData>& bytes, int offset = 0, int length = 0);

  // Writing beyond the end makes the array longer.
  void writeBoolean(bool value) { write(value, 1); }
  void writeByte(int value) { write(static_cast<uint32_t>(value), 1); }
  void writeShort(int value) { write(static_cast<uint32_t>(value), 2); }
  void writeInt(int value) { write(static_cast<uint32_t>(value), 4); }
  void writeUnsignedInt(uint32_t value) { write(value, 4); }
  void writeFloat(double value);
  void writeDouble(double value);
  void writeUTF(const String& value);
  void writeUTFBytes(const String& value);
  void writeBytes(const Ref<Bytes>& bytes, int offset = 0, int length = 0);

 private:
  uint64_t read(int bytes);
  void write(uint64_t value, int bytes);
  const uint8_t* take(int bytes);
  uint8_t* room(int bytes);
  void replace(const std::vector<uint8_t>& content);
};

struct ByteArray : Abstract {
  static Ref<ByteArrayData> construct(int length = 0) { return make<ByteArrayData>(length); }
  // Copies the bytes to a new ByteArrayData. Returns an existing ByteArrayData as it is, and null for null.
  static Ref<ByteArrayData> fromBytes(const Ref<Bytes>& bytes);
  static Ref<ByteArrayData> fromFile(const String& path);
};

}  // namespace openfl::utils
