// File access for mods, which were made on a system with case-insensitive names and sorted folder listings. So these
// functions try the exact name first, then one that differs only in case; folders whose names differ only in case count
// as one; listings are sorted. They don't need the global lock (World), so worker threads may use them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace files {

// The path as spelled on disk, or "" if it doesn't exist. Backslashes count as slashes.
std::string find(std::string_view path);
// Must be called after files were created, renamed or deleted without the functions of this header: find() checks a
// folder for changes only once per millisecond.
void invalidateCache();
// Path for a file to be written: the part that exists as spelled on disk, the rest as given. "" if no file can have
// that name.
std::string resolveForWriting(std::string_view path);
bool isFile(std::string_view path);
bool isFolder(std::string_view path);
// Names in a folder, sorted; empty if the folder can't be read.
std::vector<std::string> list(std::string_view folder);
// Like list(), but merged with the folders whose paths differ only in case. If several names differ only in case,
// returns one of them.
std::vector<std::string> listMerged(std::string_view folder);
// Whole content; no value if the file can't be read or is larger than Bytes::kMaxLength.
std::optional<std::vector<uint8_t>> read(std::string_view path);
std::optional<std::string> readText(std::string_view path);
bool makeFolder(std::string_view path);  // creates its parents, too; true if the folder exists afterwards
// Sanitises a string from a script for use as a single file name. Prevents path traversal: the result can't lead to
// another folder.
std::string safeName(std::string_view name);

// The user's home folder, even if HOME isn't set.
std::string home();

// Atomic write: write to descriptor(), then call finish(), which replaces the old file. Until then, the new file has no
// name (if the file system supports that), so that no temporary file is left over when the program is killed. Without
// finish(), the new file is deleted. Creates missing folders.
class AtomicFile {
 public:
  explicit AtomicFile(std::string_view path);
  ~AtomicFile();
  AtomicFile(const AtomicFile&) = delete;
  int descriptor() const { return file_; }  // negative on failure, with the reason in errno
  // With waitForDisk (fsync), the new content also survives a power cut, but waiting can take several frames.
  bool finish(bool waitForDisk = true);

 private:
  std::string path_, tempPath_;  // tempPath_: empty while the temporary file has no name (O_TMPFILE)
  int file_ = -1;
};

// Writes a temporary file and renames it, so that a crash or a full disk never leaves half a file. Creates missing
// folders. Returns false on failure; then the old content is still there.
bool write(std::string_view path, std::string_view content, bool waitForDisk = true);

}  // namespace files
