// Assets as mods find, replace and make them. Each line that traces "BAD" is a fault.
import Bytes;
import jivo.backend.assets.AssetSource;
import jivo.backend.assets.LimeLibrarySymbol;
import jivo.backend.assets.ModdableAssetsFolder;
import jivo.backend.assets.ModsFolder;
import jivo.backend.assets.ModsFolderLibrary;
import jivo.backend.assets.ScriptedAssetLibrary;
import jivo.backend.assets.ZipFolderLibrary;
import sys.io.File;
import sys.FileSystem;

function same(what, got, expected)
  if (Std.string(got) != Std.string(expected)) trace("BAD " + what + ": " + got + " instead of " + expected);

FileSystem.createDirectory("lib/data/library");
FileSystem.createDirectory("lib/songs/mysong/song");
File.saveContent("lib/data/a.txt", "\ufefflib a");  // marked as UTF-8, as some editors do
File.saveContent("lib/data/one.hsc", "");
File.saveContent("lib/data/one.hx", "");
FileSystem.createDirectory("lib/data/one");
File.saveContent("lib/songs/mysong/song/Inst-Alt-erect.ogg", "");
FileSystem.createDirectory("lib/songs/mysong-erect");
File.saveContent("lib/songs/mysong-erect/meta.json", "{}");

var library = new ModsFolderLibrary("lib", "Lib", "MyMod");
same("names", [library.prefix, library.modName, library.libName], "[assets/Lib/,MyMod,Lib]");
library.prefix = "assets/";
same("exists", [for (id in ["assets/data", "assets/DATA/A.TXT", "data/a.txt", "assets/b"]) library.exists(id)], "[true,true,false,false]");
same("a folder holds nothing to read", [library.getText("assets/data"), library.getImage("assets/data")], "[null,null]");
same("copy of one mod", [for (name in ["MyMod.txt", "mymod.txt", "MyMod"]) library.exists("assets/data/a/LIB_" + name)], "[true,false,false]");
same("content", [library.getFiles("assets/data"), library.getFolders("assets/data/"), library.getFiles("assets/none")], "[[a.txt,one.hsc,one.hx],[library,one],[]]");
library.getText("assets/data/a.txt");
same("cache", [library.__isCacheValid(["Lib:assets/data/a.txt" => 1], "assets/data/a.txt"), library.__isCacheValid(["assets/data/a.txt" => 1], "assets/data/a.txt")], "[true,false]");

var writer = ZipUtil.createZipFile("lib.zip");
ZipUtil.writeFolderToZip(writer, "lib");
writer.close();
var zipped = new ZipFolderLibrary("lib.zip", "zip");
same("zipped", [zipped.getText("assets/data//A.txt"), zipped.getFolders("assets/"), zipped.getFolders("assets//")], "[lib a,[data,songs],[data,songs]]");
same("in the same order", [zipped.getFolders("assets/songs"), library.getFolders("assets/songs")], "[[mysong,mysong-erect],[mysong,mysong-erect]]");

var tree = Paths.assetsTree;
tree.addLibrary(ModsFolder.prepareModLibrary("lib", library));
same("mounted", [Assets.getText("assets/data/a.txt"), Assets.getText("data/a.txt"), Assets.getPath("assets/data/a.txt")], "[lib a,lib a,lib/data/a.txt]");
var bytes = Assets.getBytes("assets/data/a.txt");
same("bytes", [bytes.readByte(), bytes.position, Assets.loadBytes("assets/data/a.txt").value.readByte()], "[-17,1,-17]");
same("of the game alone", [tree.existsSpecific("assets/data/a.txt", null, AssetSource.SOURCE), tree.getSpecificAsset("data/a.txt", "TEXT", AssetSource.SOURCE)], "[false,null]");
File.saveContent("lib/data/a.txt.hx", "");
same("script", [for (key in ["one", "one.hsc", "a.txt", "none"]) Paths.script("data/" + key)], "[assets/data/one.hx,assets/data/one.hsc,assets/data/a.txt,assets/data/none]");
same("track", [Paths.inst("MySong", "Erect", "-Alt"), Paths.inst("MySong", "Hard")], "[assets/songs/mysong/song/Inst-Alt-erect.ogg,assets/songs/mysong/song/Inst.ogg]");
same("folder", Paths.getFolderContent("songs/mysong/song", true), "[songs/mysong/song/Inst-Alt-erect.ogg]");

File.saveContent("lib/data/library/own.hx", '
  import Bytes;
  function exists(id, type) return id == "assets/hidden" ? NULL : id == "assets/made.txt" ? true : null;
  function getBytes(id) if (id == "assets/made.txt") return Bytes.ofString("by a script");
  function __getFiles(folder, folders) return folders ? ["folder"] : ["file"];
');
File.saveContent("lib/hidden", "");
var scripted = new ScriptedAssetLibrary("own", [], "lib");
scripted.prefix = "assets/";
same("scripted", [scripted.exists("assets/hidden"), scripted.exists("assets/data/a.txt"), scripted.getText("assets/made.txt"), scripted.getFiles("x"), scripted.getFolders("x")], "[false,true,by a script,[file],[folder]]");
var fallback = new ModdableAssetsFolder("none", "x", tree);
same("fallback", fallback.getAsset("data/a.txt", "TEXT"), "lib a");

same("ids", [for (id in ["plain", "a:b:c", ":x", "lib:"]) { var s = new LimeLibrarySymbol(id); s.libraryName + "|" + s.symbolName + "|" + (s.library != null); }], "[|plain|true,a|b:c|false,|x|true,lib||false]");
same("missing", [Assets.getText("assets/none"), Assets.getBitmapData("assets/none"), Assets.getFont("assets/none") != null], "[null,null,true]");
tree.removeLibrary(tree.libraries[0]);
same("taken away", Assets.exists("assets/data/a.txt"), false);
trace("all checked");
