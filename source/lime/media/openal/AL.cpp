/*
 * Wraps OpenAL's buffers and sources behind nullable integer handles. Functions that take a handle
 * first turn it back into OpenAL's number, and do nothing or return an empty result if it is null,
 * from an earlier device, or no device is open. Two lists are shared without a lock: large uploads
 * that may still run on other threads until finishBuffers(), and sources whose start is held back
 * until the last SyncedStart is destroyed.
 */
#include "lime/media/openal/AL.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>
#include <cmath>
#include <future>
#include <vector>

#include "lime/media/AudioManager.h"

namespace lime::media::openal {
namespace {

// Handles include the device generation: a new device reuses OpenAL's numbers, so an old handle could otherwise control
// another source.
constexpr int kBits = 20;

// Stores the generation's low 10 bits above a 20-bit name, so handles are never negative:
// generation 3 and name 5 give 3 * 1048576 + 5 = 3145733.
Null<int> handle(ALuint name) {
  if (!name || name >> kBits) return {};
  return (AudioManager::deviceGeneration() & 1023) << kBits | static_cast<int>(name);
}

// OpenAL's own number of a buffer or source; 0 for null and for handles of earlier devices.
ALuint name(const Null<int>& handle) {
  if (!handle || !AudioManager::isOpen() || *handle >> kBits != (AudioManager::deviceGeneration() & 1023)) return 0;
  return static_cast<ALuint>(*handle & ((1 << kBits) - 1));
}

int frameSize(int format) { return format == AL::FORMAT_STEREO16 ? 4 : format == AL::FORMAT_MONO8 ? 1 : 2; }

struct Copy {
  // Keeps the bytes alive during the upload, because the copying lambda holds only a raw pointer
  // to them.
  Ref<Bytes> data;
  std::future<void> done;
};
std::vector<Copy> copies;

int waiting = 0;  // number of SyncedStart objects
std::vector<ALuint> toPlay;

}  // namespace

Null<int> AL::createBuffer() {
  ALuint made = 0;
  if (AudioManager::isOpen()) alGenBuffers(1, &made);
  return handle(made);
}

Null<int> AL::createSource() {
  ALuint made = 0;
  if (AudioManager::isOpen()) alGenSources(1, &made);
  return handle(made);
}

bool AL::isBuffer(Null<int> buffer) { return name(buffer) != 0; }

void AL::deleteBuffer(Null<int> buffer) {
  const ALuint id = name(buffer);
  if (!id) return;
  // Waits for all pending uploads, since one of them may still be filling this buffer.
  finishBuffers();
  alDeleteBuffers(1, &id);
}

void AL::deleteSource(Null<int> source) {
  if (ALuint id = name(source)) alDeleteSources(1, &id);
}

void AL::bufferData(Null<int> buffer, int format, const Ref<Bytes>& data, int size, int frequency) {
  ALuint id = name(buffer);
  if (!id || !data) return;
  // A size beyond the data is cut to its length, and then to whole frames: 1003 bytes of 16-bit
  // stereo become 1000.
  size = std::clamp(size, 0, data->length.get());
  alBufferData(id, format, data->data(), size - size % frameSize(format), frequency);
}

void AL::bufferDataLater(Null<int> buffer, int format, const Ref<Bytes>& data, int frequency) {
  const ALuint id = name(buffer);
  if (!id || !data) return;
  const int size = data->length;
  auto copy = [=, from = data->data()] { alBufferData(id, format, from, size - size % frameSize(format), frequency); };
  constexpr int kLong = 1 << 19;
  // Less than 512 KiB is copied before returning. A longer upload may still be running afterwards,
  // so finishBuffers() must come before the buffer is attached to a source.
  if (size < kLong) return copy();
  copies.push_back({data, std::async(copy)});
}

void AL::finishBuffers() {
  for (const Copy& copy : copies) copy.done.wait();  // copies on this thread if no worker thread could be created
  copies.clear();
}

void AL::sourcei(Null<int> source, int parameter, Null<int> value) {
  ALuint id = name(source);
  // For BUFFER the value is itself a handle and needs translating; null becomes 0, which detaches
  // the buffer.
  if (id) alSourcei(id, parameter, parameter == BUFFER ? static_cast<ALint>(name(value)) : value.value_or(0));
}

void AL::sourcef(Null<int> source, int parameter, double value) {
  if (ALuint id = name(source)) alSourcef(id, parameter, static_cast<ALfloat>(value));
}

void AL::source3f(Null<int> source, int parameter, double x, double y, double z) {
  if (ALuint id = name(source))
    alSource3f(id, parameter, static_cast<ALfloat>(x), static_cast<ALfloat>(y), static_cast<ALfloat>(z));
}

int AL::getSourcei(Null<int> source, int parameter) {
  ALint value = 0;
  if (ALuint id = name(source)) alGetSourcei(id, parameter, &value);
  return value;
}

double AL::getSourcef(Null<int> source, int parameter) {
  ALfloat value = 0;
  if (ALuint id = name(source)) alGetSourcef(id, parameter, &value);
  return value;
}

double AL::audiblePosition(Null<int> source, int frequency) {
  ALuint id = name(source);
  if (!id || frequency <= 0) return 0;
  ALint64SOFT place[2] = {};  // sample frames as 32.32 fixed point, and the latency in nanoseconds
  alGetSourcei64vSOFT(id, AL_SAMPLE_OFFSET_LATENCY_SOFT, place);
  const double taken = std::ldexp(static_cast<double>(place[0]), -32) / frequency;
  // Latency is real time, but the source advances by its pitch: at pitch 2, 50 ms of latency hold
  // 100 ms of sound. Just after the start the result can be negative.
  return AudioManager::hasRealOutput() ? taken - static_cast<double>(place[1]) * 1e-9 * getSourcef(source, PITCH)
                                       : taken;
}

Array<double> AL::getSource3f(Null<int> source, int parameter) {
  ALfloat x = 0, y = 0, z = 0;
  if (ALuint id = name(source)) alGetSource3f(id, parameter, &x, &y, &z);
  return {x, y, z};
}

void AL::sourcePlay(Null<int> source) {
  ALuint id = name(source);
  if (id && waiting > 0)
    toPlay.push_back(id);
  else if (id)
    alSourcePlay(id);
}

AL::SyncedStart::SyncedStart() { ++waiting; }

AL::SyncedStart::~SyncedStart() {
  if (--waiting > 0) return;
  // A source may have been deleted while it waited, and one invalid name would make alSourcePlayv
  // start none of them.
  std::erase_if(toPlay, [](ALuint id) { return !alIsSource(id); });
  if (!toPlay.empty()) alSourcePlayv(static_cast<ALsizei>(toPlay.size()), toPlay.data());
  toPlay.clear();
}

void AL::sourcePause(Null<int> source) {
  ALuint id = name(source);
  // Without this, a start still held back would undo the pause.
  std::erase(toPlay, id);
  if (id) alSourcePause(id);
}

void AL::sourceStop(Null<int> source) {
  ALuint id = name(source);
  std::erase(toPlay, id);
  if (id) alSourceStop(id);
}

void AL::sourceRewind(Null<int> source) {
  ALuint id = name(source);
  std::erase(toPlay, id);
  if (id) alSourceRewind(id);
}

void AL::sourceQueueBuffers(Null<int> source, int count, const Array<int>& buffers) {
  ALuint id = name(source);
  if (!id || !buffers) return;
  // Queues one by one, so that a stale handle is skipped without rejecting the others.
  for (int i = 0; i < std::min(count, buffers.length()); ++i)
    if (ALuint buffer = name(buffers[i])) alSourceQueueBuffers(id, 1, &buffer);
}

Array<int> AL::sourceUnqueueBuffers(Null<int> source, int count) {
  Array<int> taken = Array<int>::make();
  ALuint id = name(source);
  ALint processed = 0;
  if (id) alGetSourcei(id, AL_BUFFERS_PROCESSED, &processed);
  // Asking for more than the processed buffers is an OpenAL error, so count 4 with 2 processed
  // returns 2 handles.
  for (int i = 0; i < std::min(count, processed); ++i) {
    ALuint buffer = 0;
    alSourceUnqueueBuffers(id, 1, &buffer);
    if (Null<int> one = handle(buffer)) taken.push(*one);
  }
  return taken;
}

void AL::distanceModel(int model) {
  if (AudioManager::isOpen()) alDistanceModel(model);
}

int AL::getError() { return AudioManager::isOpen() ? alGetError() : 0; }

}  // namespace lime::media::openal
