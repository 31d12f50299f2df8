/*
 * Connects the game with the chat client in both directions. Outgoing, the changePresence methods
 * end in changePresenceAdvanced(), which lets scripts alter or cancel the presence before
 * activityOf() converts it and the client shows it. Incoming, a background thread polls the client
 * and hands its events to onEvent() on the main thread, which logs them and calls the script.
 * Assigning currentID opens the connection and loads the script, so reading the configuration is
 * enough to start both.
 */
#include "jivo/backend/utils/DiscordUtil.h"

#include <chrono>
#include <cmath>
#include <thread>

#include "flixel/sound/FlxSound.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/scripting/ScriptLife.h"
#include "jivo/backend/scripting/events/DiscordPresenceUpdateEvent.h"
#include "jivo/backend/system/net/ChatClient.h"
#include "jivo/backend/utils/DataFile.h"
#include "lime/app/Application.h"
#include "lime/app/MainThread.h"
#include "openfl/utils/Assets.h"
#include "runtime/Sys.h"

namespace jivo::backend::utils {
namespace {

using assets::Paths;
using lime::app::Application;
using openfl::utils::Assets;
using scripting::events::DiscordPresenceUpdateEvent;
using sys::thread::Thread;
using system::Level;
using system::Logs;

// Never destroyed, because its thread may still run when the program ends. All calls hold the global lock, so it needs
// no lock of its own.
system::net::ChatClient& client = *new system::net::ChatClient;

String scriptPath() { return Paths::script("data/discord"); }

// Path and text together identify a script, so a different file with the same text counts as
// different. Null if there is no script.
String sourceOf(const String& path) {
  return Assets::exists(path) ? Value(Assets::getPath(path)).toString() + "\n"_s + Assets::getText(path) : nullptr;
}

double now() { return Sys::time() * 1000; }
// Whole seconds: 1999 milliseconds give 1.
Value seconds(double milliseconds) { return std::trunc(milliseconds / 1000); }

// Converts a presence to the chat client's format, which groups the fields. Missing fields are left out.
Record activityOf(const Record& data) {
  Record activity{{"type", 0}};
  // Values are sent as text. "to" is a handle, so set() changes the caller's record although it is
  // passed by value.
  const auto put = [&](Record to, const char* name, const char* field) {
    if (const Value& value = data[field]; !value.isNull()) to.set(name, value.toString());
  };
  // Leaves out a group in which no field was set.
  const auto group = [&](const char* name, const Record& fields) {
    if (fields.fields().length() > 0) activity.set(name, fields);
  };
  put(activity, "state", "state");
  put(activity, "details", "details");

  Record times = Record::make();
  // A time of 0 counts as not given; changeSongPresence() relies on this when no sound is playing.
  for (auto [name, field] : {std::pair("start", "startTimestamp"), std::pair("end", "endTimestamp")})
    if (double time = std::trunc(data[field].toFloat()); time > 0) times.set(name, time);
  group("timestamps", times);

  Record images = Record::make();
  put(images, "large_image", "largeImageKey");
  put(images, "large_text", "largeImageText");
  put(images, "small_image", "smallImageKey");
  put(images, "small_text", "smallImageText");
  group("assets", images);

  Record party = Record::make();
  put(party, "id", "partyId");
  // The size is sent as a pair, such as [2, 4] for 2 of 4 players, and only if both numbers are
  // above 0.
  if (int size = data.get<int>("partySize"), most = data.get<int>("partyMax"); size > 0 && most > 0)
    party.set("size", Array<int>{size, most});
  if (data["partyPrivacy"]) party.set("privacy", data.get<int>("partyPrivacy"));
  group("party", party);

  Record secrets = Record::make();
  put(secrets, "match", "matchSecret");
  put(secrets, "join", "joinSecret");
  put(secrets, "spectate", "spectateSecret");
  group("secrets", secrets);
  if (data["instance"]) activity.set("instance", data["instance"].toBool());

  if (secrets.fields().length() > 0) return activity;  // the client shows either secrets or buttons
  auto buttons = Array<Record>::make();
  for (const char* number : {"1", "2"}) {
    const String button = "button"_s + number;
    Record one{{"label", data[button + "Label"_s]}, {"url", data[button + "Url"_s]}};
    // A button needs both a label and a URL. If the first lacks one, the second takes its place.
    if (one["label"] && one["url"]) buttons.push(one);
  }
  if (!buttons.isEmpty()) activity.set("buttons", buttons);
  return activity;
}

}  // namespace

// Configuration and script are refreshed on each call, but the thread and the exit handler are set
// up only once.
void DiscordUtil::init() {
  reloadJsonData();
  // If the application id has changed, reloadJsonData() has loaded the script. But another mod may have a different
  // script for the same id.
  if (script && sourceOf(scriptPath()) != scriptSource_) loadScript();
  if (initialized) return;
  initialized = true;
  discordThread = Thread::create(work);
  Application::current->onExit->add([] { shutdown(); });
}

// The loop has no end: stopThread only makes it idle, so a later connection can use the same
// thread.
void DiscordUtil::work() {
  for (;;) {
    // Read once per round, so that polling and the length of the pause go by the same state.
    const bool idle = stopThread;
    // Events are handled on the main thread, because they call scripts.
    if (!idle)
      client.pump([](const String& event, const Record& data) {
        // Captured by value, because the main thread runs this after the callback has returned.
        lime::app::onMainThread([event, data] { onEvent(event, data); });
      });
    // Gives up the global lock during the pause; otherwise the other threads would have to wait
    // for it to end.
    World::Unlock unlock;
    std::this_thread::sleep_for(std::chrono::seconds(idle ? 1 : 2));
  }
}

void DiscordUtil::reloadJsonData() {
  const String path = Paths::json("config/discord");
  // A missing or unreadable file leaves this null, and an empty record then takes its place.
  config = nullptr;
  if (Assets::exists(path)) config = DataFile::json(path, "Couldn't load Discord RPC configuration"_s).to<Record>();
  if (!config) config = Record::make();
  const std::pair<const char*, String> defaults[] = {
      {"logoKey", "icon"}, {"logoText", Application::current->meta.get("title")}, {"clientID", ""}};
  // Writes the defaults into the record, so that later code can read these three settings without
  // checks. Values from the file are kept.
  for (const auto& [name, value] : defaults) config.set(name, config.get<String>(name, value));
  // Must come last: the assignment calls set_currentID(), which may load the script, and that
  // should find the configuration complete.
  currentID = config.get<String>("clientID");
}

String DiscordUtil::set_currentID(const String& id) {
  // Loading mods again with the same id therefore keeps the connection.
  if (id == currentID_) return id;
  if (currentID_) shutdown();
  currentID_ = id;  // set before the script runs, because the script may set another id
  client.open(id);
  // shutdown() has set this if there was an earlier id. It is cleared once the client is open, and
  // the thread resumes polling.
  stopThread = false;
  loadScript();
  return id;
}

// currentID_ stays as it is, so assigning the same id afterwards doesn't connect again.
void DiscordUtil::shutdown() {
  ready = false;
  stopThread = true;
  client.close();
  // "script" is null before the old script ends, so a call() made during its end no longer reaches
  // it.
  scripting::endScript(std::exchange(script, nullptr));
}

void DiscordUtil::loadScript() {
  scripting::endScript(std::exchange(script, nullptr));
  const String path = scriptPath();
  scriptSource_ = sourceOf(path);
  // "script" is set before load(), so that calls made while the script loads reach it. "loaded"
  // keeps the object alive if the script sets another id meanwhile and "script" is replaced.
  const Ref<scripting::Script> loaded = script = scripting::Script::create(path);
  loaded->load();
}

void DiscordUtil::call(const String& name, const Array<Value>& args) {
  // The local reference keeps the script alive during the call, even if the called function causes
  // it to be replaced. Without a script nothing happens.
  if (const Ref<scripting::Script> called = script) called->call(name, args);
}

Value DiscordUtil::event(const String& name, const Value& event) {
  call(name, {event});
  return event;
}

void DiscordUtil::changePresence(const String& details, const String& state, const String& smallImageKey) {
  changePresenceAdvanced({{"state", state}, {"smallImageKey", smallImageKey}, {"details", details}});
}

void DiscordUtil::changePresenceSince(const String& details, const String& state, const String& smallImageKey,
                                      Null<double> time) {
  changePresenceAdvanced({{"state", state},
                          {"smallImageKey", smallImageKey},
                          {"details", details},
                          {"startTimestamp", seconds(time.value_or(now()))}});
}

void DiscordUtil::changeSongPresence(const String& details, const String& state,
                                     const Ref<flixel::sound::FlxSound>& audio, const String& smallImageKey) {
  // For a sound of 180 seconds that is at second 60, the start is now and the end is 120 seconds
  // from now. Without a playing sound both are 0, and activityOf() leaves them out.
  const double start = audio && audio->playing ? now() : 0;
  const double end = start > 0 ? start + audio->length - audio->time : 0;
  changePresenceAdvanced({{"state", state},
                          {"smallImageKey", smallImageKey},
                          {"details", details},
                          {"endTimestamp", seconds(end)},
                          {"startTimestamp", seconds(start)}});
}

void DiscordUtil::changePresenceAdvanced(const Record& data) {
  if (!data) return;
  Record shown = data;
  // The logo settings fill in only for image fields that are null.
  for (const auto& [field, setting] : {std::pair("largeImageKey", "logoKey"), std::pair("largeImageText", "logoText")})
    if (config && shown[field].isNull()) shown.set(field, config[setting]);
  auto update = scripting::EventManager::get<DiscordPresenceUpdateEvent>()->recycle(shown);
  // The global script sees the event first and the presence script second, so the latter works on
  // what the former has changed.
  scripting::GlobalScript::event("onDiscordPresenceUpdate", update);
  event("onDiscordPresenceUpdate", update);
  // Read back from the event, since a script may have put another record there.
  const Record presence = update->presence.to<Record>();
  if (update->cancelled || !presence) return;
  // Holds the last presence that wasn't cancelled, in the flat form that this method accepts.
  lastPresence = presence;
  client.show(activityOf(presence));
}

// Goes straight to the client: scripts get no event, and lastPresence keeps its value.
void DiscordUtil::clearPresence() { client.show(nullptr); }
// Only REPLY_YES accepts; REPLY_NO and REPLY_IGNORE both reach the client as false.
void DiscordUtil::respond(const String& userId, int reply) { client.answer(userId, reply == REPLY_YES); }

// Runs on the main thread, as work() arranges. Events with other names than those below are
// ignored.
void DiscordUtil::onEvent(const String& event, const Record& data) {
  // Logs one line made of coloured pieces after a common prefix.
  const auto tell = [](std::initializer_list<std::pair<String, int>> pieces, int level = Level::INFO) {
    Array<Record> line{Logs::logText("[Discord] ", ConsoleColor::BLUE)};
    for (const auto& [text, color] : pieces) line.push(Logs::logText(text, color));
    Logs::traceColored(line, level);
  };
  constexpr int kPlain = ConsoleColor::LIGHTGRAY;
  const int code = data.get<int>("code");
  const Value message = data["message"];
  const String reason = Value(code).toString() + ": "_s + message.toString();

  if (event == "READY"_s) {
    user = DUser::init(data.get<Record>("user"));
    tell({{"Connected to User "_s + Value(user->globalName).toString() + " ("_s, kPlain},
          {Value(user->handle).toString(), ConsoleColor::GRAY},
          {")", kPlain}});
    // "user" and "ready" are set before the script hears of the connection, so onReady can already
    // use them.
    ready = true;
    call("onReady", {user});
  } else if (event == "DISCONNECTED"_s) {
    tell({{"Disconnected (", kPlain}, {reason, ConsoleColor::RED}, {")", kPlain}});
    call("onDisconnected", {code, message});
  } else if (event == "ERROR"_s) {
    tell({{"Error ("_s + reason + ")"_s, ConsoleColor::RED}}, Level::ERROR);
    call("onError", {code, message});
  } else if (event == "ACTIVITY_JOIN"_s) {
    tell({{"Someone has just joined", ConsoleColor::GREEN}});
    call("onJoinGame", {data["secret"]});
  } else if (event == "ACTIVITY_SPECTATE"_s) {
    tell({{"Someone started spectating your game", ConsoleColor::YELLOW}});
    call("onSpectateGame", {data["secret"]});
  } else if (event == "ACTIVITY_JOIN_REQUEST"_s) {
    tell({{"Someone has just requested to join", ConsoleColor::YELLOW}}, Level::WARNING);
    // The script gets the user whose userId it can pass to respond().
    call("onJoinRequest", {DUser::init(data.get<Record>("user"))});
  }
}

}  // namespace jivo::backend::utils
