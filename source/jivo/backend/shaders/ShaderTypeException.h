#pragma once

#include "runtime/Exception.h"

namespace jivo::backend::shaders {

// A script has set a uniform to a value of the wrong type.
class ShaderTypeException : public Exception {
 public:
  Ref<Class> has;  // class of the value; null if the value is null or a record
  Ref<Class> want;
  String name;

  void construct(const String& name, OPTIONAL const Ref<Class>& has, const Ref<Class>& want) {
    this->has = has;
    this->want = want;
    this->name = name;
    Exception::construct("ShaderTypeException - Tried to set the shader uniform \""_s + name + "\" as a "_s +
                         (has ? has->name() : "null"_s) + ", but the shader uniform is a "_s + want->name() + "."_s);
  }
};

}  // namespace jivo::backend::shaders
