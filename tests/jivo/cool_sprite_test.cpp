// The helpers that touch music, sprites and texts.
#include "flixel/sound/FlxSound.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/text/FlxText.h"
#include "flixel/tweens/FlxTween.h"
#include "jivo/Assets.h"
#include "jivo/backend/JivoText.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "openfl/text/TextFormat.h"

namespace jivo::backend::utils {
namespace {

using flixel::FlxG;
using system::Conductor;

class CoolGame : public AssetsTest {
 protected:
  // One short tone serves under four names, since the tests care about paths and not about sounds.
  // Its path is relative, so they must run from the project's root.
  CoolGame() {
    std::filesystem::create_directories(folder / "music");
    std::filesystem::create_directories(folder / "sounds/menu");
    for (const char* name :
         {"music/freakyMenu.ogg", "music/v1.5 beta.ogg", "sounds/menu/scroll.ogg", "sounds/menu/cancel.ogg"})
      std::filesystem::copy("tests/lime/tone.ogg", folder / name);
    start(make<flixel::FlxState>());
  }
  ~CoolGame() override {
    // The flag also ends music that was marked as persistent, which would otherwise play on into
    // the next test.
    FlxG::sound->destroy(true);
    Conductor::reset();
  }
};

TEST_F(CoolGame, MusicBringsItsTempo) {
  struct {
    const char* about;
    double bpm, beats, steps;
  } cases[] = {
      {"BPM=150", 150, 4, 4},
      {"TimeSignature = 3/4", 100, 3, 4},
      {"BPM=128.5\nTimeSignature=7/8", 128.5, 7, 8},
      {"BPM=fast\nTimeSignature=0/4", 100, 4, 4},
      {"TimeSignature=4", 100, 4, 4},
      {"TimeSignature=x/3", 100, 4, 3},
  };
  auto expect = [](double bpm, double beats, double steps) {
    EXPECT_EQ(Conductor::bpm, bpm);
    EXPECT_EQ(Conductor::beatsPerMeasure, beats);
    EXPECT_EQ(Conductor::stepsPerBeat, steps);
  };
  Conductor::songPosition = 500;
  CoolUtil::playMusic("assets/music/v1.5 beta.ogg", true, 1, true, 100);
  expect(100, 4, 4);
  EXPECT_EQ(Conductor::songPosition, 0);
  EXPECT_TRUE(FlxG::sound->music->persist);
  // The settings file shares the music's name up to the last dot. What cannot be read falls back
  // by itself: a tempo of "fast" to the argument 100, a beat count of 0 or "x" to 4, while the 3
  // after the slash still counts.
  for (auto& c : cases) {
    write("music/v1.5 beta.ini", c.about);
    CoolUtil::playMusic("assets/music/v1.5 beta.ogg", false, 1, true, 100);
    expect(c.bpm, c.beats, c.steps);
  }
  EXPECT_FALSE(FlxG::sound->music->persist);
}

TEST_F(CoolGame, MenuMusicGoesOnFromScreenToScreen) {
  CoolUtil::playMenuSong(true);
  Ref<flixel::sound::FlxSound> music = FlxG::sound->music;
  EXPECT_TRUE(music->playing);
  EXPECT_EQ(music->volume, 0);
  EXPECT_EQ(Conductor::bpm, 102);
  for (int i = 0; i < 20; ++i) frame(100);
  // Two of the fade's four seconds have passed, so half of 0.7 is reached.
  EXPECT_NEAR(music->volume, 0.35, 0.02);
  start(make<flixel::FlxState>());
  // Asking again on the next screen restarts neither the song nor its fade.
  CoolUtil::playMenuSong();
  EXPECT_EQ(FlxG::sound->music.get(), music);
  for (int i = 0; i < 25; ++i) frame(100);
  EXPECT_NEAR(music->volume, 0.7, 1e-6) << "the player was faster than the fade";

  Ref<flixel::sound::FlxSound> other = FlxG::sound->load("assets/music/freakyMenu.ogg", 0.5);
  CoolUtil::setMusic(FlxG::sound, other);
  EXPECT_FALSE(music->playing || other->playing);
  EXPECT_EQ(FlxG::sound->music.get(), other);
  // Music is updated apart from the list, so a sound in both would be updated twice a frame.
  EXPECT_FALSE(FlxG::sound->list->members.contains(other));
  CoolUtil::replay(other);
  EXPECT_TRUE(other->playing);
}

TEST_F(CoolGame, MenuSoundsByTheirAction) {
  // Each call uses a volume of its own, by which the newest sound in the list is recognised. When
  // nothing was played, the last one still has the volume of an earlier call.
  auto playing = [](int sound, double volume) {
    CoolUtil::playMenuSFX(sound, volume);
    auto& sounds = FlxG::sound->list->members;
    auto last = sounds.isEmpty() ? nullptr : sounds.last().as<flixel::sound::FlxSound>();
    return last && last->volume == volume;
  };
  EXPECT_TRUE(playing(CoolSfx::CANCEL, 0.5));
  EXPECT_TRUE(playing(9, 0.25)) << "what nobody knows sounds like scrolling";
  EXPECT_FALSE(playing(CoolSfx::WARNING, 0.75)) << "there is no such file here";
}

TEST_F(CoolGame, SpritesAreMadeToFit) {
  sheet("five", 5);
  Ref<flixel::FlxSprite> sprite = make<flixel::FlxSprite>();
  CoolUtil::loadAnimatedGraphic(sprite, "assets/images/five.png");
  EXPECT_EQ(sprite->animation->name, "idle");
  EXPECT_EQ(Value(sprite->animation->curAnim->frames).toString(), "[0,1,2,3,4]");
  CoolUtil::loadAnimatedGraphic(sprite, "assets/images/none.png");

  sprite->makeGraphic(100, 50);
  // Filling takes the larger of 200 / 100 and 200 / 50, fitting the smaller. A limit of 0 means
  // none, while 3 caps the 4.
  for (auto [fill, limit, scale] : {std::tuple{true, 0.0, 4.0}, {false, 0, 2}, {true, 3, 3}}) {
    CoolUtil::setUnstretchedGraphicSize(sprite, 200, 200, fill, limit);
    EXPECT_EQ(sprite->scale->x, scale);
    EXPECT_EQ(sprite->scale->y, scale);
  }
  CoolUtil::setSpriteSize(sprite, 50, 100);
  EXPECT_EQ(sprite->scale->y, 2);
  EXPECT_EQ(sprite->width, 50);
  // 0x01 stands for the horizontal axis alone: (640 - 50) / 2 is 295, and y stays 0.
  CoolUtil::cameraCenter(sprite, FlxG::camera, 0x01);
  EXPECT_EQ(sprite->x, 295);
  EXPECT_EQ(sprite->y, 0);

  sprite->kill();
  sprite->alpha = 0.5;
  sprite->velocity->set(3, 4);
  flixel::tweens::FlxTween::tween(sprite, {{"x", 900}}, 0.1);
  CoolUtil::resetSprite(sprite, 7, 8);
  FlxG::state->add(sprite);
  // These 200 ms are twice the tween's time. Had it or the velocity survived the reset, x would no
  // longer be 7.
  frame(200);
  EXPECT_TRUE(sprite->exists);
  EXPECT_EQ(sprite->alpha, 1);
  EXPECT_EQ(sprite->x, 7);
}

TEST_F(CoolGame, TextsTakeTheirFormatsFromData) {
  Ref<JivoText> text = make<JivoText>(0, 0, 0, "Hello big!", 20);
  EXPECT_EQ(text->size, 20);
  EXPECT_EQ(text->borderStyle.value, flixel::text::FlxTextBorderStyle::OUTLINE);
  CoolUtil::autoSetFormat(
      text, {{{"format", Record::make()}},
             {{"text", "Hello "}, {"format", Record::make()}},
             {{"text", "big"},
              {"format",
               Record{{"size", "48"}, {"italic", "TRUE"}, {"bold", true}, {"tabStops", "4,x"}, {"color", "#FF0000"}}}},
             {{"text", "!"}}});
  // Pieces without a text or with an empty format add no range, though "Hello " still moves the
  // start to 6.
  ASSERT_EQ(text->_formatRanges.length(), 1);
  Ref<flixel::text::FlxTextFormatRange> range = text->_formatRanges[0];
  EXPECT_EQ(Value(range->range).toString(), "{start: 6, end: 9}");
  const openfl::text::TextFormat& format = *range->format->format;
  EXPECT_EQ(format.size, 48);
  // The text "TRUE" does not switch italic on as the boolean does for bold, though a size may come
  // as text.
  EXPECT_EQ(format.italic, false);
  EXPECT_EQ(format.bold, true);
  EXPECT_EQ(Value(format.tabStops).toString(), "[4,0]");
  EXPECT_EQ(*format.color & 0xffffff, 0xff0000);
  EXPECT_EQ(format.font, text->font);
  EXPECT_FALSE(format.leading);
}

}  // namespace
}  // namespace jivo::backend::utils
