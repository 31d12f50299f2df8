// Sends an event to scripts before the engine does something that they can change or cancel:
//
//   auto event = send(scripts, "onCameraMove"_s, EventManager::get<CamMoveEvent>()->recycle(point, line, 1));
//   if (event) camFollow->setPosition(event->position->x, event->position->y);
#pragma once

#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/ScriptPack.h"

namespace jivo::backend::scripting {

// Returns the event, or null if a script cancelled it.
template <class Event>
Ref<Event> send(const Ref<ScriptPack>& scripts, const String& name, const Ref<Event>& event) {
  if (scripts) scripts->event(name, event);
  return event->cancelled ? nullptr : event;
}

}  // namespace jivo::backend::scripting
