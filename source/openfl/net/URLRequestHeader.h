/*
 * Stores one request header as a name and a value, both set by construct.
 */
#pragma once

#include "runtime/runtime.h"

namespace openfl::net {

class URLRequestHeader : public Object {
 public:
  String name;
  String value;

  void construct(const String& name = "", const String& value = "") {
    this->name = name;
    this->value = value;
  }
};

}  // namespace openfl::net
