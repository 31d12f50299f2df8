// Output streams: files, pipes of other programs. Subclasses implement writeBytes, flush and close; the other methods
// call these.
#pragma once

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

class Output : public Object {
 public:
  virtual int writeBytes(const Ref<Bytes>& buffer, int position, int length) = 0;  // returns how many bytes it wrote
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
