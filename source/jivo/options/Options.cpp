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

// The plain fields in their order. Those with two underscores are the store's own.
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
    lime::app::Application::current->onExit->add(saveAtEnd);
    __eventAdded = true;
  }
  FlxG::sound->volume = volume;
  applySettings();
}

void Options::save() {
  volume = FlxG::sound->volume;
  __flush();
}

void Options::__load() {
  for (const Member* field : persisted()) {
    const Value& stored = __save->data[field->name];
    if (stored.isNull()) continue;
    Value present = field->read({});
    if (present.isBool())
      field->write({}, stored.toInt() != 0);
    else if (!present.to<Array<Value>>())
      field->write({}, stored);
    else if (Array<int> list = stored.to<Array<int>>())  // anything else can't replace a list
      field->write({}, field->name == "contributors" ? stored : Value(wholeNumbers(list)));
  }
  framerate = std::clamp(framerate, 30, 240);  // as the menu offers it: nobody could play at one frame a second
}

void Options::__flush() {
  for (const Member* field : persisted()) __save->data.set(field->name, field->read({}));
  __save->flush();
}

void Options::applySettings() {
  applyKeybinds();
  FlxG::enableAntialiasing = flixel::FlxSprite::defaultAntialiasing = antialiasing;
  // The low quality is the one that leaves smoothing to each sprite.
  FlxG::game->stage->quality = antialiasing ? StageQuality::LOW : StageQuality::BEST;
  FlxG::autoPause = autoPause;
  FlxG::updateFramerate = framerate;
  FlxG::drawFramerate = framerate;
}

void Options::applyKeybinds() {
  PlayerSettings::solo->setKeyboardScheme(KeyboardScheme::Solo());
  PlayerSettings::player1->setKeyboardScheme(KeyboardScheme::Duo(true));
  PlayerSettings::player2->setKeyboardScheme(KeyboardScheme::Duo(false));
}

}  // namespace jivo::options
