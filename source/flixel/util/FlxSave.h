// Saved data: one record per name, each in a file in the user's data folder. Several instances of the game may share a
// file (lime/system/SavedRecord.h).
//
// A file that can't be read is renamed before a new one is written, so that the player's settings can be recovered.
#pragma once

#include "lime/system/SavedRecord.h"

namespace flixel::util {

class FlxSave : public Object {
 public:
  using Self = FlxSave;
  void construct() {}

  Record data;  // null before bind()
  String name;
  String path;
  PROPERTY_READER(bool, isBound);
  PROPERTY_READER(String, status);

  // Reads the record with this name, or creates an empty record. "path" is a subfolder of "folder", such as
  // "Company/Game". False if the file exists but can't be read.
  virtual bool bind(const String& name, const String& path = nullptr);
  // Saves the record. Returns false if the file couldn't be written; the file then keeps its previous content.
  virtual bool flush(int minFileSize = 0);
  virtual bool close(int minFileSize = 0);  // saves, then clears this object
  virtual bool erase();                     // empties the record and its file; false if writing failed
  bool isEmpty();
  virtual void destroy();
  bool get_isBound() { return static_cast<bool>(data); }
  String get_status() { return data ? "BOUND" : "EMPTY"; }

  // The folder of all records; tests replace it.
  HIDDEN static std::string folder;
  // Called with the reason when writing a record fails. Not called for further failures until all failed records have
  // been written.
  HIDDEN static inline void (*onFailure)(const String& why) = nullptr;
  HIDDEN lime::system::SavedRecord file;
};

}  // namespace flixel::util
