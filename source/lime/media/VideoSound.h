// The sound of a video, as a VorbisFile: that is the only kind of stream that an AudioSource can play.
#pragma once

#include <memory>

#include "lime/media/VideoFile.h"
#include "lime/media/vorbis/VorbisFile.h"

namespace lime::media {

class VideoSound : public vorbis::VorbisFile {
 public:
  HIDDEN static Ref<VideoSound> of(std::shared_ptr<VideoFile> video);
  Ref<vorbis::VorbisInfo> info(int bitstream = -1) const override;
  int64_t pcmTotal(int bitstream = -1) const override;
  double timeTell() const override;
  int timeSeek(double seconds) override;
  int read(const Ref<Bytes>& buffer, int position, int length = 4096) override;

 private:
  std::shared_ptr<VideoFile> video_;
};

}  // namespace lime::media
