// Base class of all kinds of scripts. A script is created from a file, gets its variables, and is loaded once; then its
// functions are called by name.
//
// The engine calls scripts through call(), which logs an error with file and line, so that the game continues. If a
// script calls another script's call(), the error is thrown to the caller instead. Calls through a ScriptPack count as
// calls by the engine.
#pragma once

#include "flixel/FlxBasic.h"

namespace jivo::backend::scripting {

class Script : public flixel::FlxBasic {
 public:
  String fileName;  // without folders
  String extension;
  String path;  // rawPath without "LIB_": see Paths::getFilenameFromLibFile
  String rawPath;
  bool didLoad = false;
  // Names to use in log messages, by file name.
  Map<String, String> remappedNames = Map<String, String>::make();

  // Variables that all scripts share.
  static inline Map<String, Value> staticVariables = Map<String, Value>::make();
  // Extensions that are tried, in this order, if a path has none.
  static inline Array<String> scriptExtensions{"hx", "vscript", "hsc", "hxs", "pack", "lua"};
  STATIC_PROPERTY(Ref<Script>, curScript);  // script that is running on this thread (of nested calls, the innermost)
  static Ref<Script> get_curScript();
  static Ref<Script> set_curScript(const Ref<Script>& value);

  // Creates a script; the extension of the path determines its kind. If the file is missing, returns a script that does
  // nothing.
  static Ref<Script> create(const String& path);
  static Ref<Script> fromString(const String& code, const String& path);
  // Variables that every script starts with.
  static Map<String, Value> getDefaultVariables(const Ref<Script>& script = nullptr);
  static Map<String, Value> getDefaultPreprocessors();  // names that every script can test with #if, and their values

  void construct(const String& path);

  virtual void load();
  virtual void setPublicMap(const Map<String, Value>&) {}
  virtual void reload() {}
  virtual void trace(const Value& value);
  virtual Value call(const String& func, const Array<Value>& parameters = nullptr);
  // Calls a function as the engine does, even while another script runs: an error is logged, not thrown to that script.
  HIDDEN void callIsolated(const String& func, const Array<Value>& parameters);
  virtual Ref<Script> loadFromString(const String&) { return this; }
  virtual void setParent(const Value&) {}
  virtual Value get(const String&) { return {}; }
  virtual void set(const String&, const Value&) {}
  virtual void error(const String& text, const Value& additionalInfo = {});
  // Overridden by each kind of script. onCall() calls a function, onCreate() reads the file, onLoad() runs its top
  // level.
  virtual Value onCall(const String&, const Array<Value>&) { return {}; }
  virtual void onCreate(const String&) {}
  virtual void onLoad() {}
  String toString() override;

 protected:
  // Returns the file's text. Null if the file is missing, or if it can't be read, which is logged.
  static String textOf(const String& rawPath);
  void disable() { active = false; }
  String displayName(const String& name) const { return remappedNames.exists(name) ? remappedNames.get(name) : name; }
};

}  // namespace jivo::backend::scripting
