// Shader compiled from source text at runtime, with a setter and a getter for each type of uniform.
//
//   var shader = new FlxRuntimeShader(Assets.getText("assets/shaders/wave.frag"));
//   shader.setFloat("strength", 0.5);
#pragma once

#include "flixel/graphics/tile/FlxGraphicsShader.h"

namespace flixel::addons::display {

class FlxRuntimeShader : public graphics::tile::FlxGraphicsShader {
 public:
  // If a source is null, the default shader's source is used.
  void construct(const String& fragmentSource = nullptr, const String& vertexSource = nullptr);

  // If the sources declare no uniform with this name, a warning is logged, and getters return null. The same happens if
  // the uniform is a sampler and the method isn't for samplers, or vice versa. Other types are converted.
  virtual void setFloat(const String& name, double value) { set(name, {value}); }
  virtual Null<double> getFloat(const String& name) { return get(name).to<Null<double>>(); }
  virtual void setFloatArray(const String& name, const Array<double>& value) { set(name, value.as<Value>()); }
  virtual Array<double> getFloatArray(const String& name) { return all(name).as<double>(); }
  virtual void setInt(const String& name, int value) { set(name, {value}); }
  virtual Null<int> getInt(const String& name) { return get(name).to<Null<int>>(); }
  virtual void setIntArray(const String& name, const Array<int>& value) { set(name, value.as<Value>()); }
  virtual Array<int> getIntArray(const String& name) { return all(name).as<int>(); }
  virtual void setBool(const String& name, bool value) { set(name, {value}); }
  virtual Null<bool> getBool(const String& name) { return get(name).to<Null<bool>>(); }
  virtual void setBoolArray(const String& name, const Array<bool>& value) { set(name, value.as<Value>()); }
  virtual Array<bool> getBoolArray(const String& name) { return all(name).as<bool>(); }
  virtual void setSampler2D(const String& name, const Ref<openfl::display::BitmapData>& value);
  virtual Ref<openfl::display::BitmapData> getSampler2D(const String& name);

 private:
  void set(const String& name, const Array<Value>& value);
  Array<Value> all(const String& name);
  Value get(const String& name);
  template <class Slot>
  Ref<Slot> find(const String& name);
};

}  // namespace flixel::addons::display
