// The machine's stacks, calls, error handling and, at the end, the loop that runs the instructions. Code.h describes
// the instructions.
#include "vscript/Machine.h"

#include <pthread.h>
#include <sys/mman.h>

#include <thread>

#include "runtime/Advice.h"
#include "runtime/CallStack.h"
#include "runtime/Heap.h"
#include "runtime/Std.h"
#include "runtime/Trace.h"
#include "vscript/Collections.h"
#include "vscript/Compiler.h"
#include "vscript/CustomClassHandler.h"
#include "vscript/Operators.h"

namespace vscript {

namespace {

const std::thread::id gameThread = std::this_thread::get_id();  // the main thread, which runs the static initialisers
constexpr size_t kNativeReserve = 256 * 1024;                   // bytes; checkNative() throws if less stack is left

template <class T>
T* reserve(size_t count) {
  // Pages use no memory until they are written, and start as zeros, which are null Values.
  void* memory =
      mmap(nullptr, count * sizeof(T), PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
  if (memory == MAP_FAILED) throwError("Out of memory");
  return static_cast<T*>(memory);
}

Code* nativeCode() {
  static const Ref<Code> none = make<Code>();
  return none;
}

int callLength(Op op) { return op == Op::Call ? 1 : 2; }

// Call stack of this thread's scripts, for error messages.
std::vector<CallFrame> scriptFrames() {
  std::vector<CallFrame> all;
  const Frame* frame = Machine::mine().innermost();
  for (; frame->interp && all.size() < 24; --frame) {
    const Expr* node = frame->code->nodeAt(frame->at);
    all.push_back({node->origin.str(), node->line, "", frame->code->name.str()});
  }
  return all;
}

}  // namespace

void ScriptFunction::construct(const Ref<Interp>& interp, const Ref<Code>& code) {
  this->interp = interp;
  this->code = code;
}
ScriptFunction::~ScriptFunction() = default;

Value ScriptFunction::call(const Value* arguments, int count) { return Machine::mine().call(this, arguments, count); }

void ScriptFunction::trace(Tracer& tracer) {
  tracer(interp);
  tracer(code);
  tracer(captured);
}

Machine& Machine::mine() {
  thread_local Machine machine;
  return machine;
}

Machine::Machine()
    : registers_(reserve<Value>(kRegisters)),
      lastRegister_(registers_ + kRegisters),
      frames_(reserve<Frame>(kFrames)),
      lastFrame_(frames_ + kFrames - 1),
      frame_(frames_) {
  frame_->base = registers_;
  frame_->code = nativeCode();
  pthread_attr_t attributes;
  void* stack = nullptr;
  size_t size = 0;
  pthread_getattr_np(pthread_self(), &attributes);
  pthread_attr_getstack(&attributes, &stack, &size);
  pthread_attr_destroy(&attributes);
  CallStack::scripts = scriptFrames;
  nativeLimit_ = static_cast<char*>(stack) + kNativeReserve;
}

Machine::~Machine() {
  if (ending_) {
    World::Lock lock;
    ending_ = nullptr;
  }
  munmap(static_cast<void*>(registers_), kRegisters * sizeof(Value));
  munmap(static_cast<void*>(frames_), kFrames * sizeof(Frame));
}

const Frame* Machine::frameOf(const Interp* interp) const {
  for (const Frame* frame = frame_; frame > frames_; --frame)
    if (frame->interp == interp) return frame;
  return nullptr;
}

int Machine::depthOf(const Interp* interp) const {
  int depth = 0;
  for (const Frame* frame = frame_; frame > frames_; --frame) depth += frame->interp == interp && !frame->code->top;
  return depth;
}

void Machine::checkPeriodically() {
  untilCheck_ = kCheckInterval;
  World::yield();
  // The incremental collector runs between two frames of the game. A long loop in a script delays the next frame, so
  // collect here, too.
  if (Heap::bytes() > Heap::maxBytes / 2 && Heap::due()) Heap::collect();
  Heap::checkRoom();
  // A deep stack and fast-growing memory mean an endless recursion that builds longer and longer strings. Ends the
  // recursion before memory runs out.
  constexpr size_t kMuch = 100 << 20;
  const size_t before = std::exchange(bytesAtCheck_, Heap::bytes());
  if (frame_ - frames_ > kCheckInterval / 2 && bytesAtCheck_ > before + kMuch) overflow();
  watchTime();
}

// Watchdog for scripts that run too long. Checks only scripts on the main thread, because they block the game; on other
// threads, scripts may run for ever.
void Machine::watchTime() {
  constexpr std::chrono::milliseconds kLong(5000), kPause(100);
  if (std::this_thread::get_id() != gameThread) return;
  const auto now = std::chrono::steady_clock::now();
  const Code* outermost = frames_[1].code;
  if (run_.code != outermost || run_.frame != Heap::frames) {
    run_ = {outermost, Heap::frames, now + kLong};
  } else if (now > run_.nextLook) {
    if (!std::exchange(run_.isLong, true)) {
      advise("This has been running for five seconds, and the game waits. Does it ever end?");
      onStandstill();
    }
    if (outermost == abortedFunction_ || isGivenUp()) {
      // Stores the function, so that the player must close the game only once, even if the function is called again.
      abortedFunction_ = outermost;
      giveUp();
    }
    run_.nextLook = now + kPause;
  }
}

// ---- Frames

// Adds the frame of a called function. Returns false if the function's interpreter has been destroyed and has no
// variables: the call then returns null.
inline bool Machine::enter(Frame* caller, Value&& function, Interp* interp, Code* code, Value* base, int count,
                           int result, bool entry) {
  if (!interp->variables) return false;
  if (interp->hasOperators()) [[unlikely]]
    code = Compiler::withOverloads(code);
  if (!code->compiled) [[unlikely]]
    Compiler::compileBody(code);
  if (caller == lastFrame_ || base + code->registers > lastRegister_) [[unlikely]]
    overflow();
  if (count < code->required) tooFew(interp, code, count);
  Frame* frame = caller + 1;
  frame->at = code->words.data();
  frame->base = base;
  frame->code = code;
  frame->interp = interp;
  frame->result = static_cast<uint16_t>(result);
  frame->entry = entry;
  frame->function = std::move(function);  // before fit(), which may overwrite the register that held the function
  frame_ = frame;
  if (count != code->arity) fit(code, base, count);
  return true;
}

void Machine::tooFew(Interp* interp, Code* code, int count) {
  String text = "Invalid number of parameters. Got "_s + Value(count).toString() + ", required "_s +
                Value(code->required).toString();
  if (code->name) text += " for function '"_s + code->name + "'"_s;
  throwValue(interp->positioned(ErrorDef::ECustom(text), code->node));
}

// Assigns the arguments to the parameters. Every required parameter gets an argument; further arguments go to the
// optional parameters, from left to right. Optional parameters without an argument are null.
void Machine::fit(Code* code, Value* base, int count) {
  int arity = code->arity;
  for (int i = arity; i < count; ++i) base[i] = nullptr;
  for (int i = count; i < arity; ++i) base[i] = nullptr;
  if (count >= arity) return;
  int from = count - 1, optional = arity - code->required, filled = count - code->required;
  for (int i = arity - 1; i > from; --i) {
    bool given = !code->parameters[i].optional || --optional < filled;
    base[i] = given ? std::move(base[from--]) : Value();
  }
}

inline void Machine::leave(Frame* frame) noexcept {
  Value *slot = frame->base + frame->code->borrowed, *end = frame->base + frame->code->registers;
  for (; slot < end; ++slot)
    if (slot->tag() >= Tag::String) *slot = Value();
  // Releases the function last, when this scope ends, because the function may own frame->code.
  Value function = std::move(frame->function);
  frame_ = frame - 1;
}

Value Machine::call(ScriptFunction* function, const Value* arguments, int count) {
  checkNative();
  Interp* interp = function->interp;
  Value* base = top();
  if (base + count > lastRegister_) overflow();
  for (int i = 0; i < count; ++i) base[i] = arguments[i];
  Frame* before = frame_;
  try {
    if (!enter(frame_, Value(function), interp, function->code, base, count, 0, true)) return {};
  } catch (...) {
    // If a script has called the function, the error is thrown to that script. If the engine has, the function's own
    // script reports the error.
    Value error = currentErrorValue();
    for (int i = 0; i < count; ++i) base[i] = nullptr;
    if (before != frames_ || !interp->errorHandler) throw;
    interp->errorHandler(error);
    return {};
  }
  return runEntry();
}

Value Machine::runCode(Interp* interp, Code* code, const Frame* around) {
  checkNative();
  Ref<Interp> heldInterp(interp);
  Ref<Code> heldCode(code);
  Value function = around ? around->function : Value();
  if (!enter(frame_, std::move(function), interp, code, around ? around->base : top(), 0, 0, true)) return {};
  return runEntry();
}

Value Machine::runEntry() {
  Frame* entry = frame_;
  for (;;) {
    Value error;
    try {
      return execute();
    } catch (...) {
      error = currentErrorValue();
    }
    if (!recover(entry, std::move(error))) return {};
  }
}

// ---- Errors

void Machine::overflow() const {
  recurring_.clear();
  for (const Frame* frame = frame_; frame > frames_ && frame_ - frame < 4096; --frame) ++recurring_[frame->code];
  end("Stack overflow"_s);
}

// Ends all running functions, because it isn't known which of them never ends.
void Machine::giveUp() const {
  recurring_.clear();
  for (const Frame* frame = frame_; frame > frames_; --frame) recurring_[frame->code] = 2;
  end("This ran on and on until somebody closed the game"_s);
}

void Machine::end(const String& why) const {
  Interp* interp = running();
  Ref<ErrorDef> kind = ErrorDef::ECustom(why);
  ending_ = interp ? interp->positioned(kind) : make<Error>(kind, 0, 0, "vscript"_s, 0);
  throwValue(ending_);
}

// Passes an error to the interpreter's errorHandler, or throws it if there is none.
void Machine::report(Interp* interp, Value error, const Ref<Expr>& place) {
  if (!error.isNull() && error == ending_) {
    ending_ = nullptr;
  } else {
    String text;
    try {
      text = error.toString();
    } catch (...) {
      text = "Unknown error"_s;
    }
    error = interp->positioned(ErrorDef::ECustom(text), place);
  }
  if (!interp->errorHandler) throwValue(error);
  interp->errorHandler(error);
}

bool Machine::recurs(const Frame& frame) const {
  auto found = recurring_.find(frame.code);
  return found != recurring_.end() && found->second > 1;
}

// Jumps to the innermost "catch" around the current instruction. Returns false if the running function has none there.
bool Machine::jumpToHandler(Value& error) {
  Frame& frame = *frame_;
  const Word* first = frame.code->words.data();
  auto at = frame.at - first;
  for (const Code::Region& region : frame.code->regions)
    if (region.from <= at && at < region.to) {
      frame.base[region.reg] = std::move(error);
      frame.at = first + region.handler;
      return true;
    }
  return false;
}

// Decides where to continue after an error: at a "catch" in the function that failed, else in its caller. Returns false
// if the caller is native code, for which the call returns null.
bool Machine::recover(Frame* entry, Value error) {
  for (;;) {
    Frame& frame = *frame_;
    bool endless = !error.isNull() && error == ending_;
    bool within = endless && frame_ > frames_ + 1 && recurs(frame_[-1]);
    if (!endless && jumpToHandler(error)) return true;
    // Report an endless recursion once, not for each of its calls.
    bool reported = false;
    if (!within && !frame.code->raises) {
      try {
        report(frame.interp, error);
        reported = true;
      } catch (...) {
        error = currentErrorValue();
      }
    }
    bool last = frame_ == entry;
    int result = frame.result;
    leave(frame_);
    if (last) {
      if (!reported) throwValue(error);
      return false;
    }
    if (reported) {
      frame_->base[result] = nullptr;
      frame_->at += callLength(frame_->at->op);
      return true;
    }
  }
}

// ---- Instructions

namespace {

inline Value& cellOf(const Value& held) noexcept { return static_cast<Cell*>(held.rawObject())->value; }

inline bool numbers(const Value& a, const Value& b, double& x, double& y) noexcept {
  if (a.isFloat())
    x = a.rawFloat();
  else if (a.isInt())
    x = a.rawInt();
  else
    return false;
  if (b.isFloat())
    y = b.rawFloat();
  else if (b.isInt())
    y = b.rawInt();
  else
    return false;
  return true;
}

void traceStray(bool again) {
  traceOutput(again ? "Invalid continue"_s : "Invalid break"_s, Record{{"fileName", "vscript/Interp"},
                                                                       {"lineNumber", 402},
                                                                       {"className", "vscript.Interp"},
                                                                       {"methodName", "exprReturn"}});
  advise(again ? "A continue outside of a loop ends the function"_s
               : "A break outside of a loop ends the function. A case needs none"_s);
}

Value makeFunction(const Frame& frame, Code* code) {
  auto function = make<ScriptFunction>(frame.interp, code);
  auto* around = static_cast<ScriptFunction*>(frame.function.object());
  function->captured.reserve(code->captures.size());
  for (const Code::Capture& capture : code->captures)
    function->captured.push_back(capture.from == Code::Capture::Register   ? frame.base[capture.index]
                                 : capture.from == Code::Capture::Captured ? around->captured[capture.index]
                                                                           : frame.function);
  return function;
}

}  // namespace

// The interpreter loop, with computed gotos. Its state is in local variables, so that the compiler keeps it in CPU
// registers: the instruction (ip), the frame's registers (R; A, B and C are the instruction's operands) and constants
// (K). SAVE must come before anything that may throw, call a function or need the current position. The goto to the
// next instruction runs no destructors, so objects with a destructor must be out of scope before it.
Value Machine::execute() {
  static const void* const labels[] = {
#define VSCRIPT_LABEL(name) &&name,
      VSCRIPT_OPERATIONS(VSCRIPT_LABEL)
#undef VSCRIPT_LABEL
  };
  Frame* frame;
  const Word* ip;
  Value* R;
  const Value* K;
  Interp* interp;

#define DISPATCH goto* labels[static_cast<int>(ip->op)]
#define NEXT(length) \
  do {               \
    ip += (length);  \
    DISPATCH;        \
  } while (0)
#define SAVE frame->at = ip
#define A R[ip->a]
#define B R[ip->b]
#define C R[ip->c]
#define KC K[ip->c]
#define CAPTURED static_cast<ScriptFunction*>(frame->function.rawObject())->captured
#define SITE(type) (*static_cast<type*>(ip[1].pointer))
// Conditional jump, with its distance in the second word.
#define BRANCH(condition)                                  \
  do {                                                     \
    if ((condition) == (ip->c != 0)) NEXT(1 + ip[1].wide); \
    NEXT(2);                                               \
  } while (0)
#define PERIODIC_CHECK                  \
  if (--untilCheck_ < 0) [[unlikely]] { \
    SAVE;                               \
    checkPeriodically();                \
  }

load:
  frame = frame_;
  ip = frame->at;
  R = frame->base;
  K = frame->code->constants.data();
  interp = frame->interp;
  DISPATCH;

Move:
  A = B;
  NEXT(1);
Load:
  A = K[ip->wide];
  NEXT(1);
LoadNull:
  A = Value();
  NEXT(1);
LoadGap:
  A = Value::removed();
  NEXT(1);

Box:
  A = Value(make<Cell>(B));
  NEXT(1);
CellGet:
  A = cellOf(B);
  NEXT(1);
CellSet:
  cellOf(A) = B;
  NEXT(1);
UpGet:
  A = CAPTURED[ip->b];
  NEXT(1);
UpCellGet:
  A = cellOf(CAPTURED[ip->b]);
  NEXT(1);
UpCellSet:
  cellOf(CAPTURED[ip->a]) = B;
  NEXT(1);
UpCellAdd: {
  Value& place = cellOf(CAPTURED[ip->a]);
  const Value& b = B;
  double x, y;
  if (place.isInt() && b.isInt()) {
    putNumber(place, int64_t{place.rawInt()} + b.rawInt());
  } else if (numbers(place, b, x, y)) {
    putNumber(place, x + y);
  } else {
    SAVE;
    Value old = place;
    place = add(old, b);
  }
  NEXT(1);
}
Self:
  A = frame->function;
  NEXT(1);

GlobalGet: {
  auto& site = SITE(GlobalCache);
  SAVE;
  if (const Value* found = interp->variables.object()->table().at(site.position, site.name.rep())) [[likely]]
    A = *found;
  else
    A = interp->lookUp(site);
  NEXT(2);
}
GlobalSet: {
  auto& site = SITE(GlobalCache);
  SAVE;
  if (Value* place = interp->variables.object()->table().at(site.position, site.name.rep())) [[likely]]
    *place = A;
  else
    interp->assign(site, A);
  NEXT(2);
}
GlobalStore:
  SAVE;
  interp->setVar(SITE(GlobalCache).name, A);
  NEXT(2);
Declare:
  SAVE;
  interp->declare(SITE(GlobalCache), A);
  NEXT(2);
DeclareFunction:
  SAVE;
  interp->declareFunction(SITE(GlobalCache), A);
  NEXT(2);

FieldGet: {
  auto& site = SITE(FieldCache);
  const Value& o = B;
  SAVE;
  if (o.isObject() && interp->readsPlainly()) {
    Object* object = o.rawObject();
    if (object->kind() == Kind::Record) {
      if (const Value* found = static_cast<RecordObject*>(object)->table().at(site.position, site.name.rep())) {
        A = *found;
        NEXT(2);
      }
    } else if (site.kind == FieldCache::Instance && site.type == object->getClass() && site.member) {
      bool done;
      {
        Value found = site.get ? site.get(reinterpret_cast<char*>(object) + site.offset) : site.member->get(o);
        done = !found.isNull() || !site.fallback;
        if (done) A = std::move(found);
      }
      if (done) NEXT(2);
    }
  }
  A = interp->read(o, site);
  NEXT(2);
}
FieldSet: {
  auto& site = SITE(FieldCache);
  const Value &o = A, &value = B;
  SAVE;
  if (o.isObject() && interp->writesPlainly()) {
    Object* object = o.rawObject();
    if (object->kind() == Kind::Record) {
      if (Value* place = static_cast<RecordObject*>(object)->table().at(site.position, site.name.rep())) {
        *place = value;
        C = value;
        NEXT(2);
      }
    } else if (site.kind == FieldCache::Instance && site.type == object->getClass() && site.member) {
      if (site.set)
        site.set(o, &value);
      else
        site.member->set(o, value);
      C = value;
      NEXT(2);
    }
  }
  C = interp->write(o, site, value);
  NEXT(2);
}
FieldInit:
  static_cast<RecordObject*>(A.rawObject())->table().set(Value(SITE(FieldCache).name), B);
  NEXT(2);

IndexGet: {
  const Value &container = B, &index = C;
  if (container.isObject() && index.isInt() && container.rawObject()->kind() == Kind::Array) {
    A = static_cast<ArrayObject*>(container.rawObject())->at(index.rawInt());
  } else {
    SAVE;
    A = elementOf(container, index);
  }
  NEXT(1);
}
IndexSet:
  SAVE;
  setElement(A, B, C);
  NEXT(1);

// Calculates with Ints if both operands are Ints and "whole" is true, else with Floats. "otherwise" is the result if an
// operand isn't a number.
#define CALCULATE(other, operation, whole, otherwise)            \
  do {                                                           \
    const Value &a = B, &b = other;                              \
    double x, y;                                                 \
    if (whole && a.isInt() && b.isInt()) [[likely]] {            \
      int64_t x = a.rawInt(), y = b.rawInt();                    \
      putNumber(A, whole ? static_cast<int64_t>(operation) : 0); \
    } else if (numbers(a, b, x, y)) {                            \
      putNumber(A, operation);                                   \
    } else {                                                     \
      SAVE;                                                      \
      A = otherwise;                                             \
    }                                                            \
    NEXT(1);                                                     \
  } while (0)
#define ARITHMETIC(name, operation, whole, otherwise) \
  name:                                               \
  CALCULATE(C, operation, whole, otherwise);          \
  name##K : CALCULATE(KC, operation, whole, otherwise);
  ARITHMETIC(Add, x + y, true, add(a, b))
  ARITHMETIC(Sub, x - y, true, number(floatOf(a) - floatOf(b)))
  ARITHMETIC(Mul, x * y, true, number(floatOf(a) * floatOf(b)))
  ARITHMETIC(Div, x / y, false, number(floatOf(a) / floatOf(b)))
Mod:
  putRemainder(A, B, C);
  NEXT(1);
ModK: {
  int x;
  uint64_t reciprocal = ip[1].reciprocal;
  if (reciprocal && isWhole(B, x) && x >= 0) [[likely]]
    putNumber(A, int64_t{remainder(x, KC.rawInt(), reciprocal)});
  else
    putRemainder(A, B, KC);
  NEXT(2);
}

And:
  A = intOf(B) & intOf(C);
  NEXT(1);
Or:
  A = intOf(B) | intOf(C);
  NEXT(1);
Xor:
  A = intOf(B) ^ intOf(C);
  NEXT(1);
Shl:
  A = shiftLeft(intOf(B), intOf(C));
  NEXT(1);
Shr:
  A = shiftRight(intOf(B), intOf(C));
  NEXT(1);
Ushr:
  A = shiftUnsigned(intOf(B), intOf(C));
  NEXT(1);
Increment: {
  int by = static_cast<int16_t>(ip->c);
  const Value& old = B;
  if (old.isInt())
    putNumber(A, static_cast<int64_t>(old.rawInt()) + by);
  else if (old.isFloat())
    putNumber(A, old.rawFloat() + by);
  else
    A = increment(old, by);
  NEXT(1);
}
Number:
  A = number(floatOf(B));
  NEXT(1);
Negate:
  A = number(-floatOf(B));
  NEXT(1);
Complement:
  A = ~intOf(B);
  NEXT(1);

Equal:
  SAVE;
  A = equals(B, C);
  NEXT(1);
NotEqual:
  SAVE;
  A = !equals(B, C);
  NEXT(1);
Less:
  SAVE;
  A = less(B, C);
  NEXT(1);
LessEqual:
  SAVE;
  A = lessOrEqual(B, C);
  NEXT(1);
Not:
  A = !isTrue(B);
  NEXT(1);

Jump:
  NEXT(ip->wide);
Loop:
  PERIODIC_CHECK;
  NEXT(ip->wide);
JumpTrue:
  NEXT(isTrue(A) ? ip->wide : 1);
JumpFalse:
  NEXT(isTrue(A) ? 1 : ip->wide);
JumpNull:
  NEXT(A.isNull() ? ip->wide : 1);
JumpNotNull:
  NEXT(A.isNull() ? 1 : ip->wide);
JumpGap:
  NEXT(A.isRemoved() ? ip->wide : 1);

#define COMPARE(name, other, quick, slow)    \
  name: {                                    \
    const Value &a = A, &b = other;          \
    if (a.isInt() && b.isInt()) [[likely]] { \
      int x = a.rawInt(), y = b.rawInt();    \
      BRANCH(quick);                         \
    }                                        \
    double x, y;                             \
    if (numbers(a, b, x, y)) [[likely]]      \
      BRANCH(quick);                         \
    SAVE;                                    \
    BRANCH(slow);                            \
  }
  COMPARE(JumpEqual, B, x == y, equals(a, b))
  COMPARE(JumpLess, B, x < y, less(a, b))
  COMPARE(JumpLessEqual, B, x <= y, lessOrEqual(a, b))
  COMPARE(JumpEqualK, K[ip->b], x == y, equals(a, b))
  COMPARE(JumpLessK, K[ip->b], x < y, less(a, b))
  COMPARE(JumpLessEqualK, K[ip->b], x <= y, lessOrEqual(a, b))
  COMPARE(JumpGreaterK, K[ip->b], x > y, less(b, a))
  COMPARE(JumpGreaterEqualK, K[ip->b], x >= y, lessOrEqual(b, a))

Closure:
  A = makeFunction(*frame, frame->code->functions[ip->wide]);
  NEXT(1);
NewArray:
  A = Value(make<ArrayObject>());
  static_cast<ArrayObject*>(A.rawObject())->reserve(ip->wide);
  NEXT(1);
Append:
  static_cast<ArrayObject*>(A.rawObject())->push(B);
  NEXT(1);
NewObject:
  A = Value(make<RecordObject>());
  NEXT(1);
MakeMap:
  SAVE;
  A = makeMap(*static_cast<ArrayObject*>(B.rawObject()), static_cast<MapKeys>(ip->c));
  NEXT(1);
MakeRange:
  A = makeRange(intOf(B), intOf(C));
  NEXT(1);

Invoke: {
  auto& site = SITE(FieldCache);
  Value* arguments = &B;
  int count = ip->c;
  Value& o = arguments[count];
  SAVE;
  const MemberRow* row = nullptr;
  if (o.isObject() && site.method && site.knows(o.rawObject()) && interp->readsPlainly()) {
    row = site.method;
  } else {
    if (o.isNull() && site.safe) {
      A = Value();
      NEXT(2);
    }
    {
      Value function = interp->findMethod(o, site, row);
      if (!row) o = std::move(function);
    }
  }
  if (!row) goto call;
  if (count == row->arity && !row->defaultCount && !(row->flags & MemberRow::kSuper)) [[likely]]
    A = row->call(o, arguments);
  else
    A = Member::call(*row, o, arguments, count);
  NEXT(2);
}
Call:
  SAVE;
call: {
  PERIODIC_CHECK;
  Value* arguments = &B;
  int count = ip->c;
  Value& callee = arguments[count];
  auto* function = objectAs<FunctionObject>(callee.object());
  if (!function) [[unlikely]] {
    if (!callee.object() || callee.object() != CustomClassHandler::staticHandler.get())
      throwError("Null Function Pointer");
    A = Value();  // "super(...)": the base class's constructor has already run
  } else if (function->getClass() == classOf<ScriptFunction>()) {
    auto* script = static_cast<ScriptFunction*>(function);
    Interp* owner = script->interp;
    if (enter(frame, std::move(callee), owner, script->code, arguments, count, ip->a, false)) {
      // Uses the values known here: reading them back from the frame would make the CPU wait for the writes.
      ++frame;
      ip = frame->at;
      R = arguments;
      K = frame->code->constants.data();
      interp = owner;
      DISPATCH;
    }
    A = Value();
  } else {
    A = function->call(arguments, count);
  }
  NEXT(callLength(ip->op));
}
New:
  SAVE;
  A = interp->create((&B)[ip->c], SITE(GlobalCache).name, &B, ip->c);
  NEXT(2);
Return:
  if (frame->entry) {
    Value result = std::move(A);
    leave(frame);
    return result;
  }
  // The result moves directly to the caller's register, whose old value is now in A: leave() frees it.
  frame[-1].base[frame->result] = std::move(A);
  leave(frame);
  --frame;
  ip = frame->at;
  R = frame->base;
  K = frame->code->constants.data();
  interp = frame->interp;
  NEXT(callLength(ip->op));
StrayJump:
  SAVE;
  traceStray(ip->b);
  goto Return;
Throw:
  SAVE;
  {
    Value error = A;
    CallStack::remember();  // a "catch" in the same function may need the call stack, too
    if (!jumpToHandler(error)) throw Thrown{std::move(error)};
  }
  goto load;
InvalidOperator:
  SAVE;
  interp->error(ErrorDef::EInvalidOp(SITE(FieldCache).name));

RangeStart:
  A = intOf(A);
  R[ip->a + 1] = intOf(R[ip->a + 1]);
  NEXT(1);
RangeNext: {
  int next = A.rawInt();
  if (next >= R[ip->a + 1].rawInt()) NEXT(2);
  B.set(next);
  A.set(next + 1);
  PERIODIC_CHECK;
  NEXT(1 + ip[1].wide);
}
WalkStart:
  SAVE;
  startWalk(interp, &A, ip->b);
  NEXT(1);
WalkNext:
  SAVE;
  if (!walk(interp, &A, &B, ip->c)) NEXT(2);
  PERIODIC_CHECK;
  NEXT(1 + ip[1].wide);

IsType:
  A = Std::isOfType(B, C);
  NEXT(1);
IsClass:
  A = B.isObject() && (B.rawObject()->kind() == Kind::Class || B.rawObject()->kind() == Kind::Enum);
  NEXT(1);
IsMap:
  A = Interp::isMap(B);
  NEXT(1);
BypassOn:
  A = interp->isBypassAccessor;
  interp->isBypassAccessor = true;
  NEXT(1);
BypassOff:
  interp->isBypassAccessor = A.rawBool();
  NEXT(1);
Import:
  SAVE;
  interp->import(*static_cast<Expr*>(ip[1].pointer)->e);
  NEXT(2);
DeclareClass:
  SAVE;
  interp->declareClass(*static_cast<Expr*>(ip[1].pointer)->e);
  NEXT(2);
Operator: {
  SAVE;
  bool own;
  {
    const ExprDef& e = *static_cast<Expr*>(ip[1].pointer)->e;
    Function function = interp->ownOperator(e.get<String>(0));
    own = static_cast<bool>(function);
    if (own) A = function(e.expr(1), e.expr(2));
  }
  if (own) NEXT(2 + ip[2].wide);
  NEXT(3);
}
}

}  // namespace vscript
