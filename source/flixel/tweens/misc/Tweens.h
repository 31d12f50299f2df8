// The tweens of single values, each started by the function of its name in FlxTween.
#pragma once

#include "flixel/tweens/FlxTween.h"

namespace flixel::tweens::misc {

// Numeric members of any object: those of a class, with their setters, or fields of a record.
class HIDDEN VarTween : public FlxTween {
 public:
  virtual Ref<VarTween> tween(const Value& object, const Record& properties, double duration);
  bool isTweenOf(const Value& object, const String& field = nullptr) override;
  void destroy() override;

 protected:
  void begin() override;
  void apply() override;

 private:
  struct Member {
    String path;    // as it was given
    Value owner;    // the object that has the last member of the path
    String name;
    double start, target;
  };
  Value object_;
  std::vector<Member> members_;
  void trace(Tracer& tracer);
};

class HIDDEN NumTween : public FlxTween {
 public:
  double value = 0;
  virtual Ref<NumTween> tween(double fromValue, double toValue, double duration,
                              const Function& tweenFunction = {});
  void destroy() override;

 protected:
  void apply() override;

 private:
  double from_ = 0, to_ = 0;
  Function function_;
};

// Any single property of a sprite that it is made for, or, without a sprite, just the value.
class HIDDEN SpriteTween : public FlxTween {
 public:
  Ref<FlxSprite> sprite;
  bool isTweenOf(const Value& object, const String& field = nullptr) override;
  void destroy() override;
};

class HIDDEN AngleTween : public SpriteTween {
 public:
  double angle = 0;
  virtual Ref<AngleTween> tween(double fromAngle, double toAngle, double duration,
                                const Ref<FlxSprite>& sprite = {});

 protected:
  void apply() override;

 private:
  double from_ = 0, to_ = 0;
};

class HIDDEN ColorTween : public SpriteTween {
 public:
  int color = 0;
  // With alpha, which goes to the sprite's.
  virtual Ref<ColorTween> tween(double duration, int fromColor, int toColor, const Ref<FlxSprite>& sprite = {});

 protected:
  void apply() override;

 private:
  int from_ = 0, to_ = 0;
};

// Moves the picture, not the object: by chance in each frame, up to that share of its size.
class HIDDEN ShakeTween : public SpriteTween {
 public:
  virtual Ref<ShakeTween> tween(const Ref<FlxSprite>& sprite, double intensity, double duration, int axes);
  void destroy() override;

 protected:
  void begin() override;
  void apply() override;

 private:
  double intensity_ = 0, offsetX_ = 0, offsetY_ = 0;
  int axes_ = 0;
  bool shaken_ = false;
};

}  // namespace flixel::tweens::misc
