#include "lime/_internal/backend/native/NativeAudioSource.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "lime/media/AudioManager.h"
#include "lime/media/AudioSource.h"
#include "lime/media/openal/AL.h"
#include "lime/media/vorbis/VorbisFile.h"
#include "lime/system/System.h"
#include "lime/utils/Log.h"
#include "lime/utils/Timer.h"

namespace lime::_internal::backend::native {

using media::AudioBuffer;
using media::AudioManager;
using media::openal::AL;
using system::System;
using utils::Timer;

namespace {

int formatOf(const AudioBuffer& buffer) {
  bool wide = buffer.bitsPerSample == 16;
  if (!wide && buffer.bitsPerSample != 8) return 0;
  if (buffer.channels == 1) return wide ? AL::FORMAT_MONO16 : AL::FORMAT_MONO8;
  if (buffer.channels == 2) return wide ? AL::FORMAT_STEREO16 : AL::FORMAT_STEREO8;
  return 0;
}

double now() { return System::seconds() * 1000; }

void stopTimer(Ref<Timer>& timer) {
  if (Ref<Timer> stopped = std::move(timer)) stopped->stop();
}

}  // namespace

NativeAudioSource::~NativeAudioSource() = default;

void NativeAudioSource::construct(const Ref<media::AudioSource>& owner) {
  parent = owner;
  position = make<math::Vector4>();
}

void NativeAudioSource::init() {
  Ref<AudioBuffer> buffer = parent->buffer;
  format = formatOf(*buffer);
  int frameSize = buffer->channels * (buffer->bitsPerSample / 8);
  stream = static_cast<bool>(buffer->__srcVorbisFile);
  handle = AL::createSource();
  if (stream) {
    pcmTotal = buffer->__srcVorbisFile->pcmTotal();
    sampleRate = buffer->__srcVorbisFile->info()->rate;
    dataLength = static_cast<int>(std::min<int64_t>(pcmTotal * frameSize, std::numeric_limits<int>::max()));
    samples = static_cast<double>(pcmTotal);
    buffers = Array<int>::make();
    bufferTimeBlocks = Array<double>::make();
    for (int i = 0; i < STREAM_NUM_BUFFERS; ++i) {
      buffers.push(AL::createBuffer().value_or(0));
      bufferTimeBlocks.push(0);
    }
  } else {
    dataLength = buffer->data ? buffer->data->get_length() : 0;
    samples = frameSize > 0 ? dataLength / frameSize : 0;
    prepare(buffer);
    AL::finishBuffers();
    AL::sourcei(handle, AL::BUFFER, buffer->__srcBuffer);
  }
  if (!initBuffers.contains(this)) initBuffers.push(this);
}

void NativeAudioSource::prepare(const Ref<AudioBuffer>& buffer) {
  if (!buffer || !buffer->data || AL::isBuffer(buffer->__srcBuffer)) return;
  buffer->__srcBuffer = AL::createBuffer();
  AL::bufferDataLater(buffer->__srcBuffer, formatOf(*buffer), buffer->data, buffer->sampleRate);
}

void NativeAudioSource::play() {
  if (disposed) utils::Log::warn("TRIED TO PLAY DISPOSED?? WTFFF", "lime.media.AudioSource");
  if (playing || !handle) return;
  playFrom(completed ? 0 : getCurrentTime());
}

void NativeAudioSource::playFrom(double time) {
  playing = true;
  if (stream) {
    stopTimer(streamTimer);
    streamTimer = make<Timer>(static_cast<double>(STREAM_TIMER_FREQUENCY));
    streamTimer->run = Function(this, &NativeAudioSource::streamTimer_onRun);
  }
  // A sound that was paused at its very end plays its last millisecond, so that onComplete is called. A sound with
  // length 0 doesn't start.
  setCurrentTime(std::min(time, std::max(getLength() - 1, 0.0)));
}

void NativeAudioSource::pause() {
  stopTimers();
  if (!playing) return;
  getCurrentTime();
  AL::sourcePause(handle);
  playing = false;
}

void NativeAudioSource::stop() {
  stopTimers();
  AL::sourceStop(handle);
  playing = false;
  time_ = 0;
}

void NativeAudioSource::stopTimers() {
  stopTimer(streamTimer);
  stopTimer(timer);
}

void NativeAudioSource::dispose() {
  Ref<NativeAudioSource> held(this);
  stop();
  AL::sourcei(handle, AL::BUFFER, {});
  AL::deleteSource(handle);
  if (buffers)
    for (int buffer : buffers) AL::deleteBuffer(buffer);
  buffers = nullptr;
  handle.reset();
  disposed = true;
  initBuffers.remove(this);
}

double NativeAudioSource::deviceTime() {
  const double start = stream ? bufferTimeBlocks.first() : 0;
  const double time = (start + AL::audiblePosition(handle, parent->buffer->sampleRate)) * 1000 - parent->offset;
  if (!mayHaveLooped_) return time;
  // Adds or subtracts the length of whole passes until the position fits time_: when the sound loops, the reported
  // position returns to 0 a little before or after countPass() is called.
  constexpr double kLate = 800;  // maximum ms by which the reported position may be behind time_
  const double pass = getLength();
  return time - std::floor((time - time_ + std::min(pass / 2, kLate)) / pass) * pass;
}

bool NativeAudioSource::repeatsWithoutGap() {
  return loops > 0 && (stream ? nextPass_ : !length && parent->offset == 0);
}

void NativeAudioSource::updateLooping() {
  if (stream) return;
  AL::sourcei(handle, AL::LOOPING, repeatsWithoutGap() ? AL::TRUE : AL::FALSE);
  mayHaveLooped_ = mayHaveLooped_ || repeatsWithoutGap();
}

int NativeAudioSource::setLoops(int value) {
  if (std::exchange(loops, value) != value) {
    updateLooping();
    scheduleEnd();
  }
  return value;
}

double NativeAudioSource::getCurrentTime() {
  if (completed) return getLength();
  if (!handle) return 0;
  if (playing) {
    // A stream whose queue ran empty (underrun) has stopped: time_ stays the same until refillBuffers() restarts it.
    const int state = AL::getSourcei(handle, AL::SOURCE_STATE);
    if (state == AL::PLAYING)
      time_ = clock_.read(now(), deviceTime(), pitch_);
    else if (!stream || state != AL::STOPPED || !AudioManager::isConnected())
      time_ = clock_.read(now(), pitch_);  // no reported position: the device is gone, or has taken all samples
    // OpenAL doesn't loop a static sound that had ended before "loops" was set: timer_onRun() restarts that sound.
    if (time_ >= getLength() && repeatsWithoutGap() && (stream || state == AL::PLAYING)) countPass();
    time_ = std::min(time_, getLength());
  }
  // Streams report whole milliseconds, because mods expect that.
  return std::max(stream ? std::trunc(time_) : time_, 0.0);
}

// Called when the next pass has begun without a gap. Makes all positions count from the beginning of that pass.
void NativeAudioSource::countPass() {
  const double passed = getLength();
  clock_.countFrom(passed);
  time_ -= passed;
  for (int i = 0; stream && i < bufferTimeBlocks.length(); ++i)
    bufferTimeBlocks.set(i, bufferTimeBlocks[i] - passed / 1000);
  nextPass_ = false;
  setLoops(loops - 1);
}

double NativeAudioSource::setCurrentTime(double value) {
  time_ = value;
  completed = (playing || completed) && !(value < getLength());
  if (!playing) return value;  // play() will seek
  playing = !completed;
  if (completed) {
    stopTimers();
    AL::sourceStop(handle);
  } else {
    seekDevice(value);
    AL::sourcePlay(handle);
    clock_.start(value, now());
    scheduleEnd();
  }
  return value;
}

void NativeAudioSource::seekDevice(double time) {
  double seconds = std::max((time + parent->offset) / 1000, 0.0);
  AL::sourceRewind(handle);
  mayHaveLooped_ = false;
  updateLooping();
  if (stream) {
    AL::sourcei(handle, AL::BUFFER, {});  // empties the queue, including buffers that weren't played
    nextPass_ = false;
    parent->buffer->__srcVorbisFile->timeSeek(seconds);
    refillBuffers(buffers);
  } else {
    int frame = static_cast<int>(std::min(seconds * parent->buffer->sampleRate, samples - 1));
    if (frame > 0) AL::sourcei(handle, AL::BYTE_OFFSET, frame * static_cast<int>(dataLength / samples));
  }
}

void NativeAudioSource::scheduleEnd() {
  double left = getLength() - getCurrentTime();
  stopTimer(timer);
  if (!playing) return;
  // Checks the position at least three times per pass: OpenAL doesn't count the passes of a looping sound, so a pass
  // could be missed.
  if (mayHaveLooped_) left = std::min(left, getLength() / 3);
  timer = make<Timer>(left / pitch_);
  timer->run = Function(this, &NativeAudioSource::timer_onRun);
}

// Called when the end is due, and more often if OpenAL loops the sound. Before the end, sets the timer again: the sound
// card's clock runs differently from ours (clock drift), and a stream may have stood still (underrun).
void NativeAudioSource::timer_onRun() {
  getCurrentTime();
  if (time_ < getLength()) {  // not getCurrentTime(), whose whole milliseconds may never reach a stream's length
    scheduleEnd();
  } else if (loops > 0) {
    --loops;
    playFrom(0);
  } else {
    stop();
    completed = true;
    parent->onComplete->dispatch();
  }
}

double NativeAudioSource::getLength() {
  if (length) return *length;
  int rate = parent->buffer ? parent->buffer->sampleRate : 0;
  return rate > 0 ? samples / rate * 1000 - parent->offset : 0;
}

double NativeAudioSource::setLength(double value) {
  bool changed = !length || *length != value;
  length = value;
  if (changed) {
    updateLooping();
    scheduleEnd();
  }
  return value;
}

double NativeAudioSource::setGain(double value) {
  gain_ = std::max(value, 0.0);
  AL::sourcef(handle, AL::GAIN, gain_);
  return value;
}

double NativeAudioSource::setPitch(double value) {
  if (value == pitch_) return value;
  getCurrentTime();  // updates time_ with the old speed
  pitch_ = std::max(value, 0.0);
  AL::sourcef(handle, AL::PITCH, pitch_);
  scheduleEnd();
  return value;
}

Ref<math::Vector4> NativeAudioSource::getPosition() {
  if (handle) {
    Array<double> place = AL::getSource3f(handle, AL::POSITION);
    position->x = place[0];
    position->y = place[1];
    position->z = place[2];
  }
  return position;
}

Ref<math::Vector4> NativeAudioSource::setPosition(const Ref<math::Vector4>& value) {
  position->construct(value->x, value->y, value->z, value->w);
  AL::distanceModel(AL::NONE);
  // OpenAL plays a positioned stereo sound from a single point, without its stereo width. So a stereo sound is
  // positioned only if x isn't 0; with AUTO, OpenAL positions only mono sounds.
  AL::sourcei(handle, AL::SOURCE_SPATIALIZE, value->x != 0 ? AL::TRUE : AL::AUTO);
  AL::source3f(handle, AL::POSITION, value->x, value->y, value->z);
  return position;
}

void NativeAudioSource::refillBuffers(Array<int> empty) {
  if (!empty) empty = AL::sourceUnqueueBuffers(handle, AL::getSourcei(handle, AL::BUFFERS_PROCESSED));
  if (empty.isEmpty()) return;
  Ref<AudioBuffer> buffer = parent->buffer;
  // After the stream's end, the new buffers contain silence, so that the queue never runs empty. timer_onRun() ends the
  // sound.
  for (int one : empty) {
    Ref<Bytes> block = readVorbisFileBuffer(buffer->__srcVorbisFile, STREAM_BUFFER_SIZE);
    AL::bufferData(one, format, block, STREAM_BUFFER_SIZE, buffer->sampleRate);
    blocks_.push_back(block);
    if (static_cast<int>(blocks_.size()) > STREAM_NUM_BUFFERS) blocks_.pop_front();
  }
  AL::sourceQueueBuffers(handle, empty.length(), empty);
  // Underrun: OpenAL has stopped the source, because the queue ran empty while the main thread was busy.
  if (playing && AL::getSourcei(handle, AL::SOURCE_STATE) == AL::STOPPED) AL::sourcePlay(handle);
}

Ref<Bytes> NativeAudioSource::readVorbisFileBuffer(const Ref<media::vorbis::VorbisFile>& file, int size) {
  Ref<Bytes> block = Bytes::alloc(size);
  if (!bufferTimeBlocks.isEmpty()) bufferTimeBlocks.shift();
  bufferTimeBlocks.push(file->timeTell() + (nextPass_ ? getLength() / 1000 : 0));
  const int got = std::max(file->read(block, 0, size), 0);
  if (got < size && loops > 0 && !length && !nextPass_) {  // the next pass follows without a gap
    nextPass_ = true;
    file->timeSeek(parent->offset / 1000.0);
    file->read(block, got, size - got);
  }
  return block;
}

double NativeAudioSource::peak(int channel) {
  const AudioBuffer& buffer = *parent->buffer;
  if (!playing || !handle || buffer.bitsPerSample != 16 || buffer.channels <= 0) return 0;
  constexpr int kPart = 100;  // examines the samples of the next 1/kPart seconds
  const int frame = buffer.channels * 2, at = AL::getSourcei(handle, AL::BYTE_OFFSET) / frame * frame;
  const int end = at + buffer.sampleRate / kPart * frame;
  int most = 0;
  for (int i = at + std::clamp(channel, 0, buffer.channels - 1) * 2; i < end; i += frame) {
    const size_t block = stream ? static_cast<size_t>(i / STREAM_BUFFER_SIZE) : 0;
    const Ref<Bytes> samples = !stream ? buffer.data : block < blocks_.size() ? blocks_[block] : nullptr;
    const int place = stream ? i % STREAM_BUFFER_SIZE : i;
    if (!samples || place + 1 >= samples->get_length()) break;
    most = std::max(most, std::abs(static_cast<int16_t>(samples->data()[place] | samples->data()[place + 1] << 8)));
  }
  return std::min(most / 32767.0, 1.0);
}

void NativeAudioSource::reopen() {
  double time = getCurrentTime();
  init();
  AL::sourcef(handle, AL::GAIN, gain_);
  AL::sourcef(handle, AL::PITCH, pitch_);
  setPosition(position);
  if (playing) playFrom(time);
}

}  // namespace lime::_internal::backend::native
