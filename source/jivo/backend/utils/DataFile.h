// Reads optional data files. An error is logged, in a line that begins with "errorPrefix", and the result is null.
//
//   Ref<Xml> week = DataFile::xml(path, "Cannot parse week \""_s + id + ".xml\""_s);
//   if (!week) continue;
#pragma once

#include "jivo/backend/system/Logs.h"
#include "runtime/Xml.h"

namespace jivo::backend::utils {

struct DataFile {
  static Value json(const String& asset, const String& errorPrefix, int color = ConsoleColor::LIGHTGRAY);
  static Ref<Xml> xml(const String& asset, const String& errorPrefix);  // the root element
  static Ref<Xml> readXml(const String& asset);                         // like xml(), but throws errors

  // Returns the result of "read". If that throws, logs the error and returns null.
  template <class Read>
  static auto attempt(const String& errorPrefix, Read read, int color = ConsoleColor::LIGHTGRAY) -> decltype(read()) {
    try {
      return read();
    } catch (...) {
      system::Logs::trace(errorPrefix + ": "_s + currentErrorText(), system::Level::ERROR, color);
      return {};
    }
  }
};

}  // namespace jivo::backend::utils
