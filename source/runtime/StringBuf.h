// String builder: collects text piece by piece, quicker than joining strings.
#pragma once

#include "runtime/runtime.h"

class StringBuf : public Object {
 public:
  using Self = StringBuf;
  PROPERTY_READER(int, length);
  int get_length() const { return length_; }

  void add(const Value& value);
  void addChar(int code);
  void addSub(const String& text, int position, Null<int> length = {});
  String toString() override;

 private:
  std::string text_;
  int length_ = 0;
};
