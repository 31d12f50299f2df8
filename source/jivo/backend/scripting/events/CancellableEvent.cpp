#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

String CancellableEvent::toString() {
  std::string_view name = getClass()->name().view();
  return "["_s + name.substr(name.rfind('.') + 1) + (cancelled ? " (Cancelled)]"_s : "]"_s);
}

}  // namespace jivo::backend::scripting::events
