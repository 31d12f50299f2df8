// Unpacks archives into folders and packs folders into archives, here or on a thread of its own: then the
// game goes on and looks at the progress. Archives come from strangers, so nothing is ever written outside
// the folder that was asked for.
#pragma once

#include "jivo/backend/utils/ZipProgress.h"
#include "jivo/backend/utils/ZipReader.h"
#include "jivo/backend/utils/ZipWriter.h"
#include "runtime/List.h"

namespace jivo::backend::utils {

class ZipUtil : public Object {
 public:
  // Files and folders that are never packed, in lower case.
  static inline Array<String> bannedNames{".git", ".gitignore", ".github", ".vscode", ".gitattributes", "readme.txt"};

  // With a prefix only the entries that begin with it. A job that fails on the way says so in its progress;
  // what it has written stays.
  static Ref<ZipProgress> uncompressZip(const Ref<ZipReader>& zip, const String& destFolder,
                                        const String& prefix = nullptr, const Ref<ZipProgress>& prog = nullptr);
  static Ref<ZipProgress> uncompressZipAsync(const Ref<ZipReader>& zip, const String& destFolder,
                                             const Ref<ZipProgress>& prog = nullptr, const String& prefix = nullptr);
  static Ref<Bytes> unzip(const Record& entry);  // and keeps it unpacked

  // The prefix is the folder inside the archive; the whitelist lets banned names through. The writer stays
  // open: close it when the job is done.
  static Ref<ZipProgress> writeFolderToZip(const Ref<ZipWriter>& zip, const String& path,
                                           const String& prefix = nullptr, const Ref<ZipProgress>& prog = nullptr,
                                           const Array<String>& whitelist = nullptr);
  static Ref<ZipProgress> writeFolderToZipAsync(const Ref<ZipWriter>& zip, const String& path,
                                                const String& prefix = nullptr);

  // An archive that was there is replaced when the new one is closed with its directory, and not before.
  static Ref<ZipWriter> createZipFile(const String& path);
  static Ref<ZipReader> openZip(const String& path);
  static Ref<List> arrayToList(const Array<Value>& array);  // the other way round
};

}  // namespace jivo::backend::utils
