#include "jivo/backend/utils/ZipUtil.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <future>
#include <stdexcept>
#include <thread>
#include <unordered_map>

#include "runtime/Date.h"
#include "runtime/Packing.h"
#include "runtime/Files.h"
#include "sys/io/File.h"
#include "sys/thread/Thread.h"

namespace jivo::backend::utils {
namespace {

// What follows works on plain bytes, without the world's lock; its errors are std::runtime_error.

[[noreturn]] void fail(const std::string& path, const char* reason) {
  throw std::runtime_error(path + ": " + reason);
}

struct Packed {
  std::string name;
  bool compressed, isLink;
  size_t size;
  Ref<Bytes> data;  // only looked at; null while it is still in the archive:
  int64_t position;
  size_t dataSize;
};

void write(const std::string& path, std::string_view bytes) {
  int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0666);
  if (file < 0) fail(path, std::strerror(errno));
  while (!bytes.empty()) {
    ssize_t count = ::write(file, bytes.data(), bytes.size());
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) break;
    bytes.remove_prefix(static_cast<size_t>(count));
  }
  int error = errno;
  if (close(file) != 0 || !bytes.empty()) fail(path, std::strerror(bytes.empty() ? errno : error));
}

class Unpacking {
 public:
  Unpacking(std::string folder, std::shared_ptr<FILE> archive)
      : folder_(std::move(folder)), archive_(std::move(archive)) {}

  void unpack(const Packed& entry) {
    bool isFolder = entry.name.ends_with('/') && entry.size == 0;
    std::string path = placeOf(entry.name);
    std::error_code failed;
    std::filesystem::create_directories(isFolder ? path : path.substr(0, path.rfind('/')), failed);
    if (failed) fail(path, failed.message().c_str());
    if (isFolder) return;
    if (entry.name.ends_with('/')) fail(entry.name, "is a folder with content");
    std::string_view content = contentOf(entry);
    // Links are never made, but one that leads elsewhere shows what the archive is up to.
    if (entry.isLink)
      placeOf(content.starts_with('/') ? std::string(content) : entry.name + "/../" + std::string(content));
    write(path, content);
  }

 private:
  // Where an entry belongs below the folder. Its name is a stranger's: it must not lead out of there.
  std::string placeOf(std::string name) {
    if (size_t end = name.find('\0'); end != std::string::npos) fail(name.substr(0, end), "no file can be called so");
    std::replace(name.begin(), name.end(), '\\', '/');
    std::vector<std::string> parts;
    bool outside = name.starts_with('/') || (name.size() > 1 && name[1] == ':');
    for (size_t at = 0, end; at <= name.size() && !outside; at = end + 1) {
      end = std::min(name.find('/', at), name.size());
      std::string part = name.substr(at, end - at);
      if (part == "..")
        parts.empty() ? void(outside = true) : parts.pop_back();
      else if (!part.empty() && part != ".")
        parts.push_back(part);
    }
    if (outside) fail(name, "leads out of the folder");
    std::string path = folder_;
    for (const std::string& part : parts) {
      path = placeIn(path, part);
      struct stat status;
      if (lstat(path.c_str(), &status) == 0 && S_ISLNK(status.st_mode)) fail(name, "leads through a link");
    }
    return path;
  }

  // Over what is there already, whatever its case. Each folder is read once: every new file changes it, and
  // to read it anew each time would take longer and longer.
  std::string placeIn(const std::string& folder, const std::string& name) {
    std::string path = folder + "/" + name;
    if (access(path.c_str(), F_OK) == 0) return path;
    auto [names, isNew] = folders_.try_emplace(folder);
    if (isNew)
      for (const std::string& there : files::list(folder)) names->second.emplace(files::folded(there), there);
    return folder + "/" + names->second.emplace(files::folded(name), name).first->second;
  }

  std::string_view contentOf(const Packed& entry) {
    std::string_view data = dataOf(entry);
    if (!entry.compressed) return data;
    content_.resize(entry.size <= packing::largest(data.size()) ? entry.size : 0);
    if (content_.size() != entry.size || !packing::unpack(data, content_.data(), content_.size()))
      throw std::runtime_error("Invalid compressed data for " + entry.name);
    return {reinterpret_cast<const char*>(content_.data()), content_.size()};
  }

  std::string_view dataOf(const Packed& entry) {
    if (entry.data) return entry.data->view();
    data_.resize(entry.dataSize);
    if (!archive_ || !sys::io::readAt(archive_.get(), entry.position, data_.data(), data_.size()))
      throw std::runtime_error("Invalid Zip Data");
    return {reinterpret_cast<const char*>(data_.data()), data_.size()};
  }

  std::string folder_;
  std::unordered_map<std::string, std::unordered_map<std::string, std::string>> folders_;  // names by folded name
  std::shared_ptr<FILE> archive_;
  std::vector<uint8_t> data_, content_;  // used again for each entry
};

struct Found {
  std::string path;
  std::string name;  // in the archive
};

struct Folder {
  std::string path, name;
  std::vector<std::pair<dev_t, ino_t>> above;  // a link may lead back to one of them
};

// Files with all that the archive needs of them, until there is enough to be worth a turn in the world.
struct Compressed {
  const Found* file;
  uint32_t crc;
  size_t size;
  std::vector<uint8_t> data;
};
constexpr size_t kBatch = 8 << 20;

using Share = std::vector<Compressed>;
constexpr size_t kShare = 1 << 20;

Share compress(const Found* file, const Found* end) {
  Share share;
  for (; file != end; ++file) {
    errno = 0;
    auto content = files::readText(file->path);
    if (!content) fail(file->path, errno ? std::strerror(errno) : "can't be read");
    share.push_back({file, packing::crc32(*content), content->size(), packing::pack(*content, 1)});
  }
  return share;
}

// The next files at once: on half of the cores, since the game goes on meanwhile, and never much in memory.
// Small ones share a thread, which would cost more than their work.
std::vector<std::future<Share>> compressSome(const std::vector<Found>& found, size_t next) {
  const size_t most = std::max(std::thread::hardware_concurrency() / 2, 1u);
  std::vector<std::future<Share>> some;
  for (uintmax_t bytes = 0; next < found.size() && some.size() < most && bytes < 8 * kBatch;) {
    const size_t first = next;
    std::error_code failed;
    for (uintmax_t end = bytes + kShare; next < found.size() && bytes < end; ++next)
      bytes += std::filesystem::file_size(found[next].path, failed);
    some.push_back(std::async(std::launch::async, compress, &found[first], found.data() + next));
  }
  return some;
}

// From here on objects are touched.

bool isBanned(const std::string& name, const Array<String>& whitelist) {
  String lower = String(name).toLowerCase();
  return ZipUtil::bannedNames.contains(lower) && !(whitelist && whitelist.contains(lower));
}

void walk(Folder folder, const Array<String>& whitelist, std::vector<Found>& found) {
  struct stat status;
  if (stat(folder.path.c_str(), &status) != 0 || access(folder.path.c_str(), R_OK | X_OK) != 0)
    fail(folder.path, std::strerror(errno));
  std::pair<dev_t, ino_t> self(status.st_dev, status.st_ino);
  if (std::find(folder.above.begin(), folder.above.end(), self) != folder.above.end()) return;
  folder.above.push_back(self);
  std::vector<std::string> names;
  {
    World::Outside outside;
    names = files::list(folder.path);
  }
  for (const std::string& name : names) {
    if (isBanned(name, whitelist)) continue;
    std::string path = folder.path + "/" + name,
                inside = folder.name.empty() ? name : folder.name + "/" + name;
    if (files::isFolder(path))
      walk({path, inside, folder.above}, whitelist, found);
    else
      found.push_back({path, inside});
  }
}

template <class Job>
Ref<ZipProgress> run(const Ref<ZipProgress>& progress, Job job) {
  try {
    job();
  } catch (...) {
    progress->error = make<Exception>(currentErrorText());
  }
  files::changed();
  progress->done = true;
  return progress;
}

Ref<ZipProgress> orNew(const Ref<ZipProgress>& progress) { return progress ? progress : make<ZipProgress>(); }

std::string trimSlashes(std::string path) {
  std::replace(path.begin(), path.end(), '\\', '/');
  path.erase(0, path.find_first_not_of('/'));
  path.erase(path.find_last_not_of('/') + 1);
  return path;
}

}  // namespace

Ref<ZipProgress> ZipUtil::uncompressZip(const Ref<ZipReader>& zip, const String& destFolder,
                                        const String& prefix, const Ref<ZipProgress>& prog) {
  const std::string folder = files::place(destFolder.view());
  if (!files::makeFolder(folder)) throwValue("Could not make the folder "_s + destFolder);
  // An archive in a file stays there, or its size would be needed in memory.
  Ref<SysZip> onDisk = zip->onDisk();
  Array<Record> entries = onDisk ? onDisk->read() : zip->read();
  if (zip->error()) throwValue(zip->error());
  const std::set<std::string>& links = onDisk ? onDisk->links() : zip->links();
  Ref<ZipProgress> progress = orNew(prog);
  return run(progress, [&] {
    std::vector<Packed> wanted;
    for (const Record& entry : entries) {
      String name = entry.get<String>("fileName"_s);
      if (!prefix.isNull() && !name.view().starts_with(prefix.view())) continue;
      wanted.push_back({name.str(), entry.get<bool>("compressed"_s), links.contains(name.str()),
                        static_cast<size_t>(std::max(entry.get<int>("fileSize"_s), 0)),
                        entry.get<Ref<Bytes>>("data"_s), entry.get<int64_t>("seekPos"_s),
                        static_cast<size_t>(entry.get<int>("dataSize"_s))});
    }
    if (!prefix.isNull()) std::reverse(wanted.begin(), wanted.end());
    progress->fileCount = static_cast<int>(wanted.size());
    Unpacking job(folder, onDisk ? onDisk->fileInput->file() : nullptr);
    World::Outside outside;
    int index = 0;
    for (const Packed& entry : wanted) {
      progress.get()->set_curFile(index++);
      job.unpack(entry);
    }
    progress.get()->set_curFile(index);
  });
}

Ref<ZipProgress> ZipUtil::uncompressZipAsync(const Ref<ZipReader>& zip, const String& destFolder,
                                             const Ref<ZipProgress>& prog, const String& prefix) {
  Ref<ZipProgress> progress = orNew(prog);
  sys::thread::Thread::create([=] {
    // Nobody is there to catch what the waiting form throws.
    run(progress, [&] { uncompressZip(zip, destFolder, prefix, progress); });
  });
  return progress;
}

Ref<Bytes> ZipUtil::unzip(const Record& given) {
  Record entry = given;
  Ref<Bytes> data = ZipHeaders::unpack(entry, entry.get<Ref<Bytes>>("data"_s));
  if (entry.get<bool>("compressed"_s)) {
    entry.set("compressed"_s, false);
    entry.set("dataSize"_s, data->get_length());
    entry.set("data"_s, data);
  }
  return data;
}

Ref<ZipProgress> ZipUtil::writeFolderToZip(const Ref<ZipWriter>& zip, const String& path,
                                           const String& prefix, const Ref<ZipProgress>& prog,
                                           const Array<String>& whitelist) {
  Ref<ZipProgress> progress = orNew(prog);
  return run(progress, [&] {
    std::vector<Found> found;
    walk({path.str(), trimSlashes(prefix.str()), {}}, whitelist, found);
    progress->fileCount = static_cast<int>(found.size());
    for (size_t next = 0; next < found.size();) {
      std::vector<Compressed> batch;
      {
        World::Outside outside;
        for (size_t bytes = 0; next < found.size() && bytes < kBatch;)
          for (std::future<Share>& share : compressSome(found, next))
            for (Compressed& file : share.get()) {
              progress.get()->set_curFile(static_cast<int>(next++));
              bytes += file.data.size();
              batch.push_back(std::move(file));
            }
      }
      for (Compressed& file : batch) {
        World::breathe();
        int dataSize = static_cast<int>(file.data.size());
        zip->writeFile(Record{{"fileName", String(file.file->name)},
                              {"fileSize", static_cast<int>(file.size)},
                              {"fileTime", Date::now()},
                              {"compressed", true},
                              {"dataSize", dataSize},
                              {"data", Bytes::of(std::move(file.data))},
                              {"crc32", file.crc}});
      }
    }
    zip->writeCDR();
  });
}

Ref<ZipProgress> ZipUtil::writeFolderToZipAsync(const Ref<ZipWriter>& zip, const String& path,
                                                const String& prefix) {
  auto progress = make<ZipProgress>();
  sys::thread::Thread::create([=] { writeFolderToZip(zip, path, prefix, progress); });
  return progress;
}

Ref<ZipWriter> ZipUtil::createZipFile(const String& path) {
  return make<ZipWriter>(sys::io::File::write(path));
}
Ref<ZipReader> ZipUtil::openZip(const String& path) { return make<ZipReader>(sys::io::File::read(path)); }

Ref<List> ZipUtil::arrayToList(const Array<Value>& array) {
  auto list = make<List>();
  for (const Value& item : array) list->push(item);
  return list;
}

}  // namespace jivo::backend::utils
