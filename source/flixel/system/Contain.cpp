#include "flixel/system/Contain.h"

#include <set>
#include <string>

#include "lime/utils/Log.h"
#include "runtime/Class.h"

namespace flixel::system {

static std::set<std::string> told;

void logFailure(Object* who, const char* task) noexcept {
  constexpr size_t kMost = 100;  // errors may differ in every frame
  if (told.size() >= kMost) return;
  try {
    const Class* type = who ? who->getClass() : nullptr;
    std::string text = type ? type->name().str() : "Object";
    text += std::string(".") + task + ": " + currentErrorText().str();
    if (told.insert(text).second) lime::utils::Log::error(String(text), "flixel");
  } catch (...) {  // what was thrown has no text
  }
}

void forgetFailures() noexcept { told.clear(); }

}  // namespace flixel::system
