/*
 * Starts as an empty sprite and later takes on a user's avatar. update counts down the delay, the
 * next draw calls load, and load uses the cached graphic or starts a thread that downloads and
 * decodes the file. The thread passes the bitmap to the main thread, where show caches it under
 * the login and change puts it into the sprite.
 */
#include "jivo/options/type/GithubUserIcon.h"

#include <algorithm>

#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/BitmapFrontEnd.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/system/github/GitHub.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/HttpUtil.h"
#include "jivo/options/type/PortraitOption.h"
#include "lime/app/MainThread.h"
#include "lime/graphics/Image.h"
#include "openfl/display/BitmapData.h"
#include "runtime/Trace.h"
#include "sys/thread/Thread.h"

namespace jivo::options::type {
namespace {

using backend::system::Logs;
using backend::utils::CoolUtil;
using backend::utils::HttpUtil;
using flixel::FlxG;
using openfl::display::BitmapData;

String keyOf(const Record& user) { return "GITHUB-USER:"_s + user["login"].toString(); }

void complain(const String& what, const String& login, const String& reason) {
  const String text = what + login + ": "_s + CoolUtil::removeIP(reason);
  Logs::traceColored({Logs::logText(text, backend::utils::ConsoleColor::RED)}, backend::system::Level::ERROR);
}

}  // namespace

void GithubUserIcon::construct(const Record& user, int size, double waitUntilLoad) {
  this->user = user;
  this->size = size;
  this->waitUntilLoad = waitUntilLoad;
  FlxSprite::construct();
  // Limits only the placeholder: a size of 0 gives one transparent pixel, while the field keeps
  // the value as given for the download and the scaling.
  const int side = std::clamp(size, 1, 1024);
  makeGraphic(side, side, 0);
  antialiasing = true;
}

void GithubUserIcon::update(double elapsed) {
  if (waitUntilLoad && *waitUntilLoad > 0) waitUntilLoad = *waitUntilLoad - elapsed;
  FlxSprite::update(elapsed);
}

void GithubUserIcon::drawComplex(flixel::FlxCamera* camera) {
  // An icon that isn't drawn loads nothing. The delay becomes null before the call, so that the
  // next draw doesn't load again.
  if (waitUntilLoad && *waitUntilLoad <= 0) {
    waitUntilLoad = {};
    load();
  }
  FlxSprite::drawComplex(camera);
}

void GithubUserIcon::load() {
  if (const auto known = FlxG::bitmap->get(keyOf(user))) {
    known->mustDestroy = false;
    return change(known);
  }
  // Starts a separate thread, so that other background jobs don't have to wait if the server is slow to answer.
  sys::thread::Thread::create([self = Ref(this)] {
    // The captured reference keeps the sprite alive until the thread is done, even if its menu has
    // closed.
    const Ref<Bytes> file = self->download();
    if (!file) return;
    std::optional<lime::graphics::Pixels> pixels;
    {
      // The unlocked block covers just the decoding, which works on plain bytes and pixels. The
      // bitmap object is created after it.
      World::Unlock unlock;
      std::string error;
      pixels = lime::graphics::decodeImage(file->view(), error);
    }
    if (!pixels) return;
    const Ref<BitmapData> picture = BitmapData::fromImage(lime::graphics::imageOf(std::move(*pixels)));
    lime::app::onMainThread([self, picture] { self->show(picture); });
  });
}

// Downloads the avatar; returns null if that fails. The download blocks, so this must be called on a worker thread.
Ref<Bytes> GithubUserIcon::download() {
  using backend::system::github::GitHub;
  const String login = user["login"].toString(), side = Value(size).toString();
  ::trace("Downloading avatar: "_s + login);
  // An address with this ending is taken to have no query yet, so the size starts one: "a.png"
  // becomes "a.png?size=96". If that download fails, the user's record is fetched again by login
  // and its address is tried below.
  if (const String address = user["avatar_url"].toString(); address.view().ends_with(".png")) {
    try {
      return HttpUtil::requestBytes(address + "?size="_s + side);
    } catch (...) {
      complain("Failed to download github pfp for ", login, currentErrorText() + " - (Retrying using the api..)"_s);
    }
    const Record found = GitHub::getUser(login, [&](const Ref<Exception>& error) {
                           complain("Failed to download github user info for ", login, error->message);
                         }).to<Record>();
    if (!found) return nullptr;
    user = found;
  }
  try {
    // Here the address must already contain a query, such as "?v=4", because the size is appended
    // with "&".
    return HttpUtil::requestBytes(user["avatar_url"].toString() + "&size="_s + side);
  } catch (...) {
    complain("Failed to download github pfp for ", login, currentErrorText());
    return nullptr;
  }
}

void GithubUserIcon::show(const Ref<BitmapData>& picture) {
  const auto graphic = FlxG::bitmap->add(picture, false, keyOf(user));
  if (!graphic) return;
  // Keeps the graphic in the cache when the state changes, so that later icons of this user find
  // it in load.
  graphic->persist = true;
  // The sprite may have been destroyed during the download; the picture is cached all the same.
  if (!destroyed) change(graphic);
}

void GithubUserIcon::change(const Ref<flixel::graphics::FlxGraphic>& graphic) {
  // The local reference ensures that the mutex released below is the one acquired here. An
  // exception from the update is caught in between, so it can't skip the release.
  const Ref<sys::thread::Mutex> held = mutex;
  held->acquire();
  try {
    updateDaFunni(graphic);
  } catch (...) {
    complain("Failed to update the pfp for ", user["login"].toString(), currentErrorText());
  }
  held->release();
}

void GithubUserIcon::updateDaFunni(const Ref<flixel::graphics::FlxGraphic>& graphic) {
  loadGraphic(graphic);
  PortraitOption::fit(this, size);
  // Needs the width that fit has set: 96 moves the sprite by -6, 48 by 42. The shift is relative,
  // so a second call would move it again.
  x += 90 - width;
}

}  // namespace jivo::options::type
