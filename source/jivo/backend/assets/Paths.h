// Converts short keys ("ui/arrows", a song's name) to asset ids.
//
// A plain id ("assets/images/ui/arrows.png") is looked up in all mounted asset libraries. An id that begins with a
// library's name ("week2:assets/week2/images/x.png") is looked up only in that library.
#pragma once

#include "flixel/graphics/frames/FlxAtlasFrames.h"
#include "jivo/backend/assets/AssetsLibraryList.h"

namespace jivo::backend::assets {

using flixel::graphics::frames::FlxAtlasFrames;
using flixel::graphics::frames::FlxFramesCollection;

class Paths : public Object {
 public:
  static inline String SOUND_EXT = "ogg";
  static inline Ref<AssetsLibraryList> assetsTree;
  // Cache of frames by key, cleared at every state switch.
  static inline Map<String, Ref<FlxFramesCollection>> tempFramesCache = Map<String, Ref<FlxFramesCollection>>::make();

  static void init();
  static String getPath(const String& file, const String& library = nullptr);
  static String file(const String& file, const String& library = nullptr) { return getPath(file, library); }
  static String txt(const String& key, const String& library = nullptr);
  static String pack(const String& key, const String& library = nullptr);
  static String ini(const String& key, const String& library = nullptr);
  static String fragShader(const String& key, const String& library = nullptr);
  static String vertShader(const String& key, const String& library = nullptr);
  static String xml(const String& key, const String& library = nullptr);
  static String json(const String& key, const String& library = nullptr);
  static String ps1(const String& key, const String& library = nullptr);
  static String sound(const String& key, const String& library = nullptr);
  static String soundRandom(const String& key, int min, int max, const String& library = nullptr);
  static String music(const String& key, const String& library = nullptr);
  // Returns the id of an image. If checkForAtlas is set and the folder of this name contains an atlas, returns the
  // folder's id.
  static String image(const String& key, const String& library = nullptr, bool checkForAtlas = false,
                      const String& ext = "png");
  // Return the id of a song's track: the difficulty's own file if there is one, else the common file.
  static String inst(const String& song, const String& difficulty = "normal", const String& suffix = "");
  static String voices(const String& song, const String& difficulty = "normal", const String& suffix = "");
  // Returns the id of a script. If "key" has no extension, appends the extension of the existing file.
  static String script(const String& key, const String& library = nullptr, bool isAssetsPath = false);
  static String chart(const String& song, const String& difficulty = "normal");
  static String character(const String& character);
  static String font(const String& key);
  static String getFontName(const String& font);  // name of the font, as stored in its file
  static String video(const String& key, const String& ext = "mp4");
  static String ndll(const String& key);
  static String obj(const String& key);
  static String dae(const String& key);
  static String md2(const String& key);
  static String md5(const String& key);
  static String awd(const String& key);

  static String getAssetsRoot();  // folder on disk of the current mod, or of the game
  // Names of the files (or folders) in a folder, from all libraries or only those of an AssetSource.
  static Array<String> getFolderContent(const String& key, bool addPath = false, Null<bool> source = {});
  static Array<String> getFolderDirectories(const String& key, bool addPath = false, Null<bool> source = {});
  // "folder/LIB_Name.ext" means the file "folder.ext" of the mod Name. The first function returns "folder.ext", the
  // second one "Name".
  static String getFilenameFromLibFile(const String& path);
  static String getLibFromLibFile(const String& path);

  static Ref<FlxFramesCollection> getFrames(const String& key, bool assetsPath = false,
                                            const String& library = nullptr);
  // Loads a folder of numbered atlases, an atlas with its data file, or a single image.
  static Ref<FlxFramesCollection> loadFrames(const String& path, bool unique = false, const String& key = nullptr,
                                             bool skipAtlasCheck = false);
  static Ref<FlxAtlasFrames> getSparrowAtlas(const String& key, const String& library = nullptr);
  static Ref<FlxAtlasFrames> getSparrowAtlasAlt(const String& key);
  static Ref<FlxAtlasFrames> getPackerAtlas(const String& key, const String& library = nullptr);
  static Ref<FlxAtlasFrames> getPackerAtlasAlt(const String& key);
  static Ref<FlxAtlasFrames> getAsepriteAtlas(const String& key, const String& library = nullptr);
  static Ref<FlxAtlasFrames> getAsepriteAtlasAlt(const String& key);
};

}  // namespace jivo::backend::assets
