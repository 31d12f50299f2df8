// Databases in a file:
//
//   var db = Sqlite.open("scores.db");
//   for (row in db.request("SELECT * FROM scores WHERE name = " + db.quote(name))) trace(row.score);
#pragma once

#include "sys/db/Connection.h"

namespace sys::db {

class Sqlite : public Object {
 public:
  static Ref<Connection> open(const String& file);  // made when missing
};

}  // namespace sys::db
