#pragma once

#include "flixel/FlxSprite.h"
#include "runtime/Bytes.h"
#include "sys/thread/Mutex.h"

namespace openfl::display {
class BitmapData;
}

namespace jivo::options::type {

// Avatar of a GitHub user. The avatar is downloaded only once per user, when the sprite has existed for a moment and is
// drawn. Until the download is complete, or if it fails, the sprite is empty.
class GithubUserIcon : public flixel::FlxSprite {
 public:
  using Self = GithubUserIcon;
  void construct(const Record& user, int size = 96, double waitUntilLoad = 0.25);

  Null<double> waitUntilLoad;  // seconds until loading starts; null: it has started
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
