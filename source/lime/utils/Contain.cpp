#include "lime/utils/Contain.h"

#include <set>
#include <string>

#include "lime/utils/Log.h"
#include "runtime/CallStack.h"
#include "runtime/Class.h"

namespace lime::utils {

static std::set<std::string> told;

void logFailure(Object* who, const char* task) noexcept {
  constexpr size_t kMost = 100;  // limits the log, because a message may differ in every frame
  if (told.size() >= kMost) return;
  try {
    const Class* type = who ? who->getClass() : nullptr;
    std::string text = type ? type->name().str() : "Object";
    text += std::string(".") + task + ": " + currentErrorText().str();
    if (told.insert(text).second) Log::error(String(text));
  } catch (...) {  // the error can't be converted to text
  }
}

void forgetFailures() noexcept { told.clear(); }

bool scriptIsWaiting() { return CallStack::scripts && !CallStack::scripts().empty(); }

void CallGuard::throwIfLoop() const {
  constexpr int kMany = 8;  // if no object contains itself, fewer calls of one object are nested
  const CallGuard *first = nullptr, *second = nullptr;
  int found = 0;
  for (const CallGuard* call = outer_; call; call = call->outer_) {
    if (call->who_ != who_) continue;
    second = std::exchange(first, call);
    ++found;
  }
  if (who_ && found >= kMany) throw Endless{{"This is a part of itself"_s}, second};
}

}  // namespace lime::utils
