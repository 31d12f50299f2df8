/*
 * Plays a video with timed subtitles on a camera in front of it. create() reads the subtitles into
 * a queue, then starts the video or, for a path that begins with "[ZIP]", has a thread copy it to
 * disk first. The thread reports back through videoReady, and update() then starts the video on
 * the main thread. update() also takes due entries from the queue and handles skipping. The end of
 * the video, a skip and a failed load all lead to close().
 */
#include "jivo/game/cutscenes/VideoCutscene.h"

#include "flixel/FlxG.h"
#include "flixel/FlxGame.h"
#include "flixel/addons/display/FlxBackdrop.h"
#include "flixel/video/FlxVideo.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/utils/DataFile.h"
#include "openfl/utils/Assets.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"
#include "runtime/Path.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"
#include "runtime/Trace.h"
#include "sys/thread/Thread.h"

namespace jivo::game::cutscenes {

using backend::JivoText;
using backend::utils::DataFile;
using flixel::FlxG;
using flixel::addons::display::FlxBackdrop;
using flixel::video::FlxVideo;
using openfl::utils::Assets;

void VideoCutscene::construct(const String& videoPath, const Function& callback) {
  Cutscene::construct(callback);
  path = videoPath;
  localPath = Assets::getPath(path);
}

void VideoCutscene::create() {
  Cutscene::create();
  camera = cutsceneCamera = backend::overlayCamera();
  parseSubtitles();

  video = make<FlxVideo>();
  // release() is added before close(), so the video is disposed of and off the display list when
  // the cutscene closes.
  video->onEndReached->add(Function(this, &VideoCutscene::release));
  video->onEndReached->add(Function(this, &VideoCutscene::close));
  // Inserting at the index of the camera's sprite puts the video directly behind that camera, so
  // the subtitles are drawn over it.
  FlxG::game->addChildAt(video, FlxG::game->getChildIndex(cutsceneCamera->flashSprite));

  bg = make<flixel::FlxSprite>(0, FlxG::height * 0.85);
  bg->makeGraphic(1, 1, 0xff000000);
  bg->alpha = 0.5;
  subtitle = make<JivoText>(0, FlxG::height * 0.875, 0, "", 20);
  subtitle->alignment = "center"_s;
  bg->visible = subtitle->visible = false;
  if (localPath && localPath.view().starts_with("[ZIP]"))
    unpack();
  else
    start();
  add(bg);
  add(subtitle);
}

// Starts a thread that copies a video from a zipped mod to a temporary file, because FlxVideo needs a file on disk.
// On the main thread, copying a long video would block the game for a while.
void VideoCutscene::unpack() {
  text = make<JivoText>(10, 10, FlxG::width / 2, "Loading video...");
  text->visible = false;
  // The hidden text is drawn once here so that its graphic is rendered before the backdrop takes
  // it as its repeating image.
  text->drawFrame(true);
  add(text);
  loadingBackdrop = make<FlxBackdrop>(text->graphic, flixel::util::FlxAxes::X);
  loadingBackdrop->y = FlxG::height - 20 - loadingBackdrop->height;
  add(loadingBackdrop);

  localPath = "./.temp/video-"_s + Value(curVideo++).toString() + ".mp4";
  // The Ref keeps this object in memory until the thread has finished, even if the cutscene is
  // closed meanwhile.
  sys::thread::Thread::create([self = Ref(this)] {
    const String from = self->path, to = self->localPath;
    DataFile::attempt("Could not unpack the video "_s + from, [&] {
      const Ref<Bytes> content = Assets::getBytes(from);
      const auto copy = [&] {
        World::Unlock unlock;
        return content && files::write(to.view(), content->view(), false);
      };
      if (!copy()) throwError("It can't be copied");
      return true;
    });
    // Set after a failure too, so that update() hides the loading text and calls start(), which
    // closes the cutscene if the file can't be loaded.
    self->videoReady = true;
  });
}

void VideoCutscene::start() {
  if (localPath && video->load(localPath))
    video->play();
  else
    close();
}

void VideoCutscene::update(double elapsed) {
  Cutscene::update(elapsed);
  if (std::exchange(videoReady, false)) {
    loadingBackdrop->visible = false;
    start();
  }
  // Several entries can be due in one frame. They are applied in order, and the last one decides
  // what is visible.
  const double time = video->time;
  while (!subtitles.isEmpty() && subtitles[0].get<double>("time"_s) < time) setSubtitle(subtitles.shift());
  if (loadingBackdrop) loadingBackdrop->x -= FlxG::width * elapsed * 0.5;
  // A skip dispatches the signal for the end of the video, so both ways out run the same handlers.
  if (skippable && video->isPlaying && controls->ACCEPT) video->onEndReached->dispatch();
}

void VideoCutscene::release() {
  if (!video) return;
  video->dispose();
  FlxG::removeChild(video);
}

void VideoCutscene::destroy() {
  release();
  FlxG::cameras->remove(cutsceneCamera);
  Cutscene::destroy();
}

// ---- Subtitles

double VideoCutscene::splitTime(const String& time) {
  if (!time || StringTools::trim(time).isEmpty()) return -1;
  const Array<String> fields = time.split(":");
  double seconds = 0;
  constexpr double kSeconds[] = {1, 60, 3600, 86400};
  // Fields are read from the right: "1:02:03,5" gives 3.5 * 1 + 2 * 60 + 1 * 3600 = 3723.5. Fields
  // beyond the fourth are ignored.
  for (int i = 0; i < std::min<int>(fields.length(), std::size(kSeconds)); ++i)
    seconds += Std::parseFloat(StringTools::replace(fields[fields.length() - 1 - i], ",", ".")) * kSeconds[i];
  return seconds;
}

void VideoCutscene::parseSubtitles() {
  const String file = Path::withoutExtension(path) + ".srt";
  if (!path || !Assets::exists(file)) return;
  const String content =
      DataFile::attempt("Could not read subtitles \""_s + file + "\"", [&] { return Assets::getText(file); });
  if (!content) return;
  const Array<String> lines = content.split("\n");
  constexpr const char* kArrow = "-->";
  const auto isBlank = [](const String& line) { return StringTools::trim(line).isEmpty(); };
  for (int i = 0; i < lines.length();) {
    if (!Std::parseInt(lines[i++]) || i == lines.length()) continue;  // each subtitle begins with its number
    const String times = lines[i++];
    const size_t arrow = times.view().find(kArrow);
    if (arrow == std::string_view::npos) continue;
    const double start = splitTime(StringTools::trim(times.view().substr(0, arrow)));
    const String behind = StringTools::trim(times.view().substr(arrow + 3));  // end time, optional screen position
    const double end = splitTime(behind.view().substr(0, behind.view().find_first_of(" \t")));
    // Comparisons with NaN are false, so this form rejects an unreadable time as well as the -1 of
    // an empty one.
    if (!(start >= 0 && end >= 0)) continue;
    Array<String> block = Array<String>::make();
    for (; i < lines.length() && !isBlank(lines[i]); ++i) block.push(lines[i]);
    if (block.isEmpty()) continue;
    // Subtitles may overlap. The entry that ends the previous subtitle would then hide this subtitle, so that entry is
    // removed.
    if (Record last = subtitles.last();
        last && last.get<String>("subtitle"_s).isEmpty() && last.get<double>("time"_s) > start * 1000)
      subtitles.pop();
    subtitles.push(Record{{"subtitle", block.join(".")}, {"time", start * 1000}, {"color", -1}});
    // A subtitle from 1 s to 3 s gives entries at 1000 and 3000. If the next one starts at 2.5 s,
    // the entry at 3000 is removed, since 3000 > 2500.
    subtitles.push(Record{{"subtitle", ""}, {"time", end * 1000}, {"color", -1}});
  }
  ::trace(subtitles);
}

void VideoCutscene::setSubtitle(const Record& entry) {
  const String line = entry.get<String>("subtitle"_s);
  bg->visible = subtitle->visible = line && !line.isEmpty();
  if (!subtitle->visible) return;
  subtitle->text = StringTools::replace(line, "\r", "");  // files may have Windows line endings
  subtitle->color = entry.get<int>("color"_s);
  subtitle->x = (FlxG::width - subtitle->width) * 0.5;
  // The background is a 1x1 graphic, so its scale is its size in pixels: 8 more than the text,
  // which leaves a margin of 4 on each side.
  bg->scale->set(subtitle->width + 8, subtitle->height + 8);
  bg->updateHitbox();
  bg->setPosition(subtitle->x - 4, subtitle->y - 4);
}

}  // namespace jivo::game::cutscenes
