// Virtual machine for compiled scripts. Each thread has one: a stack of registers and a stack of frames.
//
// When a script function calls another one, the Machine adds a frame to its own stack, and nothing to the native stack.
// The caller puts the arguments where the called function has its first registers, so the arguments aren't copied. If
// native code calls a script function (a sort that calls a comparison function), a nested run starts.
//
// Errors are isolated for each function: if the function doesn't catch an error, the interpreter's errorHandler gets
// it, the call returns null, and the caller continues.
#pragma once

#include <chrono>
#include <unordered_map>

#include "vscript/Code.h"

namespace vscript {

class Interp;

class ScriptFunction final : public FunctionObject {
 public:
  HIDDEN void construct(const Ref<Interp>& interp, const Ref<Code>& code);
  Value call(const Value* arguments, int count) override;
  int required() const override { return code->required; }
  void trace(Tracer& tracer) override;

  HIDDEN Ref<Interp> interp;
  HIDDEN Ref<Code> code;
  HIDDEN std::vector<Value> captured;  // captured variables: their values, or the cells that hold them

 protected:
  ~ScriptFunction() override;
};

// Holds a local variable that a function shares with the code around it.
class Cell final : public Object {
 public:
  HIDDEN void construct(const Value& value) { this->value = value; }
  HIDDEN Value value;
};

struct Frame {
  const Word* at;  // the current instruction; in outer frames, the call
  Value* base;     // the function's first register
  Code* code;
  Interp* interp;
  Value function;   // keeps the running function alive; null at the top level of a script
  uint16_t result;  // the caller's register for the return value
  bool entry;       // whether native code has called the function
};

class Machine {
 public:
  static Machine& mine();  // the current thread's Machine

  // Watchdog: onStandstill is called when a script has blocked the game for five seconds. From then on isGivenUp is
  // called repeatedly; if it returns true, the script is ended.
  static inline void (*onStandstill)() = [] {};
  static inline bool (*isGivenUp)() = [] { return false; };

  Value call(ScriptFunction* function, const Value* arguments, int count);
  // Runs the top level of a script, or code that uses the registers of the frame "around".
  template <class Compile>
  Value run(Interp* interp, Compile compile, const Ref<Expr>& place = {}, const Frame* around = nullptr) {
    Ref<Code> code;
    try {
      code = compile();
    } catch (...) {
      report(interp, currentErrorValue(), place);
      return {};
    }
    return runCode(interp, code, around);
  }
  Value runCode(Interp* interp, Code* code, const Frame* around);  // like run(), for compiled code

  const Frame* innermost() const { return frame_; }
  const Frame* frameOf(const Interp* interp) const;  // the interpreter's innermost frame; null if it runs nothing
  int depthOf(const Interp* interp) const;           // number of the interpreter's functions on the stack
  Interp* running() const { return frame_->interp; }
  // Throws when nested native calls have nearly used up the thread's stack.
  void checkNative() const {
    if (reinterpret_cast<char*>(__builtin_frame_address(0)) < nativeLimit_) [[unlikely]]
      overflow();
  }

 private:
  static constexpr int kFrames = 1 << 16;
  static constexpr int kRegisters = 1 << 20;
  static constexpr int kCheckInterval = 20000;  // loop iterations and calls between two calls of checkPeriodically()

  Machine();
  ~Machine();
  Machine(const Machine&) = delete;

  Value* top() const { return frame_->base + frame_->code->registers; }
  Value runEntry();
  Value execute();
  bool enter(Frame* caller, Value&& function, Interp* interp, Code* code, Value* base, int count, int result,
             bool entry);
  [[noreturn]] static void tooFew(Interp* interp, Code* code, int count);
  static void fit(Code* code, Value* base, int count);
  void leave(Frame* frame) noexcept;
  bool jumpToHandler(Value& error);
  bool recover(Frame* entry, Value error);
  void report(Interp* interp, Value error, const Ref<Expr>& place = {});
  [[noreturn]] void overflow() const;
  [[noreturn]] void giveUp() const;
  [[noreturn]] void end(const String& why) const;
  bool recurs(const Frame& frame) const;
  void checkPeriodically();
  void watchTime();

  Value *registers_, *lastRegister_;
  Frame *frames_, *lastFrame_;
  Frame* frame_;  // the innermost; frames_[0] stands for native code
  char* nativeLimit_;
  int untilCheck_ = kCheckInterval;
  size_t bytesAtCheck_ = 0;
  struct {
    const Code* code = nullptr;
    int frame = 0;
    std::chrono::steady_clock::time_point nextLook;
    bool isLong = false;
  } run_;  // for watchTime(): the outermost function, the number of the game's frame, and when to check again
  const Code* abortedFunction_ = nullptr;
  // Error that ends an endless recursion or loop. Scripts can't catch it. It unwinds the functions that are on the
  // stack more than once (counted in recurring_), and the caller of the outermost one continues. giveUp() sets all
  // counts to 2, so that every function is unwound.
  mutable Value ending_;
  mutable std::unordered_map<const Code*, int> recurring_;
};

}  // namespace vscript
