// A script in the engine's own language. Making one reads and parses its file, loading it runs its top
// level, and F5 can put a changed file in its place while the game goes on.
#pragma once

#include "jivo/backend/scripting/Script.h"
#include "vscript/Interp.h"
#include "vscript/Parser.h"

namespace jivo::backend::scripting {

class VScript : public Script {
 public:
  Ref<vscript::Interp> interp;
  Ref<vscript::Parser> parser;
  Ref<vscript::Expr> expr;  // of the last text that could be parsed
  String code;              // of the file
  // The script itself and the class files that it imported.
  Array<String> __importedPaths;
  HIDDEN static inline int errors = 0;  // so far, in all scripts

  static Ref<vscript::Parser> initParser();

  void setPublicMap(const Map<String, Value>& map) override { interp->publicVariables = map; }
  // The new text with the old data: functions come from the file, everything else stays as it is.
  void reload() override;
  void trace(const Value& value) override;
  Ref<Script> loadFromString(const String& code) override;
  void setParent(const Value& parent) override { interp->scriptObject = parent; }
  Value get(const String& name) override { return interp->variables.get(name); }
  void set(const String& name, const Value& value) override { interp->variables.set(name, value); }
  Value onCall(const String& func, const Array<Value>& parameters) override;
  void onCreate(const String& path) override;
  void onLoad() override;
  // Looks for an imported class among the mods' sources; whether there was a file.
  virtual bool importFailedCallback(const Array<String>& path);
  virtual void _errorHandler(const Ref<vscript::Error>& error);

 private:
  // Null when the text is blank or wrong; what is wrong is reported.
  Ref<vscript::Expr> parse(const String& text, const String& origin);
  void traceAll(const Array<Value>& values);
  Record traceOrigin_;  // the place whose trace is being written
};

}  // namespace jivo::backend::scripting
