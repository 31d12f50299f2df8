#include "sys/io/File.h"

#include <cerrno>
#include <cstring>

#include "runtime/Files.h"

namespace sys::io {

[[noreturn]] static void fail(const String& path) {
  throwValue("Could not open "_s + path + ": "_s + String(std::strerror(errno)));
}

// "path" is a copy, because another thread may change the caller's string during the call.
static FILE* open(String path, const char* mode) {
  const std::string name = files::resolveForWriting(path.view());
  FILE* file;
  {
    World::Unlock unlock;  // opening a named pipe waits until another program opens the other end
    file = std::fopen(name.c_str(), mode);
  }
  files::invalidateCache();
  if (!file) fail(path);
  return file;
}

static std::vector<uint8_t> content(const String& path) {
  errno = 0;
  auto bytes = files::read(path.view());
  if (!bytes) {
    if (files::isFolder(path.view())) errno = EISDIR;
    fail(path);
  }
  return std::move(*bytes);
}

static void save(const String& path, std::string_view bytes) {
  // Doesn't wait for the disk (fsync), which may take several frames: mods write files while a song plays, for example
  // for display in other programs.
  if (!files::write(path.view(), bytes, false))
    throwValue("Could not write "_s + path + ": "_s + String(std::strerror(errno)));
}

String File::getContent(const String& path) {
  std::vector<uint8_t> bytes = content(path);
  return std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size());
}
Ref<Bytes> File::getBytes(const String& path) { return Bytes::of(content(path)); }

void File::saveContent(const String& path, const String& content) { save(path, content.view()); }
void File::saveBytes(const String& path, const Ref<Bytes>& bytes) { save(path, bytes->view()); }
void File::copy(const String& path, const String& to) { saveBytes(to, getBytes(path)); }

Ref<FileInput> File::read(const String& path, bool) {
  if (files::isFolder(path.view())) {
    errno = EISDIR;
    fail(path);
  }
  return make<FileInput>(open(path, "rbe"));
}
Ref<FileOutput> File::write(const String& path, bool) { return make<FileOutput>(open(path, "wbe")); }
Ref<FileOutput> File::append(const String& path, bool) { return make<FileOutput>(open(path, "abe")); }

}  // namespace sys::io
