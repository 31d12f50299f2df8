/*
 * Replaces what the title screen shows with a list of entries. Strings go through the title's
 * addMoreText, and records become centred sprites in its textGroup. All entries are added in list
 * order, and fitOnScreen runs once they are in place.
 */
#include "jivo/menus/IntroText.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxSprite.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/util/FlxAxes.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/menus/TitleState.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

namespace jivo::menus {

using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::FlxSprite;

static void addPicture(flixel::FlxTypedGroup* group, const Record& data) {
  const String path = data.get<String>("path"_s);
  if (!path) return;
  // The picture goes 10 pixels below the group's last member: one at y = 200 that is 60 high puts
  // it at 270.
  const int count = group->members.length();
  const Ref<flixel::FlxObject> above = count > 0 ? group->members[count - 1].as<flixel::FlxObject>() : nullptr;
  Ref<FlxSprite> picture = make<FlxSprite>(0, above ? above->y + above->height + 10 : 200);
  CoolUtil::loadAnimatedGraphic(picture, backend::assets::Paths::image(path));
  picture->flipX = data.get<bool>("flipX"_s);
  picture->flipY = data.get<bool>("flipY"_s);
  const double given = Std::parseFloat(data["scale"_s].toString()), scale = std::isfinite(given) ? given : 1;
  picture->scale->set(scale, scale);
  // Must precede centring: it takes the scaled size into width and height, which the next
  // picture's position needs too.
  picture->updateHitbox();
  picture->screenCenter(flixel::util::FlxAxes::X);
  group->add(picture);
}

void IntroText::show() {
  Ref<TitleState> title = Ref<flixel::FlxState>(FlxG::state).as<TitleState>();
  if (!title) throwError("The intro can be shown on the title screen only");
  title->deleteCoolText();
  if (!lines) return;
  for (const Value& line : lines) {
    if (line.isString()) {
      String text = line.toString();
      // Placeholders count from 1, so {introText1} becomes curWacky[0].
      for (int i = 0; i < title->curWacky.length(); ++i)
        text = StringTools::replace(text, "{introText"_s + Value(i + 1).toString() + "}"_s, title->curWacky[i]);
      title->addMoreText(text);
    } else if (Record picture = line.to<Record>()) {
      addPicture(title->textGroup.get(), picture);
    }
  }
  title->fitOnScreen();
}

}  // namespace jivo::menus
