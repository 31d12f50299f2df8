// A video before or after a song, with the subtitles that lie beside it: cutscene.mp4 and cutscene.srt.
#pragma once

#include "jivo/game/cutscenes/Cutscene.h"

namespace flixel {
class FlxSprite;
namespace addons::display {
class FlxBackdrop;
}
namespace video {
class FlxVideo;
}
}  // namespace flixel
namespace jivo::backend {
class JivoText;
}

namespace jivo::game::cutscenes {

class VideoCutscene : public Cutscene {
 public:
  using Self = VideoCutscene;
  void construct(const String& path, const Function& callback);

  static inline int curVideo = 0;  // of the next copy out of a packed mod

  String path;
  String localPath;  // on the disk
  Ref<flixel::video::FlxVideo> video;
  bool skippable = true;
  Ref<flixel::FlxCamera> cutsceneCamera;  // above the video
  Ref<backend::JivoText> text;
  Ref<flixel::addons::display::FlxBackdrop> loadingBackdrop;
  bool videoReady = false;  // the copy is there, or will never be
  Ref<flixel::FlxSprite> bg;
  Ref<backend::JivoText> subtitle;
  // Those to come: subtitle, time in milliseconds, color. An empty one clears the screen.
  Array<Record> subtitles = Array<Record>::make();

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  virtual void parseSubtitles();
  virtual void setSubtitle(const Record& entry);
  // "1:02:03,5" in seconds; -1 for nothing, not a number for what is none.
  static double splitTime(const String& time);

 private:
  void unpack();
  void start();
  void release();
};

}  // namespace jivo::game::cutscenes
