/*
 * Checks how files are found, listed, read and saved, each time in a new folder under /tmp. Names
 * are looked up whatever their case, and folders that differ only in case act as one, but an exact
 * match comes first. Where files made by other means are then asked for in another case, the test
 * calls invalidateCache before, as lookups may rest on an earlier reading of the folder. The last
 * tests are about saving: what it clears away, what it refuses and what it leaves as it was.
 */
#include "runtime/Files.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace {

namespace fs = std::filesystem;

// mkdtemp writes the real name over the X's in place. The slash at the end lets names simply be
// appended, and the destructor removes everything.
struct Folder {
  std::string path = "/tmp/vantor-XXXXXX";
  Folder() { path = std::string(mkdtemp(path.data())) + "/"; }
  ~Folder() { fs::remove_all(path); }
};

TEST(Files, AreFoundInAnyCaseAndKeepTheirNames) {
  Folder folder;
  ASSERT_TRUE(files::write(folder.path + "Songs/Ärger.TXT", "1"));
  ASSERT_TRUE(files::write(folder.path + "songs/ärger.txt", "2"));  // the same file
  const std::string real = folder.path + "Songs/Ärger.TXT";
  for (const char* asked : {"Songs/Ärger.TXT", "sONGS/äRGER.txt", "songs\\ärger.txt", "songs//../SONGS/./ärger.txt"})
    EXPECT_TRUE(fs::equivalent(files::find(folder.path + asked), real)) << asked;
  EXPECT_EQ(files::readText(real), "2");
  // The part that exists gets its real spelling, and what is still to be made keeps the spelling
  // asked for.
  EXPECT_EQ(files::resolveForWriting(folder.path + "SONGS/new/B"), folder.path + "Songs/new/B");

  // With both there, each is itself.
  fs::copy_file(real, folder.path + "Songs/ärger.txt");
  files::invalidateCache();
  EXPECT_EQ(files::find(folder.path + "songs/ärger.txt"), folder.path + "Songs/ärger.txt");
  for (const char* none : {"", "none", "Songs/Ärger.TXT/", "Songs/Ärger.TXT/x"})
    EXPECT_EQ(files::find(*none ? folder.path + none : ""), "") << none;
}

// Songs and difficulties are asked for in lower case, whatever their letters.
TEST(Files, AreFoundByWhatTextsCallLowerCase) {
  Folder folder;
  // Changing only ASCII letters isn't enough here. ẞ has three bytes and its small form two, and 𐐀
  // doesn't even fit into one 16-bit unit.
  for (const char* name : {"Ấm áp", "İstanbul", "Ωmega", "ЖИЗНЬ", "ẞTRASSE", "𐐀deseret"}) {
    ASSERT_TRUE(files::write(folder.path + name, name));
    const std::string asked = folder.path + String(name).toLowerCase().str();
    EXPECT_EQ(files::readText(asked), name);
    EXPECT_EQ(files::resolveForWriting(asked), folder.path + name) << "not a second one beside it";
  }
  std::ofstream(folder.path + "\xC4RGER") << "no UTF-8";
  files::invalidateCache();
  EXPECT_EQ(files::readText(folder.path + "\xC4rger"), "no UTF-8");
}

// What one system keeps in one folder, another unpacks into two.
TEST(Files, OfFoldersThatDifferInCaseAreTogether) {
  Folder folder;
  // Each file contains its own path, so the text read shows which of them was found.
  for (const char* name : {"data/a", "Data/b", "data/sub/c", "Data/Sub/d", "DATA/sub/a", "data/E", "Data/E"}) {
    fs::create_directories(fs::path(folder.path + name).parent_path());
    std::ofstream(folder.path + name) << name;
  }
  files::invalidateCache();
  struct {
    // The spelling asked for wins where it exists, as with E. Otherwise the other folders are
    // searched, at each level: sub/a is only in DATA.
    const char *asked, *found;
  } cases[] = {{"data/b", "Data/b"},         {"data/SUB/d", "Data/Sub/d"}, {"Data/sub/C", "data/sub/c"},
               {"data/sub/a", "DATA/sub/a"}, {"Data/E", "Data/E"},         {"data/none", ""}};
  for (auto& c : cases) EXPECT_EQ(files::readText(folder.path + c.asked).value_or(""), c.found) << c.asked;
  // Each name comes once, sorted without regard to case, and sub and Sub are one entry. The plain
  // list below still shows all three folders.
  EXPECT_EQ(files::listMerged(folder.path + "data"), (std::vector<std::string>{"a", "b", "E", "Sub"}));
  EXPECT_EQ(files::listMerged(folder.path + "dATA/sub/"), (std::vector<std::string>{"a", "c", "d"}));
  EXPECT_EQ(files::listMerged(folder.path).size(), 1u);
  EXPECT_EQ(files::list(folder.path).size(), 3u);
}

TEST(Files, WhatTheKilledLeftGoesWithTheNextSave) {
  Folder folder;
  // The number at the end is the process that was saving. 4194999 is above the highest that Linux
  // gives out, so its owner can't be alive, while process 1 always is. An ending that is no
  // number, or another file's leftover, stays.
  for (const char* name : {"a.json.new-4194999", "a.json.new-x", "a.json.1", "b.json.new-4194999"})
    std::ofstream(folder.path + name) << "";
  std::ofstream(folder.path + "a.json.new-1") << "somebody else's, who is at work";
  ASSERT_TRUE(files::write(folder.path + "a.json", "1"));
  EXPECT_EQ(files::list(folder.path),
            (std::vector<std::string>{"a.json", "a.json.1", "a.json.new-1", "a.json.new-x", "b.json.new-4194999"}));
}

TEST(Files, ReadingNeverWaitsAndWritingKeepsLinksAndRights) {
  Folder folder;
  // Opening a pipe to read would wait for a writer, so it has to be refused before that. Writing
  // must not put a plain file in its place either.
  ASSERT_EQ(mkfifo((folder.path + "pipe").c_str(), 0666), 0);
  EXPECT_FALSE(files::read(folder.path + "pipe"));
  EXPECT_FALSE(files::read(folder.path));
  EXPECT_FALSE(files::write(folder.path + "pipe", "1"));
  EXPECT_TRUE(fs::is_fifo(folder.path + "pipe"));

  ASSERT_TRUE(files::write(folder.path + "real", "1"));
  chmod((folder.path + "real").c_str(), 0640);
  fs::create_symlink("real", folder.path + "link");
  // The save has to reach the file behind the link. Replacing the name itself would turn the link
  // into a file of its own and lose the rights set above.
  ASSERT_TRUE(files::write(folder.path + "link", "2"));
  EXPECT_TRUE(fs::is_symlink(folder.path + "link"));
  EXPECT_EQ(files::readText(folder.path + "real"), "2");
  EXPECT_EQ(static_cast<int>(fs::status(folder.path + "real").permissions()), 0640);
  EXPECT_FALSE(files::write(folder.path + "real/below", "3"));
  EXPECT_EQ(files::list(folder.path), (std::vector<std::string>{"link", "pipe", "real"}));

  // Whoever protects a file means it, but root may write everything.
  chmod((folder.path + "real").c_str(), 0444);
  // Anyone may now add and replace names in the folder, so a refusal can only come from the file's
  // own rights.
  chmod(folder.path.c_str(), 0777);
  constexpr uid_t kNobody = 65534;
  const uid_t user = getuid();
  // Root steps down to another user but keeps 0 as the saved id, without which the way back below
  // would be barred. Other users stay who they are.
  ASSERT_EQ(user ? 0 : setresuid(kNobody, kNobody, 0), 0);
  EXPECT_FALSE(files::write(folder.path + "real", "3"));
  EXPECT_EQ(errno, EACCES);
  EXPECT_TRUE(files::write(folder.path + "other", "3"));
  ASSERT_EQ(user ? 0 : setresuid(0, 0, 0), 0);
  EXPECT_EQ(files::readText(folder.path + "real"), "2");
}

}  // namespace
