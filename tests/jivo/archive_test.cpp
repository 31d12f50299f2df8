// Archives: ours read back, strangers' refused when they lie.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "Shell.h"
#include "jivo/backend/assets/ZipFolderLibrary.h"
#include "jivo/backend/utils/SysZip.h"
#include "jivo/backend/utils/ZipUtil.h"
#include "runtime/Files.h"
#include "runtime/Packing.h"

namespace jivo::backend::utils {
namespace {

// Builds zip archives byte by byte, honest and lying ones, and checks what the readers, the
// unpacker and the packer make of them. Numbers go in with the lowest byte first, so 0x04034B50 in
// 4 bytes becomes "PK\3\4"; sizes above 4 are filled up with zeros. stored() and packed() make
// truthful entries, a test then spoils single fields, and archive() sets them down with the
// directory behind. Each test works in a temporary folder of its own, which goes away with it.
void put(std::string& out, int size, uint32_t number) {
  for (; size > 0; --size, number >>= 8) out += static_cast<char>(number);
}

// fileSize and dataSize go into the header in front of the data only. The directory gets the true
// length of data and wholeSize, so a test can make the two places disagree.
struct Entry {
  std::string name, data;  // as they stand in the archive
  int method = 0, flags = 0;
  uint32_t fileSize = 0, dataSize = 0;
  // extra stands between the name and the data, behind right after the data. The directory
  // mentions neither.
  std::string extra = {}, behind = {};
  // wholeSize takes its value when the entry is made; changing fileSize later leaves it as it was.
  uint32_t wholeSize = fileSize, mode = 0;  // as the directory tells them
};
Entry stored(const std::string& name, const std::string& text) {
  auto size = static_cast<uint32_t>(text.size());
  return {name, text, 0, 0, size, size};
}
// Method 8 is deflate. dataSize counts the packed bytes, fileSize those of the text.
Entry packed(const std::string& name, const std::string& text) {
  auto data = packing::pack(text, 1);
  return {name, {data.begin(), data.end()},         8,
          0,    static_cast<uint32_t>(text.size()), static_cast<uint32_t>(data.size())};
}

std::string archive(const std::vector<Entry>& entries) {
  std::string out, directory;
  for (const Entry& entry : entries) {
    // The 14 bytes that the header and the directory have in common, from the needed version to
    // the checksum.
    std::string both;
    put(both, 2, 20);
    put(both, 2, entry.flags);
    put(both, 2, entry.method);
    // 13:05:08, as seconds are counted in twos. The date below is 2024-02-29, as years are counted
    // from 1980.
    put(both, 2, 13 << 11 | 5 << 5 | 4);
    put(both, 2, 44 << 9 | 2 << 5 | 29);
    put(both, 4, 7);  // a checksum that nobody checks
    put(directory, 4, 0x02014B50);
    // Made on Unix, which gives the upper half of the attributes below its meaning: the file's
    // mode.
    put(directory, 2, 3 << 8);
    directory += both;
    put(directory, 4, static_cast<uint32_t>(entry.data.size()));
    put(directory, 4, entry.wholeSize);
    put(directory, 2, static_cast<uint32_t>(entry.name.size()));
    put(directory, 8, 0);
    put(directory, 4, entry.mode << 16);
    // Must come before out grows by this entry: its size is now the place where the entry's header
    // will begin, 0 for the first.
    put(directory, 4, static_cast<uint32_t>(out.size()));
    directory += entry.name;
    put(out, 4, 0x04034B50);
    out += both;
    put(out, 4, entry.dataSize);
    put(out, 4, entry.fileSize);
    put(out, 2, static_cast<uint32_t>(entry.name.size()));
    put(out, 2, static_cast<uint32_t>(entry.extra.size()));
    out += entry.name + entry.extra + entry.data + entry.behind;
  }
  const auto place = static_cast<uint32_t>(out.size());
  out += directory;
  put(out, 4, 0x06054B50);
  // Disk numbers and entry counts all stay 0, so a reader has to go by the size and place of the
  // directory that follow.
  put(out, 8, 0);
  put(out, 4, static_cast<uint32_t>(directory.size()));
  put(out, 4, place);
  return out + std::string(2, '\0');
}

class Archives : public testing::Test {
 protected:
  Archives() {
    // An array and not a pointer to a literal, since mkdtemp() writes the final name over the X's.
    char name[] = "/tmp/vantor-archives-XXXXXX";
    folder = std::string(mkdtemp(name)) + "/";
  }
  // Links are removed themselves and not followed, which matters for the tests that link back into
  // this folder.
  ~Archives() override { std::filesystem::remove_all(folder); }
  String write(const std::string& name, const std::string& content) const {
    EXPECT_TRUE(files::write(folder + name, content));
    return String(folder + name);
  }
  std::string read(const std::string& name) const { return files::readText(folder + name).value_or("(none)"); }
  // A space follows each name, and a folder holds its content in brackets: a file "link" in
  // "folder" gives "folder/(link ) ".
  std::string tree(const std::string& below) const {
    std::string names;
    for (const std::string& name : files::list(folder + below))
      names += name + (files::isFolder(folder + below + "/" + name) ? "/(" + tree(below + "/" + name) + ")" : "") + " ";
    return names;
  }
  // How reading the archive ends, for both readers.
  String fault(const std::vector<Entry>& entries) const {
    String path = write("fault.zip", archive(entries));
    Ref<ZipReader> reader = ZipUtil::openZip(path);
    // This reader does not throw: it keeps the reason in error() and hands out nothing, not even
    // the good entries before the bad one.
    EXPECT_EQ(reader->read().length(), 0);
    try {
      Ref<SysZip> zip = SysZip::openFromFile(path);
      // Twice, as a failed read must not leave half a list that the next call would return. The
      // third call gives the error to the catch below; null comes back only if it does not throw.
      for (int attempt = 0; attempt < 2; ++attempt) EXPECT_THROW(zip->read(), Thrown);
      zip->read();
      return nullptr;
    } catch (const Thrown& error) {
      EXPECT_EQ(error.value, reader->error());
      return error.value.toString();
    }
  }
  std::string folder;
};

TEST_F(Archives, AreReadEntryByEntry) {
  String path = write("a.zip", archive({stored("a.txt", "plain"), packed("b/ü.txt", std::string(100000, 'x'))}));
  Ref<SysZip> zip = SysZip::openFromFile(path);
  Array<Record> entries = zip->read();
  ASSERT_EQ(entries.length(), 2);
  EXPECT_EQ(zip->read(), entries);
  EXPECT_EQ(entries[1].get<String>("fileName"), "b/ü.txt");
  EXPECT_EQ(entries[0]["fileTime"].toString(), "2024-02-29 13:05:08");
  // The header takes 30 bytes and the name "a.txt" 5, so the data begins at 35.
  EXPECT_EQ(entries[0].get<int>("seekPos"), 35);
  EXPECT_EQ(zip->unzipEntry(entries[1])->get_length(), 100000);
  EXPECT_EQ(zip->unzipEntry(entries[0])->toString(), "plain");
  zip->dispose();
  EXPECT_THROW(zip->unzipEntry(entries[0]), Thrown);

  Ref<SysZip> empty = SysZip::openFromFile(write("empty.zip", archive({})));
  EXPECT_EQ(empty->read().length(), 0);
}

TEST_F(Archives, WrittenInOneGoAreReadWhole) {
  // Makes an entry as a writer does that cannot go back: flag 8 says that checksum and sizes
  // follow the data, with or without a signature before them.
  auto described = [](Entry entry, bool signature) {
    entry.flags = 8;
    // A stored entry keeps its sizes, since nothing in plain data marks its end as deflate does.
    if (entry.method) entry.dataSize = entry.fileSize = 0;
    if (signature) put(entry.behind, 4, 0x08074B50);
    // Differs from the 7 in the header, so the check of crc32 below shows which of the two was
    // taken.
    put(entry.behind, 4, 99);
    put(entry.behind, 4, 0);
    put(entry.behind, 4, 0);
    return entry;
  };
  std::string noise;
  // The product wraps at 32 bits, and its bits 13 to 20 become the character: for i = 1 it is
  // 0xBB. The bytes vary, yet are the same on every run.
  for (int i = 0; i < 200000; ++i) noise += static_cast<char>(i * 2654435761u >> 13);
  String path = write("a.zip", archive({described(packed("a", noise), true), described(packed("b", "bb"), false),
                                        described(stored("c", "c"), true), packed("d", noise)}));
  Array<Record> entries = ZipUtil::openZip(path)->read();
  ASSERT_EQ(entries.length(), 4);
  EXPECT_EQ(entries[0].get<Ref<Bytes>>("data")->view(), noise);
  EXPECT_EQ(entries[0].get<int>("crc32"), 99);
  EXPECT_EQ(entries[1].get<Ref<Bytes>>("data")->toString(), "bb");
  EXPECT_EQ(entries[2].get<Ref<Bytes>>("data")->toString(), "c");
  // The size of this one was known, so it was left packed. unzip() writes its result back into the
  // record, which is why a second call finds it done.
  EXPECT_EQ(ZipUtil::unzip(entries[3])->view(), noise);
  EXPECT_FALSE(entries[3].get<bool>("compressed"));
  EXPECT_EQ(ZipUtil::unzip(entries[3]), entries[3].get<Ref<Bytes>>("data"));

  // On disk they are found by the directory, where it can be believed.
  Ref<SysZip> zip = SysZip::openFromFile(path);
  ASSERT_EQ(zip->read().length(), 4);
  EXPECT_EQ(zip->unzipEntry(zip->read()[0])->view(), noise);
  EXPECT_EQ(zip->unzipEntry(zip->read()[1])->toString(), "bb");
  EXPECT_EQ(zip->unzipEntry(zip->read()[2])->toString(), "c");
  EXPECT_EQ(zip->unzipEntry(zip->read()[3])->view(), noise);
  Entry large = packed("large", noise);
  // Only the header claims this; the directory still has the true sizes from when the entry was
  // made.
  large.dataSize = large.fileSize = 0xFFFFFFFF;
  zip = SysZip::openFromFile(write("b.zip", archive({large, stored("c", "c")})));
  ASSERT_EQ(zip->read().length(), 2);
  EXPECT_EQ(zip->unzipEntry(zip->read()[0])->view(), noise);
  std::string content = read("a.zip"), without = content.substr(0, content.find("PK\1\2"));
  for (const uint32_t size : {400000u, 0xFFFFFFF0u}) {
    std::string lie;
    put(lie, 4, size);
    // 20 bytes into the directory stands the packed size of its first entry. The data begins at
    // 31, and 31 + 0xFFFFFFF0 wraps to 15 in 32 bits, so a check that adds them carelessly would
    // let it pass.
    EXPECT_THROW(SysZip::openFromFile(write("b.zip", content.replace(without.size() + 20, 4, lie)))->read(), Thrown);
  }
  EXPECT_THROW(SysZip::openFromFile(write("b.zip", without))->read(), Thrown);
  // An end record of zeros tells of an empty directory at place 0. That is true of empty.zip
  // above, but here entries stand before it.
  EXPECT_THROW(SysZip::openFromFile(write("b.zip", without + "PK\5\6" + std::string(18, '\0')))->read(), Thrown);
}

TEST_F(Archives, AreModsHoweverTheirNamesAreWritten) {
  for (const char* name : {"Data/Names.txt", "Data\\Names.txt", "./Data/Names.txt", "/data//Names.txt"}) {
    const String path = write("mod.zip", archive({stored(name, "found"), stored("Data/", "")}));
    const auto mod = make<assets::ZipFolderLibrary>(path, "mod");
    EXPECT_TRUE(mod->exists("assets/data/names.txt")) << name;
    // Names keep their case in lists though lookups ignore it, and the folder appears once,
    // although both entries speak of it.
    EXPECT_EQ(mod->getFolders("assets/").join(",") + "/" + mod->getFiles("assets/data").join(","), "Data/Names.txt")
        << name;
    EXPECT_TRUE(mod->exists("assets/images/../data") && !mod->exists("assets/dat")) << name;
  }
}

TEST_F(Archives, ThatLieAreRefused) {
  // All are copied before any is changed, so each has just its own fault.
  Entry encrypted = stored("a", "x"), odd = encrypted, backwards = encrypted, endless = encrypted, extra = encrypted;
  encrypted.flags = 1;
  odd.method = 12;
  // 4294967236 as it stands; taken as signed, it would lead 60 bytes back. The next one fits a
  // signed number, and only the end of the file refutes it.
  backwards.dataSize = static_cast<uint32_t>(-60);
  endless.dataSize = 2000000000;
  // Field 1 claims 5 bytes, but only one follows. The length is given because the text contains
  // zeros.
  extra.extra = std::string("\1\0\5\0x", 5);
  EXPECT_EQ(fault({encrypted}), "Unsupported flags 1");
  EXPECT_EQ(fault({stored("fine", "x"), odd}), "Unsupported compression 12");
  EXPECT_EQ(fault({backwards}), "Invalid Zip Data");
  EXPECT_EQ(fault({extra}), "Invalid extra fields data");
  EXPECT_THROW(SysZip::openFromFile(write("a.zip", archive({endless})))->read(), Thrown);
  EXPECT_THROW(SysZip::openFromFile(write("a.zip", ""))->read(), Thrown);
  // Without an archive there is no progress to report, so this throws at once; damage within an
  // entry is told in progress->error, as below.
  EXPECT_THROW(ZipUtil::uncompressZip(ZipUtil::openZip(write("a.zip", "no zip")), String(folder + "out")), Thrown);

  Entry larger = packed("a", "twelve bytes"), smaller = larger, cut = larger;
  larger.fileSize = 2000000000;
  smaller.fileSize = 10;
  // Data and size shrink together, so the sizes agree and only the packed stream shows that its
  // end is gone.
  cut.data.resize(cut.dataSize -= 3);
  for (const Entry& lie : {larger, smaller, cut}) {
    Ref<SysZip> zip = SysZip::openFromFile(write("a.zip", archive({lie})));
    EXPECT_THROW(zip->unzipEntry(zip->read()[0]), Thrown);
    auto progress = ZipUtil::uncompressZip(ZipUtil::openZip(String(folder + "a.zip")), String(folder + "out"));
    EXPECT_TRUE(progress->done && progress->error->message == "Invalid compressed data for a");
  }
}

TEST_F(Archives, NeverWriteOutsideTheirFolder) {
  write("secret", "mine");
  std::filesystem::create_directory(folder + "out");
  // These links are there before anything is unpacked, so names without any ".." can lead outside
  // as well.
  std::filesystem::create_directory_symlink(folder, folder + "out/link");
  std::filesystem::create_symlink(folder + "secret", folder + "out/file");
  for (const char* name : {"../secret", "a/../../secret", "..\\secret", "/tmp/secret", "C:\\secret", "link/secret",
                           "x/../link/secret", "file", "a/../.."}) {
    String path = write("a.zip", archive({stored("before", "b"), stored(name, "theirs")}));
    auto progress = ZipUtil::uncompressZip(ZipUtil::openZip(path), String(folder + "out"));
    EXPECT_TRUE(progress->done && progress->error) << name;
    EXPECT_EQ(read("secret"), "mine") << name;
    EXPECT_EQ(read("out/before"), "b");
    // Counted from 0, this is the refused entry: unpacking stops there and keeps what came before.
    EXPECT_EQ(progress->get_curFile(), 1);
  }
}

// As the usual tools write them: the directory says that an entry is a link, and its content is the place.
TEST_F(Archives, ThatLinkElsewhereAreRefused) {
  // The link would lie in out/folder, so "../../secret" leaves out while "../beside.txt" stays
  // within. The accepted one comes last, since nothing empties out between the rounds.
  for (const auto& [target, refused] : {std::pair("../../secret", true), {"/etc", true}, {"../beside.txt", false}}) {
    Entry link = stored("folder/link", target);
    // 0120000 marks a symbolic link, 0777 its permissions.
    link.mode = 0120777;
    auto progress = ZipUtil::uncompressZip(ZipUtil::openZip(write("a.zip", archive({link}))), String(folder + "out"));
    EXPECT_EQ(static_cast<bool>(progress->error), refused) << target;
    EXPECT_EQ(tree("out"), refused ? "folder/() " : "folder/(link ) ") << target;
  }
}

TEST_F(Archives, UnpackIntoFolders) {
  String path =
      write("a.zip", archive({stored("songs/", ""), stored("songs/a b /x.txt", "1"), packed("Songs\\y.txt", "2"),
                              stored("other/./../z.txt", "3"), stored("songs/a b /x.txt", "4")}));
  auto progress = ZipUtil::uncompressZip(ZipUtil::openZip(path), String(folder + "new/out"));
  EXPECT_FALSE(progress->error);
  // "Songs\y.txt" joins the songs folder that is already there, and "other/./../z.txt" is resolved
  // without leaving a folder "other".
  EXPECT_EQ(tree("new"), "out/(songs/(a b /(x.txt ) y.txt ) z.txt ) ");
  EXPECT_EQ(read("new/out/songs/a b /x.txt"), "4");
  EXPECT_EQ(progress->get_percentage(), 1);

  // With a prefix the last comes first, so the first entry of a name wins.
  ZipUtil::uncompressZip(ZipUtil::openZip(path), String(folder + "part"), "songs/a");
  EXPECT_EQ(tree("part"), "songs/(a b /(x.txt ) ) ");
  EXPECT_EQ(read("part/songs/a b /x.txt"), "1");
}

TEST_F(Archives, PackFolders) {
  for (const char* name : {"in/.GIT/config", "in/ReadMe.TXT", "in/a.txt", "in/sub/b.txt", "in/sub/deep/c.txt"})
    write(name, name);
  // A loop: following it would never end. The expected names show that it is left out.
  std::filesystem::create_directory_symlink(folder + "in", folder + "in/sub/again");
  // Slashes around a prefix do not count, and backslashes become slashes. The whitelist has to be
  // in lower case: "README.TXT" lets nothing in, "readme.txt" admits ReadMe.TXT.
  struct {
    const char* prefix;
    Array<String> whitelist;
    const char* names;
  } cases[] = {
      {nullptr, nullptr, "a.txt,sub/b.txt,sub/deep/c.txt"},
      {"///", {"README.TXT"}, "a.txt,sub/b.txt,sub/deep/c.txt"},
      {"\\mods\\x\\", {"readme.txt"}, "mods/x/a.txt,mods/x/ReadMe.TXT,mods/x/sub/b.txt,mods/x/sub/deep/c.txt"},
  };
  for (auto& c : cases) {
    Ref<ZipWriter> writer = ZipUtil::createZipFile(String(folder + "a.zip"));
    auto progress = ZipUtil::writeFolderToZip(writer, String(folder + "in"), c.prefix, nullptr, c.whitelist);
    writer->close();
    EXPECT_FALSE(progress->error);
    EXPECT_EQ(progress->get_curFile(), progress->fileCount - 1);
    Ref<SysZip> zip = SysZip::openFromFile(String(folder + "a.zip"));
    auto names = Array<String>::make();
    for (const Record& entry : zip->read()) names.push(entry.get<String>("fileName"));
    EXPECT_EQ(names.join(","), c.names);
    EXPECT_EQ(zip->unzipEntry(zip->read()[0])->toString(), "in/a.txt");
  }
  EXPECT_EQ(std::system(("python3 -m zipfile -t " + shellWord(folder + "a.zip") + " > /dev/null").c_str()), 0);

  auto missing = ZipUtil::writeFolderToZip(ZipUtil::createZipFile(String(folder + "b.zip")), String(folder + "none"));
  EXPECT_TRUE(missing->done && missing->error);

  // The old one stays until the new one is whole.
  const std::string old = read("a.zip");
  auto half = ZipUtil::createZipFile(String(folder + "a.zip"));
  half->writeFile(Record{{"fileName", "x"}, {"data", Bytes::ofString("x")}});
  half->flush();
  EXPECT_EQ(read("a.zip"), old);
  // Writing, flushing and closing do not make an archive whole, so the old one remains, and the
  // count below shows that no unfinished file stays beside it.
  half->close();
  half = nullptr;
  EXPECT_EQ(read("a.zip"), old);
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 2) << "a.zip and in";
  // writeFolderToZip() completes the archive by itself. It differs from the old one, which had a
  // prefix and the whitelisted file.
  ZipUtil::writeFolderToZip(ZipUtil::createZipFile(String(folder + "a.zip")), String(folder + "in"));  // never closed
  EXPECT_NE(read("a.zip"), old);
  EXPECT_EQ(ZipUtil::arrayToList({1, 2, 3})->toString(), "{3, 2, 1}");
}

TEST_F(Archives, LeaveTheWorldToOthersMeanwhile) {
  std::string noise;
  for (int i = 0; i < 3000000; ++i) noise += static_cast<char>(i * 2654435761u >> 13);
  // 24 million bytes in all, so that the work is still going on when wait() first looks.
  for (int i = 0; i < 8; ++i) write("in/" + std::to_string(i), noise);
  // Held from here on; the loops must yield, or the threads at work could not get their turn.
  World::Lock lock;
  auto wait = [](const Ref<ZipProgress>& progress) {
    EXPECT_FALSE(progress->done);
    while (!progress->done) World::yield();
    EXPECT_FALSE(progress->error);
  };
  Ref<ZipWriter> writer = ZipUtil::createZipFile(String(folder + "a.zip"));
  wait(ZipUtil::writeFolderToZipAsync(writer, String(folder + "in")));
  // Only after the wait, as the other thread writes through it until then.
  writer->close();
  auto progress = make<ZipProgress>();
  EXPECT_EQ(ZipUtil::uncompressZipAsync(ZipUtil::openZip(String(folder + "a.zip")), String(folder + "out"), progress),
            progress);
  wait(progress);
  EXPECT_EQ(read("out/7"), noise);
  // Unlike the direct call, which throws for the same content, this one reports the failure
  // through its progress.
  auto damaged = ZipUtil::uncompressZipAsync(ZipUtil::openZip(write("b.zip", "no zip")), String(folder + "out"));
  while (!damaged->done) World::yield();
  EXPECT_TRUE(damaged->error);
}

}  // namespace
}  // namespace jivo::backend::utils
