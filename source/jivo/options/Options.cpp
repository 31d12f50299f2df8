#include "jivo/options/Options.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxSprite.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/util/FlxSave.h"
#include "jivo/options/PlayerSettings.h"
#include "lime/app/Application.h"
#include "openfl/display/Stage.h"
#include "runtime/Trace.h"

namespace jivo::options {
namespace {

using flixel::FlxG;
using openfl::display::StageQuality;

// All settings: the static fields in order of declaration, except those whose names begin with two underscores.
const std::vector<const Member*>& persisted() {
  static const std::vector<const Member*> fields = [] {
    std::vector<const Member*> found;
    Class* type = classOf<Options>();
    for (const String& name : type->staticNames()) {
      const Member* member = type->staticMember(name);
      if (member->row && !member->isMethod() && !name.view().starts_with("__")) found.push_back(member);
    }
    return found;
  }();
  return fields;
}

Array<int> wholeNumbers(const Array<int>& stored) {
  auto numbers = Array<int>::make();
  for (int number : stored) numbers.push(number);
  return numbers;
}

// Game action without which the player can't reach the menu where keys are bound.
struct Vital {
  Array<int>&p1, &p2;
  int first, second;  // default keys of players 1 and 2
};
const Vital kVital[] = {{Options::P1_ACCEPT, Options::P2_ACCEPT, 13, 32},
                        {Options::P1_BACK, Options::P2_BACK, 8, 27},
                        {Options::P1_UP, Options::P2_UP, 87, 38},
                        {Options::P1_DOWN, Options::P2_DOWN, 83, 40}};

bool uses(const Vital& control, int key) { return key > 0 && (control.p1.contains(key) || control.p2.contains(key)); }

// Returns whether the action has a key that no other vital action uses.
bool works(const Vital& control) {
  for (int key : control.p1.concat(control.p2))
    if (std::ranges::count_if(kVital, [&](const Vital& any) { return uses(any, key); }) == 1) return true;
  return false;
}

// Restores the default keys of each action that doesn't work, and of the actions that use its keys. Another action may
// already use these default keys, so the check is repeated. It ends, because default keys don't conflict with each
// other.
void restoreVitalKeys() {
  for (;;) {
    const Vital* const broken = std::ranges::find_if_not(kVital, works);
    if (broken == std::end(kVital)) return;
    const Array<int> keys = broken->p1.concat(broken->p2);
    for (const Vital& control : kVital) {
      bool returns = &control == broken;
      for (int key : keys) returns |= uses(control, key);
      if (!returns) continue;
      control.p1 = {control.first};
      control.p2 = {control.second};
    }
  }
}

void saveAtEnd() {
  trace("Saving settings..."_s);
  Options::save();
}

}  // namespace

void Options::load() {
  if (!__save) __save = make<flixel::util::FlxSave>();
  __save->bind("options", "VantorEngine");
  __load();
  if (!__eventAdded) {
    // Priority -1: after the listeners of scripts, which may still write to FlxG.save.data.
    lime::app::Application::current->onExit->add(saveAtEnd, false, -1);
    __eventAdded = true;
  }
  FlxG::sound->volume = volume;
  applySettings();
}

void Options::save() {
  volume = FlxG::sound->volume;
  __flush();
  if (FlxG::save) FlxG::save->flush();  // data of mods, which includes the values of their options
}

void Options::__load() {
  for (const Member* field : persisted()) {
    const Value& stored = __save->data[field->name];
    Value present = field->read({});
    if (stored.isNull() || (present.isNumber() && !stored.isNumber())) continue;
    if (present.isBool())
      field->write({}, stored.toInt() != 0);
    else if (!present.to<Array<Value>>())
      field->write({}, stored);
    else if (Array<int> list = stored.to<Array<int>>())  // a damaged value can't replace a list
      field->write({}, field->name == "contributors" ? stored : Value(wholeNumbers(list)));
  }
  framerate = std::clamp(framerate, 30, 240);  // the range of the options menu: the game would be unplayable at 1 fps
}

void Options::__flush() {
  for (const Member* field : persisted()) __save->data.set(field->name, field->read({}));
  __save->flush();
}

void Options::applySettings() {
  applyKeybinds();
  FlxG::enableAntialiasing = flixel::FlxSprite::defaultAntialiasing = antialiasing;
  // Only scripts read the quality. LOW means that each sprite decides about its smoothing.
  FlxG::game->stage->quality = antialiasing ? StageQuality::LOW : StageQuality::BEST;
  FlxG::autoPause = autoPause;
  FlxG::updateFramerate = framerate;
  FlxG::drawFramerate = framerate;
}

void Options::applyKeybinds() {
  restoreVitalKeys();
  PlayerSettings::solo->setKeyboardScheme(KeyboardScheme::Solo());
  PlayerSettings::player1->setKeyboardScheme(KeyboardScheme::Duo(true));
  PlayerSettings::player2->setKeyboardScheme(KeyboardScheme::Duo(false));
}

}  // namespace jivo::options
