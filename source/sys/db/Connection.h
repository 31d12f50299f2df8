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
  // Escape a string for use in a request (SQL query), to prevent SQL injection. escape() is for strings within quotes;
  // quote() adds the quotes.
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
  sqlite3* database();  // throws if the connection is closed
  sqlite3* database_ = nullptr;
};

}  // namespace sys::db
