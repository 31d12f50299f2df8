#include "jivo/backend/scripting/EventManager.h"

#include "flixel/FlxG.h"

namespace jivo::backend::scripting {

void EventManager::init() { flixel::FlxG::signals->preStateCreate->add(onStateSwitch); }

Ref<events::CancellableEvent> EventManager::get(Class* type) {
  int index = eventKey.indexOf(type);
  if (index >= 0) return eventValues[index];
  auto event = type ? type->create(nullptr, 0).to<Ref<events::CancellableEvent>>() : nullptr;
  if (!event) throwError("EventManager.get needs a class of events");
  eventKey.push(type);
  eventValues.push(event);
  return event;
}

void EventManager::reset() {
  for (const auto& event : eventValues) event->destroy();
  eventValues = Array<Ref<events::CancellableEvent>>::make();
  eventKey = Array<Ref<Class>>::make();
}

}  // namespace jivo::backend::scripting
