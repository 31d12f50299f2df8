/*
 * Binds a record to a JSON file and writes it back. bind() picks the file and fills "data";
 * flush() and erase() write through attempt(), which turns exceptions into a false result and
 * keeps track of the records that failed. Before bind() and after destroy() there is no data, and
 * both return false.
 */
#include "flixel/util/FlxSave.h"

#include <cstdlib>
#include <set>

#include "flixel/FlxG.h"
#include "runtime/Files.h"

namespace flixel::util {
namespace {

std::string userFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return data;
  return files::home() + "/.local/share";
}

std::set<String> failing;

// Calls "work" and returns whether it succeeded. Logs every failure, but calls onFailure only for the first.
template <class Work>
bool attempt(const FlxSave& save, Work work) {
  const String which = save.path + "/" + save.name;
  try {
    work();
    failing.erase(which);
    return true;
  } catch (const Thrown&) {
    const String why = currentErrorText();
    FlxG::log->error("\"" + save.name + "\" was not saved: " + why);
    // Must be read before the insert, or the first failure would already count as reported.
    const bool told = !failing.empty();
    failing.insert(which);
    if (!told && FlxSave::onFailure) FlxSave::onFailure(why);
    return false;
  }
}

}  // namespace

std::string FlxSave::folder = userFolder();

bool FlxSave::bind(const String& name, const String& path) {
  // Runs before the name, path and file change, so that the old data goes to the old file.
  if (name != this->name || path != this->path) flush();  // saves the previous record
  this->name = name;
  this->path = path;
  std::string place = folder;
  for (const String& part : (path.isEmpty() ? "VantorEngine"_s : path).split("/"_s))
    if (!part.isEmpty()) place += "/" + files::safeName(part.view());
  return file.open(place + "/" + files::safeName(name.view()) + ".json", data);
}

bool FlxSave::flush(int) {
  return data && attempt(*this, [&] { file.write(data); });
}

bool FlxSave::close(int minFileSize) {
  bool saved = flush(minFileSize);
  destroy();
  return saved;
}

bool FlxSave::erase() {
  // The data is replaced only after the file was erased, so a failure leaves it intact.
  return data && attempt(*this, [&] {
           file.erase();
           data = Record::make();
         });
}

bool FlxSave::isEmpty() { return !data || data.fields().isEmpty(); }

void FlxSave::destroy() {
  data = nullptr;
  name = path = nullptr;
}

}  // namespace flixel::util
