// SQLite databases:
//
//   var db = Sqlite.open("scores.db");
//   for (row in db.request("SELECT * FROM scores WHERE name = " + db.quote(name))) trace(row.score);
#pragma once

#include "sys/db/Connection.h"

namespace sys::db {

class Sqlite : public Object {
 public:
  static Ref<Connection> open(const String& file);  // creates the file if it doesn't exist
};

}  // namespace sys::db
