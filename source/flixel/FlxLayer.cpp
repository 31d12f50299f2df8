/*
 * Sorts the layers among a group's direct members and finds one by name; subgroups aren't
 * searched.
 */
#include "flixel/FlxLayer.h"

#include <algorithm>

namespace flixel {

void FlxLayer::arrange(const Ref<group::FlxTypedGroup>& group) {
  std::vector<int> places;
  std::vector<Ref<FlxLayer>> layers;
  for (int i = 0; i < group->length; ++i)
    if (auto layer = group->members[i].as<FlxLayer>()) {
      places.push_back(i);
      layers.push_back(layer);
    }
  std::stable_sort(layers.begin(), layers.end(), [](const auto& a, const auto& b) { return a->depth < b->depth; });
  // Layers with depths 5 and 1 at indexes 0 and 2 swap places; index 1 isn't touched. Equal depths
  // keep their order.
  for (size_t i = 0; i < places.size(); ++i) group->members.set(places[i], layers[i]);
}

Ref<FlxLayer> FlxLayer::find(const Ref<group::FlxTypedGroup>& group, const String& name) {
  for (const Ref<FlxBasic>& member : group->members)
    if (auto layer = member.as<FlxLayer>(); layer && layer->name == name) return layer;
  return nullptr;
}

}  // namespace flixel
