#include "jivo/backend/utils/ZipUtil.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <memory>
#include <unordered_map>

#include "jivo/backend/utils/ZipJob.h"
#include "runtime/Case.h"
#include "runtime/Packing.h"
#include "sys/io/File.h"
#include "sys/thread/Thread.h"

namespace jivo::backend::utils {
namespace {

struct Packed {
  std::string name;
  bool compressed, isLink;
  size_t size;
  Ref<Bytes> data;  // stored bytes; null: they are in the archive at "position". Copying this Ref needs the global lock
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
    std::string path = safePathOf(entry.name);
    std::error_code failed;
    std::filesystem::create_directories(isFolder ? path : path.substr(0, path.rfind('/')), failed);
    if (failed) fail(path, failed.message().c_str());
    if (isFolder) return;
    if (entry.name.ends_with('/')) fail(entry.name, "is a folder with content");
    std::string_view content = contentOf(entry);
    // Symbolic links are written as plain files. If a link leads out of the folder, the archive is malicious, and
    // safePathOf() throws.
    if (entry.isLink)
      safePathOf(content.starts_with('/') ? std::string(content) : entry.name + "/../" + std::string(content));
    write(path, content);
  }

 private:
  // Returns an entry's path below the folder. Throws if the name leads out of the folder (path traversal).
  std::string safePathOf(std::string name) {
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
      path = pathIgnoringCase(path, part);
      struct stat status;
      if (lstat(path.c_str(), &status) == 0 && S_ISLNK(status.st_mode)) fail(name, "leads through a link");
    }
    return path;
  }

  // Returns the path to write to. An existing file is found case-insensitively, so that it is overwritten. Each folder
  // is listed only once: to list it again after each new file would take quadratic time.
  std::string pathIgnoringCase(const std::string& folder, const std::string& name) {
    std::string path = folder + "/" + name;
    if (access(path.c_str(), F_OK) == 0) return path;
    auto [names, isNew] = folders_.try_emplace(folder);
    if (isNew)
      for (const std::string& there : files::list(folder)) names->second.emplace(lowerCase(there), there);
    return folder + "/" + names->second.emplace(lowerCase(name), name).first->second;
  }

  std::string_view contentOf(const Packed& entry) {
    std::string_view data = dataOf(entry);
    if (!entry.compressed) return data;
    content_.resize(entry.size <= packing::maxUnpackedSize(data.size()) ? entry.size : 0);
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
  // For each folder: names as spelled on disk, by name in lower case.
  std::unordered_map<std::string, std::unordered_map<std::string, std::string>> folders_;
  std::shared_ptr<FILE> archive_;
  std::vector<uint8_t> data_, content_;  // packed data and content of an entry; reused for the next entry
};

}  // namespace

Ref<ZipProgress> ZipUtil::uncompressZip(const Ref<ZipReader>& zip, const String& destFolder, const String& prefix,
                                        const Ref<ZipProgress>& prog) {
  const std::string folder = files::resolveForWriting(destFolder.view());
  if (!files::makeFolder(folder)) throwValue("Could not make the folder "_s + destFolder);
  // If the archive is a file, its entries are read one at a time, instead of loading the whole archive into memory.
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
                        static_cast<size_t>(std::max(entry.get<int>("fileSize"_s), 0)), entry.get<Ref<Bytes>>("data"_s),
                        entry.get<int64_t>("seekPos"_s), static_cast<size_t>(entry.get<int>("dataSize"_s))});
    }
    if (!prefix.isNull()) std::reverse(wanted.begin(), wanted.end());
    progress->fileCount = static_cast<int>(wanted.size());
    Unpacking job(folder, onDisk ? onDisk->fileInput->file() : nullptr);
    World::Unlock unlock;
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
    // uncompressZip may throw, which nothing would catch on this thread. run() stores the error in the progress.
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

Ref<ZipReader> ZipUtil::openZip(const String& path) { return make<ZipReader>(sys::io::File::read(path)); }

}  // namespace jivo::backend::utils
