// Files as mods expect them. They were made on a system that ignores letter case and lists folders
// by name; so the exact name is tried first, then any that differs only in case, folders that differ so
// count as one, and listings are sorted. Plain functions over plain bytes: workers may use them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace files {

// The path as it is written on the disk, or "" when there is none. Backslashes count as slashes.
std::string find(std::string_view path);
// Whoever makes, renames or deletes files by other means than this header says so: find() looks at a folder
// only once in a millisecond.
void invalidateCache();
// Where something new belongs: inside the folders that are there, whatever their case; the rest as
// asked. "" when no file can be called so.
std::string resolveForWriting(std::string_view path);
bool isFile(std::string_view path);
bool isFolder(std::string_view path);
// Names in a folder, sorted; empty when it can't be read.
std::vector<std::string> list(std::string_view folder);
// The same with what lies in folders that differ only in case; of names that differ so, one.
std::vector<std::string> listTogether(std::string_view folder);
// Whole content; nothing when it can't be read or is larger than a Bytes may be.
std::optional<std::vector<uint8_t>> read(std::string_view path);
std::optional<std::string> readText(std::string_view path);
bool makeFolder(std::string_view path);  // with its parents; true when it is there afterwards
// A single name that leads nowhere else, from what a script gave as one.
std::string safeName(std::string_view name);

// The user's own folder, also where nobody set HOME.
std::string home();

// A new content for a file, which takes the old one's place when it is whole. Until then it has no name, so that
// whoever is killed leaves nothing behind, and it goes if nobody finishes it. Missing folders are made.
class AtomicFile {
 public:
  explicit AtomicFile(std::string_view path);
  ~AtomicFile();
  AtomicFile(const AtomicFile&) = delete;
  int descriptor() const { return file_; }  // below 0 it failed, and errno says why
  // What must also survive a power cut waits for the disk, which can take longer than several frames.
  bool finish(bool waitForDisk = true);

 private:
  std::string path_, beside_;  // the second one is empty while the file has no name
  int file_ = -1;
};

// Writes beside the file and renames, so that a crash or a full disk never leaves half a file.
// Makes missing folders. False when it failed; then the old content is still there.
bool write(std::string_view path, std::string_view content, bool waitForDisk = true);

}  // namespace files
