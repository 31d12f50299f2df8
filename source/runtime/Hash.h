// Fingerprints of bytes, to tell files apart and to see whether one has changed. encode() takes a text and gives the
// digits, make() stays with bytes.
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
