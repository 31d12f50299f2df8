// The classes that scripts import, used as a script writes them.
#include <gtest/gtest.h>

#include "vscript/Runs.h"

namespace {

TEST(Imports, WorkAsScriptsWriteThem) {
  struct {
    const char *source, *seen;
  } cases[] = {
      {R"~(var d = new Date(2024, 1, 29, 13, 5, 9); d.getFullYear() + "-" + d.getMonth() + " " + DateTools.format(d, "%H:%M"))~",
       "2024-1 13:05"},
      {R"~(var r = new EReg("(\\w)(\\d)", "g"); r.replace("a1 b2", "$2$1") + r.match("c3") + r.matched(2) + r.matchedPos().pos)~",
       "1a 2btrue30"},
      {R"~(new EReg("[aeiou]", "g").map("banana", function(r) return r.matched(0).toUpperCase()))~", "bAnAnA"},
      {R"~(var b = new StringBuf(); for (i in 0...3) { b.add(i); b.addChar(44); } b.toString() + b.length)~",
       "0,1,2,6"},
      {R"~(Lambda.map(["a" => 1, "b" => 2], function(x) return x * 2))~", "[2,4]"},
      {R"~(Lambda.fold([1, 2, 3], function(x, sum) return sum + x, 0))~", "6"},
      {R"~(var x = Xml.parse("<a b='1'><c/>text</a>").firstElement(); for (c in x) trace(c.nodeType);
          for (c in x.elements()) trace(c.nodeName); for (k in x.attributes()) trace(x.get(k));
          x.nodeName = "z"; x.attributeOrder = []; x.toString())~",
       "0 | 1 | c | 1 | <z><c/>text</z>"},
      {R"~(try { Xml.parse("<a>"); } catch (e:Dynamic) { trace(e); })~", "Unclosed node <a> at line 1 col 4"},
      {R"~(import sys.io.File; import sys.FileSystem;
          var p = "/tmp/vantor-script-" + Sys.time(); File.saveContent(p, "é\nb"); var f = File.read(p);
          trace(f.readLine()); trace(f.readAll().toString()); f.close();
          trace(FileSystem.stat(p).size); FileSystem.deleteFile(p);
          FileSystem.exists(p))~",
       "é | b | 4 | false"},
      {R"~(import sys.io.File; try { File.getContent("/no/such"); } catch (e:Dynamic) { trace(e); })~",
       "Could not open /no/such: No such file or directory"},
      {R"~(import sys.db.Sqlite; var db = Sqlite.open(":memory:"); db.request("CREATE TABLE t (a, b)");
          db.request("INSERT INTO t VALUES (" + db.quote("it's") + ", 2)");
          for (row in db.request("SELECT * FROM t")) trace(row.a + row.b); db.request("SELECT 1").length)~",
       "it's2 | 1"},
      {R"~(import jivo.backend.utils.native.HiddenProcess; var p = new HiddenProcess("cat");
          p.stdin.writeString("hello"); p.stdin.close(); trace(p.stdout.readAll().toString()); p.exitCode())~",
       "hello | 0"},
      {R"~(import jivo.backend.utils.CoolUtil; import jivo.backend.utils.ZipUtil;
          trace(CoolUtil.parseNumberRange("0..2")); trace(CoolUtil.getSizeString(1536)); ZipUtil.bannedNames.length)~",
       "[0,1,2] | 1.50KB | 6"},
      {R"~(Json.stringify(Json.parse("{\"a\": [1, 2.5] /* note */}")))~", "{\"a\":[1,2.5]}"},
      {R"~(Std.isOfType(Sys.time(), Float) + Sys.systemName())~", "trueLinux"},
  };
  for (auto& c : cases) {
    Runs runs;
    for (const char* name : {"Date", "DateTools", "EReg", "StringBuf", "Lambda", "Xml", "Json", "Sys"})
      runs.interp->variables.set(name, Class::byName(name));
    EXPECT_EQ(runs.run(c.source), c.seen) << c.source;
  }
}

}  // namespace
