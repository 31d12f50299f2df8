// Script in the engine's script language. Creating the object reads and parses the file, load() runs its top level, and
// reload() applies changes in the file while the game runs (F5).
#pragma once

#include "jivo/backend/scripting/Script.h"
#include "vscript/Interp.h"
#include "vscript/Parser.h"

namespace jivo::backend::scripting {

class VScript : public Script {
 public:
  Ref<vscript::Interp> interp;
  Ref<vscript::Parser> parser;
  Ref<vscript::Expr> expr;  // syntax tree of the last text without syntax errors
  String code;              // text of the file
  // Paths of the script itself and of the class files that it has imported.
  Array<String> __importedPaths;
  HIDDEN static inline int errors = 0;  // number of errors in all scripts since the program started

  static Ref<vscript::Parser> initParser();

  void setPublicMap(const Map<String, Value>& map) override { interp->publicVariables = map; }
  // Hot reload: replaces the functions by the functions of the changed file, and keeps the values of variables.
  void reload() override;
  void trace(const Value& value) override;
  Ref<Script> loadFromString(const String& code) override;
  void setParent(const Value& parent) override { interp->scriptObject = parent; }
  Value get(const String& name) override { return interp->variables.get(name); }
  void set(const String& name, const Value& value) override { interp->variables.set(name, value); }
  Value onCall(const String& func, const Array<Value>& parameters) override;
  void onCreate(const String& path) override;
  void onLoad() override;
  // Loads an imported class from "source/" of the mods. Returns whether there is such a file.
  virtual bool importFailedCallback(const Array<String>& path);
  virtual void _errorHandler(const Ref<vscript::Error>& error);

 private:
  // Returns the syntax tree. Null if the text is blank, or if it has a syntax error, which is logged.
  Ref<vscript::Expr> parse(const String& text, const String& origin);
  void traceAll(const Array<Value>& values);
  Record traceOrigin_;  // file and line of the current call of trace()
};

}  // namespace jivo::backend::scripting
