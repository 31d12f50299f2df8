/*
 * Builds a fixed pool of splash sprites from an XML file and hands them out as notes are hit. The
 * constructor makes one hidden sprite, gives it the file's animations and copies it until the pool
 * is full. showOnStrum() then takes a sprite from the pool, centres it on a receptor and plays a
 * random animation of that lane. The sprite hides itself when the animation ends, so nothing has
 * to return it to the pool.
 */
#include "jivo/game/SplashGroup.h"

#include "flixel/FlxG.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/DataFile.h"
#include "jivo/backend/utils/XMLUtil.h"
#include "jivo/game/Strum.h"
#include "openfl/display/BitmapData.h"
#include "runtime/Std.h"

namespace jivo::game {

using backend::assets::Paths;
using backend::utils::DataFile;
using backend::utils::XMLUtil;
using flixel::FlxG;

static constexpr int kSize = 8, kMostLanes = 256;

static void hide(JivoSprite* splash) { splash->visible = splash->active = false; }

static void hideAtEnd(JivoSprite* splash) {
  splash->animation->finishCallback = flixel::util::whileAlive(splash, [splash] { hide(splash); });
}

void SplashGroup::construct(const String& path) {
  FlxTypedGroup::construct();
  valid = DataFile::attempt("Couldn't parse splash data for \""_s + path + "\"", [&] {
    xml = DataFile::readXml(path);
    if (!Access::has(xml, "sprite"_s)) throwError("The <splash> element requires a sprite attribute.");
    // createSplash() reads scale, alpha and antialiasing from the xml member, so the file must be
    // stored there first.
    Ref<JivoSprite> splash = createSplash(Access::att(xml, "sprite"_s));
    setupAnims(xml, splash);
    // Copies are made only now, when the first sprite has its animations. With the sprite itself,
    // the pool has 7 + 1 = 8 members.
    pregenerateSplashes(splash);
    add(splash);
    // Uploads the texture now, because an upload at the first hit would delay a frame of the song.
    if (splash->graphic) splash->graphic->bitmap->texture();
    return true;
  });
  // Once the pool is full, recycle() hands out its members in turn, even one that is still
  // playing, instead of creating a ninth.
  maxSize = kSize;
}

Ref<JivoSprite> SplashGroup::createSplash(const String& imagePath) {
  Ref<JivoSprite> splash = make<JivoSprite>();
  splash->antialiasing = true;
  hide(splash);
  splash->loadSprite(Paths::image(imagePath));
  splash->scale->scale(XMLUtil::number(xml, "scale"_s, 1));
  splash->alpha = XMLUtil::number(xml, "alpha"_s, 1);
  if (Access::has(xml, "antialiasing"_s)) splash->antialiasing = Access::att(xml, "antialiasing"_s) == "true"_s;
  return splash;
}

// Adds the file's animations to the sprite, and lists their names by lane. Animations directly below the root element
// are for every lane that the file mentions.
void SplashGroup::setupAnims(const Ref<Xml>& xml, const Ref<JivoSprite>& splash) {
  auto read = [&](const Ref<Xml>& parent, auto join) {
    for (const Ref<Xml>& anim : Access::nodes(parent, "anim"_s)) {
      if (!Access::has(anim, "name"_s)) continue;
      XMLUtil::addXMLAnimation(splash, anim);
      join(Access::att(anim, "name"_s));
    }
  };
  for (const Ref<Xml>& strum : Access::nodes(xml, "strum"_s)) {
    Null<int> id = Std::parseInt(Access::att(strum, "id"_s));
    // The id becomes an array index, so the limit stops an id such as 100000 from growing the
    // array. Lower lanes that the file leaves out stay null.
    if (!id || *id < 0 || *id >= kMostLanes) continue;
    Array<String> names = Array<String>::make();
    animationNames.set(*id, names);
    read(strum, [&](const String& name) { names.push(name); });
  }
  read(xml, [&](const String& name) {
    for (Array<String> names : animationNames)
      if (names) names.push(name);
  });
  hideAtEnd(splash);
}

void SplashGroup::pregenerateSplashes(const Ref<JivoSprite>& splash) {
  for (int i = 1; i < kSize; ++i) {
    Ref<JivoSprite> copy = JivoSprite::copyFrom(splash);
    hide(copy);
    hideAtEnd(copy);
    add(copy);
  }
}

String SplashGroup::getSplashAnim(int id) {
  if (animationNames.isEmpty()) return nullptr;
  // Lanes repeat if there are more receptors than lists: with 4 lists, ID 5 uses list 5 % 4 = 1.
  Array<String> names = animationNames[id % animationNames.length()];
  return names && !names.isEmpty() ? names[FlxG::random->int_(0, names.length() - 1)] : String();
}

Ref<JivoSprite> SplashGroup::showOnStrum(const Ref<Strum>& strum) {
  if (!valid) return nullptr;
  __splash = recycle().as<JivoSprite>();
  __splash->cameras = strum->lastDrawCameras;
  // Centres the splash: a receptor at x = 100 with width 110 and a splash of width 200 give 100 +
  // (110 - 200) / 2 = 55.
  __splash->setPosition(strum->x + (strum->width - __splash->width) / 2,
                        strum->y + (strum->height - __splash->height) / 2);
  const String anim = getSplashAnim(strum->ID);
  // A splash without an animation would never be hidden again.
  __splash->visible = __splash->active = anim && __splash->hasAnimation(anim);
  __splash->playAnim(anim, true);
  __splash->scrollFactor->set(strum->scrollFactor->x, strum->scrollFactor->y);
  return __splash;
}

}  // namespace jivo::game
