// Files, folders and databases as scripts use them.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "runtime/Files.h"
#include "sys/FileSystem.h"
#include "sys/db/Sqlite.h"
#include "sys/io/File.h"
#include "sys/thread/Thread.h"

namespace sys {
namespace {

using io::File;

// GoogleTest makes a new fixture for each test, so each one starts with an empty folder of its
// own.
class Files : public testing::Test {
 protected:
  Files() {
    // An array and not a pointer to a literal, because mkdtemp() writes the final name over the
    // X's.
    char name[] = "/tmp/vantor-files-XXXXXX";
    folder = String(mkdtemp(name)) + "/";
  }
  ~Files() override { std::filesystem::remove_all(folder.str()); }
  // Only joins the texts: folder already ends in a slash.
  String operator/(const char* name) const { return folder + name; }
  String folder;
};

// Paths are given in changing case, while std::filesystem, which takes names as they are, checks
// the spelling that is really on the disk.
TEST_F(Files, AreFoundWhateverTheirCase) {
  FileSystem::createDirectory(*this / "Data/Songs");
  // The folders exist as "Data/Songs", so the file has to land there and not in new folders
  // spelled as they are here. Only the new name, "New.txt", is taken as given. Backslashes
  // separate folders like slashes do.
  File::saveContent(*this / "data\\SONGS\\New.txt", "a");
  EXPECT_TRUE(std::filesystem::exists((*this / "Data/Songs/New.txt").str()));
  File::append(*this / "DATA/songs/new.TXT")->writeString("é");
  EXPECT_EQ(File::getContent(*this / "data/songs/new.txt"), "aé");
  // Source and target differ only in case. The file gets the new spelling "NEW.txt", while the
  // folders on the way keep theirs.
  FileSystem::rename(*this / "data/songs/new.txt", *this / "data/SONGS/NEW.txt");
  File::copy(*this / "data/songs/new.txt", *this / "data/songs/b.txt");
  FileSystem::createDirectory(*this / "data/songs/c");
  // The expected order ignores case: by bytes, "NEW.txt" would come before "b.txt".
  EXPECT_EQ(FileSystem::readDirectory(*this / "DATA/songs").join(" "), "b.txt c NEW.txt");
  // Three bytes for two characters: "a" takes one and "é" takes two in UTF-8.
  EXPECT_EQ(FileSystem::stat(*this / "data/songs/b.txt").get<int>("size"), 3);
  EXPECT_TRUE(FileSystem::isDirectory(*this / "data") && !FileSystem::isDirectory(*this / "data/songs/b.txt"));
  FileSystem::deleteFile(*this / "data/songs/B.txt");
  FileSystem::deleteDirectory(*this / "data/songs/C");
  EXPECT_FALSE(FileSystem::exists(*this / "data/songs/b.txt") || FileSystem::exists(*this / "data/songs/c"));
  // Renames that change nothing but case, with a slash at the end of either side, both or none.
  // Each starts from what the one before left: Data, data, DATA, dAtA. The last reaches the folder
  // through "data", though it is called "dAtA" by then.
  const char* renames[][2] = {{"Data/", "data/"}, {"data", "DATA/"}, {"DATA/", "dAtA"}, {"dAtA/songs/", "data/Songs"}};
  for (auto [from, to] : renames) FileSystem::rename(*this / from, *this / to);
  EXPECT_TRUE(std::filesystem::exists((*this / "dAtA/Songs/NEW.txt").str()));
}

// Each call has to throw a Thrown, which scripts can catch, and leave the existing file as it was.
// "below" treats a file as a folder, and "folder" can't be deleted as it still holds "file".
TEST_F(Files, ThatAreMissingThrow) {
  File::saveContent(*this / "file", "x");
  String none = *this / "none", file = *this / "file", below = *this / "file/below";
  Function cases[] = {
      Function([&] { File::getContent(none); }),
      Function([&] { File::getBytes(folder); }),
      Function([&] { File::read(none); }),
      Function([&] { File::read(folder); }),
      Function([&] { File::write(below); }),
      Function([&] { File::saveContent(below, "x"); }),
      Function([&] { File::copy(none, file); }),
      Function([&] { FileSystem::readDirectory(none); }),
      Function([&] { FileSystem::readDirectory(file); }),
      Function([&] { FileSystem::createDirectory(file); }),
      Function([&] { FileSystem::deleteFile(none); }),
      Function([&] { FileSystem::deleteDirectory(folder); }),
      Function([&] { FileSystem::rename(none, file); }),
      Function([&] { FileSystem::rename(file, none + "/"); }),
      Function([&] { FileSystem::stat(none); }),
      Function([&] { File::getContent(nullptr); }),
      Function([&] { db::Sqlite::open(below); }),
      Function([&] { File::saveContent(String(std::string_view("/tmp/a\0b", 8)), "x"); }),
  };
  // The difference of the pointers is the index of the case, which tells which call failed to
  // throw.
  for (auto& call : cases) EXPECT_THROW(call(), Thrown) << &call - cases;
  // Several cases name this file as source or target. Its old content shows that none of them
  // emptied, replaced or moved it before failing.
  EXPECT_EQ(File::getContent(file), "x");
}

TEST_F(Files, AreReadAndWrittenAsStreams) {
  Ref<io::FileOutput> output = File::write(*this / "stream");
  // Written as FE FF FF FF, lowest byte first. The byte 7 written at the start later replaces the
  // FE, which gives 0xFFFFFF07, or -249, when it is read back.
  output->writeInt32(-2);
  output->writeUInt16(65535);
  output->writeDouble(0.5);
  // Three lines: one ends in "\r\n", one is empty, and the last has no line break. readLine()
  // drops either kind of ending and still returns the last line; only the call after that throws
  // Eof.
  output->writeString("one\r\n\ntwo");
  output->seek(0, io::FileSeek::SeekBegin);
  output->writeByte(7);
  output->close();
  EXPECT_THROW(output->writeByte(1), Thrown);

  Ref<io::FileInput> input = File::read(*this / "stream");
  EXPECT_EQ(input->readInt32(), -249);
  EXPECT_EQ(input->readUInt16(), 65535);
  EXPECT_EQ(input->readDouble(), 0.5);
  EXPECT_EQ(input->readLine(), "one");
  EXPECT_EQ(input->readLine(), "");
  EXPECT_EQ(input->readLine(), "two");
  // False if nothing is thrown, and also if something other than Eof is.
  auto throwsEof = [](Function read) {
    try {
      read();
    } catch (const Thrown& error) {
      return error.value.toString() == "Eof";
    }
    return false;
  };
  EXPECT_TRUE(throwsEof([=] { input->readLine(); }));
  input->seek(-3, io::FileSeek::SeekEnd);
  EXPECT_TRUE(throwsEof([=] { input->read(2000000000); }));  // claims more than there is
  // Goes back to the last three bytes, so that the next check doesn't depend on how far the failed
  // read got.
  input->seek(-3, io::FileSeek::SeekEnd);
  EXPECT_EQ(input->readAll()->toString(), "two");
  // Three bytes from position 2 would end at 5, past the 4 that were allocated.
  EXPECT_THROW(input->readBytes(Bytes::alloc(4), 2, 3), Thrown);
}

TEST_F(Files, HoldDatabases) {
  Ref<db::Connection> base = db::Sqlite::open(*this / "scores.db");
  base->request("CREATE TABLE scores (name TEXT, points, accuracy)");
  // Values that break careless quoting: a quote that would end the text and start another
  // statement, a zero byte in the middle, and a character beyond ASCII. The second needs its
  // length given, or it would end at the zero.
  const String names[] = {"Robert'); DROP TABLE scores;--", String(std::string_view("a\0b", 3)), "é"};
  for (const String& name : names)
    base->request("INSERT INTO scores VALUES (" + base->quote(name) + ", 5000000000, 0.5)");
  EXPECT_EQ(base->lastInsertId(), 3);
  Ref<db::ResultSet> rows = base->request("SELECT * FROM scores ORDER BY rowid");
  EXPECT_EQ(rows->get_length(), 3);
  for (const String& name : names) {
    Record row = rows->next().to<Record>();
    EXPECT_EQ(row.get<String>("name"), name);
    // Five billion doesn't fit into 32 bits, so it is read as a double.
    EXPECT_EQ(row.get<double>("points"), 5e9);
    EXPECT_EQ(rows->getResult(0), name);
    EXPECT_EQ(rows->getFloatResult(2), 0.5);
  }
  EXPECT_FALSE(rows->hasNext());
  // The columns count from 0 to 2.
  EXPECT_THROW(rows->getIntResult(3), Thrown);

  base->startTransaction();
  // For a statement that changes rows, the length is the number of rows changed. The count after
  // the rollback shows that all three are back.
  EXPECT_EQ(base->request("DELETE FROM scores")->get_length(), 3);
  base->rollback();
  EXPECT_EQ(base->request("SELECT count(*) FROM scores; -- all")->getIntResult(0), 3);
  EXPECT_THROW(base->request("SELEC"), Thrown);
  base->close();
  // Closing twice is allowed; only a request after it throws.
  base->close();
  EXPECT_THROW(base->request("SELECT 1"), Thrown);
}

// Two connections to one file, both used by the thread that holds the world. The second has to let
// go of the world while it waits for the database, or the thread that commits could never run.
TEST_F(Files, ADatabaseWaitsForTheThreadThatWritesIt) {
  const World::Lock lock;
  const Ref<db::Connection> theirs = db::Sqlite::open(*this / "scores.db"),
                            ours = db::Sqlite::open(*this / "scores.db");
  theirs->request("CREATE TABLE scores (points)");
  theirs->startTransaction();
  theirs->request("INSERT INTO scores VALUES (1)");
  thread::Thread::create([theirs] { theirs->commit(); });  // needs the world for it
  // One row comes back only if the other side's insert was committed first, so this also shows
  // that the request waited.
  EXPECT_EQ(ours->request("UPDATE scores SET points = 2 RETURNING points")->results().length(), 1);

  // Both have read: the one that asks in vain has to give way.
  for (const auto& one : {theirs, ours}) one->request("BEGIN; SELECT * FROM scores");
  theirs->request("DELETE FROM scores");
  EXPECT_THROW(ours->request("DELETE FROM scores"), Thrown);
  // The loser rolls back first, so that its open read can't hold up the other's commit.
  ours->rollback();
  theirs->commit();
}

}  // namespace
}  // namespace sys
