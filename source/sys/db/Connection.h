#pragma once

#include "sys/db/ResultSet.h"

struct sqlite3;

namespace sys::db {

// An open database.
class Connection : public Object {
 public:
  HIDDEN void construct(sqlite3* database) { database_ = database; }
  Ref<ResultSet> request(const String& sql);
  void close();
  // Make a text safe for use in a request, against SQL injection. escape() is for texts within quotes; quote() adds the
  // quotes.
  String escape(const String& text);
  String quote(const String& text);
  int64_t lastInsertId();
  String dbName() { return "SQLite"_s; }
  void startTransaction();
  void commit();
  void rollback();

 protected:
  ~Connection() override;

 private:
  sqlite3* database();  // throws when closed
  sqlite3* database_ = nullptr;
};

}  // namespace sys::db
