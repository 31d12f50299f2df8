/*
 * Finds the object for a class of events through two parallel lists: an index in eventKey belongs
 * to the same index in eventValues. get() returns the listed object or, while that is under way,
 * an idle spare of the same class, and creates one only if neither fits. init() ties the clearing
 * of all lists to preStateCreate.
 */
#include "jivo/backend/scripting/EventManager.h"

#include "flixel/FlxG.h"

namespace jivo::backend::scripting {

using events::CancellableEvent;
using events::Delivery;

void EventManager::init() { flixel::FlxG::signals->preStateCreate->add(onStateSwitch); }

Ref<CancellableEvent> EventManager::create(Class* type) {
  auto event = type ? type->create(nullptr, 0).to<Ref<CancellableEvent>>() : nullptr;
  if (!event) throwError("EventManager.get needs a class of events");
  return event;
}

Ref<CancellableEvent> EventManager::get(Class* type) {
  int index = eventKey.indexOf(type);
  if (index < 0) {
    Ref<CancellableEvent> event = create(type);
    eventKey.push(type);
    eventValues.push(event);
    return event;
  }
  Ref<CancellableEvent> event = eventValues[index];
  // Scripts can access eventValues, and may have replaced the event by null or by an event of another class.
  if (!event || event->getClass() != type) eventValues.set(index, event = create(type));
  if (!Delivery::isUnderWay(event)) return event;
  for (const Ref<CancellableEvent>& spare : spares_)
    if (spare->getClass() == type && !Delivery::isUnderWay(spare)) return spare;
  // Reached when events of one class are nested deeper than before.
  return spares_.emplace_back(create(type));
}

void EventManager::reset() {
  for (const auto& event : eventValues)
    if (event) event->destroy();
  // Needs no null check, because create() throws instead of returning null.
  for (const auto& event : spares_) event->destroy();
  eventValues = Array<Ref<CancellableEvent>>::make();
  eventKey = Array<Ref<Class>>::make();
  spares_.clear();
}

}  // namespace jivo::backend::scripting
