/*
 * Makes buffers in two forms: decode() fills "data" with all samples at once, while
 * fromVorbisFile() keeps only the decoder and leaves "data" null. decoded() leads from the second
 * form to the first. The OpenAL handle is deleted by dispose() or, at the latest, by the
 * destructor.
 */
#include "lime/media/AudioBuffer.h"

#include "lime/media/SoundFile.h"
#include "lime/media/openal/AL.h"
#include "lime/media/vorbis/VorbisFile.h"
#include "lime/utils/Bytes.h"
#include "lime/utils/Log.h"

namespace lime::media {
namespace {

constexpr const char* kName = "lime.media.AudioBuffer";

Ref<AudioBuffer> decode(const Ref<Bytes>& file, const std::string& what) {
  std::string error;
  std::optional<Samples> sound;
  {
    // The scope ends before the log call and make(), so only the decoding, which fills plain C++
    // data, runs unlocked.
    World::Unlock unlock;
    sound = decodeSound(file->view(), error);
  }
  if (!sound) {
    utils::Log::error(String(what + ": " + error), kName);
    return nullptr;
  }
  Ref<AudioBuffer> buffer = make<AudioBuffer>();
  buffer->channels = sound->channels;
  buffer->sampleRate = sound->sampleRate;
  buffer->data = Bytes::of(std::move(sound->data));
  return buffer;
}

}  // namespace

AudioBuffer::~AudioBuffer() { openal::AL::deleteBuffer(__srcBuffer); }

Ref<AudioBuffer> AudioBuffer::fromBytes(const Ref<Bytes>& bytes, const String& name) {
  return bytes ? decode(bytes, name.str()) : nullptr;
}

Ref<AudioBuffer> AudioBuffer::fromFile(const String& path) {
  if (path.isEmpty()) return nullptr;
  Ref<Bytes> file = utils::Bytes::fromFile(path);
  if (file) return decode(file, path.str());
  utils::Log::error("Can't read " + path, kName);
  return nullptr;
}

Ref<AudioBuffer> AudioBuffer::fromVorbisFile(const Ref<vorbis::VorbisFile>& file) {
  if (!file) return nullptr;
  Ref<vorbis::VorbisInfo> info = file->info();
  Ref<AudioBuffer> buffer = make<AudioBuffer>();
  buffer->channels = info->channels;
  buffer->sampleRate = info->rate;
  buffer->__srcVorbisFile = file;
  return buffer;
}

Ref<AudioBuffer> AudioBuffer::decoded() {
  // Only a stream is decoded, again from its whole source; a buffer with samples, or with neither
  // samples nor decoder, is returned as it is.
  Ref<AudioBuffer> whole = data || !__srcVorbisFile ? nullptr : fromBytes(__srcVorbisFile->source());
  return whole ? whole : Ref(this);
}

void AudioBuffer::dispose() {
  // Clears the handle while deleting, so that the destructor doesn't delete the same OpenAL buffer
  // again later.
  openal::AL::deleteBuffer(std::exchange(__srcBuffer, {}));
  data = nullptr;
  __srcVorbisFile = nullptr;
}

}  // namespace lime::media
