// Helper functions for the engine and mods: files, text, missing values, numbers, colours, music, sprites.
#pragma once

#include "jivo/backend/utils/CoolSfx.h"
#include "runtime/Xml.h"

namespace flixel {
class FlxCamera;
class FlxObject;
class FlxSprite;
}  // namespace flixel
namespace flixel::animation {
class FlxAnimation;
}
namespace flixel::sound {
class FlxSound;
class FlxSoundGroup;
}  // namespace flixel::sound
namespace flixel::system::frontEnds {
class SoundFrontEnd;
}
namespace flixel::text {
class FlxText;
}
namespace openfl::geom {
class ColorTransform;
}

namespace jivo::backend::utils {

class FileAttributeWrapper;
using flixel::FlxSprite;
using flixel::sound::FlxSound;

class CoolUtil : public Object {
 public:
  // ---- Files. Failures are logged.
  static bool safeSaveFile(const String& path, const Value& content, bool showErrorBox = true);  // true if saved
  static String addMissingFolders(const String& path);                                           // returns "path"
  static void deleteFolder(const String& path);  // deletes only its content; links are removed, not followed
  static Ref<FileAttributeWrapper> safeGetAttributes(const String& path, bool useAbsolute = true);
  static int safeSetAttributes(const String& path, int attributes, bool useAbsolute = true);  // 0 when it failed
  static int safeAddAttributes(const String& path, int attributes, bool useAbsolute = true);
  static int safeRemoveAttributes(const String& path, int attributes, bool useAbsolute = true);

  // ---- Text and data. A missing asset throws.
  static String getFilename(const String& path);          // without folder and extension
  static Array<String> coolTextFile(const String& path);  // lines, without empty lines and comments ("#")
  static Value parseJson(const String& assetPath);
  static Value parseJsonString(const String& text);
  HIDDEN static String assetText(const String& path);
  static String getAtt(const Ref<Xml>& node, const String& name);  // null if it is missing
  static Class* getMacroAbstractClass(const String& className);    // companion class: the constants of an Abstract type
  static String getLastExceptionStack();
  static void openURL(const String& url);
  static String removeIP(const String& message);  // masks IP addresses, for error texts that are shown

  // ---- Missing values: null or NaN
  static bool isNaN(const Value& value);
  static bool isNotNull(const Value& value);
  static Value getDefault(const Value& value, const Value& fallback);
  static Value setFieldDefault(const Value& object, const String& name, const Value& fallback);

  // ---- Formatting and parsing of numbers
  static String getSizeString(double size);      // such as "1.50KB"
  static String timeToStr(double milliseconds);  // such as "01:05.432"
  static String addZeros(const String& text, int length);
  static String addEndZeros(const String& text, int length);
  static String formatNumberRange(const Array<int>& numbers, const String& separator = ",");  // such as "0..3,7"
  static Array<int> parseNumberRange(const String& text);
  static String keyToString(Null<int> key);  // short name of a key, for narrow labels

  // ---- Numbers and colours
  static double quantize(double value, double stepsPerUnit);
  static int maxInt(int a, int b) { return std::max(a, b); }
  static int floorInt(double value);
  // Lerp ratios are given for 60 fps and adjusted to the actual frame time.
  static double getFPSRatio(double ratio);
  static double fpsLerp(double from, double to, double ratio);
  // With "frameRateSensitive" the ratio is used unchanged in every frame.
  static int lerpColor(int color1, int color2, double ratio, bool frameRateSensitive = false);
  static Null<int> getColorFromDynamic(const Value& color);  // a number, a name, or [red, green, blue, alpha]
  static Function flxeaseFromString(const String& ease, const String& suffix);

  // ---- Arrays
  static Array<int> numberArray(int end, int start = 0);
  static int indexOfFromLast(const Array<Value>& array, const Value& element);
  static Value last(const Array<Value>& array);
  static Array<Value> clear(const Array<Value>& array);
  static Array<Value> pushGroup(const Array<Value>& array, const Array<Value>& others);

  // ---- Music and sounds
  // Plays music and restarts the song clock. The tempo comes from the .ini file beside the music. Without such a file,
  // it is defaultBPM.
  static void playMusic(const String& path, bool persist = false, int volume = 1, bool looped = true,
                        int defaultBPM = 102, const Ref<flixel::sound::FlxSoundGroup>& group = {});
  static void playMenuSong(bool fadeIn = false);  // unless music plays
  static void playMenuSFX(int menuSFX = CoolSfx::SCROLL, double volume = 1);
  // Replaces the current music, without starting the new one.
  static void setMusic(const Ref<flixel::system::frontEnds::SoundFrontEnd>& frontEnd, const Ref<FlxSound>& music);
  static void replay(const Ref<FlxSound>& sound);

  // ---- Sprites
  // Loads an image or atlas, and plays all its frames in a loop.
  static Ref<FlxSprite> loadAnimatedGraphic(const Ref<FlxSprite>& sprite, const String& path);
  static void preloadCharacter(const String& name, const String& spriteName = nullptr);
  static void resetSprite(const Ref<FlxSprite>& sprite, double x, double y);  // resets its properties, for reuse
  static void setSpriteSize(const Ref<FlxSprite>& sprite, double width, double height);
  // Scales a sprite without changing its aspect ratio: it covers the whole box ("fill") or fits into it.
  static void setUnstretchedGraphicSize(const Ref<FlxSprite>& sprite, int width, int height, bool fill = true,
                                        double maxScale = 0);
  static void cameraCenter(const Ref<flixel::FlxObject>& object, const Ref<flixel::FlxCamera>& camera,
                           int axes = 0x11);  // FlxAxes::XY
  static void switchAnimFrames(const Ref<flixel::animation::FlxAnimation>& a,
                               const Ref<flixel::animation::FlxAnimation>& b);
  static void copyColorTransform(openfl::geom::ColorTransform* to, openfl::geom::ColorTransform* from);
  // Formats parts of a text. "parts" are records with "text" and "format"; a format is a record of strings: color,
  // font, size, bold ...
  static Ref<flixel::text::FlxText> autoSetFormat(const Ref<flixel::text::FlxText>& text, const Array<Record>& parts);
};

}  // namespace jivo::backend::utils
