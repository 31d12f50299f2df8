// Streams of bytes to read: files, the pipes of other programs. A kind of stream overrides readBytes
// and close; the rest stands on these. At the end every read throws an Eof.
#pragma once

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

class Eof : public Object {
 public:
  String toString() override { return "Eof"_s; }
};
[[noreturn]] void throwEof();

class Input : public Object {
 public:
  // Waits for at least one byte and returns how many it got.
  virtual int readBytes(const Ref<Bytes>& buffer, int position, int length) = 0;
  virtual int readByte();  // throws "Blocked" when the stream has nothing yet
  virtual void close() {}

  Ref<Bytes> readAll();  // up to the end
  Ref<Bytes> read(int count);
  void readFullBytes(const Ref<Bytes>& buffer, int position, int length);
  String readString(int bytes);
  String readLine();  // without its end
  int readUInt16();   // numbers are little endian
  int readInt32();
  double readFloat();
  double readDouble();
};
