#include "jivo/game/SplashHandler.h"

#include "jivo/game/Strum.h"

namespace jivo::game {

void SplashHandler::destroy() { FlxTypedGroup::destroy(); }
void SplashHandler::draw() { FlxTypedGroup::draw(); }
Ref<SplashGroup> SplashHandler::getSplashGroup(const String&) { return nullptr; }
void SplashHandler::showSplash(const String&, const Ref<Strum>&) {}

}  // namespace jivo::game
