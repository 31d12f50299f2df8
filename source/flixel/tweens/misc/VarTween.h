// Tweens numeric members of any object: properties, through their setters, or fields of a record.
#pragma once

#include "flixel/tweens/FlxTween.h"

namespace flixel::tweens::misc {

class VarTween : public FlxTween {
 public:
  virtual Ref<VarTween> tween(const Value& object, const Record& properties, double duration);
  bool isTweenOf(const Value& object, const String& field = nullptr) override;
  HIDDEN Value target() const override { return object_; }
  void destroy() override;

 protected:
  void begin() override;
  void apply() override;

 private:
  struct Member {
    String path;  // as passed to tween()
    Value owner;  // the object that has the last member of the path
    String name;
    double start, target;
  };
  Value object_;
  std::vector<Member> members_;
  void trace(Tracer& tracer);
};

}  // namespace flixel::tweens::misc
