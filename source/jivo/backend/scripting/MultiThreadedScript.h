// Script whose functions run on a thread of their own, for work that would block the game. call() only queues the
// function: callEnded becomes false when the function starts, and true when returnValue contains its result.
#pragma once

#include "flixel/util/IFlxDestroyable.h"
#include "jivo/backend/scripting/Script.h"
#include "sys/thread/Thread.h"
#include "vscript/Extension.h"

namespace jivo::backend::scripting {

class MultiThreadedScript : public Object,
                            public flixel::util::IFlxDestroyable,
                            public vscript::IVScriptCustomBehaviour {
 public:
  Ref<sys::thread::Thread> thread;
  Ref<Script> script;
  Array<String> __variables;  // fields of this class; all other names are the script's variables
  Value returnValue;
  bool callEnded = true;

  void construct(const String& path, const Ref<Script>& parent = nullptr);
  Value hget(const String& name) override;
  Value hset(const String& name, const Value& value) override;
  virtual void call(const String& func, const Array<Value>& args = nullptr);
  void destroy() override;
  HIDDEN void finalize() noexcept override;

 protected:
  ~MultiThreadedScript() override { MultiThreadedScript::finalize(); }
};

}  // namespace jivo::backend::scripting
