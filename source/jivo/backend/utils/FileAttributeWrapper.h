// Attributes of a file, each as a property. Changes take effect only when the object is passed to
// NativeAPI.setFileAttributes.
#pragma once

#include "jivo/backend/utils/FileAttribute.h"
#include "runtime/runtime.h"

namespace jivo::backend::utils {

// Holds one bit mask, of which the properties are mere views: reading tests a bit, writing changes
// "flags" in memory. The compressed, device, directory, encrypted, reparse point and sparse file
// bits can only be read here.
class FileAttributeWrapper : public Object {
 public:
  using Self = FileAttributeWrapper;
  // Public, so code can also set bits that have no writable property.
  int flags = 0;

  void construct(int flags) { this->flags = flags == -1 ? 0 : flags; }  // -1: the file can't be read
  int getValue() const { return flags; }
  String toString() override;

// "bit" is used without parentheses, so pass a single constant, not an expression such as A | B.
#define FLAG(name, bit)        \
  PROPERTY_READER(bool, name); \
  virtual bool get_##name() { return (flags & bit) != 0; }
// Other bits stay as they are: with flags 0x21, isReadOnly = false leaves 0x20.
#define WRITABLE_FLAG(name, bit)                           \
  PROPERTY_ACCESSORS(bool, name);                          \
  virtual bool get_##name() { return (flags & bit) != 0; } \
  virtual bool set_##name(bool value) {                    \
    flags = value ? flags | bit : flags & ~bit;            \
    return value;                                          \
  }
  WRITABLE_FLAG(isArchived, FileAttribute::ARCHIVE)
  WRITABLE_FLAG(isHidden, FileAttribute::HIDDEN_)
  WRITABLE_FLAG(isNormal, FileAttribute::NORMAL)
  WRITABLE_FLAG(isNotContentIndexed, FileAttribute::NOT_CONTENT_INDEXED)
  WRITABLE_FLAG(isOffline, FileAttribute::OFFLINE)
  WRITABLE_FLAG(isReadOnly, FileAttribute::READONLY)
  WRITABLE_FLAG(isSystem, FileAttribute::SYSTEM)
  WRITABLE_FLAG(isTemporary, FileAttribute::TEMPORARY)
  FLAG(isCompressed, FileAttribute::COMPRESSED)
  FLAG(isDevice, FileAttribute::DEVICE)
  FLAG(isDirectory, FileAttribute::DIRECTORY)
  FLAG(isEncrypted, FileAttribute::ENCRYPTED)
  FLAG(isReparsePoint, FileAttribute::REPARSE_POINT)
  FLAG(isSparseFile, FileAttribute::SPARSE_FILE)
#undef FLAG
#undef WRITABLE_FLAG
  PROPERTY_READER(bool, isNothing);
  // Also true after construct(-1).
  virtual bool get_isNothing() { return flags == 0; }
};

}  // namespace jivo::backend::utils
