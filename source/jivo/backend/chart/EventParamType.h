#pragma once

#include "runtime/runtime.h"

namespace jivo::backend::chart {

// Type of a chart event's parameter. A limit that is null doesn't apply.
class EventParamType : public EnumValue {
 public:
  static Ref<EventParamType> TBool() { return value<EventParamType>(0); }
  static Ref<EventParamType> TInt(const Value& min, const Value& max, const Value& step) {
    return value<EventParamType>(1, min, max, step);
  }
  static Ref<EventParamType> TFloat(const Value& min, const Value& max, const Value& step, const Value& precision) {
    return value<EventParamType>(2, min, max, step, precision);
  }
  static Ref<EventParamType> TString() { return value<EventParamType>(3); }
  static Ref<EventParamType> TStrumLine() { return value<EventParamType>(4); }   // index in the chart's strumLines
  static Ref<EventParamType> TColorWheel() { return value<EventParamType>(5); }  // a colour: "#FFFFFF" or a number
  static Ref<EventParamType> TDropDown(const Array<String>& options) { return value<EventParamType>(6, options); }
};

}  // namespace jivo::backend::chart
