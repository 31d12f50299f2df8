/*
 * Collects the metadata of songs from one source at a time, with names taken from a list file or,
 * failing that, from the folders. get() relies on the result of getSongsFromSource() to decide
 * whether a second source is needed.
 */
#include "jivo/menus/FreeplaySonglist.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/Chart.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/menus/UniqueNames.h"

namespace jivo::menus {

using backend::assets::AssetSource;
using backend::assets::Paths;
using backend::system::Level;
using backend::system::Logs;

Ref<FreeplaySonglist> FreeplaySonglist::get(bool useListFile) {
  auto list = make<FreeplaySonglist>();
  // True means that the mods gave no names, so the two sources are never mixed.
  if (list->getSongsFromSource(AssetSource::MODS, useListFile))
    list->getSongsFromSource(AssetSource::SOURCE, useListFile);
  return list;
}

bool FreeplaySonglist::getSongsFromSource(Null<bool> source, bool useListFile) {
  const String file = Paths::txt("freeplaySonglist");
  const bool isListed = useListFile && Paths::assetsTree->existsSpecific(file, "TEXT", source);
  const Array<String> names = isListed ? backend::utils::CoolUtil::coolTextFile(file)
                                       : uniqueNames(Paths::getFolderDirectories("songs", false, source));
  // A null source counts as not being from mods.
  const bool fromMods = source && *source == AssetSource::MODS;
  for (const String& name : names) {
    const auto song = backend::chart::Chart::loadChartMeta(name, "normal", fromMods);
    // A song without charts is reported but still added, so the menu has to cope with an empty
    // list of difficulties.
    if (song.difficulties().isEmpty())
      Logs::trace((isListed ? file + ": "_s : ""_s) + "the song \""_s + name +
                      "\" can't be played: there are no charts in songs/"_s + name + "/charts/"_s,
                  Level::WARNING);
    songs.push(song);
  }
  return names.isEmpty();
}

}  // namespace jivo::menus
