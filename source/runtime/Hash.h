// Hashes and checksums, to compare files and to detect changes. encode() returns a text's hash as hexadecimal digits,
// make() returns the hash of bytes as bytes, or a checksum as a number.
#pragma once

#include "runtime/Bytes.h"

#define HASH(name)                                   \
  class name : public Object {                       \
   public:                                           \
    static String encode(const String& text);        \
    static Ref<Bytes> make(const Ref<Bytes>& bytes); \
  };
HASH(Md5)
HASH(Sha1)
HASH(Sha256)
#undef HASH

class Crc32 : public Object {
 public:
  static int make(const Ref<Bytes>& bytes);
};

class Adler32 : public Object {
 public:
  static int make(const Ref<Bytes>& bytes);
};
