#include "jivo/game/SplashGroup.h"

#include "jivo/game/Strum.h"

namespace jivo::game {

void SplashGroup::construct(const String&) { FlxTypedGroup::construct(8); }
Ref<JivoSprite> SplashGroup::createSplash(const String&) { return nullptr; }
void SplashGroup::setupAnims(const Ref<Xml>&, const Ref<JivoSprite>&) {}
void SplashGroup::pregenerateSplashes(const Ref<JivoSprite>&) {}
String SplashGroup::getSplashAnim(int) { return nullptr; }
Ref<JivoSprite> SplashGroup::showOnStrum(const Ref<Strum>&) { return nullptr; }

}  // namespace jivo::game
