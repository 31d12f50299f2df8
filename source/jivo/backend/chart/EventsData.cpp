/*
 * Keeps the table of event types and their parameters: the built-in ones, plus those defined in
 * data/events/. reloadEvents() resets eventsList and eventsParams, then reads the .json and .pack
 * files through readParams(), which has a Kinds interpreter evaluate the type expressions. A bad
 * parameter costs one entry, and a bad file at most its own definitions. getEventParams() only
 * looks up the result, so changes in the folder show after the next reload.
 */
#include "jivo/backend/chart/EventsData.h"

#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "runtime/Reflect.h"
#include "runtime/StringTools.h"
#include "runtime/Trace.h"
#include "vscript/Interp.h"
#include "vscript/Parser.h"

namespace jivo::backend::chart {

using assets::AssetPathParts;
using utils::CoolUtil;
using Type = EventParamType;

namespace {

EventParamInfo info(const String& name, const Ref<Type>& type, const Value& defValue) {
  return {{"name", name}, {"type", type}, {"defValue", defValue}};
}

// The order of definitions in this file matters, as they are initialised from top to bottom: these
// lists go into defaultEventsParams, which is then copied to eventsParams.
const Array<String> kCameras{"camGame", "camHUD"};
const Array<String> kEases{"linear", "back",  "bounce", "circ", "cube",       "elastic",     "expo",
                           "quad",   "quart", "quint",  "sine", "smoothStep", "smootherStep"};

// Evaluates the parameter types in definition files: script expressions such as "Int(0, 10, 1)".
class Kinds {
 public:
  Kinds() {
    vscript::Variables names = interp_->variables;
    names.set("Bool", Type::TBool());
    names.set("Int", Function(&Type::TInt));
    names.set("Float", Function(&Type::TFloat));
    names.set("String", Type::TString());
    names.set("StrumLine", Type::TStrumLine());
    names.set("ColorWheel", Type::TColorWheel());
    // Takes any number of arguments: DropDown("In", 5) gives the options "In" and "5". DropDown()
    // gives the single option "null", so the list is never empty.
    names.set("DropDown", Reflect::makeVarArgs([](const Array<Value>& given) {
                auto options = Array<String>::make();
                for (const Value& option : given) options.push(option.toString());
                if (options.isEmpty()) options.push("null");
                return Type::TDropDown(options);
              }));
  }
  Ref<Type> read(const String& expression) {
    parser_->line = 1;
    Value kind = interp_->expr(parser_->parseString(expression));
    auto type = kind.to<Ref<Type>>();
    if (!type) throwValue(expression + " is no kind of parameter"_s);
    return type;
  }

 private:
  Ref<vscript::Interp> interp_ = make<vscript::Interp>();
  Ref<vscript::Parser> parser_ = make<vscript::Parser>();
};

// A definition that is null or has no "params" means an event without parameters. If "params"
// isn't a list, this throws, and reloadEvents() keeps the empty list that it stored beforehand.
Array<EventParamInfo> readParams(const String& event, const String& text, Kinds& kinds) {
  auto params = Array<EventParamInfo>::make();
  Value definition = CoolUtil::parseJsonString(text);
  if (definition.isNull()) return params;
  Value listed = Reflect::field(definition, "params"_s);
  if (listed.isNull()) return params;
  auto entries = listed.to<Array<Record>>();
  if (!entries) throwError("\"params\" is no list");
  for (const Record& entry : entries) {
    // Declared outside the try block so that the error message can include it.
    String name;
    try {
      name = entry.get<String>("name"_s);
      params.push(info(name, kinds.read(entry.get<String>("type"_s)), entry["defaultValue"_s]));
    } catch (...) {
      trace("Error parsing event param "_s + Value(name).toString() + " - "_s + event + ": "_s + currentErrorText());
      params.push({});  // placeholder, so that the next parameters keep their indices
    }
  }
  return params;
}

}  // namespace

const Array<String> EventsData::defaultEventsList{"VScript Call",         "Camera Movement",      "Add Camera Zoom",
                                                  "Camera Modulo Change", "Camera Flash",         "BPM Change",
                                                  "Scroll Speed Change",  "Alt Animation Toggle", "Play Animation"};

// Parameters are found by position, so their order must not change: HalvernParser, for instance,
// reads the new speed of "Scroll Speed Change" from params[1] and the tween time from params[2].
// The names must match those in defaultEventsList.
const Map<String, Array<EventParamInfo>> EventsData::defaultEventsParams{
    {"VScript Call",
     {info("Function Name", Type::TString(), "myFunc"),
      info("Function Parameters (String split with commas)", Type::TString(), "")}},
    {"Camera Movement", {info("Camera Target", Type::TStrumLine(), 0)}},
    {"Add Camera Zoom",
     {info("Amount", Type::TFloat(-10, 10, 0.01, 2), 0.05), info("Camera", Type::TDropDown(kCameras), "camGame")}},
    {"Camera Modulo Change",
     {info("Modulo Interval (Beats)", Type::TInt(1, 9999999, 1), 4),
      info("Bump Strength", Type::TFloat(0.1, 10, 0.01, 2), 1)}},
    {"Camera Flash",
     {info("Reversed?", Type::TBool(), false), info("Color", Type::TColorWheel(), "#FFFFFF"),
      info("Time (Steps)", Type::TFloat(0.25, 9999, 0.25, 2), 4), info("Camera", Type::TDropDown(kCameras), "camHUD")}},
    {"BPM Change", {info("Target BPM", Type::TFloat(1, {}, {}, {}), 100)}},
    {"Scroll Speed Change",
     {info("Tween Speed?", Type::TBool(), true), info("New Speed", Type::TFloat(0.01, 99, 0.01, 2), 1.0),
      info("Tween Time (Steps)", Type::TFloat(0.25, 9999, 0.25, 2), 4),
      info("Tween Ease (ex: circ, quad, cube)", Type::TDropDown(kEases), "linear"),
      info("Tween Type (ex: InOut)", Type::TDropDown({"In", "Out", "InOut"}), "In")}},
    {"Alt Animation Toggle",
     {info("Enable On Sing Poses", Type::TBool(), true), info("Enable On Idle", Type::TBool(), true),
      info("Strumline", Type::TStrumLine(), 0)}},
    {"Play Animation",
     {info("Character", Type::TStrumLine(), 0), info("Animation", Type::TString(), "animation"),
      info("Is forced?", Type::TBool(), true)}},
};

Array<String> EventsData::eventsList = defaultEventsList.copy();
Map<String, Array<EventParamInfo>> EventsData::eventsParams = defaultEventsParams.copy();

Array<EventParamInfo> EventsData::getEventParams(const String& name) {
  return eventsParams.exists(name) ? eventsParams[name] : Array<EventParamInfo>::make();
}

void EventsData::reloadEvents() {
  // Starting from the defaults drops what an earlier call has loaded, so repeated calls don't pile
  // up entries.
  eventsList = defaultEventsList.copy();
  eventsParams = defaultEventsParams.copy();
  Kinds kinds;
  const Array<String> files = assets::Paths::getFolderContent("data/events/", true);
  for (const String& path : files) {
    AssetPathParts parts(path.view());
    const bool packed = parts.extension == "pack";
    if (!packed && parts.extension != "json") continue;
    String name(parts.name);
    try {
      String text = CoolUtil::assetText(path);
      if (packed) {
        // In a pack, the event's name comes from the first piece and its definitions from the
        // third; the pack's own file name isn't used.
        Array<String> pieces = text.split("________PACKSEP________"_s);
        name = String(AssetPathParts(StringTools::trim(pieces[0]).view()).withoutExtension);
        text = pieces[2];
      }
      // An empty file adds no event, and leaves a built-in one of the same name as it was. A null
      // text goes on, and registers an event without parameters.
      if (!text.isNull() && StringTools::trim(text).isEmpty()) continue;
      eventsList.push(name);
      // Stored before the definitions are read: if readParams() throws, the event stays known but
      // has no parameters, rather than those of an earlier definition.
      eventsParams.set(name, Array<EventParamInfo>::make());
      if (!text.isNull()) eventsParams.set(name, readParams(name, text, kinds));
    } catch (...) {
      trace("Error parsing file "_s + path + ": "_s + currentErrorText());
    }
  }
  // Needs the complete list of events, since a script may come before its .json in the folder.
  // Scripts named after a built-in event give no warning.
  for (const String& path : files) {
    const AssetPathParts parts(path.view());
    if (parts.extension == "hx" && !eventsList.contains(String(parts.name)))
      system::Logs::trace(
          path + " belongs to no event: there is no "_s + String(parts.name) + ".json beside it, or it is empty"_s,
          system::Level::WARNING);
  }
}

}  // namespace jivo::backend::chart
