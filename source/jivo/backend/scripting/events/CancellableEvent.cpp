/*
 * Lets recycleBase() keep an empty, unshared record, and turns an event into text.
 */
#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

bool CancellableEvent::isScratchClean() const {
  auto* scratch = objectAs<RecordObject>(data.object());
  // A script may have kept the record, so the event must hold the only reference.
  return scratch && scratch->references() == 1 && scratch->table().count() == 0;
}

String CancellableEvent::toString() {
  std::string_view name = getClass()->name().view();
  // Without a dot, rfind() gives npos, and npos + 1 wraps to 0: the whole name is kept.
  return "["_s + name.substr(name.rfind('.') + 1) + (cancelled ? " (Cancelled)]"_s : "]"_s);
}

}  // namespace jivo::backend::scripting::events
