#pragma once

#include "lime/app/Event.h"
#include "openfl/display/Sprite.h"

namespace openfl::display {

// Shows a sprite while assets are loaded, and sends it ProgressEvent.PROGRESS, then Event.COMPLETE. After that,
// onComplete is dispatched. A listener can delay onComplete, for example to finish an animation: it calls
// preventDefault() on the COMPLETE event, and later lets the sprite dispatch Event.UNLOAD.
class Preloader : public Object {
 public:
  Ref<lime::app::Event> onComplete = make<lime::app::Event>();

  void construct(const Ref<Sprite>& display = nullptr) { display_ = display; }
  void update(int loaded, int total);
  void start();  // called when all assets are loaded

 private:
  void finish();
  Ref<Sprite> display_;
};

}  // namespace openfl::display
