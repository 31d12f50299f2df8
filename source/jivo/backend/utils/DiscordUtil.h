// Rich presence: shows in the chat client what the player does. The mod decides what is shown: screens call functions
// of its script "data/discord", which calls changePresence or a similar method. "data/config/discord.json" contains the
// application id under which the activity appears; without an id, nothing is shown.
#pragma once

#include "jivo/backend/scripting/Script.h"
#include "jivo/backend/utils/DUser.h"
#include "sys/thread/Thread.h"

namespace flixel::sound {
class FlxSound;
}

namespace jivo::backend::utils {

class DiscordUtil : public Object {
 public:
  STATIC_PROPERTY(String, currentID);  // application id
  static String get_currentID() { return currentID_; }
  static String set_currentID(const String& id);
  static inline Ref<sys::thread::Thread> discordThread;
  static inline bool ready = false;
  static inline bool initialized = false;
  static inline bool stopThread = false;  // while true, nothing is sent or received
  static inline Ref<DUser> user;
  static inline Record lastPresence;
  static inline Record config;  // content of discord.json: clientID, logoKey, logoText and others
  static inline Ref<scripting::Script> script;

  static inline int REPLY_NO = 0;
  static inline int REPLY_YES = 1;
  static inline int REPLY_IGNORE = 2;
  static inline int PARTY_PRIVATE = 0;
  static inline int PARTY_PUBLIC = 1;

  static void init();  // called again whenever mods are loaded
  static void reloadJsonData();
  static void loadScript();
  static void call(const String& name, const Array<Value>& args = nullptr);
  static Value event(const String& name, const Value& event);  // passes the event to the script, and returns it

  static void changePresence(const String& details, const String& state, const String& smallImageKey = nullptr);
  // "time": start of the activity in milliseconds since 1970; default: now.
  static void changePresenceSince(const String& details, const String& state, const String& smallImageKey = nullptr,
                                  Null<double> time = {});
  // Like changePresence(), but also shows the remaining time of the sound if it is playing.
  static void changeSongPresence(const String& details, const String& state,
                                 OPTIONAL const Ref<flixel::sound::FlxSound>& audio,
                                 const String& smallImageKey = nullptr);
  // Fields of "data": details, state, startTimestamp, endTimestamp, largeImageKey, largeImageText, smallImageKey,
  // smallImageText, partyId, partySize, partyMax, partyPrivacy, matchSecret, joinSecret, spectateSecret, instance,
  // button1Label, button1Url, button2Label, button2Url.
  static void changePresenceAdvanced(const Record& data);
  static void clearPresence();
  static void respond(const String& userId, int reply);  // answers a request that onJoinRequest has reported
  static void shutdown();

 private:
  static void onEvent(const String& event, const Record& data);
  static void work();
  static inline String currentID_;
  static inline String scriptSource_;  // path and text of the loaded script, to detect if the next mod's differs
};

}  // namespace jivo::backend::utils
