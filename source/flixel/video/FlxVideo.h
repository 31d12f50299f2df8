// Display object that plays a video in front of everything that was added before it:
//
//   var video = new FlxVideo();
//   if (video.load(Assets.getPath(Paths.video("intro")))) {
//     video.onEndReached.add(function() { FlxG.removeChild(video); video.dispose(); });
//     FlxG.addChildBelowMouse(video);
//     video.play();
//   }
//
// The video is scaled to the game's area, with its aspect ratio kept. Its frames are synchronised with its sound.
#pragma once

#include <memory>

#include "flixel/util/FlxTypedSignal.h"
#include "openfl/display/DisplayObject.h"

namespace lime::media {
class AudioSource;
class VideoFile;
}  // namespace lime::media
namespace openfl::display {
class VideoPicture;
}
namespace openfl::events {
class Event;
}

namespace flixel::video {

class FlxVideo : public openfl::display::DisplayObject {
 public:
  using Self = FlxVideo;
  void construct() {}

  // Dispatched when the video ends or can't be played. To skip the video, dispatch this signal yourself: its listeners
  // then close the video.
  Ref<util::FlxTypedSignal> onEndReached = make<util::FlxTypedSignal>();
  PROPERTY_READER(bool, isPlaying);
  PROPERTY_READER(int, time);  // in milliseconds; -1 while no video is open

  // "location" is a path on disk, or an asset id in a zipped mod. If there is no such file, logs an error and returns
  // false. If the file can't be played, onEndReached is dispatched soon after play().
  virtual bool load(const String& location);
  virtual void play();
  virtual void dispose();  // closes the file; load() may be called again
  virtual bool get_isPlaying() { return playing_; }
  virtual int get_time();
  // Removes all videos from this branch of the display list. Doesn't dispatch onEndReached: its listeners often open
  // the next screen, which would replace the screen that is already open.
  HIDDEN static void endAll(const Ref<openfl::display::DisplayObject>& place);

  HIDDEN void render(openfl::display::Canvas& canvas, const openfl::display::RenderTransform& at) override;
  HIDDEN void measure(openfl::display::Box& box, const openfl::display::RenderTransform& at) override;
  HIDDEN bool needsGpu() override { return true; }

 protected:
  ~FlxVideo() override;
  void finalize() noexcept override;

 private:
  void follow(openfl::events::Event* event);  // called each frame while the video plays
  void showAt(double time);
  void end();
  void close();
  String location_;
  std::shared_ptr<lime::media::VideoFile> file_;
  Ref<lime::media::AudioSource> sound_;  // null until the first frame is shown
  std::shared_ptr<openfl::display::VideoPicture> picture_;
  static inline int loads_ = 0;
  int opening_ = 0;  // identifies the load() in progress; 0: none
  bool playing_ = false;
  double silentTime_ = 0, lastUpdate_ = 0;  // in ms: playback time without an audio source, and time of the last update
};

}  // namespace flixel::video
