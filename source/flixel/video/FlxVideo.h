// A video file that plays over the game, or under what was added after it:
//
//   var video = new FlxVideo();
//   if (video.load(Assets.getPath(Paths.video("intro")))) {
//     video.onEndReached.add(function() { FlxG.removeChild(video); video.dispose(); });
//     FlxG.addChildBelowMouse(video);
//     video.play();
//   }
//
// It fills the game's area and keeps its own shape. Its pictures follow its sound.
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

  // The video is over, or broke off. Fire it yourself to end the video for all who listen.
  Ref<util::FlxTypedSignal> onEndReached = make<util::FlxTypedSignal>();
  PROPERTY_READER(bool, isPlaying);
  PROPERTY_READER(int, time);  // in milliseconds; -1 while there is nothing to play

  // A path on the disk, or one inside a packed mod. False, with a line in the log, when there is no such file; what
  // can't be played is over as soon as it begins.
  virtual bool load(const String& location);
  virtual void play();
  virtual void dispose();  // lets go of the file; load may follow
  virtual bool get_isPlaying() { return playing_; }
  virtual int get_time();
  // Ends all videos in this part of the display list, without onEndReached: its listeners would often open the next
  // screen, while the player is already on another one.
  HIDDEN static void endAll(const Ref<openfl::display::DisplayObject>& place);

  HIDDEN void render(openfl::display::Canvas& canvas, const openfl::display::RenderTransform& at) override;
  HIDDEN void measure(openfl::display::Box& box, const openfl::display::RenderTransform& at) override;
  HIDDEN bool needsGpu() override { return true; }

 protected:
  ~FlxVideo() override;
  void finalize() noexcept override;

 private:
  void follow(openfl::events::Event* event);  // each frame
  void showAt(double time);
  void end();
  void close();
  String location_;
  std::shared_ptr<lime::media::VideoFile> file_;
  Ref<lime::media::AudioSource> sound_;  // once it sounds
  std::shared_ptr<openfl::display::VideoPicture> picture_;
  static inline int loads_ = 0;
  int opening_ = 0;  // the number of the load that is under way
  bool playing_ = false;
  double unheard_ = 0, lastLook_ = 0;  // the time of one for which the device has no voice left
};

}  // namespace flixel::video
