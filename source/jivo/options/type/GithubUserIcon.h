#pragma once

#include "flixel/FlxSprite.h"
#include "runtime/Bytes.h"
#include "sys/thread/Mutex.h"

namespace openfl::display {
class BitmapData;
}

namespace jivo::options::type {

// The picture that somebody has on GitHub. It is asked for when the sprite has been there for a moment and is
// seen, once for each person; until it comes, and if it never does, nothing is shown.
class GithubUserIcon : public flixel::FlxSprite {
 public:
  using Self = GithubUserIcon;
  void construct(const Record& user, int size = 96, double waitUntilLoad = 0.25);

  Null<double> waitUntilLoad;  // seconds; null: it was asked for
  Record user;                 // login, avatar_url
  int size = 96;
  Ref<sys::thread::Mutex> mutex = make<sys::thread::Mutex>();  // held while the picture changes

  void update(double elapsed) override;
  void drawComplex(flixel::FlxCamera* camera) override;
  virtual void updateDaFunni(const Ref<flixel::graphics::FlxGraphic>& graphic);

 private:
  void load();
  Ref<Bytes> download();
  void change(const Ref<flixel::graphics::FlxGraphic>& graphic);
  void show(const Ref<openfl::display::BitmapData>& picture);
};

}  // namespace jivo::options::type
