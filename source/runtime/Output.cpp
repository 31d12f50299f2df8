/*
 * Every kind of output ends in the virtual writeBytes. Strings and numbers first become a Bytes
 * buffer, write hands the whole buffer to writeFullBytes, and that repeats writeBytes until
 * nothing is left.
 */
#include "runtime/Output.h"

void Output::writeByte(int byte) {
  Ref<Bytes> one = Bytes::alloc(1);
  one->set(0, byte);
  if (writeBytes(one, 0, 1) < 1) throwError("Blocked");
}

void Output::write(const Ref<Bytes>& bytes) { writeFullBytes(bytes, 0, bytes->get_length()); }

void Output::writeFullBytes(const Ref<Bytes>& buffer, int position, int length) {
  // writeBytes may take only a part: if it takes 4 of 10 bytes, the next round asks for 6 from
  // position 4. A count of 0 has to throw, or the loop would never end.
  while (length > 0) {
    int count = writeBytes(buffer, position, length);
    if (count < 1) throwError("Blocked");
    position += count;
    length -= count;
  }
}

void Output::writeString(const String& text) { write(Bytes::ofString(text)); }

template <class Number>
static void writeNumber(Output& to, int size, void (Bytes::*set)(int, Number), Number number) {
  Ref<Bytes> bytes = Bytes::alloc(size);
  (bytes.get()->*set)(0, number);
  to.write(bytes);
}
void Output::writeUInt16(int number) { writeNumber(*this, 2, &Bytes::setUInt16, number); }
void Output::writeInt32(int number) { writeNumber(*this, 4, &Bytes::setInt32, number); }
void Output::writeFloat(double number) { writeNumber(*this, 4, &Bytes::setFloat, number); }
void Output::writeDouble(double number) { writeNumber(*this, 8, &Bytes::setDouble, number); }
