// A script of a mod, whatever its kind: made from a file, given variables, loaded once, called by the
// names of its functions.
//
// Engine code calls scripts through call(). An error in a script is reported there, with file and line,
// and the game goes on; a script that calls another one may catch it. Calls through a pack are the engine's.
#pragma once

#include "flixel/FlxBasic.h"

namespace jivo::backend::scripting {

class Script : public flixel::FlxBasic {
 public:
  String fileName;  // without folders
  String extension;
  String path;  // the file meant; rawPath is what was asked for
  String rawPath;
  bool didLoad = false;
  // What messages call a file instead of its name.
  Map<String, String> remappedNames = Map<String, String>::make();

  // Variables that all scripts share.
  static inline Map<String, Value> staticVariables = Map<String, Value>::make();
  // In the order in which a script without an extension is looked for.
  static inline Array<String> scriptExtensions{"hx", "vscript", "hsc", "hxs", "pack", "lua"};
  STATIC_PROPERTY(Ref<Script>, curScript);  // the innermost one that runs on this thread
  static Ref<Script> get_curScript();
  static Ref<Script> set_curScript(const Ref<Script>& value);

  // The kind follows the extension. A missing file gives a script that does nothing.
  static Ref<Script> create(const String& path);
  static Ref<Script> fromString(const String& code, const String& path);
  // What every script starts with, and the names that its #if can test.
  static Map<String, Value> getDefaultVariables(const Ref<Script>& script = nullptr);
  static Map<String, Value> getDefaultPreprocessors();

  void construct(const String& path);

  virtual void load();
  virtual void setPublicMap(const Map<String, Value>&) {}
  virtual void reload() {}
  virtual void trace(const Value& value);
  virtual Value call(const String& func, const Array<Value>& parameters = nullptr);
  // As the engine calls it, also when another script has set that off: none sees the other's errors.
  HIDDEN void callAlone(const String& func, const Array<Value>& parameters);
  virtual Ref<Script> loadFromString(const String&) { return this; }
  virtual void setParent(const Value&) {}
  virtual Value get(const String&) { return {}; }
  virtual void set(const String&, const Value&) {}
  virtual void error(const String& text, const Value& additionalInfo = {});
  // What a kind of script does: run a function, read the file, run its top level.
  virtual Value onCall(const String&, const Array<Value>&) { return {}; }
  virtual void onCreate(const String&) {}
  virtual void onLoad() {}
  String toString() override;

 protected:
  // Null when the file is missing or can't be read, which is logged.
  static String textOf(const String& rawPath);
  void disable() { active = false; }
  String displayName(const String& name) const { return remappedNames.exists(name) ? remappedNames.get(name) : name; }
};

}  // namespace jivo::backend::scripting
