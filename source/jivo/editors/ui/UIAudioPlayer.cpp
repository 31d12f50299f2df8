/*
 * Turns the bytes of a sound file into a small player and keeps its display in step with the
 * sound. The two bars are bound to the sound's own time and volume, while update() refreshes the
 * button's picture, the text and the position marker, and then handles the mouse. Dragging on the
 * time bar pauses the sound and moves its time; the release resumes it if it was playing before.
 * The player also stops and destroys the sound when it is destroyed itself.
 */
#include "jivo/editors/ui/UIAudioPlayer.h"

#include <cstdio>

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/frontEnds/SoundFrontEnd.h"
#include "flixel/ui/FlxBar.h"
#include "flixel/util/FlxColor.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/ui/UIUtil.h"
#include "lime/media/AudioBuffer.h"
#include "openfl/geom/ColorTransform.h"
#include "openfl/media/Sound.h"
#include "runtime/Bytes.h"

namespace jivo::editors::ui {

using backend::assets::Paths;
using flixel::FlxG;
using flixel::FlxSprite;
using flixel::ui::FlxBar;
using flixel::util::FlxColor;

void UIAudioPlayer::construct(double x, double y, const Ref<Bytes>& bytes) {
  // Loaded first, because addBar() binds the bars to this object and the time bar needs its
  // length.
  sound = FlxG::sound->load(openfl::media::Sound::fromAudioBuffer(lime::media::AudioBuffer::fromBytes(bytes)));
  UIButton::construct(x, y, "", Function(this, &UIAudioPlayer::toggle), 42, 42);

  playingSprite = make<FlxSprite>(x + 13, y + 13);
  playingSprite->loadGraphic(Paths::image("editors/ui/audio-buttons"), true, 16, 16);
  playingSprite->animation->add("paused", {0}, 0, false);
  playingSprite->animation->add("playing", {1}, 0, false);
  playingSprite->antialiasing = false;
  members.push(playingSprite);
  timeText = make<UIText>(x + bWidth + 8, y + 4, 0, "", 12);
  timeText->alignment = "right";
  members.push(timeText);

  // The minimum of 1 keeps the bar's range from being empty when the sound has a length of 0.
  timeBar = addBar(x + bWidth + 8, y + 24, 202, 14, "time", std::max(sound->length.get(), 1.0));
  timeBarPlayer = make<FlxSprite>(timeBar->x, timeBar->y, Paths::image("editors/ui/audio-time-empty"));
  timeBarPlayer->scale->y = (timeBarPlayer->height + 2) / timeBarPlayer->height;
  timeBarPlayer->colorTransform->color = nextPlayerColor;
  members.push(timeBarPlayer);
  timeBarSpr = addTarget(timeBar);
  volumeBar = addBar(timeBar->x + timeBar->width - 56, y + 6, 56, 10, "volume", 1);
  volumeBarSpr = addTarget(volumeBar);
  volumeIcon = make<FlxSprite>(volumeBar->x - 20, volumeBar->y - 1, Paths::image("editors/ui/audio-icon"));
  volumeIcon->antialiasing = false;
  members.push(volumeIcon);
}

// "variable" serves twice: as the name of the sound's field that the bar follows, and as a part of
// the image names. "time" leads to audio-time-empty and audio-time-full.
Ref<FlxBar> UIAudioPlayer::addBar(double x, double y, int width, int height, const String& variable, double most) {
  using Direction = flixel::ui::FlxBarFillDirection;
  auto bar = make<FlxBar>(x, y, Direction::LEFT_TO_RIGHT, width, height, sound, variable, 0, most);
  const String pictures = "editors/ui/audio-"_s + variable;
  bar->createImageBar(Paths::image(pictures + "-empty"), Paths::image(pictures + "-full"));
  // One division per pixel lets the bar grow in the finest visible steps.
  bar->numDivisions = bar->barWidth;
  bar->unbounded = true;
  members.push(bar);
  return bar;
}

// Lays a fully transparent widget over the bar, only to show the button cursor there. The mouse
// itself is handled by drag(), which checks the bars and not these widgets.
Ref<UISprite> UIAudioPlayer::addTarget(const Ref<FlxBar>& bar) {
  auto target = make<UISprite>(bar->x, bar->y);
  target->makeSolid(static_cast<int>(bar->width), static_cast<int>(bar->height), 0x00ffffff);
  target->cursor = "button";
  members.push(target);
  return target;
}

// Passes the current time, so that playback goes on where it was paused or where drag() has moved
// it.
void UIAudioPlayer::toggle() { sound->playing ? sound->pause() : sound->play(false, sound->time); }

void UIAudioPlayer::showTime() {
  const double now = std::max(0.0, sound->time.get()), length = sound->length;
  // Times are in milliseconds. 83456 gives 8345 hundredths, and a length of 125000 gives 125
  // seconds, so the text is "1:23.45 / 2:05".
  const int hundredths = static_cast<int>(now / 10), seconds = static_cast<int>(length / 1000);
  char text[64];
  std::snprintf(text, sizeof text, "%d:%02d.%02d / %d:%02d", hundredths / 6000, hundredths / 100 % 60, hundredths % 100,
                seconds / 60, seconds % 60);
  timeText->text = text;

  // Shows only a narrow part of the bar's image, at the playback position.
  auto piece = timeBarPlayer->clipRect.value;
  if (!piece) piece = make<flixel::math::FlxRect>(0, 0, 2, timeBarPlayer->frameHeight);
  piece->x = length > 0 ? now / length * timeBarPlayer->frameWidth : 0;
  // Assigned again even if it is the same rectangle, because changing its x alone doesn't tell the
  // sprite to clip anew.
  timeBarPlayer->clipRect = piece;
}

void UIAudioPlayer::update(double elapsed) {
  UIButton::update(elapsed);
  if (destroyed || !sound) return;
  playingSprite->animation->play(sound->playing ? "playing" : "paused");
  showTime();
  nextPlayerColor = sound->playing ? 0x732d95 : 0x440364;
  auto& colors = *timeBarPlayer->colorTransform;
  // Covers 1/14 of the remaining difference in each update, so the marker fades to its new colour
  // instead of jumping.
  colors.color = FlxColor::interpolate(colors.color, nextPlayerColor, 1 / 14.0);
  if (selectable) drag();
  if (FlxG::mouse->pressed) return;
  // Reached only while the mouse button is up. The first exchange ends any drag; the second runs
  // just after a drag on the time bar, and toggle() then restarts the sound that drag() paused.
  if (std::exchange(draggingObj, nullptr) == timeBar && std::exchange(wasPlaying, false)) toggle();
}

void UIAudioPlayer::drag() {
  const UIUtil::Point mouse = UIUtil::mouseOn(this);
  Ref<FlxBar> over;
  for (const Ref<FlxBar>& bar : {timeBar, volumeBar})
    if (mouse.x > bar->x && mouse.x < bar->x + bar->width && mouse.y > bar->y && mouse.y < bar->y + bar->height)
      over = bar;
  // The mouse must be over one of the bars even in the middle of a drag. Beside them the value
  // stays as it is, but draggingObj is kept, so the drag continues when the mouse returns.
  if (!over) return;
  if (FlxG::mouse->justPressed) {
    draggingObj = over;
    wasPlaying = over == timeBar && sound->playing;
  }
  if (!FlxG::mouse->pressed || !draggingObj) return;
  // For a bar at x = 100 with a width of 202, a mouse at 201 gives 0.5, which seeks to 30000 in a
  // sound of 60000 milliseconds.
  const double share = std::clamp((mouse.x - draggingObj->x) / draggingObj->width, 0.0, 1.0);
  if (draggingObj == volumeBar) {
    sound->volume = share;
    return;
  }
  if (sound->playing) sound->pause();
  sound->time = share * sound->length;
}

void UIAudioPlayer::destroy() {
  UIButton::destroy();
  if (!sound) return;
  sound->stop();
  FlxG::sound->destroySound(sound);
}

}  // namespace jivo::editors::ui
