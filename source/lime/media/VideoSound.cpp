#include "lime/media/VideoSound.h"

#include <algorithm>

namespace lime::media {

Ref<VideoSound> VideoSound::of(std::shared_ptr<VideoFile> video) {
  Ref<VideoSound> sound = make<VideoSound>();
  sound->video_ = std::move(video);
  return sound;
}

Ref<vorbis::VorbisInfo> VideoSound::info(int) const {
  Ref<vorbis::VorbisInfo> info = make<vorbis::VorbisInfo>();
  info->channels = 2;
  info->rate = VideoFile::kSoundRate;
  return info;
}

// Returns 24 hours, longer than any video, because a video's sound never ends: it continues with silence. The pictures
// may last longer than the sound, and they follow the sound's clock.
int64_t VideoSound::pcmTotal(int) const { return int64_t{VideoFile::kSoundRate} * 60 * 60 * 24; }

double VideoSound::timeTell() const { return video_ ? video_->soundTime() / 1000 : 0; }

int VideoSound::timeSeek(double seconds) {
  if (video_) video_->seekSound(seconds * 1000);
  return 0;
}

int VideoSound::read(const Ref<Bytes>& buffer, int position, int length) {
  const int room = buffer->length - position;
  return video_ && position >= 0 && room > 0 ? video_->readSound(buffer->data() + position, std::min(length, room)) : 0;
}

}  // namespace lime::media
