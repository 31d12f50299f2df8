#include "runtime/Output.h"

void Output::writeByte(int byte) {
  Ref<Bytes> one = Bytes::alloc(1);
  one->set(0, byte);
  if (writeBytes(one, 0, 1) < 1) throwError("Blocked");
}

void Output::write(const Ref<Bytes>& bytes) { writeFullBytes(bytes, 0, bytes->get_length()); }

void Output::writeFullBytes(const Ref<Bytes>& buffer, int position, int length) {
  while (length > 0) {
    int count = writeBytes(buffer, position, length);
    if (count < 1) throwError("Blocked");
    position += count;
    length -= count;
  }
}

void Output::writeString(const String& text) { write(Bytes::ofString(text)); }

void Output::writeUInt16(int number) {
  Ref<Bytes> bytes = Bytes::alloc(2);
  bytes->setUInt16(0, number);
  write(bytes);
}
void Output::writeInt32(int number) {
  Ref<Bytes> bytes = Bytes::alloc(4);
  bytes->setInt32(0, number);
  write(bytes);
}
void Output::writeFloat(double number) {
  Ref<Bytes> bytes = Bytes::alloc(4);
  bytes->setFloat(0, number);
  write(bytes);
}
void Output::writeDouble(double number) {
  Ref<Bytes> bytes = Bytes::alloc(8);
  bytes->setDouble(0, number);
  write(bytes);
}
