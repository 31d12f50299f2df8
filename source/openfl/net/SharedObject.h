// Persistent data: a record that a mod saves on this computer under a name, to read it when the game runs again:
//
//   var scores = SharedObject.getLocal("scores");
//   scores.data.best = 12; scores.flush();
#pragma once

#include "lime/system/SavedRecord.h"
#include "openfl/net/Companions.h"

namespace openfl::net {

class SharedObject : public Object {
 public:
  using Self = SharedObject;
  // Returns the same object for the same name and path. A file that can't be read is renamed, and its record starts
  // empty.
  static Ref<SharedObject> getLocal(const String& name, const String& localPath = nullptr, bool secure = false);

  Record data = Record::make();
  PROPERTY_READER(int, size);               // of its file, in bytes
  virtual int flush(int minDiskSpace = 0);  // throws if the file can't be written
  virtual void clear();                     // also clears the file
  virtual void close() { flush(); }
  virtual void setProperty(const String& propertyName, const Value& value = {}) { data.set(propertyName, value); }
  int get_size();

 private:
  lime::system::SavedRecord file_;
};

}  // namespace openfl::net
