#include "runtime/Files.h"

#include <dirent.h>
#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <map>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <utility>

#include "runtime/Case.h"
#include "runtime/String.h"
#include "runtime/World.h"

namespace files {

namespace {

constexpr int64_t kMaxSize = int64_t(1) << 30;

// Cached listing of a folder: mods ask for many files that don't exist, and asking the system each time would be slow.
// The folder is checked for changes at most once per millisecond, and again after this program has changed a file.
struct Folder {
  std::string path;  // as spelled on disk, with a slash at the end; empty for the working directory
  struct stat status{};
  bool settled = false;  // false if read right after a change: a second change with the same timestamp would be missed
  bool readable = true;
  std::unordered_multimap<std::string, std::string> names;  // key: name in lower case
  // Paths of other folders, which differ from "path" only in case. On the system that mods were made for, all these
  // paths lead to one folder, so a mod's archive or repository may contain several of them.
  std::vector<std::string> twins;

  // The name as spelled on disk; null if there is none.
  const std::string* find(const std::string& name) const {
    auto [first, last] = names.equal_range(lowerCase(name));
    for (auto at = first; at != last; ++at)
      if (at->second == name) return &at->second;
    return first == last ? nullptr : &first->second;
  }
  bool isCurrent(const struct stat& now) const {
    return settled && status.st_ino == now.st_ino && status.st_dev == now.st_dev &&
           status.st_mtim.tv_sec == now.st_mtim.tv_sec && status.st_mtim.tv_nsec == now.st_mtim.tv_nsec;
  }
};
struct Known {
  std::shared_ptr<const Folder> folder;  // null if the folder doesn't exist
  int64_t checked = 0;
};
std::mutex mutex;
std::unordered_map<std::string, Known> folders;  // key: the requested path
std::atomic<int64_t> changes{0};

int64_t moment() {
  timespec now;
  clock_gettime(CLOCK_MONOTONIC, &now);
  return now.tv_sec * 1000 + now.tv_nsec / 1000000 + 1 + changes * 1000000000000;
}

std::shared_ptr<const Folder> folderAt(const std::string& path);

// Splits a path into its folder, with a slash at the end, and its last name, without slashes (dirname and basename).
std::pair<std::string, std::string> splitFolder(const std::string& path) {
  size_t end = path.find_last_not_of('/') + 1, start = end ? path.rfind('/', end - 1) + 1 : 0;
  return {path.substr(0, start), path.substr(start, end - start)};
}

std::vector<std::string> twinsOf(const std::string& path) {
  std::vector<std::string> twins;
  auto [above, name] = splitFolder(path);
  if (name.empty() || name == "." || name == "..") return twins;
  auto collect = [&](const std::shared_ptr<const Folder>& folder) {
    if (!folder) return;
    for (auto [at, end] = folder->names.equal_range(lowerCase(name)); at != end; ++at)
      if (std::string twin = folder->path + at->second + "/"; twin != path) twins.push_back(twin);
  };
  auto folder = folderAt(above);
  collect(folder);
  if (folder)
    for (const std::string& twin : folder->twins) collect(folderAt(twin));
  return twins;
}

std::shared_ptr<const Folder> readFolder(const std::string& path, const struct stat& status) {
  auto folder = std::make_shared<Folder>();
  folder->path = path;
  folder->status = status;
  timespec now, changed = status.st_mtim;
  clock_gettime(CLOCK_REALTIME, &now);
  double age =
      static_cast<double>(now.tv_sec - changed.tv_sec) + 1e-9 * static_cast<double>(now.tv_nsec - changed.tv_nsec);
  folder->settled = age > (changed.tv_nsec ? 0.05 : 2.5);  // some file systems store times in steps of two seconds
  std::unique_ptr<DIR, int (*)(DIR*)> open(opendir(path.empty() ? "." : path.c_str()), closedir);
  folder->readable = open != nullptr;
  while (dirent* entry = open ? readdir(open.get()) : nullptr)
    folder->names.emplace(lowerCase(entry->d_name), entry->d_name);
  folder->twins = twinsOf(path);
  return folder;
}

// Returns the cached folder for a path. It is up to date only if its field "checked" equals moment().
Known cachedFolder(const std::string& path) {
  std::lock_guard lock(mutex);
  auto found = folders.find(path);
  return found == folders.end() ? Known() : found->second;
}

// Finds a name in a folder, or in the folders whose paths differ only in case (twins). Returns the path as spelled on
// disk; "" if there is none.
std::string locate(const Folder& folder, const std::string& name) {
  if (const std::string* written = folder.find(name)) return folder.path + *written;
  for (const std::string& path : folder.twins) {
    auto twin = folderAt(path);
    if (const std::string* written = twin ? twin->find(name) : nullptr) return twin->path + *written;
  }
  return {};
}

// Finds a folder, ignoring case; null if there is none. The path must be empty or end with a slash.
std::shared_ptr<const Folder> folderAt(const std::string& path) {
  int64_t now = moment();
  Known known = cachedFolder(path);
  if (known.checked == now) return known.folder;
  auto [above, name] = splitFolder(path);
  // Most of the requested folders don't exist. If the parent folder has just been checked, its listing shows whether
  // this folder exists, without another system call.
  Known up = name.empty() ? Known() : cachedFolder(above);
  bool absent =
      up.checked == now && (!up.folder || (up.folder->readable && up.folder->twins.empty() && !up.folder->find(name)));
  struct stat status;
  if (!absent && stat(path.empty() ? "." : path.c_str(), &status) == 0 && S_ISDIR(status.st_mode)) {
    if (!known.folder || known.folder->path != path || !known.folder->isCurrent(status))
      known.folder = readFolder(path, status);
  } else {
    known.folder = nullptr;
    auto folder = name.empty() || absent ? nullptr : folderAt(above);
    if (std::string real = folder ? locate(*folder, name) : ""; !real.empty() && real + "/" != path)
      known.folder = folderAt(real + "/");
  }
  known.checked = now;
  std::lock_guard lock(mutex);
  if (folders.size() > 10000) folders.clear();
  folders[path] = known;
  return known.folder;
}

std::string slashed(std::string_view path) {
  std::string result(path);
  std::replace(result.begin(), result.end(), '\\', '/');
  return result;
}

}  // namespace

std::string find(std::string_view asked) {
  if (asked.empty() || asked.find('\0') != std::string_view::npos) return {};
  std::string path = slashed(asked);
  auto isThere = [](const std::string& at) { return access(at.c_str(), F_OK) == 0 ? at : std::string(); };
  size_t end = path.find_last_not_of('/') + 1;
  if (end == 0) return path;
  auto [above, name] = splitFolder(path);
  std::string slashes = path.substr(end);
  auto folder = folderAt(above);
  if (!folder) return {};
  if (name == "." || name == ".." || !folder->readable) return isThere(folder->path + name + slashes);
  std::string found = locate(*folder, name);
  return found.empty() || slashes.empty() ? found : isThere(found + slashes);  // only folders may end with a slash
}

void invalidateCache() { ++changes; }

std::string resolveForWriting(std::string_view asked) {
  std::string found = find(asked), path = slashed(asked);
  if (path.size() >= PATH_MAX || path.find('\0') != std::string::npos) return {};
  for (size_t cut = path.size(); found.empty();) {
    cut = cut ? path.rfind('/', cut - 1) : std::string::npos;
    if (cut == std::string::npos) return path;
    found = find(path.substr(0, cut));
    if (!found.empty()) found += path.substr(cut);
  }
  return found;
}

bool isFile(std::string_view path) {
  struct stat status;
  std::string found = find(path);
  return !found.empty() && stat(found.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

bool isFolder(std::string_view path) {
  struct stat status;
  std::string found = find(path);
  return !found.empty() && stat(found.c_str(), &status) == 0 && S_ISDIR(status.st_mode);
}

std::vector<std::string> list(std::string_view folder) {
  std::vector<std::string> names;
  std::unique_ptr<DIR, int (*)(DIR*)> open(opendir(find(folder.empty() ? "." : folder).c_str()), closedir);
  if (!open) return names;
  while (dirent* entry = readdir(open.get())) {
    std::string_view name = entry->d_name;
    if (name != "." && name != "..") names.emplace_back(name);
  }
  // Case-insensitive order, as on the system that mods were made for.
  std::vector<std::pair<std::string, std::string>> keyed;
  keyed.reserve(names.size());
  for (std::string& name : names) keyed.emplace_back(lowerCase(name), std::move(name));
  std::sort(keyed.begin(), keyed.end());
  for (size_t i = 0; i < names.size(); ++i) names[i] = std::move(keyed[i].second);
  return names;
}

std::vector<std::string> listMerged(std::string_view path) {
  std::map<std::string, std::string> names;  // key: name in lower case, so that names are sorted as in list()
  auto add = [&](const std::shared_ptr<const Folder>& folder) {
    if (!folder) return;
    for (const auto& [key, name] : folder->names)
      if (std::string& known = names[key]; known.empty() || name < known) known = name;
  };
  auto folder = folderAt(slashed(path) + "/");
  add(folder);
  if (folder)
    for (const std::string& twin : folder->twins) add(folderAt(twin));
  std::vector<std::string> sorted;
  for (auto& [key, name] : names)
    if (name != "." && name != "..") sorted.push_back(std::move(name));
  return sorted;
}

namespace {
template <class Content>
std::optional<Content> readWhole(std::string_view path) {
  // O_NONBLOCK, because opening a named pipe would wait for a program that writes to it.
  int number = open(find(path).c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
  std::unique_ptr<FILE, int (*)(FILE*)> file(number < 0 ? nullptr : fdopen(number, "rb"), fclose);
  struct stat status;
  if (!file || fstat(fileno(file.get()), &status) != 0 || !S_ISREG(status.st_mode) || status.st_size > kMaxSize)
    return {};
  // Releases the global lock for larger files: scripts preload them on threads, and a slow disk must not block the
  // other threads.
  std::optional<World::Unlock> outside;
  if (status.st_size > 1 << 16) outside.emplace();
  Content content;
  content.resize(status.st_size ? static_cast<size_t>(status.st_size) : 1 << 20);  // files in /proc report size 0
  content.resize(fread(content.data(), 1, content.size(), file.get()));
  if (ferror(file.get())) return {};
  return content;
}
}  // namespace

std::optional<std::vector<uint8_t>> read(std::string_view path) { return readWhole<std::vector<uint8_t>>(path); }

std::optional<std::string> readText(std::string_view path) { return readWhole<std::string>(path); }

bool makeFolder(std::string_view asked) {
  std::string path = resolveForWriting(asked);
  for (size_t at = 0; at < path.size();) {
    at = std::min(path.find('/', at + 1), path.size());
    if (mkdir(path.substr(0, at).c_str(), 0777) != 0 && errno != EEXIST) return false;
  }
  invalidateCache();
  if (isFolder(path)) return true;
  errno = ENOTDIR;
  return false;
}

std::string safeName(std::string_view name) {
  std::string result;
  for (char c : name) {
    bool wild =
        static_cast<unsigned char>(c) < ' ' || std::string_view("/\\:*?\"<>|").find(c) != std::string_view::npos;
    result += wild ? '-' : c;
  }
  return result.find_first_not_of('.') == std::string::npos ? "-" + result : result;
}

std::string home() {
  const char* folder = std::getenv("HOME");
  if (folder && *folder) return folder;
  const passwd* user = getpwuid(getuid());
  return user && user->pw_dir && *user->pw_dir ? user->pw_dir : "/tmp";
}

namespace {
// Path of an open file that has no name.
std::string procPath(int file) { return "/proc/self/fd/" + std::to_string(file); }

// Temporary name next to a file, unique to this thread. Deletes a file that already has this name: it was left by a
// thread that no longer exists.
constexpr std::string_view kTempInfix = ".new-";
std::string freshTempPath(const std::string& path) {
  std::string name = path + std::string(kTempInfix) + std::to_string(gettid());
  unlink(name.c_str());
  return name;
}

// Deletes the temporary files that killed threads have left next to a file.
void deleteLeftovers(const std::string& path) {
  const auto [folder, name] = splitFolder(path);
  const std::string start = name + std::string(kTempInfix);
  for (const std::string& other : list(folder)) {
    if (!other.starts_with(start)) continue;
    const std::string thread = other.substr(start.size());
    if (thread.empty() || thread.find_first_not_of("0123456789") != std::string::npos) continue;
    if (access(("/proc/" + thread).c_str(), F_OK) != 0) unlink((folder + other).c_str());
  }
}
}  // namespace

AtomicFile::AtomicFile(std::string_view asked) : path_(resolveForWriting(asked)) {
  size_t end = path_.rfind('/');
  const std::string folder = end == std::string::npos ? "." : path_.substr(0, end + 1);
  if (path_.empty()) errno = ENAMETOOLONG;
  if (path_.empty() || !makeFolder(folder)) return;
  // If the path is a symbolic link, replaces the file that the link points to, not the link itself. The file keeps its
  // permissions.
  if (char* real = realpath(path_.c_str(), nullptr)) {
    path_ = real;
    std::free(real);
  }
  struct stat status;
  const bool existed = stat(path_.c_str(), &status) == 0;
  if (existed && !S_ISREG(status.st_mode)) {  // replacing a device with a file would harm the whole system
    errno = S_ISDIR(status.st_mode) ? EISDIR : EOPNOTSUPP;
    return;
  }
  // Renaming checks only the folder's permissions, so it would replace a write-protected file.
  if (existed && access(path_.c_str(), W_OK) != 0) return;
  end = path_.rfind('/');
  file_ = open(end == std::string::npos ? "." : path_.substr(0, end + 1).c_str(), O_TMPFILE | O_RDWR | O_CLOEXEC, 0666);
  if (file_ >= 0 && access(procPath(file_).c_str(), F_OK) != 0) {
    close(file_);
    file_ = -1;
  }
  if (file_ < 0) {  // some file systems don't support O_TMPFILE
    const std::string name = freshTempPath(path_);
    file_ = open(name.c_str(), O_CREAT | O_EXCL | O_RDWR | O_CLOEXEC, 0666);
    if (file_ < 0) return;
    tempPath_ = name;
  }
  if (existed) fchmod(file_, status.st_mode & 07777);
}

AtomicFile::~AtomicFile() {
  if (file_ >= 0) close(file_);
  if (!tempPath_.empty()) unlink(tempPath_.c_str());
}

bool AtomicFile::finish(bool waitForDisk) {
  if (file_ < 0 || (waitForDisk && fsync(file_) != 0)) return false;
  if (tempPath_.empty()) {
    const std::string name = freshTempPath(path_);
    if (linkat(AT_FDCWD, procPath(file_).c_str(), AT_FDCWD, name.c_str(), AT_SYMLINK_FOLLOW) != 0) return false;
    tempPath_ = name;
  }
  const bool done = close(std::exchange(file_, -1)) == 0 && rename(tempPath_.c_str(), path_.c_str()) == 0;
  if (done) {
    tempPath_.clear();
    deleteLeftovers(path_);
  }
  invalidateCache();
  return done;
}

bool write(std::string_view path, std::string_view content, bool waitForDisk) {
  AtomicFile next(path);
  if (next.descriptor() < 0) return false;
  while (!content.empty()) {
    ssize_t count = ::write(next.descriptor(), content.data(), content.size());
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) return false;
    content.remove_prefix(static_cast<size_t>(count));
  }
  return next.finish(waitForDisk);
}

}  // namespace files
