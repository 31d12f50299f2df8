// Input streams: files, pipes of other programs. Subclasses implement readBytes and close; the other methods call
// these. Reading at the end of the stream throws Eof.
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
  // Waits for at least one byte. Returns the number of bytes read. A non-blocking stream returns 0 instead of waiting.
  virtual int readBytes(const Ref<Bytes>& buffer, int position, int length) = 0;
  virtual int readByte();  // throws "Blocked" if a non-blocking stream has no data yet
  virtual void close() {}

  Ref<Bytes> readAll();  // up to the end of the stream
  Ref<Bytes> read(int count);
  void readFullBytes(const Ref<Bytes>& buffer, int position, int length);
  String readString(int bytes);
  String readLine();  // without the line break
  int readUInt16();   // numbers are little endian
  int readInt32();
  double readFloat();
  double readDouble();
};
