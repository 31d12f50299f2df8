/*
 * Turns short keys into asset ids by joining strings, and loads sprite frames from such ids.
 * Functions with a library parameter leave the prefix to getPath(); the others build plain ids.
 * Only some look at the assets while building an id, to choose between files that may exist.
 * getFrames() answers from tempFramesCache and otherwise calls loadFrames(), which picks the atlas
 * format by the files that lie beside the image. assetsTree must be set before a folder is listed,
 * and without init() the cache isn't cleared at state switches.
 */
#include "jivo/backend/assets/Paths.h"

#include "flixel/FlxG.h"
#include "flixel/graphics/frames/FlxImageFrame.h"
#include "flixel/math/FlxRandom.h"
#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/ModsFolder.h"
#include "jivo/backend/assets/MultiFramesCollection.h"
#include "jivo/backend/scripting/Script.h"
#include "openfl/display/BitmapData.h"
#include "openfl/utils/Assets.h"
#include "runtime/Trace.h"

namespace jivo::backend::assets {
namespace {

using flixel::FlxG;
using flixel::graphics::FlxGraphic;
using openfl::utils::Assets;

String inData(const String& key, const char* extension, const String& library) {
  return Paths::getPath("data/"_s + key + extension, library);
}

// Track "Inst", song "My Song", difficulty "Hard" and suffix "-alt" give "assets/songs/my
// song/song/Inst-alt-hard.ogg" if that exists, else "assets/songs/my song/song/Inst-alt.ogg". The
// second id is returned unchecked, so it may name no file.
String inSong(const char* track, const String& song, const String& difficulty, const String& suffix) {
  String path = "assets/songs/"_s + song.toLowerCase() + "/song/"_s + track + suffix;
  String end = "."_s + Paths::SOUND_EXT;
  String ofDifficulty = path + "-"_s + difficulty.toLowerCase() + end;
  return Assets::exists(ofDifficulty) ? ofDifficulty : path + end;
}

String inModels(const String& key, const char* extension) { return "assets/models/"_s + key + extension; }

// Passes the folder to "list" with "assets/" in front and exactly one added slash if the key has
// none. With addPath, the names get the folder but not "assets/": key "songs" and name "a" give
// "songs/a", which getPath() can turn into an id.
template <class List>
Array<String> listing(const String& key, bool addPath, List list) {
  String folder = key.view().ends_with('/') ? key : key + "/"_s;
  Array<String> names = list("assets/"_s + folder);
  if (addPath)
    for (int i = 0; i < names.length(); ++i) names.set(i, folder + names[i]);
  return names;
}

// True until the bitmap is disposed, even if it exists only as a texture on the GPU.
bool isUsable(const Ref<FlxFramesCollection>& frames) {
  return frames && frames->parent && frames->parent->bitmap && frames->parent->bitmap->__isValid;
}

}  // namespace

void Paths::init() {
  // Drops the references to the old state's frames before the next state asks for its own.
  FlxG::signals->preStateSwitch->add([] { tempFramesCache.clear(); });
}

String Paths::getPath(const String& file, const String& library) {
  return library ? library + ":assets/"_s + library + "/"_s + file : "assets/"_s + file;
}

String Paths::txt(const String& key, const String& library) { return inData(key, ".txt", library); }
String Paths::pack(const String& key, const String& library) { return inData(key, ".pack", library); }
String Paths::ini(const String& key, const String& library) { return inData(key, ".ini", library); }
String Paths::xml(const String& key, const String& library) { return inData(key, ".xml", library); }
String Paths::json(const String& key, const String& library) { return inData(key, ".json", library); }
String Paths::ps1(const String& key, const String& library) { return inData(key, ".ps1", library); }

String Paths::fragShader(const String& key, const String& library) {
  return getPath("shaders/"_s + key + ".frag"_s, library);
}
String Paths::vertShader(const String& key, const String& library) {
  return getPath("shaders/"_s + key + ".vert"_s, library);
}

String Paths::sound(const String& key, const String& library) {
  return getPath("sounds/"_s + key + "."_s + SOUND_EXT, library);
}
// FlxRandom includes both limits: with min 1 and max 3, the key "hit" becomes "hit1", "hit2" or
// "hit3".
String Paths::soundRandom(const String& key, int min, int max, const String& library) {
  return sound(key + Value(FlxG::random->int_(min, max)).toString(), library);
}
String Paths::music(const String& key, const String& library) {
  return getPath("music/"_s + key + "."_s + SOUND_EXT, library);
}

String Paths::image(const String& key, const String& library, bool checkForAtlas, const String& ext) {
  if (checkForAtlas) {
    String folder = getPath("images/"_s + key, library);
    // The folder's id has no extension, so loadFrames() can append "/1.png" to it.
    if (Assets::exists(folder + "/spritemap."_s + ext) || Assets::exists(folder + "/1."_s + ext)) return folder;
  }
  return getPath("images/"_s + key + "."_s + ext, library);
}

String Paths::inst(const String& song, const String& difficulty, const String& suffix) {
  return inSong("Inst", song, difficulty, suffix);
}
String Paths::voices(const String& song, const String& difficulty, const String& suffix) {
  return inSong("Voices", song, difficulty, suffix);
}

String Paths::script(const String& key, const String& library, bool isAssetsPath) {
  String path = isAssetsPath ? key : getPath(key, library);
  const Array<String>& extensions = scripting::Script::scriptExtensions;
  // An existing path with a script extension is accepted at once. Any other path must have
  // content, else a folder would hide the script of the same name beside it.
  const bool isScript = extensions.contains(String(AssetPathParts(path.view()).extension).toLowerCase());
  // exists() is also true for folders, which have no content.
  if (Assets::exists(path) && (isScript || Assets::getBytes(path))) return path;
  // The first extension in the list that leads to a file wins. If none does, the path is returned
  // without one, so the result may name no file.
  for (const String& extension : extensions) {
    String candidate = path + "."_s + extension;
    if (Assets::exists(candidate)) return candidate;
  }
  return path;
}

// Both names become lower case, so the upper-case names from Chart::findDifficulties() work here:
// "HARD" leads to "hard.json".
String Paths::chart(const String& song, const String& difficulty) {
  return "assets/songs/"_s + song.toLowerCase() + "/charts/"_s + difficulty.toLowerCase() + ".json"_s;
}
String Paths::character(const String& character) { return "assets/data/characters/"_s + character + ".xml"_s; }
String Paths::font(const String& key) { return "assets/fonts/"_s + key; }

String Paths::getFontName(const String& font) {
  return Assets::exists(font, "FONT") ? Assets::getFont(font, true)->fontName : font;
}

String Paths::video(const String& key, const String& ext) { return "assets/videos/"_s + key + "."_s + ext; }
String Paths::ndll(const String& key) { return "assets/ndlls/"_s + key + ".ndll"_s; }
String Paths::obj(const String& key) { return inModels(key, ".obj"); }
String Paths::dae(const String& key) { return inModels(key, ".dae"); }
String Paths::md2(const String& key) { return inModels(key, ".md2"); }
String Paths::md5(const String& key) { return inModels(key, ".md5"); }
String Paths::awd(const String& key) { return inModels(key, ".awd"); }

String Paths::getAssetsRoot() {
  return ModsFolder::currentModFolder ? ModsFolder::modsPath + ModsFolder::currentModFolder : "./assets"_s;
}

Array<String> Paths::getFolderContent(const String& key, bool addPath, Null<bool> source) {
  return listing(key, addPath, [&](const String& folder) { return assetsTree->getFiles(folder, source); });
}
Array<String> Paths::getFolderDirectories(const String& key, bool addPath, Null<bool> source) {
  return listing(key, addPath, [&](const String& folder) { return assetsTree->getFolders(folder, source); });
}

String Paths::getFilenameFromLibFile(const String& path) {
  AssetPathParts parts(path.view());
  return parts.isLibFile() ? String(parts.libFile()) : path;
}
String Paths::getLibFromLibFile(const String& path) {
  AssetPathParts parts(path.view());
  return parts.isLibFile() ? String(parts.name.substr(4)) : ""_s;
}

Ref<FlxFramesCollection> Paths::getFrames(const String& key, bool assetsPath, const String& library) {
  if (tempFramesCache.exists(key)) {
    Ref<FlxFramesCollection> frames = tempFramesCache.get(key);
    // The entry is null after a failed load, and its bitmap may have been disposed since a
    // successful one. In both cases the entry is removed and loading is tried again.
    if (isUsable(frames)) return frames;
    tempFramesCache.remove(key);
  }
  Ref<FlxFramesCollection> frames = loadFrames(assetsPath ? key : image(key, library, true));
  tempFramesCache.set(key, frames);
  return frames;
}

// The order of the checks decides the format: numbered atlases come before .xml, .txt and .json,
// and a plain image is the last choice. The checks ignore the path's extension, so "a/b.png" and
// "a/b" find the same atlas. "unique" and "key" matter only for a plain image. Returns null if
// that image can't be loaded.
Ref<FlxFramesCollection> Paths::loadFrames(const String& path, bool unique, const String& key, bool) {
  String base = AssetPathParts(path.view()).withoutExtension;
  if (Assets::exists(base + "/1.png"_s)) {
    // The graphic is only a placeholder and never drawn: a collection needs a graphic as its parent.
    Ref<FlxGraphic> anchor = FlxG::bitmap->add("flixel/images/logo/default.png"_s, false, base + "/mult"_s);
    // The graphic's key contains the folder, so each folder has its own placeholder, by which a
    // collection built earlier is found again.
    if (auto frames = MultiFramesCollection::findFrame(anchor)) return frames;
    trace("no frames yet for multiple atlases!!"_s);
    auto frames = make<MultiFramesCollection>(anchor);
    for (int i = 1;; ++i) {
      String part = base + "/"_s + Value(i).toString() + ".png"_s;
      // The first gap ends the search: of 1.png, 2.png and 4.png, only the first two are used. If
      // two parts share a frame name, the lower number wins, because addFrames() skips known
      // names.
      if (!Assets::exists(part)) return frames;
      frames->addFrames(loadFrames(part));
    }
  }
  if (Assets::exists(base + ".xml"_s)) return getSparrowAtlasAlt(base);
  if (Assets::exists(base + ".txt"_s)) return getPackerAtlasAlt(base);
  if (Assets::exists(base + ".json"_s)) return getAsepriteAtlasAlt(base);
  Ref<FlxGraphic> graphic = FlxG::bitmap->add(path, unique, key);
  return graphic ? graphic->imageFrame.get() : nullptr;
}

Ref<FlxAtlasFrames> Paths::getSparrowAtlas(const String& key, const String& library) {
  return FlxAtlasFrames::fromSparrow(image(key, library), getPath("images/"_s + key + ".xml"_s, library));
}
Ref<FlxAtlasFrames> Paths::getPackerAtlas(const String& key, const String& library) {
  return FlxAtlasFrames::fromSpriteSheetPacker(image(key, library), getPath("images/"_s + key + ".txt"_s, library));
}
Ref<FlxAtlasFrames> Paths::getAsepriteAtlas(const String& key, const String& library) {
  // The last argument lets Flixel use the frame durations stored in the JSON file.
  return FlxAtlasFrames::fromTexturePackerJson(image(key, library), getPath("images/"_s + key + ".json"_s, library),
                                               true);
}
// The Alt functions take an id without its extension, as loadFrames() has it, and add neither
// folder nor library.
Ref<FlxAtlasFrames> Paths::getSparrowAtlasAlt(const String& key) {
  return FlxAtlasFrames::fromSparrow(key + ".png"_s, key + ".xml"_s);
}
Ref<FlxAtlasFrames> Paths::getPackerAtlasAlt(const String& key) {
  return FlxAtlasFrames::fromSpriteSheetPacker(key + ".png"_s, key + ".txt"_s);
}
Ref<FlxAtlasFrames> Paths::getAsepriteAtlasAlt(const String& key) {
  return FlxAtlasFrames::fromTexturePackerJson(key + ".png"_s, key + ".json"_s, true);
}

}  // namespace jivo::backend::assets
