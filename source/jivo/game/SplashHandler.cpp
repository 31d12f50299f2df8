/*
 * Creates a SplashGroup for each splash name on first use, and keeps the splashes that these
 * groups hand out in one list for drawing.
 */
#include "jivo/game/SplashHandler.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/game/Strum.h"

namespace jivo::game {

static constexpr int kShown = 8;

Ref<SplashGroup> SplashHandler::getSplashGroup(const String& name) {
  if (!name) return nullptr;  // a note without a splash
  if (Ref<SplashGroup> known = grpMap.get(name)) return known;
  Ref<SplashGroup> group = make<SplashGroup>(backend::assets::Paths::xml("splashes/"_s + name));
  // A group whose file failed is stored too, so the file isn't tried again at the next hit.
  grpMap.set(name, group);
  return group;
}

void SplashHandler::showSplash(const String& name, const Ref<Strum>& strum) {
  __grp = getSplashGroup(name);
  if (__grp) add(__grp->showOnStrum(strum));
  // Drops splashes from the front. They leave only this list and stay in the pool of their
  // SplashGroup.
  while (members.length() > kShown)
    if (!remove(members[0], true)) members.removeAt(0);  // remove() fails for an empty slot
}

void SplashHandler::draw() {
  FlxTypedGroup::draw();
  if (!std::exchange(_firstDraw, false)) return;
  for (const auto& [name, group] : grpMap) group->draw();
}

void SplashHandler::destroy() {
  FlxTypedGroup::destroy();
  if (grpMap)
    for (const auto& [name, group] : grpMap) group->destroy();
  grpMap = nullptr;
}

}  // namespace jivo::game
