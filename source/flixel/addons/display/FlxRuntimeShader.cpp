/*
 * Gives access to a shader's uniforms by name. Each setter and getter goes through find(), which
 * looks the name up in the shader's data and logs a warning if there is no slot of the requested
 * kind; setters then do nothing and getters return null.
 */
#include "flixel/addons/display/FlxRuntimeShader.h"

#include "flixel/FlxG.h"

namespace flixel::addons::display {

using openfl::display::BitmapData;
using openfl::display::ShaderInput;
using openfl::display::ShaderParameter;

void FlxRuntimeShader::construct(const String& fragmentSource, const String& vertexSource) {
  FlxGraphicsShader::construct(fragmentSource, vertexSource);
}

template <class Slot>
Ref<Slot> FlxRuntimeShader::find(const String& name) {
  Ref<Slot> slot = data.get()[name].to<Ref<Slot>>();
  if (!slot) FlxG::log->warn("The shader has no \""_s + name + "\" of that kind"_s);
  return slot;
}

void FlxRuntimeShader::set(const String& name, const Array<Value>& value) {
  if (auto slot = find<ShaderParameter>(name)) slot->value = value;
}

Array<Value> FlxRuntimeShader::all(const String& name) {
  auto slot = find<ShaderParameter>(name);
  return slot ? slot->value : nullptr;
}

Value FlxRuntimeShader::get(const String& name) {
  const Array<Value> values = all(name);
  // Single values are stored as arrays of one element, so the value is the first element.
  return values ? values[0] : Value();
}

void FlxRuntimeShader::setSampler2D(const String& name, const Ref<BitmapData>& value) {
  if (auto slot = find<ShaderInput>(name)) slot->input = value;
}

Ref<BitmapData> FlxRuntimeShader::getSampler2D(const String& name) {
  auto slot = find<ShaderInput>(name);
  return slot ? slot->input : nullptr;
}

}  // namespace flixel::addons::display
