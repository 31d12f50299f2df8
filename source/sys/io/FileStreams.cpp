/*
 * Implements both file streams on top of C's FILE. Methods check their arguments, take their own
 * reference with requireOpen(), and then transfer, without the global lock if the amount is large.
 * If another thread closes the stream meanwhile, the FILE is closed only when the last reference
 * is gone. System errors are thrown by fail(), while reading at the end throws through throwEof().
 */
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <memory>

#include "sys/io/FileOutput.h"

namespace sys::io {
namespace {

using Shared = std::shared_ptr<FILE>;

[[noreturn]] void fail() { throwError(std::strerror(errno)); }

// Throws if the file is closed. The returned pointer keeps the file open, because another thread may close the stream
// during a call.
Shared requireOpen(const Shared& file) {
  if (!file) throwError("The file is closed");
  return file;
}

void check(const Ref<Bytes>& buffer, int position, int length) {
  // Subtracts instead of adding, because position + length could overflow. With 10 bytes, position
  // 8 and length 3, 3 > 2 throws.
  if (position < 0 || length < 0 || length > buffer->get_length() - position) throwError("Outside bounds");
}

// Releases the global lock for transfers that are larger than the stream's buffer, because disks can be slow.
template <class Work>
auto unlockedIfLarge(int length, Work work) {
  // While unlocked, "work" may use only what its caller holds itself, such as "held" and "file" in
  // readBytes().
  if (length < 4096) return work();
  World::Unlock unlock;
  return work();
}

void seekIn(const Shared& file, int64_t offset, FileSeek from) {
  // In the order of the values of FileSeek, which are used as the index.
  static constexpr int kWhence[] = {SEEK_SET, SEEK_CUR, SEEK_END};
  if (fseeko(requireOpen(file).get(), offset, kWhence[static_cast<int>(from)]) != 0) fail();
}

}  // namespace

int FileInput::readBytes(const Ref<Bytes>& buffer, int position, int length) {
  check(buffer, position, length);
  // Keeps the bytes alive while the lock is released, even if the caller's reference changes.
  Ref<Bytes> held = buffer;
  Shared file = requireOpen(file_);
  size_t count = unlockedIfLarge(length, [&] { return std::fread(held->data() + position, 1, length, file.get()); });
  // Fewer bytes than requested are a normal result. Only zero bytes throw, unless zero were
  // requested.
  if (!count && length) std::ferror(file.get()) ? fail() : throwEof();
  return static_cast<int>(count);
}

int FileInput::readByte() {
  int byte = std::getc(requireOpen(file_).get());
  if (byte < 0) std::ferror(file_.get()) ? fail() : throwEof();
  return byte;
}

void FileInput::close() { file_.reset(); }
void FileInput::seek(int64_t offset, FileSeek from) { seekIn(file_, offset, from); }
int64_t FileInput::tell() { return ftello(requireOpen(file_).get()); }
bool FileInput::eof() { return std::feof(requireOpen(file_).get()) != 0; }

int64_t FileInput::size() {
  struct stat status;
  if (fstat(fileno(requireOpen(file_).get()), &status) != 0) fail();
  return status.st_size;
}

Ref<Bytes> FileInput::readAt(int64_t position, int length) {
  Shared file = requireOpen(file_);
  Ref<Bytes> bytes = Bytes::alloc(length);
  // "io::" is needed because the method of the same name hides the function.
  if (!unlockedIfLarge(length, [&] { return io::readAt(file.get(), position, bytes->data(), length); })) throwEof();
  return bytes;
}

// pread() has its own position and bypasses the stream's buffer, so the stream isn't disturbed. It
// may return less than requested, hence the loop; 0 means the end of the file.
bool readAt(FILE* file, int64_t position, uint8_t* to, size_t length) {
  while (length > 0) {
    ssize_t count = pread(fileno(file), to, length, position);
    if (count < 0 && errno == EINTR) continue;
    if (count < 1) return false;
    position += count;
    to += count;
    length -= static_cast<size_t>(count);
  }
  return true;
}

int FileOutput::writeBytes(const Ref<Bytes>& buffer, int position, int length) {
  check(buffer, position, length);
  Ref<Bytes> held = buffer;
  Shared file = requireOpen(file_);
  size_t count = unlockedIfLarge(length, [&] { return std::fwrite(held->data() + position, 1, length, file.get()); });
  // A partial write counts as a failure, so a normal return means that all bytes were accepted.
  if (count < static_cast<size_t>(length)) fail();
  return length;
}

void FileOutput::flush() {
  if (std::fflush(requireOpen(file_).get()) != 0) fail();
}

void FileOutput::close() {
  // Emptying file_ first leaves the stream closed even if flushing fails, and makes a second
  // close() do nothing. The explicit flush is needed because the result of fclose() is lost in the
  // shared pointer.
  Shared file = std::move(file_);
  if (file && std::fflush(file.get()) != 0) fail();
}

void FileOutput::seek(int64_t offset, FileSeek from) { seekIn(file_, offset, from); }
int64_t FileOutput::tell() { return ftello(requireOpen(file_).get()); }

}  // namespace sys::io
