/*
 * Starts music and interface sounds, and keeps the Conductor's tempo in step with the music.
 * playMusic() resets the Conductor, starts the track and then takes tempo and time signature from
 * an .ini file beside it, or the default tempo if there is none. playMenuSong() builds on it and
 * adds the fade-in.
 */
#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/tweens/misc/NumTween.h"
#include "jivo/backend/assets/AssetPathParts.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Conductor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/IniUtil.h"
#include "openfl/utils/Assets.h"
#include "runtime/Std.h"

namespace jivo::backend::utils {

using assets::Paths;
using flixel::FlxG;
using flixel::sound::FlxSoundGroup;
using flixel::system::frontEnds::SoundFrontEnd;
using flixel::tweens::FlxTween;
using openfl::utils::Assets;
using system::Conductor;

namespace {

// Parses the time signature from the .ini file of the music. "3/4": 3 beats per measure, 4 steps per beat.
std::pair<double, double> timeSignature(const String& text) {
  Array<String> parts = text.split("/"_s);
  // Without exactly two parts, 4/4 applies. A part that isn't a number above 0 becomes 4: "0/8"
  // gives 4 and 8.
  if (parts.length() != 2) return {4, 4};
  auto count = [](const String& part) {
    double number = Std::parseFloat(part);
    return number > 0 ? number : 4;
  };
  return {count(parts[0]), count(parts[1])};
}

}  // namespace

void CoolUtil::playMusic(const String& path, bool persist, int volume, bool looped, int defaultBPM,
                         const Ref<FlxSoundGroup>& group) {
  Conductor::reset();
  FlxG::sound->playMusic(path, volume, looped, group);
  if (FlxG::sound->music) FlxG::sound->music->persist = persist;

  // For "songs/a.ogg" this is "songs/a.ini".
  String about = String(assets::AssetPathParts(path.view()).withoutExtension) + ".ini"_s;
  if (!Assets::exists(about)) return Conductor::changeBPM(defaultBPM);
  // BPM has no default here, because the fallback is the caller's defaultBPM, passed two lines
  // below.
  auto data = IniUtil::parseString(Assets::getText(about), {{"BPM", nullptr}, {"TimeSignature", "4/4"}});
  auto [beats, steps] = timeSignature(data.get("TimeSignature"));
  Conductor::changeBPM(getDefault(Std::parseFloat(data.get("BPM")), defaultBPM).toFloat(), beats, steps);
}

void CoolUtil::playMenuSong(bool fadeIn) {
  // Whatever music is playing goes on, even if it isn't the menu song.
  if (FlxG::sound->music && FlxG::sound->music->playing) return;
  playMusic(Paths::music("freakyMenu"), true, fadeIn ? 0 : 1, true, 102);
  Ref<FlxSound> music = FlxG::sound->music;
  if (!music || !fadeIn) return;
  // An earlier fade would otherwise keep setting the volume alongside the new one. The new one
  // takes 4 seconds from 0 to 0.7, so it is at 0.35 after 2 seconds.
  if (music->fadeTween) music->fadeTween->cancel();
  music->fadeTween = FlxTween::num(0, 0.7, 4, {}, Function(music, &FlxSound::set_volume));
}

void CoolUtil::playMenuSFX(int menuSFX, double volume) {
  static constexpr const char* kSounds[] = {"scroll",          "confirm",           "cancel",
                                            "checkboxChecked", "checkboxUnchecked", "warningMenu"};
  // Indexes 0 to 5 are valid; others, such as -1 or 6, play the scroll sound.
  bool known = menuSFX >= 0 && menuSFX < static_cast<int>(std::size(kSounds));
  Ref<FlxSound> sound = FlxG::sound->play(Paths::sound("menu/"_s + kSounds[known ? menuSFX : CoolSfx::SCROLL]), volume);
  sound->persist = true;  // the sound may still be playing when the next screen opens
}

void CoolUtil::setMusic(const Ref<SoundFrontEnd>& frontEnd, const Ref<FlxSound>& music) { frontEnd->music = music; }

// play() does nothing on a sound that is still playing, so the sound is stopped and rewound first.
void CoolUtil::replay(const Ref<FlxSound>& sound) {
  sound->cleanup(sound->autoDestroy, true);
  sound->time = 0;
  sound->play();
}

}  // namespace jivo::backend::utils
