#include "lime/system/SavedRecord.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <thread>

#include "lime/utils/Log.h"
#include "runtime/Files.h"

namespace lime::system {
namespace {

constexpr const char* kName = "lime.system.SavedRecord";

std::string folderOf(const std::string& file) { return file.substr(0, file.rfind('/')); }

// Lets only one game at a time read, merge and write the file. Locks the file's folder, so that no lock file is needed.
class FolderLock {
 public:
  explicit FolderLock(const std::string& file) {
    lock_ = ::open(files::find(folderOf(file)).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Continues without the lock if another game holds it for 3 s, because that game probably hangs, or if the disk
    // doesn't support locks.
    for (int tries = 0; tries < 3000 && flock(lock_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++tries) {
      World::Unlock unlock;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    files::invalidateCache();
  }
  ~FolderLock() {
    if (lock_ >= 0) close(lock_);
  }
  FolderLock(const FolderLock&) = delete;

 private:
  int lock_;
};

// Passes the file's text to "use", if there is a file. If reading or "use" fails, renames the file and returns false,
// or throws if it can't be renamed.
template <class Use>
bool readOrSetAside(const std::string& file, Use use) {
  if (!files::isFile(file)) return true;
  try {
    std::optional<std::string> text = files::readText(file);
    if (!text) throwError("it can't be opened");
    if (text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);  // byte order mark, which some editors add
    use(*text);
    return true;
  } catch (const Thrown&) {
    const String reason = currentErrorText();
    std::string aside = file + ".damaged";
    for (int i = 2; std::filesystem::exists(aside); ++i) aside = file + ".damaged" + std::to_string(i);
    std::error_code failed;
    std::filesystem::rename(file, aside, failed);
    files::invalidateCache();
    if (failed) throwValue(String(file + " can't be read: ") + reason);
    utils::Log::error(String(file + " can't be read and is kept as " + aside + ": ") + reason, kName);
    return false;
  }
}

}  // namespace

bool SavedRecord::open(const std::string& file, Record& data) {
  file_ = file;
  data = Record::make();
  const FolderLock lock(file_);
  bool whole = false;
  try {
    whole = readOrSetAside(file, [&](const std::string& text) {
      const Record found = SavedText::read(text).to<Record>();
      if (!found) throwError("it holds no record");
      data = found;
    });
  } catch (const Thrown&) {  // the damaged file couldn't be renamed: never overwrite it
    utils::Log::error(currentErrorText(), kName);
    file_.clear();
  }
  int lost;
  known_ = SavedText::write(data, lost);
  return whole;
}

void SavedRecord::write(const Record& data) {
  files::makeFolder(folderOf(file_));
  const FolderLock lock(file_);
  int lost = 0;
  const std::string mine = SavedText::write(data, lost);
  if (lost > 0) utils::Log::warn(String(file_) + " can't hold objects or functions", kName);
  std::string there, next = mine;
  readOrSetAside(file_, [&](const std::string& text) {
    next = text == known_ ? mine : SavedText::merge(known_, mine, text, stays);
    there = text;
  });
  // Doesn't write unchanged data: settings are saved at every start and switch of mods, and a write takes 0.1 s on a
  // slow disk.
  if (next != there) replace(next);
  known_ = mine;
}

void SavedRecord::erase() {
  const FolderLock lock(file_);
  replace("{}\n");
  known_ = "{}\n";
}

void SavedRecord::replace(const std::string& text) {
  if (file_.empty()) throwError("What was stored before can't be read");
  if (!files::write(file_, text)) throwValue(String(file_ + " can't be written: " + std::strerror(errno)));
}

}  // namespace lime::system
