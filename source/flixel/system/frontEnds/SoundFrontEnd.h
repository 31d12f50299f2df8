// FlxG.sound: the current music, all other sounds, and the volume over them.
#pragma once

#include "flixel/group/FlxTypedGroup.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/sound/FlxSoundGroup.h"

namespace flixel::system::frontEnds {

using sound::FlxSound;
using sound::FlxSoundGroup;

class SoundFrontEnd : public Object {
 public:
  using Self = SoundFrontEnd;
  void construct();

  PROPERTY(Ref<FlxSound>, music);  // null for none; a new one destroys the old
  PROPERTY(bool, muted) = false;
  PROPERTY(double, volume) = 1;  // 0 to 1
  Function volumeHandler;        // called with it when it changes
  Ref<util::FlxTypedSignal> onVolumeChange = make<util::FlxTypedSignal>();
  Array<int> volumeUpKeys, volumeDownKeys, muteKeys;  // null: none
  bool keysAllowed = true;
  bool soundTrayEnabled = true;
  Ref<FlxSoundGroup> defaultMusicGroup = make<FlxSoundGroup>();
  Ref<FlxSoundGroup> defaultSoundGroup = make<FlxSoundGroup>();
  PROPERTY(Ref<group::FlxTypedGroup>, list);  // all but the music; null or what is no group makes a new one

  // An asset id or a Sound. One that is missing gives a sound with nothing to play.
  virtual void playMusic(const Value& embeddedMusic, double volume = 1, bool looped = true,
                         const Ref<FlxSoundGroup>& group = {});
  virtual Ref<FlxSound> load(const Value& embeddedSound = {}, double volume = 1, bool looped = false,
                             const Ref<FlxSoundGroup>& group = {}, bool autoDestroy = false, bool autoPlay = false,
                             const String& url = nullptr, const Function& onComplete = {}, const Function& onLoad = {});
  virtual Ref<FlxSound> play(const Value& embeddedSound, double volume = 1, bool looped = false,
                             const Ref<FlxSoundGroup>& group = {}, bool autoDestroy = true,
                             const Function& onComplete = {});
  virtual Ref<FlxSound> stream(const String& url, double volume = 1, bool looped = false,
                               const Ref<FlxSoundGroup>& group = {}, bool autoDestroy = true,
                               const Function& onComplete = {}, const Function& onLoad = {});
  virtual Ref<openfl::media::Sound> cache(const String& embeddedSound);
  virtual void cacheAll();
  virtual void pause();
  virtual void resume();
  // Ends what doesn't persist, or everything.
  virtual void destroy(bool forceDestroy = false);
  virtual void destroySound(const Ref<FlxSound>& sound);
  virtual void toggleMuted();
  virtual void changeVolume(double amount);
  virtual void showSoundTray(bool up = false);
  // Those that are held have done something else, and don't change the volume as they come up.
  HIDDEN void ignoreHeldKeys() { ignoresHeld_ = true; }
  HIDDEN void update(double elapsed);
  HIDDEN void onFocus();
  HIDDEN void onFocusLost();

  virtual Ref<FlxSound> set_music(const Ref<FlxSound>& value);
  virtual bool set_muted(bool value);
  virtual double set_volume(double value);
  virtual Ref<group::FlxTypedGroup> set_list(const Ref<group::FlxTypedGroup>& value);

 private:
  template <class Do>
  void each(Do action);
  void volumeChanged(double heard);
  bool ignoresHeld_ = false;
};

}  // namespace flixel::system::frontEnds
