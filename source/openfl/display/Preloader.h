#pragma once

#include "lime/app/Event.h"
#include "openfl/display/Sprite.h"

namespace openfl::display {

// Shows a sprite while assets load. It hears ProgressEvent.PROGRESS, then Event.COMPLETE; if it prevents
// that one, because it has something left to show, the program goes on with its Event.UNLOAD.
class Preloader : public Object {
 public:
  Ref<lime::app::Event> onComplete = make<lime::app::Event>();

  void construct(const Ref<Sprite>& display = nullptr) { display_ = display; }
  void update(int loaded, int total);
  void start();  // everything is there

 private:
  void finish();
  Ref<Sprite> display_;
};

}  // namespace openfl::display
