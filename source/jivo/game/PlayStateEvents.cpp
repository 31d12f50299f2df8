// Chart events, and what happens on each step, beat and measure.
#include <set>

#include "flixel/FlxG.h"
#include "flixel/tweens/misc/VarTween.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/EventsData.h"
#include "jivo/backend/scripting/OneArgument.h"
#include "jivo/backend/scripting/Send.h"
#include "jivo/backend/scripting/events/EventGameEvent.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/game/Character.h"
#include "jivo/game/HealthIcon.h"
#include "jivo/game/HudCamera.h"
#include "jivo/game/PlayState.h"
#include "jivo/game/StrumLine.h"
#include "jivo/options/Options.h"

namespace jivo::game {

using backend::chart::EventsData;
using backend::scripting::EventManager;
using backend::scripting::OneArgument;
using backend::scripting::events::EventGameEvent;
using backend::system::Conductor;
using backend::system::Level;
using backend::system::Logs;
using backend::utils::CoolUtil;
using flixel::FlxCamera;
using flixel::FlxG;
using options::Options;

namespace {

// The parameters of a chart event, by index. Missing parameters are returned as false, 0 or null.
class Parameters {
 public:
  // The array must not be null, because the operator below uses it without a check. executeEvent()
  // makes sure of this first.
  explicit Parameters(const Record& event) : values_(event.get<Array<Value>>("params"_s)) {}
  const Value& operator[](int index) const { return values_.object()->at(index); }
  bool flag(int index) const { return (*this)[index].toBool(); }
  int integer(int index) const { return numberOf((*this)[index]).toInt(); }
  double number(int index) const { return numberOf((*this)[index]).toFloat(); }
  String text(int index) const { return (*this)[index].to<String>(); }

 private:
  Array<Value> values_;
};

// Logs a warning once, even if the event repeats.
void report(const String& what) {
  // The set lasts as long as the program. The text contains the chart's path, so the same mistake
  // in another song or difficulty is still reported.
  static std::set<std::string> said;
  const String song = PlayState::SONG.meta().name();
  const String text = backend::assets::Paths::chart(song, PlayState::difficulty) + ": "_s + what;
  if (said.insert(text.str()).second) Logs::trace(text, Level::WARNING);
}

double secondsOf(double steps) { return Conductor::stepCrochet / 1000 * steps; }

void flash(const Ref<FlxCamera>& camera, const Parameters& parameters) {
  // Null if the parameter isn't a colour. A normal flash then uses -1, which is opaque white, and
  // a reversed one opaque black.
  const Null<int> color = CoolUtil::getColorFromDynamic(parameters[1]);
  const double duration = secondsOf(parameters.number(2));
  // The last argument forces the effect, so a new flash replaces one that is still running.
  if (!parameters.flag(0)) return camera->flash(color.value_or(-1), duration, {}, true);
  // A reversed flash: fades to the colour, then removes it at once.
  camera->fade(color.value_or(0xff000000), duration, false, [camera] { camera->_fxFadeAlpha = 0; }, true);
}

}  // namespace

void PlayState::executeEvent(const ChartEvent& event) {
  // An event without parameters is ignored before the scripts hear of it.
  if (!event || !event.get<Array<Value>>("params"_s)) return;
  // A script can cancel the event in "onEvent", and then none of the built-in effects below
  // happens.
  if (!send(scripts, "onEvent"_s, EventManager::get<EventGameEvent>()->recycle(event))) return;
  const String name = event.name();
  const Parameters parameters(event);
  auto cameraAt = [&](int index) -> Ref<FlxCamera> {
    // Any text other than "camHUD", even a missing one, selects the game camera.
    return parameters.text(index) == "camHUD"_s ? Ref<FlxCamera>(camHUD) : camGame;
  };

  if (name == "VScript Call"_s) {
    // The arguments are the parts between the commas, as strings and with their spaces: "1, 2"
    // gives "1" and " 2". If the parameter isn't a string, the function gets no arguments.
    auto arguments = parameters[1].isString() ? parameters.text(1).split(",").as<Value>() : Array<Value>::make();
    const String function = parameters.text(0);
    scripts->call(function, arguments);
    if (!scripts->hasFunction(function)) {
      // Public and static variables are searched only to make the warning clearer. The function
      // isn't called from there.
      const bool isShared = scripts->publicVariables.get(function).to<Function>() ||
                            scripts->staticVariables.get(function).to<Function>();
      report("\"VScript Call\" finds no function \""_s + function + "\" in the song's scripts"_s +
             (isShared ? ", only a public or static one, which events can't call"_s : ""_s));
    }
  } else if (name == "Camera Movement"_s) {
    curCameraTarget = parameters.integer(0);
  } else if (name == "Add Camera Zoom"_s) {
    cameraAt(1)->zoom += parameters.number(0);
  } else if (name == "Camera Modulo Change"_s) {
    // An interval of 0 or less may be stored here, because beatHit() raises it to at least 1
    // before it divides.
    camZoomingInterval = parameters.integer(0);
    camZoomingStrength = parameters.number(1);
  } else if (name == "Camera Flash"_s) {
    flash(cameraAt(3), parameters);
  } else if (name == "Scroll Speed Change"_s) {
    // A tween that is still running would keep overwriting the new speed.
    if (scrollSpeedTween) scrollSpeedTween->cancel();
    if (parameters[0] == false) {
      scrollSpeed = parameters.number(1);
    } else {
      // The duration is given in steps and converted at the tempo of this moment, so a later tempo
      // change doesn't alter it.
      scrollSpeedTween = flixel::tweens::FlxTween::tween(
          Value(this), {{"scrollSpeed", parameters.number(1)}}, secondsOf(parameters.number(2)),
          {{"ease", CoolUtil::flxeaseFromString(parameters.text(3), parameters.text(4))}});
    }
  } else if (name == "Alt Animation Toggle"_s) {
    // Parameter 0 sets the suffix of the line itself, parameter 1 the idle suffix of its
    // characters. False removes a suffix set earlier.
    auto suffix = [&](int index) { return parameters.flag(index) ? "-alt"_s : ""_s; };
    Ref<StrumLine> line = lineAt(parameters.integer(2));
    if (!line) return;
    line->animSuffix = suffix(0);
    if (line->characters)
      for (const Ref<Character>& character : line->characters)
        if (character) character->idleSuffix = suffix(1);
  } else if (name == "Play Animation"_s) {
    Ref<StrumLine> line = lineAt(parameters.integer(0));
    if (line && line->characters)
      for (const Ref<Character>& character : line->characters)
        if (character) character->playAnim(parameters.text(1), parameters.flag(2));
  } else if (!EventsData::eventsList.contains(name) && !scripts->mentions(name)) {
    // Reached only if the name is not handled above, not in the list of events and not mentioned
    // by a script, which suggests a misspelt name.
    report("there is no event \""_s + name + "\""_s);
  }
}

void PlayState::stepHit(int curStep) {
  MusicBeatState::stepHit(curStep);
  scripts->call("stepHit"_s, OneArgument(curStep));
}

void PlayState::beatHit(int curBeat) {
  MusicBeatState::beatHit(curBeat);
  // The interval is used as a divisor below, and a script or an event may have set it to 0.
  camZoomingInterval = std::max(camZoomingInterval, 1);
  // With an interval of 4, beats 0, 4 and 8 zoom. The limit is checked before the zoom is added,
  // so one beat can go slightly beyond it. It looks only at the game camera but holds back the
  // HUD, too.
  if (Options::camZoomOnBeat && camZooming && FlxG::camera->zoom < maxCamZoom && curBeat % camZoomingInterval == 0) {
    FlxG::camera->zoom += 0.015 * camZoomingStrength;
    camHUD->zoom += 0.03 * camZoomingStrength;
  }
  if (doIconBop)
    eachIcon([](HealthIcon& icon, bool) {
      // The hitbox must follow the scale, or the icon's width and height would still be those of
      // the smaller size.
      icon.scale->set(1.2, 1.2);
      icon.updateHitbox();
    });
  // Scripts are called last, so they see the zoom and the icons of this beat and can change them.
  scripts->call("beatHit"_s, OneArgument(curBeat));
}

void PlayState::measureHit(int curMeasure) {
  MusicBeatState::measureHit(curMeasure);
  scripts->call("measureHit"_s, OneArgument(curMeasure));
}

}  // namespace jivo::game
