/*
 * Finds the registered objects under the mouse and calls their callbacks. entries_ runs from
 * bottom to top: add() appends, and reorder() sorts by the state's groups. update() walks it from
 * the top, compares the flags kept in each entry with the mouse's present state and queues events,
 * which callListener() delivers after the walk. The static functions of FlxMouseEvent go through
 * manager(), which creates one shared manager on first use and keeps it among the plugins.
 */
#include "flixel/input/mouse/FlxMouseEventManager.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/FlxSprite.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/input/mouse/FlxMouse.h"

namespace flixel::input::mouse {

static Array<int> leftIfNull(const Array<int>& buttons) {
  return buttons ? buttons : Array<int>{FlxMouseButtonID::LEFT};
}

void FlxMouseEventManager::add(const Ref<FlxObject>& object, const Function& onMouseDown, const Function& onMouseUp,
                               const Function& onMouseOver, const Function& onMouseOut, bool mouseChildren,
                               bool mouseEnabled, bool pixelPerfect, const Array<int>& mouseButtons) {
  if (!object) return;
  // Adding an object again replaces its old entry, including callbacks and flags, and moves it to
  // the top.
  remove(object);
  Entry entry{object, {}, leftIfNull(mouseButtons), mouseChildren, mouseEnabled, pixelPerfect};
  entry.callbacks[Down] = onMouseDown;
  entry.callbacks[Up] = onMouseUp;
  entry.callbacks[Over] = onMouseOver;
  entry.callbacks[Out] = onMouseOut;
  entries_.push_back(std::move(entry));
}

void FlxMouseEventManager::remove(const Ref<FlxObject>& object) {
  std::erase_if(entries_, [&](const Entry& entry) { return entry.object.get() == object.get(); });
}

void FlxMouseEventManager::destroy() {
  removeAll();
  FlxBasic::destroy();
}

// The result points into entries_, so it must not be used after an entry was added or removed.
FlxMouseEventManager::Entry* FlxMouseEventManager::find(const Ref<FlxObject>& object) {
  for (Entry& entry : entries_)
    if (entry.object.get() == object.get()) return &entry;
  return nullptr;
}

void FlxMouseEventManager::set(const Ref<FlxObject>& object, Kind kind, const Function& callback) {
  // An unknown object is first added with the default settings. The second find() is needed
  // because add() changes the list; it gives null if the object itself is null.
  if (!find(object)) add(object);
  if (Entry* entry = find(object)) entry->callbacks[kind] = callback;
}

void FlxMouseEventManager::setObjectMouseEnabled(const Ref<FlxObject>& object, bool mouseEnabled) {
  if (Entry* entry = find(object)) entry->enabled = mouseEnabled;
}
bool FlxMouseEventManager::isObjectMouseEnabled(const Ref<FlxObject>& object) {
  Entry* entry = find(object);
  // An object that isn't registered counts as disabled.
  return entry && entry->enabled;
}
void FlxMouseEventManager::setObjectMouseChildren(const Ref<FlxObject>& object, bool mouseChildren) {
  if (Entry* entry = find(object)) entry->children = mouseChildren;
}
bool FlxMouseEventManager::isObjectMouseChildren(const Ref<FlxObject>& object) {
  Entry* entry = find(object);
  return entry && entry->children;
}
void FlxMouseEventManager::setObjectPixelPerfect(const Ref<FlxObject>& object, bool pixelPerfect) {
  if (Entry* entry = find(object)) entry->pixelPerfect = pixelPerfect;
}
void FlxMouseEventManager::setObjectMouseButtons(const Ref<FlxObject>& object, const Array<int>& mouseButtons) {
  if (Entry* entry = find(object)) entry->buttons = leftIfNull(mouseButtons);
}

// Lists a group before its members, and the members in their order. A state with A, a group of B
// and C, and then D gives: state, A, group, B, C, D. Empty member slots are skipped.
static void visit(FlxBasic* basic, std::vector<FlxBasic*>& order) {
  if (!basic) return;
  order.push_back(basic);
  if (group::FlxTypedGroup* group = group::groupOf(basic))
    for (Ref<FlxBasic> member : group->members) visit(member, order);
}

void FlxMouseEventManager::reorder() {
  std::vector<FlxBasic*> order;
  visit(FlxG::get_state().get(), order);
  // An object that isn't in the state gets the place after the last one, so it ends up on top.
  // Such objects keep their order among each other, because the sort is stable.
  auto place = [&](const Entry& entry) {
    return std::find(order.begin(), order.end(), entry.object.get()) - order.begin();
  };
  std::stable_sort(entries_.begin(), entries_.end(),
                   [&](const Entry& a, const Entry& b) { return place(a) < place(b); });
}

bool FlxMouseEventManager::isUnderMouse(const Entry& entry) {
  if (!entry.enabled || !entry.object->exists || !entry.object->visible || !entry.object->scrollFactor) return false;
  // Stays null for objects that aren't sprites; these are tested with overlapsPoint(), like
  // entries without pixelPerfect.
  Ref<FlxSprite> sprite = entry.pixelPerfect ? entry.object.as<FlxSprite>() : nullptr;
  for (Ref<FlxCamera> camera : entry.object->get_cameras()) {
    if (!camera) continue;
    // The mouse has a different world position in each camera, so the test is repeated until one
    // camera gives a hit.
    Ref<FlxBasePoint> point = FlxG::mouse->getWorldPosition(camera);
    const bool over = sprite && sprite->frame ? sprite->pixelsOverlapPoint(point, 1, camera)
                                              : entry.object->overlapsPoint(point, true, camera);
    // Returned to the pool before the early return below, so that a hit doesn't lose the point.
    point->put();
    if (over) return true;
  }
  return false;
}

// Adds the button events of an object if it is under the mouse. A press or release elsewhere only clears "entry.down",
// so that the next release over the object isn't a click.
void FlxMouseEventManager::addButtonEvents(Entry& entry, std::vector<std::pair<Ref<FlxObject>, Kind>>& events) {
  bool down = false, up = false;
  for (int ID : entry.buttons) {
    const Ref<FlxMouseButton>& button = FlxG::mouse->button(ID);
    down |= button->get_justPressed();
    up |= button->get_justReleased();
  }
  if (!down && !up) return;
  // Fetches whether the last press was on this object and stores the new answer. In a frame with
  // only a release, "down" is false, so the flag is cleared and one press can't give two clicks.
  const bool pressed = std::exchange(entry.down, entry.over && down);
  if (!entry.over) return;
  if (down) events.emplace_back(entry.object, Down);
  if (up) events.emplace_back(entry.object, Up);
  if (up && pressed) {
    events.emplace_back(entry.object, Click);
    const int now = FlxG::game->ticks;
    const bool twice = now - entry.clicked <= maxDoubleClickDelay;
    if (twice) events.emplace_back(entry.object, DoubleClick);
    // After a double click the time is set back, so that a third click starts anew. Clicks at 1000
    // and 1400 are 400 apart and count as double; one at 1700 is then compared with -500, and 2200
    // is too long.
    entry.clicked = twice ? -maxDoubleClickDelay : now;
  }
}

// Collects all events before it calls the callbacks, because these may add and remove objects.
void FlxMouseEventManager::update(double) {
  if (!FlxG::mouse) return;
  std::vector<std::pair<Ref<FlxObject>, Kind>> events;
  bool covered = false;
  for (size_t i = entries_.size(); i > 0; --i) {
    // The list may have become shorter during the walk; this counts down until the index fits
    // again.
    if (i > entries_.size()) continue;
    const Entry known = entries_[i - 1];  // a copy: the object's overlapsPoint() may be a script that changes the list
    const bool over = !covered && isUnderMouse(known);
    // Looked up again, because the overlap test may have moved the entry or removed it.
    Entry* const found = find(known.object);
    if (!found) continue;
    Entry& entry = *found;
    // Only a change gives an event. An object that gets covered by another one also counts as
    // left.
    if (over != entry.over) events.emplace_back(entry.object, over ? Over : Out);
    entry.over = over;
    addButtonEvents(entry, events);
    if (!over) continue;
    if (FlxG::mouse->get_justMoved()) events.emplace_back(entry.object, Move);
    if (FlxG::mouse->wheel != 0) events.emplace_back(entry.object, Wheel);
    // Once this is true, the entries below are no longer tested, but the walk goes on so that they
    // can still get their Out event.
    covered = !entry.children;
  }
  // Sorts by kind across all objects: when the mouse goes from one object to another, the Out of
  // the first comes before the Over of the second, whichever is on top. Within a kind, upper
  // objects stay first.
  std::stable_sort(events.begin(), events.end(), [](auto& a, auto& b) { return a.second < b.second; });
  for (auto& [object, kind] : events) callListener(object, kind);
}

void FlxMouseEventManager::callListener(const Ref<FlxObject>& object, Kind kind) {
  // An earlier callback may have removed the object; its remaining events are then dropped.
  Entry* entry = find(object);
  if (!entry) return;
  // Calls a copy, because the callback may remove its own entry and with it the stored function.
  if (Function callback = entry->callbacks[kind]) callback(object);
}

static FlxMouseEventManager& manager() {
  Ref<FlxMouseEventManager>& global = FlxMouseEvent::globalManager;
  if (!global) {
    global = make<FlxMouseEventManager>();
    // Added only when the manager is created, so the signal doesn't collect a listener with each
    // call.
    FlxG::signals->preStateSwitch->add(Function(global, &FlxMouseEventManager::removeAll));
  }
  // Checked on each call, so that a manager that was taken out of the plugins is put back.
  if (!FlxG::plugins->list.contains(global)) FlxG::plugins->add(global);
  return *global;
}

void FlxMouseEvent::add(const Ref<FlxObject>& object, const Function& onMouseDown, const Function& onMouseUp,
                        const Function& onMouseOver, const Function& onMouseOut, bool mouseChildren, bool mouseEnabled,
                        bool pixelPerfect, const Array<int>& mouseButtons) {
  manager().add(object, onMouseDown, onMouseUp, onMouseOver, onMouseOut, mouseChildren, mouseEnabled, pixelPerfect,
                mouseButtons);
}
void FlxMouseEvent::remove(const Ref<FlxObject>& object) { manager().remove(object); }
void FlxMouseEvent::removeAll() { manager().removeAll(); }

}  // namespace flixel::input::mouse
