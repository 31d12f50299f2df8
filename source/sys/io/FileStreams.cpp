#include <algorithm>
#include <cerrno>
#include <cstring>

#include "sys/io/FileOutput.h"

namespace sys::io {

[[noreturn]] static void fail() { throwError(std::strerror(errno)); }

static FILE* open(FILE* file) {
  if (!file) throwError("The file is closed");
  return file;
}

static void seekIn(FILE* file, int64_t offset, FileSeek from) {
  static constexpr int kWhence[] = {SEEK_SET, SEEK_CUR, SEEK_END};
  if (fseeko(file, offset, kWhence[static_cast<int>(from)]) != 0) fail();
}

FILE* FileInput::file() { return open(file_); }

int FileInput::readBytes(const Ref<Bytes>& buffer, int position, int length) {
  if (position < 0 || length < 0 || length > buffer->get_length() - position) throwError("Outside bounds");
  size_t count = std::fread(buffer->data() + position, 1, static_cast<size_t>(length), file());
  if (!count && length) std::ferror(file_) ? fail() : throwEof();
  return static_cast<int>(count);
}

int FileInput::readByte() {
  int byte = std::getc(file());
  if (byte < 0) std::ferror(file_) ? fail() : throwEof();
  return byte;
}

void FileInput::close() {
  if (file_) std::fclose(std::exchange(file_, nullptr));
}
FileInput::~FileInput() {
  if (file_) std::fclose(file_);
}

void FileInput::seek(int64_t offset, FileSeek from) { seekIn(file(), offset, from); }
int64_t FileInput::tell() { return ftello(file()); }
bool FileInput::eof() { return std::feof(file()) != 0; }

FILE* FileOutput::file() { return open(file_); }

int FileOutput::writeBytes(const Ref<Bytes>& buffer, int position, int length) {
  if (position < 0 || length < 0 || length > buffer->get_length() - position) throwError("Outside bounds");
  size_t count = std::fwrite(buffer->data() + position, 1, static_cast<size_t>(length), file());
  if (count < static_cast<size_t>(length)) fail();
  return length;
}

void FileOutput::flush() {
  if (std::fflush(file()) != 0) fail();
}

void FileOutput::close() {
  if (file_ && std::fclose(std::exchange(file_, nullptr)) != 0) fail();
}
FileOutput::~FileOutput() {
  if (file_) std::fclose(file_);
}

void FileOutput::seek(int64_t offset, FileSeek from) { seekIn(file(), offset, from); }
int64_t FileOutput::tell() { return ftello(file()); }

}  // namespace sys::io
