// Streams of bytes to write: files, the pipes of other programs. A kind of stream overrides
// writeBytes, flush and close; the rest stands on these.
#pragma once

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

class Output : public Object {
 public:
  virtual int writeBytes(const Ref<Bytes>& buffer, int position, int length) = 0;  // how many it took
  virtual void writeByte(int byte);
  virtual void flush() {}
  virtual void close() {}

  void write(const Ref<Bytes>& bytes);
  void writeFullBytes(const Ref<Bytes>& buffer, int position, int length);
  void writeString(const String& text);
  void writeUInt16(int number);  // numbers are little endian
  void writeInt32(int number);
  void writeFloat(double number);
  void writeDouble(double number);
};
