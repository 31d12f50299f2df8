/*
 * Lays out the overlay's panels and writes the text of three of them: song position, counts of
 * engine objects, and asset libraries. On each frame, a panel above the visibility threshold asks
 * its compose() for text, then stretches its one-pixel background around title and text. The
 * subclasses here supply only strings, so layout stays in the base class.
 */
#include <algorithm>
#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/assets/ScriptedAssetLibrary.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/framerate/AssetTreeInfo.h"
#include "jivo/backend/system/framerate/ConductorInfo.h"
#include "jivo/backend/system/framerate/FlixelInfo.h"

namespace jivo::backend::system::framerate {
namespace {

using flixel::FlxG;

String line(const char* label, const Value& value) { return "\n"_s + label + value.toString(); }

}  // namespace

void FramerateCategory::construct(const String& titleText) {
  Sprite::construct();
  x = 10;
  addChild(bgSprite = Framerate::makeBackground(0.5));
  addChild(title = Framerate::makeText(18));
  addChild(text = Framerate::makeText(12, true));
  title->text = titleText;
  text->text = "";
  // Needs the title's text to be set already, because the title's height follows its content.
  text->y = title->y + title->height + 2;
}

void FramerateCategory::__enterFrame(int deltaTime) {
  // Leaving before compose() spares a hidden panel the work of building its text.
  if (alpha <= Framerate::kHidden) return;
  if (String now = compose()) text->text = _text = now;
  Sprite::__enterFrame(deltaTime);
  double margin = Framerate::instance->margin();
  bgSprite->x = -margin;
  // The bitmap is one pixel in size, so its scale equals its size. With a margin of 10 and a
  // widest text of 200, it reaches from -10 to 210.
  bgSprite->scaleX = std::max<double>(title->width, text->width) + margin * 2;
  bgSprite->scaleY = text->y + text->height;
}

String ConductorInfo::compose() {
  auto count = [](int number, const char* what) { return "\n - "_s + Value(number).toString() + what; };
  // Cuts the position to three decimals without rounding up: 1234.5678 becomes 1234.567.
  return "Current Song Position: "_s + Value(std::floor(Conductor::songPosition * 1000) / 1000).toString() +
         count(Conductor::curBeat, " beats") + count(Conductor::curStep, " steps") +
         count(Conductor::curMeasure, " measures") + line("Current BPM: ", Conductor::bpm) +
         line("Time Signature: ", Conductor::beatsPerMeasure) + "/"_s + Value(Conductor::stepsPerBeat).toString();
}

String FlixelInfo::compose() {
  Ref<flixel::FlxState> state = FlxG::state;
  return "State: "_s + (state ? state->getClass()->name() : "null"_s) +
         line("Object Count: ", state && state->members ? state->members.length() : 0) +
         line("Camera Count: ", FlxG::cameras->list.length()) + line("Bitmaps Count: ", FlxG::bitmap->_cache.length()) +
         line("Sounds Count: ", FlxG::sound->list->length) + line("FlxG.game Childs Count: ", FlxG::game->numChildren) +
         line("Point Count: ", flixel::math::FlxPoint::pooled());
}

String AssetTreeInfo::compose() {
  if (!assets::Paths::assetsTree) return "Not initialized yet"_s;
  auto lines = Array<String>::make();
  for (const auto& library : assets::Paths::assetsTree->libraries) {
    // Libraries that don't resolve to a mod library are listed by their own description. The
    // scripted kind is tested before the general form, which would otherwise hide its script name.
    auto mod = assets::IModsAssetLibrary::resolve(library);
    if (!mod)
      lines.push(library->toString());
    else if (auto scripted = mod.as<assets::ScriptedAssetLibrary>())
      lines.push(mod->getClass()->name() + " - "_s + scripted->scriptName + " ("_s + mod->modName + " | "_s +
                 mod->libName + " | "_s + mod->prefix + ")"_s);
    else
      lines.push(mod->getClass()->name() + " - "_s + mod->modName + " - "_s + mod->libName + " ("_s + mod->prefix +
                 ")"_s);
  }
  return lines.join("\n");
}

}  // namespace jivo::backend::system::framerate
