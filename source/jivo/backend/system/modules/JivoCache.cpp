#include "jivo/backend/system/modules/JivoCache.h"

#include "flixel/FlxG.h"
#include "lime/utils/Assets.h"
#include "openfl/utils/Assets.h"

namespace jivo::backend::system::modules {
namespace {

using flixel::FlxG;

template <class T>
Ref<T> take(Map<String, Ref<T>>& first, Map<String, Ref<T>>& second, const String& id) {
  if (Ref<T> asset = first.get(id)) return asset;
  Ref<T> asset = second.get(id);
  if (asset) {
    second.remove(id);
    first.set(id, asset);
  }
  return asset;
}

template <class T>
void retire(Map<String, Ref<T>>& first, Map<String, Ref<T>>& second) {
  second = first;
  first = Map<String, Ref<T>>::make();
}

}  // namespace

void JivoCache::init() {
  openfl::utils::Assets::cache = make<JivoCache>();
  FlxG::signals->preStateSwitch->add([] { instance->moveToSecondLayer(); });
  FlxG::signals->postStateSwitch->add([] { instance->clearSecondLayer(); });
}

void JivoCache::construct() {
  AssetCache::construct();
  moveToSecondLayer();
  instance = this;
}

Ref<openfl::display::BitmapData> JivoCache::getBitmapData(const String& id) {
  return take(bitmapData, bitmapData2, id);
}
Ref<openfl::text::Font> JivoCache::getFont(const String& id) { return take(font, font2, id); }
Ref<openfl::media::Sound> JivoCache::getSound(const String& id) { return take(sound, sound2, id); }

void JivoCache::moveToSecondLayer() {
  if (bitmapData2) clearSecondLayer();  // left by a state switch that wasn't completed
  retire(bitmapData, bitmapData2);
  retire(font, font2);
  retire(sound, sound2);
}

void JivoCache::clearSecondLayer() {
  auto& decoded = lime::utils::Assets::cache;
  for (const auto& [id, bitmap] : bitmapData2.copy()) {  // a copy: removing a graphic also removes it from this cache
    // Keeps a graphic that is still in use: a script may have taken a sprite to the new screen.
    FlxG::bitmap->removeIfNoUse(FlxG::bitmap->_cache.get(id));
    decoded->image.remove(id);
  }
  for (const auto& [id, font] : font2) decoded->font.remove(id);
  for (const auto& [id, sound] : sound2) decoded->audio.remove(id);
  bitmapData2 = Map<String, Ref<openfl::display::BitmapData>>::make();
  font2 = Map<String, Ref<openfl::text::Font>>::make();
  sound2 = Map<String, Ref<openfl::media::Sound>>::make();
}

}  // namespace jivo::backend::system::modules
