// FlxG.sound: the current music, all other sounds, and the master volume.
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

  PROPERTY(Ref<FlxSound>, music);  // null: none; setting it destroys the previous music
  PROPERTY(bool, muted) = false;
  PROPERTY(double, volume) = 1;  // 0 to 1
  Function volumeHandler;        // called with the new volume, 0 if muted
  Ref<util::FlxTypedSignal> onVolumeChange = make<util::FlxTypedSignal>();
  Array<int> volumeUpKeys, volumeDownKeys, muteKeys;  // null: none
  bool keysAllowed = true;
  bool soundTrayEnabled = true;
  Ref<FlxSoundGroup> defaultMusicGroup = make<FlxSoundGroup>();
  Ref<FlxSoundGroup> defaultSoundGroup = make<FlxSoundGroup>();
  PROPERTY(Ref<group::FlxTypedGroup>, list);  // all sounds except the music; setting it to null creates a new group

  // Sounds are asset ids or Sound objects. If the sound is missing, the FlxSound is created without data.
  virtual void playMusic(const Value& embeddedMusic, double volume = 1, bool looped = true,
                         const Ref<FlxSoundGroup>& group = {});
  virtual Ref<FlxSound> load(const Value& embeddedSound = {}, double volume = 1, bool looped = false,
                             const Ref<FlxSoundGroup>& group = {}, bool autoDestroy = false, bool autoPlay = false,
                             const String& url = nullptr, const Function& onComplete = {}, const Function& onLoad = {});
  virtual Ref<FlxSound> play(const Value& embeddedSound, double volume = 1, bool looped = false,
                             const Ref<FlxSoundGroup>& group = {}, bool autoDestroy = true,
                             const Function& onComplete = {});
  // Plays a file, which is decoded completely: it isn't streamed, despite the name.
  virtual Ref<FlxSound> stream(const String& url, double volume = 1, bool looped = false,
                               const Ref<FlxSoundGroup>& group = {}, bool autoDestroy = true,
                               const Function& onComplete = {}, const Function& onLoad = {});
  virtual Ref<openfl::media::Sound> cache(const String& embeddedSound);
  virtual void cacheAll();
  virtual void pause();
  virtual void resume();
  // Destroys the sounds whose "persist" is false; with "forceDestroy" all sounds.
  virtual void destroy(bool forceDestroy = false);
  virtual void destroySound(const Ref<FlxSound>& sound);
  virtual void toggleMuted();
  virtual void changeVolume(double amount);
  virtual void showSoundTray(bool up = false);
  // To be called if the keys that are held now were used for something else: their release then doesn't change the
  // volume.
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
