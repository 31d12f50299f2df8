/*
 * Drives a loading screen from three events. Progress events set the loaded fraction, and each
 * frame passes a percentage to update(). If loading completes after the minimum time, the COMPLETE
 * listener calls onLoaded() itself; otherwise it holds the game back, and frame() later calls
 * onLoaded() and dispatches UNLOAD.
 */
#include "flixel/system/FlxPreloader.h"

#include "openfl/Lib.h"
#include "openfl/display/Stage.h"
#include "openfl/events/ProgressEvent.h"

namespace flixel::system {

using openfl::Lib;
using openfl::events::Event;
using openfl::events::ProgressEvent;

void FlxBasePreloader::construct(double newMinDisplayTime) {
  Sprite::construct();
  minDisplayTime = newMinDisplayTime;
  startTime_ = Lib::getTimer();
  addEventListener(ProgressEvent::PROGRESS, Function([this](Ref<ProgressEvent> event) {
                     onUpdate(static_cast<int>(event->bytesLoaded), static_cast<int>(event->bytesTotal));
                   }));
  // Calling preventDefault() on COMPLETE delays the start of the game until this sprite dispatches UNLOAD.
  addEventListener(Event::COMPLETE, Function([this](Ref<Event> event) {
                     complete_ = true;
                     if (Lib::getTimer() - startTime_ < minDisplayTime * 1000)
                       event->preventDefault();
                     else
                       onLoaded();
                   }));
  addEventListener(Event::ENTER_FRAME, Function(this, &FlxBasePreloader::frame));
}

void FlxBasePreloader::onUpdate(int bytesLoaded, int bytesTotal) {
  // A total of 0 counts as fully loaded, which also avoids a division by zero.
  loaded_ = bytesTotal > 0 ? static_cast<double>(bytesLoaded) / bytesTotal : 1;
}

void FlxBasePreloader::frame(Event*) {
  if (!std::exchange(created_, true)) create();
  const double time = (Lib::getTimer() - startTime_) / 1000.0;
  // The slower of loading and waiting sets the bar: half loaded after 1 of 4 seconds gives
  // min(0.5, 0.25) = 0.25.
  const double percent = minDisplayTime > 0 ? std::min(loaded_, time / minDisplayTime) : loaded_;
  update(percent);
  if (!complete_ || time < minDisplayTime) return;
  onLoaded();
  dispatchEvent(make<Event>(Event::UNLOAD));
}

void FlxBasePreloader::onLoaded() { destroy(); }

void FlxBasePreloader::destroy() {
  // Ends the calls of frame(), so onLoaded() isn't run again by a later frame. An override of
  // onLoaded() has to reach destroy() for this.
  removeEventListener(Event::ENTER_FRAME, Function(this, &FlxBasePreloader::frame));
  if (parent) parent->removeChild(this);
}

void FlxPreloader::update(double percent) {
  if (!stage) return;
  const double wide = stage->stageWidth, high = stage->stageHeight, bar = wide / 3;
  auto pen = graphics.get();
  pen->clear();
  pen->beginFill(color, 0.2);
  pen->drawRect((wide - bar) / 2, high / 2, bar, 4);
  pen->endFill();
  pen->beginFill(color);
  pen->drawRect((wide - bar) / 2, high / 2, bar * std::clamp(percent, 0.0, 1.0), 4);
  pen->endFill();
}

}  // namespace flixel::system
