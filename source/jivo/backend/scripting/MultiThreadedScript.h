// A script whose functions run on a thread of their own, for work that would hold up the game. Calls are
// queued; the result is there when callEnded is true again.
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
  Array<String> __variables;  // its own names; all others are those of the script
  Value returnValue;
  bool callEnded = true;

  void construct(const String& path, const Ref<Script>& parent = nullptr);
  Value hget(const String& name) override;
  Value hset(const String& name, const Value& value) override;
  virtual void call(const String& func, const Array<Value>& args = nullptr);
  void destroy() override;
};

}  // namespace jivo::backend::scripting
