/*
 * Writes text or bytes to disk and turns failures into messages that consist of the path and the
 * system's error text. Null means success.
 */
#include "jivo/backend/utils/SaveFile.h"

#include <cerrno>
#include <cstring>

#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"
#include "runtime/Path.h"

namespace jivo::backend::utils {

// Reads errno, so it must run directly after the failed operation, before another call can change
// it.
static String reason(const String& path) { return path + ": "_s + String(std::strerror(errno)); }

String checkWritable(const String& path) {
  // A missing folder is no error: saveFile creates it.
  if (files::find(Path::directory(path).view()).empty()) return nullptr;
  // The temporary AtomicFile lives until the whole expression is evaluated, so its destructor
  // can't change errno before reason reads it.
  return files::AtomicFile(path.view()).descriptor() < 0 ? reason(path) : String();
}

String saveFile(const String& path, const Value& content) {
  // Bytes are written unchanged; other content is written as its text.
  const Ref<Bytes> bytes = content.to<Ref<Bytes>>();
  const String text = bytes ? String() : content.toString();
  if (files::write(path.view(), bytes ? bytes->view() : text.view())) return nullptr;
  return reason(path);
}

void logUnsaved(const String& why, bool showBox) {
  const String message = "Error while trying to save the file: "_s + why;
  system::Logs::trace(message, system::Level::ERROR, ConsoleColor::RED);
  if (showBox) NativeAPI::showMessageBox("Vantor Engine Warning"_s, message, MessageBoxIcon::MSG_WARNING);
}

}  // namespace jivo::backend::utils
