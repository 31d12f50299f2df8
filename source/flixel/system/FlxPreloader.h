// What a program shows while its assets load: made before there is a game, and told how far it is.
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
  // It stays at least so many seconds, for those who want to be read.
  void construct(double minDisplayTime = 0);

  double minDisplayTime = 0;
  // For those who extend it.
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

// A bar in the middle of the window.
class FlxPreloader : public FlxBasePreloader {
 public:
  void construct(double minDisplayTime = 0) { FlxBasePreloader::construct(minDisplayTime); }
  int color = 0xffffff;
  void update(double percent) override;
};

// The same, gone as soon as everything is there.
class DefaultPreloader : public FlxPreloader {
 public:
  void construct() { FlxPreloader::construct(); }
};

}  // namespace flixel::system
