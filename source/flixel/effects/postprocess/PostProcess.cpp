/*
 * Wraps a fragment shader in a filter and adds it to or takes it out of the game's filter list. No
 * on/off flag is stored: get_enabled looks for the filter in that list, so enabling twice adds it
 * once, and disabling without a game does nothing.
 */
#include "flixel/effects/postprocess/PostProcess.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/graphics/tile/FlxGraphicsShader.h"
#include "openfl/filters/ShaderFilter.h"

namespace flixel::effects::postprocess {

using openfl::filters::BitmapFilter;

void PostProcess::construct(const String& fragmentShader) {
  shader = make<graphics::tile::FlxGraphicsShader>(fragmentShader);
  filter_ = make<openfl::filters::ShaderFilter>(shader);
}

bool PostProcess::get_enabled() { return FlxG::game && FlxG::game->filters && FlxG::game->filters.contains(filter_); }

void PostProcess::enable() {
  if (!FlxG::game || get_enabled()) return;
  // Edits a copy and passes it to setFilters, so the game's current array isn't changed in place.
  auto filters = FlxG::game->filters ? FlxG::game->filters.copy() : Array<Ref<BitmapFilter>>::make();
  filters.push(filter_);
  FlxG::game->setFilters(filters);
}

void PostProcess::disable() {
  if (!get_enabled()) return;
  auto filters = FlxG::game->filters.copy();
  filters.remove(filter_);
  FlxG::game->setFilters(filters);
}

void PostProcess::setUniform(const String& uniform, double value) {
  if (auto slot = shader->data.get()[uniform].to<Ref<openfl::display::ShaderParameter>>())
    slot->value = Array<Value>{value};
}

}  // namespace flixel::effects::postprocess
