// Videos over the game, with a clip of half a second: red pictures, a tone.
#include "flixel/video/FlxVideo.h"

#include "flixel/addons/display/FlxBackdrop.h"
#include "jivo/ModScreen.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/scripting/GlobalScript.h"
#include "jivo/backend/utils/ZipUtil.h"
#include "jivo/game/cutscenes/VideoCutscene.h"
#include "lime/_internal/backend/native/NativeAudioSource.h"
#include "lime/media/AudioSource.h"
#include "openfl/utils/Assets.h"

namespace jivo {
namespace {

using backend::scripting::GlobalScript;
using backend::scripting::Script;
using game::cutscenes::VideoCutscene;

class VideoTest : public ScreenTest {
 protected:
  void write(const std::string& file, std::string_view content) const { mod.write("videos/" + file, content); }
  Ref<VideoCutscene> play(const std::string& file) {
    // The end is counted and not just noted, so that a cutscene that ends twice is noticed.
    ended = 0;
    auto cutscene = make<VideoCutscene>("assets/videos/" + file, Function([this] { ++ended; }));
    Main::game->_state->openSubState(cutscene);
    return cutscene;
  }

  // The mod becomes an archive.
  void pack() {
    auto zip = backend::utils::ZipUtil::createZipFile(mod.mods + "mod.zip");
    backend::utils::ZipUtil::writeFolderToZip(zip, mod.mods + "mod");
    zip->flush();
    zip->close();
    // The folder goes once its content is in the closed archive, so the files can come only from
    // there. The cache may still know the folder, so it is dropped afterwards. Call pack() before
    // mount().
    std::filesystem::remove_all(mod.folder);
    files::invalidateCache();
  }

  Mod mod;
  std::string clip = *files::readText("tests/jivo/screens/clip.mp4");
  int ended = 0;
};

TEST_F(VideoTest, ACutsceneEndsOnceWhateverIsMissingOrBroken) {
  // The first third stays whole; after it each fortieth byte is inverted.
  std::string holes = clip;
  for (size_t i = holes.size() / 3; i < holes.size(); i += 40) holes[i] = static_cast<char>(~holes[i]);
  const struct {
    const char* what;
    std::string content;
  } cases[] = {{"whole", clip},
               {"cut off", clip.substr(0, clip.size() * 9 / 10)},
               {"damaged", holes},
               {"no video", "It's a text."},
               {"only sound", *files::readText("tests/lime/tone.ogg")},
               {"empty", ""}};
  // Taken before the first cutscene: each one has to give back its children and cameras, or the
  // numbers would grow from case to case.
  const int below = FlxG::game->numChildren, cameras = FlxG::cameras->list.length();
  for (const auto& [what, content] : cases) {
    SCOPED_TRACE(what);
    write("clip.mp4", content);
    mod.mount();
    play("clip.mp4");
    EXPECT_TRUE(wait([&] { return ended > 0; }));
    frames(3);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(Main::game->_state->subState);
    EXPECT_EQ(FlxG::game->numChildren, below);
    EXPECT_EQ(FlxG::cameras->list.length(), cameras);
  }
  play("missing.mp4");
  frames(3);
  EXPECT_EQ(ended, 1);
}

TEST_F(VideoTest, APlayerSkipsItAndLeavingTheScreenEndsIt) {
  write("clip.mp4", clip);
  mod.mount();
  Ref<VideoCutscene> cutscene = play("clip.mp4");
  EXPECT_TRUE(wait([&] { return cutscene->video && cutscene->video->time > 100; }));
  // The second press finds a cutscene that has already ended and must not end it again.
  press(SDLK_RETURN);
  press(SDLK_RETURN);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(Main::game->_state->subState);

  cutscene = play("clip.mp4");
  EXPECT_TRUE(wait([&] { return cutscene->video && cutscene->video->time > 0; }));
  open(make<flixel::FlxState>());
  EXPECT_FALSE(cutscene->video->isPlaying);
  EXPECT_FALSE(cutscene->video->parent);
  // Leaving the screen stops the video and takes it away, but the callback isn't called: play()
  // set the count to 0 and it stays there.
  EXPECT_EQ(ended, 0);

  Ref<flixel::video::FlxVideo> video = make<flixel::video::FlxVideo>();  // a script's own
  ASSERT_TRUE(video->load(mod.folder + "videos/clip.mp4"));
  FlxG::addChildBelowMouse(video);
  video->play();
  const Ref<Script> global = Script::fromString("var ended = 0; function end() ++ended;", "a.hx");
  global->load();
  video->onEndReached->add(global->get("end").to<Function>());
  GlobalScript::scripts->add(global);
  const Ref<flixel::video::FlxVideo> wipe = make<flixel::video::FlxVideo>(),  // seen with the next screen, too
      background = make<flixel::video::FlxVideo>(), raised = make<flixel::video::FlxVideo>();
  // Three that stay across the change: one on top of all, one at the very bottom, and one placed
  // like the video but put there again at the next update.
  FlxG::game->addChild(wipe);
  FlxG::game->addChildAt(background, 0);
  FlxG::addChildBelowMouse(raised);
  FlxG::signals->preUpdate->addOnce([&] { FlxG::addChildBelowMouse(raised); });
  open(make<flixel::FlxState>());
  EXPECT_FALSE(video->isPlaying);
  EXPECT_FALSE(video->parent);
  EXPECT_EQ(global->get("ended"), 0) << "it would often open the screen that follows the video";
  // The script list and the game outlive this test, so the script and the three videos are taken
  // out again.
  GlobalScript::scripts->remove(global);
  for (const auto& other : {wipe, background, raised}) {
    EXPECT_TRUE(other->parent);
    FlxG::game->removeChild(other);
  }
}

TEST_F(VideoTest, GoesOnInSilenceWhenTheDeviceHasNoVoiceLeft) {
  const auto tone = lime::media::AudioBuffer::fromFile("tests/lime/tone.ogg");
  std::vector<Ref<lime::media::AudioSource>> others;
  // The sources in the vector keep their voices, so sooner or later one gets no handle. The bound
  // of 5000 ends the loop where voices don't run out.
  do others.push_back(make<lime::media::AudioSource>(tone));
  while (others.back()->__backend->handle && others.size() < 5000);
  EXPECT_FALSE(others.back()->__backend->handle);
  write("clip.mp4", clip);
  mod.mount();
  play("clip.mp4");
  EXPECT_TRUE(wait([&] { return ended > 0; }));
  for (const auto& other : others) other->dispose();
}

TEST_F(VideoTest, SubtitlesStandOverThePicture) {
  write("clip.mp4", clip);
  // The entry lasts far longer than the clip, so it can't vanish before the pixels are read.
  write("clip.srt", "1\r\n00:00:00,010 --> 00:00:30,000\r\nWWWW\r\n");
  mod.mount();
  Ref<VideoCutscene> cutscene = play("clip.mp4");
  EXPECT_TRUE(wait([&] { return cutscene->subtitle && cutscene->subtitle->visible; }));
  frame();
  // Compares red, green and blue with a slack of 6 each, since video compression changes colours
  // slightly; the top byte is ignored.
  const auto near = [](uint32_t a, uint32_t b) {
    for (int shift : {0, 8, 16})
      if (std::abs(static_cast<int>(a >> shift & 255) - static_cast<int>(b >> shift & 255)) > 6) return false;
    return true;
  };
  EXPECT_TRUE(near(seen(640, 300), 0xfe0000)) << std::hex << seen(640, 300);
  // One pixel inside the box's corner lies beside the letters. There the red is halved, 0xfe to
  // 0x7f, as black at half strength over it gives.
  const auto& box = cutscene->bg;
  const int shaded = seen(static_cast<int>(box->x) + 1, static_cast<int>(box->y) + 1);
  EXPECT_TRUE(near(shaded, 0x7f0000)) << std::hex << shaded;
  EXPECT_LT(box->height, 40);  // one line
}

TEST_F(VideoTest, APackedModsVideoIsUnpackedFirst) {
  write("clip.mp4", clip);
  write("clip.srt", "");
  pack();
  mod.mount();
  // Read before play(), because the unpacked file bears the number that was current then: with 3
  // it is video-3.mp4.
  const int number = VideoCutscene::curVideo;
  Ref<VideoCutscene> cutscene = play("clip.mp4");
  EXPECT_TRUE(wait([&] { return cutscene->video && cutscene->video->time > 0; }));
  EXPECT_FALSE(cutscene->loadingBackdrop->visible);
  EXPECT_EQ(cutscene->localPath, "./.temp/video-" + std::to_string(number) + ".mp4");
  EXPECT_TRUE(wait([&] { return ended > 0; }));
  // The clip is played from this file, so it is removed only after the end.
  std::filesystem::remove(cutscene->localPath.str());

  // A script asks for it as for any other file.
  const Ref<flixel::video::FlxVideo> video = make<flixel::video::FlxVideo>();
  EXPECT_TRUE(video->load(openfl::utils::Assets::getPath("assets/videos/clip.mp4")));
  FlxG::addChildBelowMouse(video);
  video->play();
  EXPECT_TRUE(wait([&] { return video->time > 0; }));
  FlxG::removeChild(video);
  video->dispose();
}

TEST_F(VideoTest, ADamagedArchiveHoldsUpNobody) {
  write("clip.mp4", clip);
  pack();
  const std::string path = mod.mods + "mod.zip";
  std::string archive = *files::readText(path);
  // A zip keeps its directory at the end, so a hundred bytes of 0xff in the middle spoil the
  // packed clip and leave its entry to be found.
  archive.replace(archive.size() / 2, 100, 100, '\xff');
  files::write(path, archive);
  mod.mount();
  play("clip.mp4");
  EXPECT_TRUE(wait([&] { return ended > 0; }));
}

TEST_F(VideoTest, SubtitleFilesAreReadAsTheyAre) {
  // Expected entries are "milliseconds text|", and an empty text clears the line. When 1 --> 3 and
  // 2 --> 4 overlap, the end at 3000 is left out, since the second text replaces the first at
  // 2000. In the last case just the fifth block is complete.
  const struct {
    const char *what, *file, *entries;
  } cases[] = {
      {"one", "1\n00:00:01,000 --> 00:00:02,500\nHi\n", "1000 Hi|2500 |"},
      {"text lines are joined", "1\n0:1 --> 0:2\nHello\nthere\n", "1000 Hello.there|2000 |"},
      {"no gap between two that overlap", "1\n1 --> 3\na\n\n2\n2 --> 4\nb\n", "1000 a|2000 b|4000 |"},
      {"a gap between others", "1\n1 --> 2\na\n\n2\n3 --> 4\nb\n", "1000 a|2000 |3000 b|4000 |"},
      {"a place behind the times", "1\n1 --> 00:00:02,000 X1:40 X2:600 Y1:20 Y2:50\r\na\n", "1000 a|2000 |"},
      {"blocks without arrow, number, time or text",
       "1\n5\nx\n\nx\n1 --> 2\n\n3\nx --> 2\ny\n\n4\n1 --> 2\n\n5\n5 --> 6\nz", "5000 z|6000 |"},
  };
  for (const auto& [what, file, entries] : cases) {
    write("clip.srt", file);
    mod.mount();
    auto cutscene = make<VideoCutscene>("assets/videos/clip.mp4", Function());
    // The cutscene isn't opened; parsing works from the path alone and finds clip.srt beside the
    // clip.
    cutscene->parseSubtitles();
    std::string found;
    for (const Record& entry : cutscene->subtitles)
      found += std::to_string(entry["time"].toInt()) + " " + entry["subtitle"].toString().str() + "|";
    EXPECT_EQ(found, entries) << what;
  }
  // The parts count from the right: seconds, minutes, hours, days. 1:02:03,5 is 3600 + 120 + 3.5,
  // a fifth part is ignored, and blank text gives -1.
  for (const auto& [text, seconds] : std::initializer_list<std::pair<const char*, double>>{
           {"", -1}, {"  ", -1}, {"1:30", 90}, {"1:02:03,5", 3723.5}, {"1:00:00:00", 86400}, {"7:0:0:0:1", 1}})
    EXPECT_EQ(VideoCutscene::splitTime(text), seconds) << text;
}

}  // namespace
}  // namespace jivo
