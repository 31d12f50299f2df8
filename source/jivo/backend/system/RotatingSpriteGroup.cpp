#include "jivo/backend/system/RotatingSpriteGroup.h"

namespace jivo::backend::system {

Ref<flixel::FlxSprite> RotatingSpriteGroup::recycleLoop(Class* objectClass, const Function& objectFactory, bool force,
                                                        bool revive) {
  if (maxSize <= 0) return recycle(objectClass, objectFactory, force, revive);
  Array<Ref<flixel::FlxBasic>> all = group->members;
  if (all.length() < maxSize) {
    Ref<flixel::FlxSprite> fresh;
    if (objectFactory)
      fresh = objectFactory().to<Ref<flixel::FlxSprite>>();
    else if (objectClass)
      fresh = objectClass->create(nullptr, 0).to<Ref<flixel::FlxSprite>>();
    return fresh ? add(fresh) : nullptr;
  }
  // Reuses the first sprite, and moves it to the end. Removed members have left empty slots, which are skipped.
  for (int i = 0; i < all.length(); ++i) {
    Ref<flixel::FlxSprite> next = all.shift().as<flixel::FlxSprite>();
    all.push(next);
    if (!next) continue;
    if (revive) next->revive();
    return next;
  }
  return nullptr;
}

}  // namespace jivo::backend::system
