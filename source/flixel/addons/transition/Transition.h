// Transition between two states: a sub-state that covers or reveals the screen.
#pragma once

#include "flixel/FlxSubState.h"
#include "flixel/addons/transition/TransitionData.h"
#include "flixel/group/FlxTypedSpriteGroup.h"
#include "openfl/display/BitmapData.h"

namespace flixel::addons::transition {

// Sprite sheet of a growing diamond: 16 frames of 32 x 32 pixels, from empty to full.
class GraphicTransTileDiamond : public openfl::display::BitmapData {
 public:
  void construct();
};

class TransitionEffect : public FlxTypedSpriteGroup {
 public:
  void construct(const Ref<TransitionData>& data);
  bool finished = false;
  Function finishCallback;
  // start(IN) covers the screen, start(OUT) reveals it. setStatus(FULL) and setStatus(EMPTY) do the same without
  // animation.
  virtual void start(int newStatus);
  virtual void setStatus(int newStatus) { (void)newStatus; }
  void destroy() override;

 protected:
  virtual void finish();
  Ref<TransitionData> data_;
};

class TransitionFade : public TransitionEffect {
 public:
  void construct(const Ref<TransitionData>& data);
  void start(int newStatus) override;
  void setStatus(int newStatus) override;

 private:
  Ref<FlxBasePoint> placeFor(int status);
  Ref<FlxSprite> back_;
  double homeX_ = 0, homeY_ = 0;
};

// One tile of TransitionTiles. Its animation starts after a delay.
class FlxTransitionSprite : public FlxSprite {
 public:
  void construct(double x = 0, double y = 0, double delay = 0, const Value& graphic = {}, int graphicWidth = 32,
                 int graphicHeight = 32, int frameRate = 40);
  virtual void start(int newStatus);
  virtual void startStatus(int newStatus);
  void update(double elapsed) override;
  int status = TransitionStatus::NULL_;

 private:
  double delay_ = 0, count_ = 0;
  int next_ = TransitionStatus::NULL_;
};

class TransitionTiles : public TransitionEffect {
 public:
  void construct(const Ref<TransitionData>& data);
  void start(int newStatus) override;
  void setStatus(int newStatus) override;
  void update(double elapsed) override;

 private:
  int target_ = TransitionStatus::NULL_;
};

class Transition : public FlxSubState {
 public:
  using Self = Transition;
  void construct(const Ref<TransitionData>& data = {});
  PROPERTY_ACCESSORS(Function, finishCallback);
  virtual void start(int newStatus);
  virtual void setStatus(int newStatus);
  virtual Function get_finishCallback();
  virtual Function set_finishCallback(const Function& value);

 private:
  Ref<TransitionEffect> effect_;
};

}  // namespace flixel::addons::transition
