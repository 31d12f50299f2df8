// Tells the chat client what the player does. What is shown is up to a mod: screens call hooks of its script
// "data/discord", which answers with changePresence and its sisters. "data/config/discord.json" names the
// application under which it appears; without its id nothing is shown anywhere.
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
  STATIC_PROPERTY(String, currentID);  // of the application
  static String get_currentID() { return currentID_; }
  static String set_currentID(const String& id);
  static inline Ref<sys::thread::Thread> discordThread;
  static inline bool ready = false;
  static inline bool initialized = false;
  static inline bool stopThread = false;  // while true nothing is sent or heard
  static inline Ref<DUser> user;
  static inline Record lastPresence;
  static inline Record config;  // clientID, logoKey, logoText and whatever else the file holds
  static inline Ref<scripting::Script> script;

  static inline int REPLY_NO = 0;
  static inline int REPLY_YES = 1;
  static inline int REPLY_IGNORE = 2;
  static inline int PARTY_PRIVATE = 0;
  static inline int PARTY_PUBLIC = 1;

  static void init();  // again after each change of mods
  static void reloadJsonData();
  static void loadScript();
  static void call(const String& name, const Array<Value>& args = nullptr);
  static Value event(const String& name, const Value& event);  // returns it

  static void changePresence(const String& details, const String& state, const String& smallImageKey = nullptr);
  // Milliseconds since 1970; now, when there is none.
  static void changePresenceSince(const String& details, const String& state, const String& smallImageKey = nullptr,
                                  Null<double> time = {});
  // With the time that is left of a sound that plays.
  static void changeSongPresence(const String& details, const String& state,
                                 OPTIONAL const Ref<flixel::sound::FlxSound>& audio,
                                 const String& smallImageKey = nullptr);
  // details, state, startTimestamp, endTimestamp, largeImageKey, largeImageText, smallImageKey, smallImageText,
  // partyId, partySize, partyMax, partyPrivacy, matchSecret, joinSecret, spectateSecret, instance, button1Label,
  // button1Url, button2Label, button2Url.
  static void changePresenceAdvanced(const Record& data);
  static void clearPresence();
  static void respond(const String& userId, int reply);  // to onJoinRequest
  static void shutdown();

 private:
  static void heard(const String& event, const Record& data);
  static void work();
  static inline String currentID_;
  static inline String scriptSource_;  // tells one mod's script from another's
};

}  // namespace jivo::backend::utils
