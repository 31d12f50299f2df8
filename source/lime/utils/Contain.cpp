#include "lime/utils/Contain.h"

#include <set>
#include <string>

#include "lime/utils/Log.h"
#include "runtime/Class.h"

namespace lime::utils {

static std::set<std::string> told;

void logFailure(Object* who, const char* task) noexcept {
  constexpr size_t kMost = 100;  // errors may differ in every frame
  if (told.size() >= kMost) return;
  try {
    const Class* type = who ? who->getClass() : nullptr;
    std::string text = type ? type->name().str() : "Object";
    text += std::string(".") + task + ": " + currentErrorText().str();
    if (told.insert(text).second) Log::error(String(text));
  } catch (...) {  // what was thrown has no text
  }
}

void forgetFailures() noexcept { told.clear(); }

}  // namespace lime::utils
