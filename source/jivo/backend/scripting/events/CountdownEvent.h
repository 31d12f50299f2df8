// The countdown is about to show an image and play a sound. Sent again afterwards with the sprite, its tween and the
// sound.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/tweens/FlxTween.h"
#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::backend::scripting::events {

class CountdownEvent : public CancellableEvent {
 public:
  int swagCounter = 0;  // step of the countdown, from 0
  double volume = 0;
  OPTIONAL String soundPath;   // an asset id or a key for Paths::sound; null: no sound
  OPTIONAL String spritePath;  // an asset id or a key for Paths::image; null: no image
  double scale = 0;
  bool antialiasing = false;
  OPTIONAL Ref<flixel::FlxSprite> sprite;
  OPTIONAL Ref<flixel::tweens::FlxTween> spriteTween;
  OPTIONAL Ref<flixel::sound::FlxSound> sound;

  Ref<CountdownEvent> recycle(int swagCounter, double volume, const String& soundPath, const String& spritePath,
                              double scale = 0.6, bool antialiasing = true,
                              const Ref<flixel::FlxSprite>& sprite = nullptr,
                              const Ref<flixel::tweens::FlxTween>& spriteTween = nullptr,
                              const Ref<flixel::sound::FlxSound>& sound = nullptr) {
    recycleBase();
    this->swagCounter = swagCounter;
    this->volume = volume;
    this->soundPath = soundPath;
    this->spritePath = spritePath;
    this->scale = scale;
    this->antialiasing = antialiasing;
    this->sprite = sprite;
    this->spriteTween = spriteTween;
    this->sound = sound;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
