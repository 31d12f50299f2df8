/*
 * Holds plugins and runs their update and draw once per call, in the order in which they were
 * added. Plugins are looked up by their exact class, which add() uses to keep a second one of the
 * same class out.
 */
#include "flixel/system/frontEnds/PluginFrontEnd.h"

#include "flixel/system/Contain.h"

namespace flixel::system::frontEnds {

Ref<FlxBasic> PluginFrontEnd::add(const Ref<FlxBasic>& plugin) {
  if (!plugin) return nullptr;
  // A plugin of a derived class counts as a different class, so it can be added beside one of its
  // base class.
  if (Ref<FlxBasic> known = get(plugin->getClass())) return known;
  list.push(plugin);
  return plugin;
}

Ref<FlxBasic> PluginFrontEnd::get(Class* type) {
  for (Ref<FlxBasic> plugin : list)
    if (plugin->getClass() == type) return plugin;
  return nullptr;
}

Ref<FlxBasic> PluginFrontEnd::remove(const Ref<FlxBasic>& plugin) { return list.remove(plugin) ? plugin : nullptr; }

bool PluginFrontEnd::removeType(Class* type) {
  bool found = false;
  while (Ref<FlxBasic> plugin = get(type)) found = list.remove(plugin);
  return found;
}

void PluginFrontEnd::update(double elapsed) {
  for (Ref<FlxBasic> plugin : list)
    if (plugin && plugin->exists && plugin->active) contain(plugin, "update", [&] { plugin->update(elapsed); });
}

void PluginFrontEnd::draw() {
  for (Ref<FlxBasic> plugin : list)
    if (plugin && plugin->exists && plugin->visible) contain(plugin, "draw", [&] { plugin->draw(); });
}

}  // namespace flixel::system::frontEnds
