// Runs compiled scripts. Each thread has a machine: a stack of registers and a stack of frames.
//
// A script function that calls another one costs a frame here and nothing on the native stack. The
// caller leaves the arguments where the called function has its first registers, so nothing is
// copied either. Native code in between (a sort that calls back) starts a nested run.
//
// Every function is a border for errors: one that its script doesn't catch is reported to the
// interpreter's errorHandler there, the call gives null, and the caller goes on.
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
  HIDDEN std::vector<Value> captured;  // values, or the cells that hold them

 protected:
  ~ScriptFunction() override;
};

// A local variable that functions share with the code around them.
class Cell final : public Object {
 public:
  HIDDEN void construct(const Value& value) { this->value = value; }
  HIDDEN Value value;
};

struct Frame {
  const Word* at;  // the instruction that runs, or the one that called
  Value* base;     // first register
  Code* code;
  Interp* interp;
  Value function;   // keeps alive what runs; null at the top level of a script
  uint16_t result;  // the caller's register for it
  bool entry;       // called by native code
};

class Machine {
 public:
  static Machine& mine();  // of this thread

  // The game has waited for a script for five seconds, and may do so for ever. From then on the second one is asked
  // again and again: true ends the script.
  static inline void (*onStandstill)() = [] {};
  static inline bool (*isGivenUp)() = [] { return false; };

  Value call(ScriptFunction* function, const Value* arguments, int count);
  // The top level of a script, or code that borrows the registers of the frame around it.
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

  const Frame* innermost() const { return frame_; }
  const Frame* frameOf(const Interp* interp) const;  // its innermost, null when it runs nothing
  int depthOf(const Interp* interp) const;           // functions of it that run
  Interp* running() const { return frame_->interp; }
  // Throws when nested native calls have nearly used up the thread's stack.
  void checkNative() const {
    if (reinterpret_cast<char*>(__builtin_frame_address(0)) < nativeLimit_) [[unlikely]]
      overflow();
  }

 private:
  static constexpr int kFrames = 1 << 16;
  static constexpr int kRegisters = 1 << 20;
  static constexpr int kTurn = 20000;  // loops and calls between two looks at the other threads

  Machine();
  ~Machine();
  Machine(const Machine&) = delete;

  Value* top() const { return frame_->base + frame_->code->registers; }
  Value runCode(Interp* interp, Code* code, const Frame* around);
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
  void takeTurns();
  void watchTime();

  Value *registers_, *lastRegister_;
  Frame *frames_, *lastFrame_;
  Frame* frame_;  // the innermost; the first one stands for native code
  char* nativeLimit_;
  int turn_ = kTurn;
  size_t bytesAtTurn_ = 0;
  struct {
    const Code* code = nullptr;
    int frame = 0;
    std::chrono::steady_clock::time_point nextLook;
    bool isLong = false;
  } run_;  // the outermost function at the last turn, and for how long it may go on in this frame
  const Code* hopeless_ = nullptr;
  // The error that ends an endless recursion, or what runs on and on, and the code that does so. It ends all calls of
  // that, and whoever made the first one goes on.
  mutable Value ending_;
  mutable std::unordered_map<const Code*, int> recurring_;
};

}  // namespace vscript
