#include "openfl/net/SharedObject.h"

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <map>

#include "lime/system/System.h"
#include "lime/utils/Log.h"
#include "runtime/Files.h"
#include "runtime/SavedText.h"

namespace openfl::net {

constexpr const char* kName = "openfl.net.SharedObject";

Ref<SharedObject> SharedObject::getLocal(const String& name, const String& localPath, bool) {
  static std::map<std::string, Ref<SharedObject>> all;
  std::string file = lime::system::System::get_applicationStorageDirectory().str() + "shared";
  for (const String& part : (localPath ? localPath : ""_s).split("/"))
    if (!part.isEmpty()) file += "/" + files::safeName(part.view());
  file += "/" + files::safeName(name.view()) + ".json";
  Ref<SharedObject>& known = all[file];
  if (!known) {
    known = make<SharedObject>();
    known->open(file);
  }
  return known;
}

void SharedObject::open(const std::string& file) {
  file_ = file;
  const auto text = files::readText(file);
  if (!text) return;
  try {
    if (const Record read = SavedText::read(String(*text)).to<Record>())
      data = read;
    else
      throwError("it holds no record");
  } catch (const Thrown&) {
    const std::string aside = file + ".damaged";
    std::error_code failed;
    std::filesystem::rename(file, aside, failed);
    files::changed();
    lime::utils::Log::error(String(file) + " can't be read and is kept as " + aside + ": " + currentErrorText(), kName);
  }
}

int SharedObject::flush(int) {
  int lost = 0;
  const std::string text = SavedText::write(data, lost);
  if (lost > 0) lime::utils::Log::warn(String(file_) + " can't hold objects or functions", kName);
  if (files::readText(file_) != text && !files::write(file_, text))
    throwValue(String(file_) + " can't be written: " + std::strerror(errno));
  return SharedObjectFlushStatus::FLUSHED;
}

void SharedObject::clear() {
  data = Record::make();
  std::error_code failed;
  std::filesystem::remove(file_, failed);
  files::changed();
}

int SharedObject::get_size() {
  std::error_code failed;
  const auto size = std::filesystem::file_size(file_, failed);
  return failed ? 0 : static_cast<int>(size);
}

}  // namespace openfl::net
