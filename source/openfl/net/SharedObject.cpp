/*
 * Keeps one object per storage file, so that callers using the same name and path share one
 * record. Changes reach the file only through flush() or clear().
 */
#include "openfl/net/SharedObject.h"

#include <filesystem>
#include <map>

#include "lime/system/System.h"
#include "runtime/Files.h"

namespace openfl::net {

Ref<SharedObject> SharedObject::getLocal(const String& name, const String& localPath, bool) {
  // Holds a reference to each object until the program ends, so unsaved data survives when the
  // caller drops its own.
  static std::map<std::string, Ref<SharedObject>> all;
  std::string file = lime::system::System::get_applicationStorageDirectory().str() + "shared";
  // Empty parts are skipped: "a//b" and "/a/b" lead to the same folder.
  for (const String& part : (localPath ? localPath : ""_s).split("/"))
    if (!part.isEmpty()) file += "/" + files::safeName(part.view());
  file += "/" + files::safeName(name.view()) + ".json";
  Ref<SharedObject>& known = all[file];
  if (!known) {
    known = make<SharedObject>();
    known->file_.open(file, known->data);
  }
  return known;
}

int SharedObject::flush(int) {
  file_.write(data);
  return SharedObjectFlushStatus::FLUSHED;
}

void SharedObject::clear() {
  file_.erase();
  data = Record::make();
}

int SharedObject::get_size() {
  std::error_code failed;
  // This overload reports errors instead of throwing, so a missing file has size 0. Unsaved
  // changes aren't counted.
  const auto size = std::filesystem::file_size(file_.path(), failed);
  return failed ? 0 : static_cast<int>(size);
}

}  // namespace openfl::net
