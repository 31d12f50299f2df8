#include "sys/db/Sqlite.h"

#include <sqlite3.h>

#include <chrono>
#include <memory>
#include <thread>

#include "runtime/Files.h"
#include "runtime/StringTools.h"

namespace sys::db {

[[noreturn]] static void fail(sqlite3* database, const String& context) {
  String reason = sqlite3_errmsg(database);
  throwValue("Sqlite error in "_s + context + ": "_s + reason);
}

Ref<Connection> Sqlite::open(const String& file) {
  std::string path = files::resolveForWriting(file.view());
  if (path.empty()) throwValue("Could not open "_s + file);  // SQLite would open a temporary database instead
  sqlite3* database = nullptr;
  if (sqlite3_open(path.c_str(), &database) != SQLITE_OK) {
    String reason = sqlite3_errmsg(database);
    sqlite3_close(database);
    throwValue("Could not open "_s + file + ": "_s + reason);
  }
  files::invalidateCache();  // the file may have been created
  return make<Connection>(database);
}

sqlite3* Connection::database() {
  if (!database_) throwError("The database is closed");
  return database_;
}

// If another connection is writing to the database, waits for a moment and returns true: the caller should retry.
// SQLite's own busy timeout can't be used: this thread would hold the global lock while it waits, but the script thread
// that is writing needs that lock to finish. Returns false after the deadline, or if this connection has a read
// transaction open: the writer can't finish before that transaction ends.
static bool sleepBeforeRetry(sqlite3* database, int answer, std::chrono::steady_clock::time_point deadline) {
  if (answer != SQLITE_BUSY || sqlite3_txn_state(database, nullptr) == SQLITE_TXN_READ) return false;
  World::Unlock unlock;
  std::this_thread::sleep_for(std::chrono::milliseconds(5));
  return std::chrono::steady_clock::now() < deadline;
}

static Value column(sqlite3_stmt* statement, int i) {
  auto bytes = [&](const void* data) {
    return std::string_view(static_cast<const char*>(data), static_cast<size_t>(sqlite3_column_bytes(statement, i)));
  };
  switch (sqlite3_column_type(statement, i)) {
    case SQLITE_INTEGER: return static_cast<int64_t>(sqlite3_column_int64(statement, i));
    case SQLITE_FLOAT: return sqlite3_column_double(statement, i);
    case SQLITE_TEXT: return String(bytes(sqlite3_column_text(statement, i)));
    case SQLITE_BLOB: {
      std::string_view data = bytes(sqlite3_column_blob(statement, i));
      return Bytes::of({data.begin(), data.end()});
    }
    default: return {};
  }
}

Ref<ResultSet> Connection::request(const String& sql) {
  Ref<ResultSet> results;
  std::string_view rest = sql.view();
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(2);
  int answer;
  // Runs all statements of the request, and returns the result of the last one.
  do {
    sqlite3_stmt* made = nullptr;
    const char* end = nullptr;
    do answer = sqlite3_prepare_v2(database(), rest.data(), static_cast<int>(rest.size()), &made, &end);
    while (sleepBeforeRetry(database_, answer, deadline));
    if (answer != SQLITE_OK) fail(database(), sql);
    std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement(made, sqlite3_finalize);
    rest.remove_prefix(end - rest.data());
    if (!made) continue;  // only white space and comments were left

    std::vector<String> names(sqlite3_column_count(made));
    for (size_t i = 0; i < names.size(); ++i) names[i] = String(sqlite3_column_name(made, static_cast<int>(i)));
    const int columns = static_cast<int>(names.size());
    sqlite3* const database = sqlite3_db_handle(made);  // not database_: another thread may close the connection
    do {
      sqlite3_reset(made);
      answer = sqlite3_step(made);
      results = make<ResultSet>(names, columns ? 0 : sqlite3_changes(database));
      for (; answer == SQLITE_ROW; answer = sqlite3_step(made))
        for (int i = 0; i < columns; ++i) results->add(column(made, i));
    } while (sleepBeforeRetry(database, answer, deadline));
    if (answer != SQLITE_DONE) fail(database, sql);
  } while (!rest.empty());
  return results ? results : make<ResultSet>(std::vector<String>(), 0);
}

void Connection::close() {
  if (database_) sqlite3_close_v2(std::exchange(database_, nullptr));
}
Connection::~Connection() {
  if (database_) sqlite3_close_v2(database_);
}

String Connection::escape(const String& text) { return StringTools::replace(text, "'"_s, "''"_s); }

String Connection::quote(const String& text) {
  // A zero byte would end the request, so strings that contain one are written in hexadecimal.
  if (text.view().find('\0') == std::string_view::npos) return "'"_s + escape(text) + "'"_s;
  return "cast(x'"_s + Bytes::ofString(text)->toHex() + "' as text)"_s;
}

int64_t Connection::lastInsertId() { return sqlite3_last_insert_rowid(database()); }
void Connection::startTransaction() { request("BEGIN TRANSACTION"_s); }
void Connection::commit() { request("COMMIT"_s); }
void Connection::rollback() { request("ROLLBACK"_s); }

}  // namespace sys::db
