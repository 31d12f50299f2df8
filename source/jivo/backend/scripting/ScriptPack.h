// Several scripts that the engine treats as one: those of a screen, a song, a character.
//
// They see the same owner's fields as their own names, share one map of public variables, and can bring
// further scripts in with importScript.
#pragma once

#include "jivo/backend/scripting/Script.h"
#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting {

class ScriptPack : public Script {
 public:
  Array<Ref<Script>> scripts = Array<Ref<Script>>::make();
  // Given to every script that joins from now on.
  Map<String, Value> additionalDefaultVariables = Map<String, Value>::make();
  Map<String, Value> publicVariables = Map<String, Value>::make();
  Value parent;

  void construct(const String& name);

  void load() override;
  void reload() override;
  // Scripts that switched themselves off are left out. Always returns null.
  Value call(const String& func, const Array<Value>& parameters = nullptr) override;
  void setParent(const Value& parent) override;
  Value get(const String& name) override;  // of the first script that has it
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
  // Whether one of them has such a function, and whether the text of one has the word in quotes: what a mod's own
  // words mean is up to its scripts.
  HIDDEN bool hasFunction(const String& func);
  HIDDEN bool mentions(const String& word);
  // To one after the other, until one cancels it and lets nobody else see it.
  Ref<events::CancellableEvent> event(const String& func, const Ref<events::CancellableEvent>& event);

 private:
  void join(int position, const Ref<Script>& script);
  template <class Visit>
  void each(Visit visit) {
    for (int i = 0; i < scripts.length(); ++i)  // more may join meanwhile
      if (const Ref<Script> script = scripts[i]; script && script != this) visit(script);
  }
};

}  // namespace jivo::backend::scripting
