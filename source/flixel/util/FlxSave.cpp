#include "flixel/util/FlxSave.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "flixel/FlxG.h"
#include "runtime/Files.h"
#include "runtime/SavedText.h"

namespace flixel::util {

static std::string userFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return data;
  return files::home() + "/.local/share";
}

std::string FlxSave::folder = userFolder();

bool FlxSave::bind(const String& name, const String& path) {
  this->name = name;
  this->path = path;
  file_ = folder;
  Array<String> folders = (path.isEmpty() ? "VantorEngine"_s : path).split("/"_s);
  for (const String& part : folders)
    if (!part.isEmpty()) file_ += "/" + files::safeName(part.view());
  file_ += "/" + files::safeName(name.view()) + ".json";
  data = Record::make();
  if (!files::isFile(file_)) return true;
  try {
    std::optional<std::string> text = files::readText(file_);
    if (!text) throwError("the file can't be opened");
    if (text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);  // the mark that some editors leave
    data = SavedText::read(*text).to<Record>();
    if (!data) throwError("it holds no record");
    return true;
  } catch (const Thrown&) {
    String reason = currentErrorText();
    std::string aside = file_ + ".damaged";
    for (int i = 2; std::filesystem::exists(aside); ++i) aside = file_ + ".damaged" + std::to_string(i);
    std::error_code failed;
    std::filesystem::rename(file_, aside, failed);
    FlxG::log->error("\"" + name + "\" could not be read and is kept as " + aside + ": " + reason);
    // Nothing may be written over what could not be set aside.
    if (failed) file_.clear();
    data = Record::make();
    return false;
  }
}

bool FlxSave::flush(int) {
  if (!data || file_.empty()) return false;
  try {
    int lost = 0;
    std::string text = SavedText::write(data, lost);
    if (lost > 0) FlxG::log->warn("\"" + name + "\" holds objects or functions, which can't be saved");
    // Settings are saved at every start and switch of mods. Slow disks take a tenth of a second to write safely.
    if (files::readText(file_) == text || files::write(file_, text)) return true;
    throwValue(String(file_ + ": " + std::strerror(errno)));
  } catch (const Thrown&) {
    FlxG::log->error("\"" + name + "\" was not saved: " + currentErrorText());
    return false;
  }
}

bool FlxSave::close(int minFileSize) {
  bool saved = flush(minFileSize);
  destroy();
  return saved;
}

bool FlxSave::erase() {
  if (!data) return false;
  data = Record::make();
  std::error_code failed;
  std::filesystem::remove(file_, failed);
  return !failed;
}

bool FlxSave::isEmpty() { return !data || data.fields().isEmpty(); }

void FlxSave::destroy() {
  data = nullptr;
  name = path = nullptr;
  file_.clear();
}

}  // namespace flixel::util
