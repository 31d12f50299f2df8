/*
 * Computes hashes through the message digest interface of Mbed TLS, and checksums through the
 * packing functions. Both methods of a hash class end in digest().
 */
#include "runtime/Hash.h"

#include <mbedtls/md.h>

#include "runtime/Packing.h"

static Ref<Bytes> digest(mbedtls_md_type_t kind, std::string_view data) {
  const mbedtls_md_info_t* const hash = mbedtls_md_info_from_type(kind);
  // The algorithm sets the size: 16 bytes for MD5, 20 for SHA-1, 32 for SHA-256.
  std::vector<uint8_t> result(mbedtls_md_get_size(hash));
  if (mbedtls_md(hash, reinterpret_cast<const uint8_t*>(data.data()), data.size(), result.data()) != 0)
    throwError("Out of memory");
  return Bytes::of(std::move(result));
}

#define HASH(name, kind)                                                                 \
  String name::encode(const String& text) { return digest(kind, text.view())->toHex(); } \
  Ref<Bytes> name::make(const Ref<Bytes>& bytes) { return digest(kind, bytes->view()); }
HASH(Md5, MBEDTLS_MD_MD5)
HASH(Sha1, MBEDTLS_MD_SHA1)
HASH(Sha256, MBEDTLS_MD_SHA256)
#undef HASH

int Crc32::make(const Ref<Bytes>& bytes) { return static_cast<int>(packing::crc32(bytes->view())); }
// A checksum of 0x80000000 or more comes out negative as an int.
int Adler32::make(const Ref<Bytes>& bytes) { return static_cast<int>(packing::adler32(bytes->view())); }
