/*
 * Shows the keys of one action for two players and lets either be replaced. The keys are read once
 * from the settings into option1 and option2; bind() later writes to both places and redraws the
 * labels. changeKeybind() opens a sub-state on the menu in KeybindsOptions::instance, which must
 * exist, and ends through closeCallback, where the current key decides which of the caller's
 * callbacks runs.
 */
#include "jivo/options/keybinds/KeybindSetting.h"

#include "flixel/FlxG.h"
#include "flixel/effects/FlxFlicker.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxSave.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/menus/ui/Alphabet.h"
#include "jivo/options/Options.h"
#include "jivo/options/keybinds/ChangeKeybindSubState.h"
#include "jivo/options/keybinds/KeybindsOptions.h"
#include "runtime/Reflect.h"

namespace jivo::options::keybinds {
namespace {

using flixel::FlxG;
using flixel::effects::FlxFlicker;
using flixel::util::whileAlive;
using menus::ui::Alphabet;

// "ACCEPT" becomes "P2_ACCEPT" for the second player.
String settingOf(const String& value, bool p2) { return (p2 ? "P2_"_s : "P1_"_s) + value; }

// Object that stores the setting: Options, or FlxG.save.data if a mod has added the game action.
Value ownerOf(const String& setting) {
  const Value engine = classOf<Options>();
  return Reflect::hasField(engine, setting) ? engine : Value(FlxG::save->data);
}

int firstKey(const String& setting) {
  Array<int> keys = Reflect::field(ownerOf(setting), setting).to<Array<int>>();
  // A missing list counts as no key. Further keys in the list aren't shown.
  return keys ? keys[0] : 0;
}

String labelOf(int key) {
  String name = key > 0 ? backend::utils::CoolUtil::keyToString(key) : nullptr;
  return name ? name : "---"_s;
}

}  // namespace

void KeybindSetting::construct(double x, double y, const String& name, const String& value, const String& sparrowIcon,
                               const String& sparrowAnim) {
  FlxTypedSpriteGroup::construct();
  this->value = value;
  option1 = firstKey(settingOf(value, false));
  option2 = firstKey(settingOf(value, true));
  add(title = make<Alphabet>(0, 0, name, true));
  // Children are placed from the row's origin, and setPosition() adds x at the end. On a width of
  // 1280 with x = 100, 540 + 100 puts the column at 640.
  add(bind1 = make<Alphabet>(FlxG::width * 0.5 - x, Alphabet::kBesideBold));
  add(bind2 = make<Alphabet>(FlxG::width * 0.75 - x, Alphabet::kBesideBold));
  title->fitInto(bind1->x - (sparrowIcon ? 120 : 20));
  for (const Ref<Alphabet>& bind : {bind1, bind2}) bind->fitInto(FlxG::width * 0.25 - 20);
  updateText();
  if (sparrowIcon) {
    icon = make<flixel::FlxSprite>();
    icon->frames = backend::assets::Paths::getFrames(sparrowIcon);
    icon->antialiasing = true;
    icon->animation->addByPrefix("icon", sparrowAnim, 24);
    icon->animation->play("icon");
    icon->setGraphicSize(75, 75);
    icon->updateHitbox();
    // Fits the icon into 75 by 75 without distortion: a 150 by 100 frame gets scales of 0.5 and
    // 0.75, and the smaller one is used for both.
    const double scale = std::min<double>(icon->scale->x, icon->scale->y);
    icon->scale->set(scale, scale);
    icon->y = (title->height - icon->height) / 2;
    add(icon);
    title->x += 100;
  }
  setPosition(x, y);
}

void KeybindSetting::update(double elapsed) {
  FlxTypedSpriteGroup::update(elapsed);
  // The row's own alpha is the upper limit: at 0.45, the chosen column shows 0.45 and the other
  // 0.2.
  bind1->alpha = std::min<double>(p2Selected ? 0.2 : 1, alpha);
  bind2->alpha = std::min<double>(p2Selected ? 1 : 0.2, alpha);
}

void KeybindSetting::updateText() {
  bind1->text = labelOf(option1);
  bind2->text = labelOf(option2);
}

void KeybindSetting::bind(int key, bool p2) {
  FlxG::sound->ignoreHeldKeys();
  (p2 ? option2 : option1) = key;
  const String setting = settingOf(value, p2);
  // The list has one entry, so other keys of this player for the action are dropped. A stored 0
  // means none.
  Reflect::setField(ownerOf(setting), setting, Array<int>{key});
  updateText();
}

// The row flickers while it waits for a key. One of the callbacks must always be called in the end, even if no key was
// bound, because the menu ignores all keys until then.
void KeybindSetting::changeKeybind(const Function& callback, const Function& cancelCallback, bool p2) {
  // A duration of 0 flickers until stopFlickering().
  FlxFlicker::flicker(this, 0, Options::flashingMenu ? 0.06 : 0.15, true, false);
  auto ended = whileAlive(this, [this, callback, cancelCallback, p2] {
    FlxFlicker::stopFlickering(this);
    ((p2 ? option2 : option1) > 0 ? callback : cancelCallback)();
  });
  Ref<ChangeKeybindSubState> wait = make<ChangeKeybindSubState>(
      whileAlive(this, [this, p2](int pressed) { bind(pressed, p2); }), whileAlive(this, [this, p2] { bind(0, p2); }));
  wait->closeCallback = ended;
  Ref<KeybindsOptions> menu = KeybindsOptions::instance;
  menu->persistentDraw = true;
  // The menu must not react to the key that is being bound.
  menu->persistentUpdate = false;
  menu->openSubState(wait);
  if (menu->_requestedSubState.get() != wait.get()) ended();  // a script has vetoed the sub-state
}

}  // namespace jivo::options::keybinds
