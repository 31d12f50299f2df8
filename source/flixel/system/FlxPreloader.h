// Loading screen: shown while the assets load, before the game exists, and updated with the progress.
//
//   new Preloader(new FlxPreloader())
#pragma once

#include "openfl/display/Sprite.h"

namespace openfl::events {
class Event;
}

namespace flixel::system {

class FlxBasePreloader : public openfl::display::Sprite {
 public:
  using Self = FlxBasePreloader;
  // The loading screen stays visible for at least "minDisplayTime" seconds.
  void construct(double minDisplayTime = 0);

  double minDisplayTime = 0;
  // To be overridden by subclasses.
  virtual void create() {}
  virtual void update(double /*percent*/) {}  // 0 to 1
  virtual void onUpdate(int bytesLoaded, int bytesTotal);
  virtual void onLoaded();
  virtual void destroy();

 private:
  void frame(openfl::events::Event* event = nullptr);
  int startTime_ = 0;
  double loaded_ = 0;
  bool created_ = false, complete_ = false;
};

// Shows a progress bar in the middle of the window.
class FlxPreloader : public FlxBasePreloader {
 public:
  void construct(double minDisplayTime = 0) { FlxBasePreloader::construct(minDisplayTime); }
  int color = 0xffffff;
  void update(double percent) override;
};

// A FlxPreloader without a minimum display time.
class DefaultPreloader : public FlxPreloader {
 public:
  void construct() { FlxPreloader::construct(); }
};

}  // namespace flixel::system
