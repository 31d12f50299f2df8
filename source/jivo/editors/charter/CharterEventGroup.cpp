/*
 * Keeps the chart's event markers in step order, with each ID equal to the marker's index after a
 * sort. Each update() first drops markers without events, then sorts again if the number of
 * members has changed. markersAt() relies on that order for its binary search. Icons are cached by
 * look and stay in use until destroy().
 */
#include "jivo/editors/charter/CharterEventGroup.h"

#include <algorithm>
#include <ranges>

#include "jivo/backend/utils/SortedArrayUtil.h"
#include "jivo/editors/charter/EventBackdrop.h"

namespace jivo::editors::charter {

using flixel::FlxBasic;

// Needs sorted members without null entries. Both limits are exclusive: for step 4, markers at
// 3.995 and 4.005 match, one at 4.02 doesn't.
std::vector<Ref<CharterEvent>> CharterEventGroup::markersAt(double step) const {
  constexpr double kSame = 0.01;
  const auto events = members.as<Ref<CharterEvent>>();
  const auto places = std::views::iota(0, events.length());
  std::vector<Ref<CharterEvent>> found;
  for (auto at = std::ranges::partition_point(places, [&](int i) { return events[i]->step <= step - kSame; });
       at != places.end() && events[*at]->step < step + kSame; ++at)
    found.push_back(events[*at]);
  return found;
}

// update() notices only a changed count, so code that moves a marker to another step must call
// this itself. creationIndex keeps the order of markers on the same step stable.
void CharterEventGroup::sortEvents() {
  __lastSort = members.length();
  backend::utils::SortedArrayUtil::sort(members.object().get(), [](const Value& value) {
    const auto event = value.to<Ref<CharterEvent>>();
    return std::pair(event->step, event->creationIndex);
  });
  updateEventsIDs();
}

void CharterEventGroup::updateEventsIDs() {
  for (int i = 0; i < members.length(); ++i) members[i]->ID = i;
}

void CharterEventGroup::filterEvents() {
  // Runs backwards because remove() closes the gap and shifts the later members down.
  for (int i = members.length() - 1; i >= 0; --i) {
    const Ref<CharterEvent> event = members[i].as<CharterEvent>();
    if (!event || !event->events.isEmpty()) continue;
    remove(event);
    event->kill();
  }
}

Ref<FlxBasic> CharterEventGroup::remove(const Ref<FlxBasic>& event, bool splice) {
  // -1 marks a marker outside the group. The IDs of the others are stale until updateEventsIDs()
  // runs.
  if (event) event->ID = -1;
  return FlxTypedGroup::remove(event, splice);
}

Ref<flixel::FlxSprite> CharterEventGroup::iconOf(const backend::chart::ChartEvent& event) {
  const String look = CharterEvent::lookOf(event);
  Ref<flixel::FlxSprite> icon = icons_.get(look);
  if (!icon) icons_.set(look, icon = CharterEvent::generateEventIcon(event));
  return icon;
}

// Destroys the icons, too. Otherwise their images would stay in the cache, and the editor would never load an image
// file that was changed meanwhile.
void CharterEventGroup::destroy() {
  // The markers go first, while the sprites they share still exist. The exchange leaves an empty
  // map, so no destroyed sprite can be handed out later.
  FlxTypedGroup::destroy();
  for (const auto& [look, icon] : std::exchange(icons_, Map<String, Ref<flixel::FlxSprite>>::make())) icon->destroy();
}

void CharterEventGroup::update(double elapsed) {
  filterEvents();
  if (autoSort && members.length() != __lastSort) sortEvents();
  FlxTypedGroup::update(elapsed);
}

void CharterEventGroup::draw() {
  for (const Ref<CharterEvent>& event : members.as<Ref<CharterEvent>>()) {
    if (!event) continue;
    event->eventsBackdrop = eventsBackdrop;
    event->snappedToGrid = true;
  }
  FlxTypedGroup::draw();
}

}  // namespace jivo::editors::charter
