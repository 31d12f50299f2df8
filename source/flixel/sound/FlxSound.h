// Sound with volume, panning and fades. All methods are safe to call while no data is loaded.
#pragma once

#include "flixel/FlxBasic.h"

namespace flixel {
class FlxObject;
}
namespace flixel::tweens {
class FlxTween;
}
namespace openfl::events {
class Event;
}
namespace openfl::media {
class Sound;
class SoundChannel;
class SoundTransform;
}  // namespace openfl::media

namespace flixel::sound {

class FlxSoundGroup;

class FlxSound : public FlxBasic {
 public:
  using Self = FlxSound;
  void construct();  // silent until something is loaded

  PROPERTY(double, x) = 0;  // position in the world, for proximity()
  PROPERTY(double, y) = 0;
  bool persist = false;  // survives state switches
  bool autoDestroy = false;
  Function onComplete;  // called when the sound or a loop ends, but not by stop()
  PROPERTY(double, volume) = 1;
  PROPERTY(double, pan) = 0;  // -1 left to 1 right
  PROPERTY(double, pitch) = 1;
  PROPERTY_ACCESSORS(double, time);  // playback position in milliseconds, like all times here; fades are in seconds
  PROPERTY_READER(double, length);
  PROPERTY_READER(bool, playing);
  // Current peak level of the sound's data, 0 to 1, independent of the volume.
  PROPERTY_READER(double, amplitude);
  PROPERTY_READER(double, amplitudeLeft);
  PROPERTY_READER(double, amplitudeRight);
  bool looped = false;
  double loopTime = 0;   // start of the looped part
  Null<double> endTime;  // position at which the sound stops or loops; null: at its end
  PROPERTY(Ref<FlxSoundGroup>, group);
  Ref<tweens::FlxTween> fadeTween;
  String name, artist;

  Ref<openfl::media::Sound> _sound;
  Ref<openfl::media::SoundChannel> _channel;
  Ref<openfl::media::SoundTransform> _transform;
  bool _paused = false;
  double _time = 0;  // position at which a paused sound resumes

  // "embeddedSound" is an asset id, a Sound, or the content of a sound file (Bytes).
  virtual Ref<FlxSound> loadEmbedded(const Value& embeddedSound, bool looped = false, bool autoDestroy = false,
                                     const Function& onComplete = {});
  // Loads a file and decodes it completely: it isn't streamed, despite the name.
  virtual Ref<FlxSound> loadStream(const String& soundUrl, bool looped = false, bool autoDestroy = false,
                                   const Function& onComplete = {}, const Function& onLoad = {});
  virtual Ref<FlxSound> loadByteArray(const Value& bytes, bool looped = false, bool autoDestroy = false,
                                      const Function& onComplete = {});
  // Distance attenuation: the volume rises as the target gets nearer; beyond "radius" it is 0. "pan" also sets the
  // stereo position.
  virtual Ref<FlxSound> proximity(double x, double y, const Ref<FlxObject>& targetObject, double radius,
                                  bool pan = true);
  // Resumes a paused sound, or starts at startTime. Does nothing if the sound is already playing, unless "forceRestart"
  // is set.
  virtual Ref<FlxSound> play(bool forceRestart = false, double startTime = 0, Null<double> endTime = {});
  virtual Ref<FlxSound> resume();
  virtual Ref<FlxSound> pause();
  virtual Ref<FlxSound> stop();
  // Fades the volume to "to". If that is 0, the sound stops at the end of the fade.
  virtual Ref<FlxSound> fadeOut(double duration = 1, double to = 0, const Function& onComplete = {});
  virtual Ref<FlxSound> fadeIn(double duration = 1, double from = 0, double to = 1, const Function& onComplete = {});
  double getActualVolume();  // including proximity, group and master volume
  virtual void setPosition(double x = 0, double y = 0);

  void update(double elapsed) override;
  void kill() override;
  void destroy() override;
  virtual void reset();
  virtual void cleanup(bool destroySound, bool resetPosition = true);
  virtual void updateTransform();
  virtual void startSound(double startTime);
  virtual void stopped(openfl::events::Event* event = nullptr);
  HIDDEN void onFocus();
  HIDDEN void onFocusLost();

  virtual double set_x(double value) { return x.value = value; }
  virtual double set_y(double value) { return y.value = value; }
  virtual double set_volume(double value);
  virtual double set_pan(double value);
  virtual double set_pitch(double value);
  virtual double get_time();
  virtual double set_time(double value);
  virtual double get_length();
  virtual bool get_playing();
  double get_amplitude() { return (get_amplitudeLeft() + get_amplitudeRight()) / 2; }
  double get_amplitudeLeft();
  double get_amplitudeRight();
  virtual Ref<FlxSoundGroup> set_group(const Ref<FlxSoundGroup>& value);
  String toString() override;

 private:
  Ref<FlxObject> target_;
  double radius_ = 0;
  double proximityVolume_ = 1;
  bool proximityPan_ = false;
  bool resumeOnFocus_ = false;
  bool channelRepeats_ = false;  // the audio source loops the sound by itself, without a gap
};

}  // namespace flixel::sound
