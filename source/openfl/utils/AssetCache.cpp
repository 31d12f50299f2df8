/*
 * Drops cached assets, either one id at a time or by prefix. A single removal also empties lime's
 * own cache for that id, while clear changes only the three maps here.
 */
#include "openfl/utils/AssetCache.h"

#include "lime/utils/Assets.h"

namespace openfl::utils {
namespace {

using LimeAssets = lime::utils::Assets;

template <class T>
void clearFrom(Map<String, Ref<T>>& map, const String& prefix) {
  if (!prefix) {
    map = Map<String, Ref<T>>::make();
    return;
  }
  // Entries to keep go into a new map, so nothing is removed from the map while the loop walks
  // through it.
  auto kept = Map<String, Ref<T>>::make();
  for (const auto& [id, value] : map)
    if (!id.view().starts_with(prefix.view())) kept.set(id, value);
  map = kept;
}

}  // namespace

bool AssetCache::removeBitmapData(const String& id) {
  LimeAssets::cache->image.remove(id);
  return bitmapData.remove(id);
}

bool AssetCache::removeFont(const String& id) {
  LimeAssets::cache->font.remove(id);
  return font.remove(id);
}

bool AssetCache::removeSound(const String& id) {
  LimeAssets::cache->audio.remove(id);
  return sound.remove(id);
}

void AssetCache::clear(const String& prefix) {
  clearFrom(bitmapData, prefix);
  clearFrom(font, prefix);
  clearFrom(sound, prefix);
}

}  // namespace openfl::utils
