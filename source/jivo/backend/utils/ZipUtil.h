// Unpacks archives into folders and packs folders into archives. The methods with "Async" run on a new thread and
// return at once; the returned ZipProgress is updated meanwhile. Archives aren't trusted: a name that leads out of the
// given folder (path traversal) is an error.
#pragma once

#include "jivo/backend/utils/ZipProgress.h"
#include "jivo/backend/utils/ZipReader.h"
#include "jivo/backend/utils/ZipWriter.h"
#include "runtime/List.h"

namespace jivo::backend::utils {

class ZipUtil : public Object {
 public:
  // Names of files and folders that aren't packed by default, in lower case.
  static inline Array<String> bannedNames{".git", ".gitignore", ".github", ".vscode", ".gitattributes", "readme.txt"};

  // With a prefix, unpacks only entries whose names begin with it. If unpacking fails, the progress contains the error,
  // and files that are already written stay.
  static Ref<ZipProgress> uncompressZip(const Ref<ZipReader>& zip, const String& destFolder,
                                        const String& prefix = nullptr, const Ref<ZipProgress>& prog = nullptr);
  static Ref<ZipProgress> uncompressZipAsync(const Ref<ZipReader>& zip, const String& destFolder,
                                             const Ref<ZipProgress>& prog = nullptr, const String& prefix = nullptr);
  static Ref<Bytes> unzip(const Record& entry);  // also stores the result in the entry

  // "prefix" is the folder inside the archive, "whitelist" contains banned names that are packed nevertheless. The
  // writer stays open: close it when the job is done.
  static Ref<ZipProgress> writeFolderToZip(const Ref<ZipWriter>& zip, const String& path,
                                           const String& prefix = nullptr, const Ref<ZipProgress>& prog = nullptr,
                                           const Array<String>& whitelist = nullptr);
  static Ref<ZipProgress> writeFolderToZipAsync(const Ref<ZipWriter>& zip, const String& path,
                                                const String& prefix = nullptr);

  // Returns a writer for a new archive. An existing file is replaced only when the writer is closed, and only if the
  // central directory was written.
  static Ref<ZipWriter> createZipFile(const String& path);
  static Ref<ZipReader> openZip(const String& path);
  static Ref<List> arrayToList(const Array<Value>& array);  // in reverse order
};

}  // namespace jivo::backend::utils
