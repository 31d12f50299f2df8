/*
 * Builds reads of whole streams, blocks, lines and numbers on the virtual readBytes(). A count
 * below 1 becomes the error "Blocked", and Eof passes through to the caller except where readAll()
 * and readLine() take it as a normal end.
 */
#include "runtime/Input.h"

#include <algorithm>

void throwEof() { throwValue(make<Eof>()); }

int Input::readByte() {
  Ref<Bytes> one = Bytes::alloc(1);
  if (readBytes(one, 0, 1) < 1) throwError("Blocked");
  return one->get(0);
}

Ref<Bytes> Input::readAll() {
  Ref<Bytes> all = Bytes::alloc(0);
  int used = 0;
  try {
    for (;;) {
      if (used == all->get_length())
        all->resize(std::max(4096, used < Bytes::kMaxLength / 2 ? used * 2 : Bytes::kMaxLength));
      int count = readBytes(all, used, all->get_length() - used);
      if (count < 1) throwError("Blocked");
      used += count;
    }
  } catch (const Thrown& thrown) {
    // Eof is the only regular way out of the loop; other exceptions go on to the caller.
    if (!objectAs<Eof>(thrown.value.object())) throw;
  }
  all->resize(used);
  return all;
}

void Input::readFullBytes(const Ref<Bytes>& buffer, int position, int length) {
  while (length > 0) {
    int count = readBytes(buffer, position, length);
    if (count < 1) throwError("Blocked");
    position += count;
    length -= count;
  }
}

Ref<Bytes> Input::read(int count) {
  // Allocates in steps, because a length from a damaged file may be much larger than the stream.
  Ref<Bytes> bytes = Bytes::alloc(0);
  for (int have = 0; have < count; have = bytes->get_length()) {
    // Each step at most doubles the buffer once it holds 1 MiB: a count of 5 MiB grows it to 1, 2,
    // 4 and then 5 MiB.
    bytes->resize(have + std::min(count - have, std::max(have, 1 << 20)));
    readFullBytes(bytes, have, bytes->get_length() - have);
  }
  return bytes;
}

String Input::readString(int bytes) { return read(bytes)->toString(); }

String Input::readLine() {
  std::string line;
  try {
    for (int byte; (byte = readByte()) != '\n';) line += static_cast<char>(byte);
  } catch (const Thrown& thrown) {
    // A last line without a line break is still returned; the Eof reaches the caller only if
    // nothing was read before it.
    if (line.empty() || !objectAs<Eof>(thrown.value.object())) throw;
  }
  if (!line.empty() && line.back() == '\r') line.pop_back();
  return String(line);
}

int Input::readUInt16() { return read(2)->getUInt16(0); }
int Input::readInt32() { return read(4)->getInt32(0); }
double Input::readFloat() { return read(4)->getFloat(0); }
double Input::readDouble() { return read(8)->getDouble(0); }
