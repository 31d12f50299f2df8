// Several scripts that the engine treats as one: the scripts of a screen, a song or a character.
//
// The scripts can use the fields of "parent" like variables of their own, share a map of public variables, and can add
// further scripts with importScript.
#pragma once

#include "jivo/backend/scripting/Script.h"
#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting {

class ScriptPack : public Script {
 public:
  Array<Ref<Script>> scripts = Array<Ref<Script>>::make();
  // Variables that every script gets when it is added to the pack.
  Map<String, Value> additionalDefaultVariables = Map<String, Value>::make();
  Map<String, Value> publicVariables = Map<String, Value>::make();
  Value parent;

  void construct(const String& name);

  void load() override;
  void reload() override;
  // Calls the function in all scripts, except those that have disabled themselves. Always returns null.
  Value call(const String& func, const Array<Value>& parameters = nullptr) override;
  void setParent(const Value& parent) override;
  Value get(const String& name) override;  // value in the first script that has this variable
  void set(const String& name, const Value& value) override;
  void onCreate(const String&) override {}
  void destroy() override;
  String toString() override;

  virtual bool contains(const String& path) { return static_cast<bool>(getByPath(path)); }
  virtual Ref<Script> getByPath(const String& path);
  virtual Ref<Script> getByName(const String& name);
  virtual Ref<Script> importScript(const String& path);
  virtual void add(const Ref<Script>& script);
  virtual void remove(const Ref<Script>& script) { scripts.remove(script); }
  virtual void insert(int position, const Ref<Script>& script);
  virtual void __configureNewScript(const Ref<Script>& script);
  // hasFunction(): whether any script defines this function. mentions(): whether any script's source contains the word
  // as a string literal; then that script probably handles an event or a stage element that the engine doesn't know.
  HIDDEN bool hasFunction(const String& func);
  HIDDEN bool mentions(const String& word);
  // Passes the event to one script after another, until a script cancels it with preventDefault().
  Ref<events::CancellableEvent> event(const String& func, const Ref<events::CancellableEvent>& event);

 private:
  void join(int position, const Ref<Script>& script);
  template <class Visit>
  void each(Visit visit) {
    for (int i = 0; i < scripts.length(); ++i)  // by index: visit() may add scripts
      if (const Ref<Script> script = scripts[i]; script && script != this) visit(script);
  }
};

}  // namespace jivo::backend::scripting
