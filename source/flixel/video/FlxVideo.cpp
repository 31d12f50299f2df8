/*
 * Plays a video file as a display object whose pictures follow the clock of its sound. load()
 * opens the file on a worker thread and play() registers follow(), which waits for the file, shows
 * the first picture, creates the sound and from then on shows the picture for the current time.
 * When the file is over or couldn't be opened, end() dispatches onEndReached, but the file stays
 * open until dispose(), another load() or finalization.
 */
#include "flixel/video/FlxVideo.h"

#include <cstdio>

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/app/MainThread.h"
#include "lime/media/AudioSource.h"
#include "lime/media/VideoSound.h"
#include "lime/system/System.h"
#include "lime/utils/Log.h"
#include "openfl/display/VideoPicture.h"
#include "openfl/events/Event.h"
#include "openfl/utils/Assets.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"

namespace flixel::video {

using lime::media::AudioBuffer;
using lime::media::AudioSource;
using lime::media::VideoFile;
using lime::media::VideoSound;
using lime::utils::Log;
using openfl::events::Event;
using openfl::utils::Assets;

constexpr const char* kName = "flixel.video.FlxVideo";

static void complain(const String& location, const std::string& reason) {
  Log::error("Can't play the video " + location + ": " + String(reason), kName);
}

// Closes the file on a worker thread, because closing waits for the file's own threads, which may take longer than a
// frame.
static void closeInBackground(std::shared_ptr<VideoFile> file) {
  if (file) lime::app::inBackground([file = std::move(file)]() mutable { return file.reset(), true; }, [](bool) {});
}

FlxVideo::~FlxVideo() { FlxVideo::finalize(); }

void FlxVideo::finalize() noexcept {
  close();
  DisplayObject::finalize();
}

bool FlxVideo::load(const String& location) {
  dispose();
  std::string path = location ? files::find(location.view()) : "";
  Ref<Bytes> packed;
  if (!files::isFile(path)) {
    packed = location && Assets::exists(location) ? Assets::getBytes(location) : nullptr;
    // The counter is shared by all videos and rises with each accepted load, so loads in progress
    // don't write to the same file.
    path = "./.temp/unpacked-video-" + std::to_string(loads_);
    if (!packed) return complain(location, "there is no such file"), false;
  }
  location_ = location;
  opening_ = ++loads_;
  // Runs on a worker thread, because opening a video file takes longer than a frame.
  const auto open = [path, packed] {
    std::pair<std::shared_ptr<VideoFile>, std::string> opened;
    if (packed && !files::write(path, packed->view(), false))
      opened.second = "it can't be unpacked";
    else
      opened.first = VideoFile::open(path, opened.second);
    if (packed) std::remove(path.c_str());  // the file stays readable while it is open
    return opened;
  };
  lime::app::inBackground(open, [self = Ref(this), number = opening_](auto opened) {
    // If a second load() follows while the first file is being opened, opening_ is already 2 when
    // result 1 arrives, so that file is closed again. After dispose() it is 0, which matches no
    // load.
    if (self->opening_ != number)
      return closeInBackground(std::move(opened.first));  // disposed, or another file was requested
    self->opening_ = 0;
    self->file_ = std::move(opened.first);
    if (!self->file_) complain(self->location_, opened.second);
  });
  return true;
}

void FlxVideo::play() {
  if (!location_ || playing_) return;
  playing_ = true;
  // The file may still be opening at this point; follow() waits for it.
  addEventListener(Event::ENTER_FRAME, Function(this, &FlxVideo::follow));
}

void FlxVideo::dispose() {
  removeEventListener(Event::ENTER_FRAME, Function(this, &FlxVideo::follow));
  close();
  picture_ = nullptr;
  location_ = nullptr;
  opening_ = 0;
}

void FlxVideo::endAll(const Ref<DisplayObject>& place) {
  if (const Ref<FlxVideo> video = place.as<FlxVideo>()) {
    video->dispose();
    video->parent->removeChild(video);
  } else if (const auto container = place.as<openfl::display::DisplayObjectContainer>()) {
    // Iterates over a copy, because removing a video changes the container's children.
    for (const Ref<DisplayObject>& child : std::vector(container->children())) endAll(child);
  }
}

void FlxVideo::close() {
  playing_ = false;
  silentTime_ = 0;
  // Moving the sound out leaves sound_ null, so a repeated close() finds nothing to release. The
  // source goes before the buffer that it plays.
  if (Ref<AudioSource> sound = std::move(sound_)) {
    sound->dispose();
    sound->buffer->dispose();
  }
  closeInBackground(std::move(file_));
}

int FlxVideo::get_time() {
  if (!file_) return -1;
  // Without a handle the source has no position of its own, so the time counted by follow() is
  // used.
  const bool heard = sound_ && sound_->__backend->handle;
  return static_cast<int>(heard ? sound_->currentTime : silentTime_);
}

void FlxVideo::follow(Event*) {
  if (!playing_) return;
  // lastUpdate_ also advances while the game is paused; otherwise the whole pause would be added
  // to silentTime_ afterwards.
  const double now = lime::system::System::seconds() * 1000, passed = now - std::exchange(lastUpdate_, now);
  const bool stands = FlxG::game && FlxG::game->_lostFocus && FlxG::autoPause;
  if (stands) {
    if (sound_) sound_->pause();
    return;
  }
  if (!sound_) {
    if (opening_) return;
    // No load is pending and yet there is no file: opening failed, so listeners are told that the
    // video is over.
    if (!file_) return end();
    if (!file_->isReady()) return;
    // Shows the first frame before the sound starts: the first upload to the GPU is slow, so the video would otherwise
    // lag behind the sound.
    if (!picture_) {
      picture_ = std::make_shared<openfl::display::VideoPicture>();
      return showAt(0);
    }
    sound_ = make<AudioSource>(AudioBuffer::fromVorbisFile(VideoSound::of(file_)));
  } else if (!sound_->__backend->handle) {
    silentTime_ += passed;  // the audio device has no free source: play without sound
  }
  // Set on each frame, so that changes of volume or muting take effect during the video. The
  // play() below also resumes the sound after a pause.
  if (FlxG::sound) sound_->gain = FlxG::sound->muted ? 0 : FlxG::sound->volume.value;
  sound_->play();

  const int time = get_time();
  showAt(time);
  if (!file_->isOver(time)) return;
  if (const std::string damage = file_->damage(); !damage.empty())
    Log::warn("The video " + location_ + " breaks off: " + String(damage), kName);
  end();
}

void FlxVideo::end() {
  // Cleared before the dispatch, because a listener may dispose of the video or start another one.
  // It also makes follow() return early if it is still registered.
  playing_ = false;
  onEndReached->dispatch();
}

void FlxVideo::showAt(double time) {
  // If the file has no picture to offer for this time, the previous one stays visible.
  if (const auto next = file_->pictureAt(time)) picture_->show(*next);
}

void FlxVideo::render(openfl::display::Canvas& canvas, const openfl::display::RenderTransform& at) {
  if (picture_) picture_->draw(canvas, at, FlxG::scaleMode->gameSize->x, FlxG::scaleMode->gameSize->y);
}

void FlxVideo::measure(openfl::display::Box& box, const openfl::display::RenderTransform& at) {
  box.add(at, 0, 0, FlxG::scaleMode->gameSize->x, FlxG::scaleMode->gameSize->y);
}

}  // namespace flixel::video
