// Video before or after a song. Subtitles are in a file of the same name: cutscene.mp4 and cutscene.srt.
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

  static inline int curVideo = 0;  // number in the next temporary file's name, for videos of zipped mods

  String path;
  String localPath;  // path of the video file on disk
  Ref<flixel::video::FlxVideo> video;
  bool skippable = true;
  Ref<flixel::FlxCamera> cutsceneCamera;  // drawn in front of the video
  Ref<backend::JivoText> text;
  Ref<flixel::addons::display::FlxBackdrop> loadingBackdrop;
  bool videoReady = false;  // the temporary copy is complete, or has failed
  Ref<flixel::FlxSprite> bg;
  Ref<backend::JivoText> subtitle;
  // Subtitles that haven't been shown yet: records of subtitle, time (in milliseconds) and color. A record with an
  // empty subtitle hides the previous subtitle.
  Array<Record> subtitles = Array<Record>::make();

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  virtual void parseSubtitles();
  virtual void setSubtitle(const Record& entry);
  // Converts "1:02:03,5" to seconds. Returns -1 for an empty string, NaN for an invalid time.
  static double splitTime(const String& time);

 private:
  void unpack();
  void start();
  void release();
};

}  // namespace jivo::game::cutscenes
