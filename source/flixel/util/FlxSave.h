// Values that outlive the program: one record for each name, in a file of the user's own, which several games may
// share (lime/system/SavedRecord.h).
//
// A file that can't be read is set aside under another name before anything is written, so that a
// player's settings can be rescued.
#pragma once

#include "lime/system/SavedRecord.h"

namespace flixel::util {

class FlxSave : public Object {
 public:
  using Self = FlxSave;
  void construct() {}

  Record data;  // null before bind
  String name;
  String path;
  PROPERTY_READER(bool, isBound);
  PROPERTY_READER(String, status);

  // Reads the record of that name; an empty one when there is none. "path" is a folder below the user's
  // data, "Company/Game" for example. False when there is one that can't be read.
  virtual bool bind(const String& name, const String& path = nullptr);
  // False when it could not be written; what was stored before is then still there.
  virtual bool flush(int minFileSize = 0);
  virtual bool close(int minFileSize = 0);  // flush, then forget
  virtual bool erase();                     // what the file holds, too; false when that stays
  bool isEmpty();
  virtual void destroy();
  bool get_isBound() { return static_cast<bool>(data); }
  String get_status() { return data ? "BOUND" : "EMPTY"; }

  // Where records go; tests point it elsewhere.
  HIDDEN static std::string folder;
  // Told why a record can't be written; not again before all can be.
  HIDDEN static inline void (*onFailure)(const String& why) = nullptr;
  HIDDEN lime::system::SavedRecord file;
};

}  // namespace flixel::util
