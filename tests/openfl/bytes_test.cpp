/*
 * Checks that byte arrays return what was written in either byte order, refuse reads beyond their
 * data, and survive compression. Reading and writing share one position, so a test sets it back
 * before reading what it wrote. Bad lengths, bad positions and cut data must end in an exception.
 */
#include <gtest/gtest.h>

#include "openfl/utils/ByteArray.h"

namespace openfl::utils {
namespace {

TEST(ByteArray, ReadsWhatItWrote) {
  for (const int endian : {Endian::BIG_ENDIAN_, Endian::LITTLE_ENDIAN_}) {
    Ref<ByteArrayData> bytes = make<ByteArrayData>();
    bytes->endian = endian;
    bytes->writeShort(-2);
    bytes->writeInt(0x01020304);
    bytes->writeUnsignedInt(0xFFFFFFFF);
    bytes->writeDouble(-1.5);
    bytes->writeFloat(0.25);
    bytes->writeUTF("n\u00E4h");
    // Byte 2 is the first of the integer, after the two of the short: 0x01 in big endian order,
    // 0x04 in little.
    EXPECT_EQ(bytes->get(2), endian == Endian::BIG_ENDIAN_ ? 1 : 4);
    bytes->position = 0;
    EXPECT_EQ(bytes->readShort(), -2);
    EXPECT_EQ(bytes->readInt(), 0x01020304);
    // The unsigned value comes back in a signed int, so 0xFFFFFFFF reads as -1.
    EXPECT_EQ(bytes->readUnsignedInt(), -1);
    EXPECT_EQ(bytes->readDouble(), -1.5);
    EXPECT_EQ(bytes->readFloat(), 0.25);
    EXPECT_EQ(bytes->readUTF(), "n\u00E4h");
    EXPECT_EQ(bytes->get_bytesAvailable(), 0);
    EXPECT_ANY_THROW(bytes->readByte());
  }
}

TEST(ByteArray, LengthsInFilesAreNotTrusted) {
  // The first two bytes announce 0xfffe = 65534 bytes of text, but only one follows.
  Ref<ByteArrayData> bytes = ByteArray::fromBytes(Bytes::ofHex("fffe41"));
  EXPECT_ANY_THROW(bytes->readUTF());
  bytes->position = -5;
  EXPECT_ANY_THROW(bytes->readByte());
  bytes->position = 2;
  EXPECT_ANY_THROW(bytes->readBytes(bytes, 0, -1));
  // Takes the one byte left at position 2 and puts it at index 3, so the array grows while it is
  // its own source.
  bytes->readBytes(bytes, 3);  // into itself
  EXPECT_EQ(bytes->toHex(), "fffe4141");
  EXPECT_FALSE(ByteArray::fromBytes(nullptr));
}

TEST(ByteArray, UnpacksWhatItPacked) {
  const std::string text(100000, 'a');
  for (const int algorithm : {CompressionAlgorithm::ZLIB, CompressionAlgorithm::DEFLATE}) {
    Ref<ByteArrayData> bytes = make<ByteArrayData>();
    bytes->writeUTFBytes(String(text));
    bytes->compress(algorithm);
    EXPECT_LT(bytes->get_length(), 1000);
    Ref<ByteArrayData> cut = ByteArray::fromBytes(bytes->sub(0, bytes->get_length() / 2));
    EXPECT_ANY_THROW(cut->uncompress(algorithm));
    bytes->uncompress(algorithm);
    // Reading straight away works only because uncompress leaves the position at the start.
    EXPECT_EQ(bytes->readUTFBytes(bytes->get_length()), String(text));
  }
}

}  // namespace
}  // namespace openfl::utils
