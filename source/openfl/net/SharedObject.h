// Small things that a mod wants to know the next time: a record with a name, kept on this computer.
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
  // The same object for the same name. One whose file can't be read begins empty, and the file is set aside.
  static Ref<SharedObject> getLocal(const String& name, const String& localPath = nullptr, bool secure = false);

  Record data = Record::make();
  PROPERTY_READER(int, size);               // of its file, in bytes
  virtual int flush(int minDiskSpace = 0);  // throws when it can't be written
  virtual void clear();                     // what its file holds, too
  virtual void close() { flush(); }
  virtual void setProperty(const String& propertyName, const Value& value = {}) { data.set(propertyName, value); }
  int get_size();

 private:
  lime::system::SavedRecord file_;
};

}  // namespace openfl::net
