/*
 * Wraps a Decoder in a shared object: fromBytes() opens it over the given bytes, and the other
 * methods forward to it. The decoder only views those bytes, so source_ must hold them for as long
 * as decoder_ exists. Without a decoder, as after clear(), the queries give null or 0.
 */
#include "lime/media/vorbis/VorbisFile.h"

#include "lime/media/vorbis/Decoder.h"
#include "lime/utils/Bytes.h"

namespace lime::media::vorbis {

VorbisFile::~VorbisFile() = default;

Ref<VorbisFile> VorbisFile::fromFile(const String& path) { return fromBytes(utils::Bytes::fromFile(path)); }

Ref<VorbisFile> VorbisFile::fromBytes(const Ref<Bytes>& bytes) {
  if (!bytes) return nullptr;
  auto decoder = std::make_shared<Decoder>(bytes->view());
  if (!decoder->isOpen()) return nullptr;
  Ref<VorbisFile> file = make<VorbisFile>();
  file->source_ = bytes;
  file->decoder_ = std::move(decoder);
  return file;
}

Ref<VorbisInfo> VorbisFile::info(int bitstream) const {
  const vorbis_info* from = decoder_ ? decoder_->info(bitstream) : nullptr;
  if (!from) return nullptr;
  Ref<VorbisInfo> info = make<VorbisInfo>();
  info->bitrateNominal = static_cast<int>(from->bitrate_nominal);
  info->channels = from->channels;
  info->rate = static_cast<int>(from->rate);
  return info;
}

// libvorbisfile reports a bad stream number as a negative code, which becomes a length of 0 here.
int64_t VorbisFile::pcmTotal(int bitstream) const {
  return decoder_ ? std::max<int64_t>(decoder_->total(bitstream), 0) : 0;
}

int64_t VorbisFile::pcmTell() const { return decoder_ ? decoder_->tell() : 0; }

double VorbisFile::timeTotal(int bitstream) const {
  return decoder_ ? std::max(decoder_->timeTotal(bitstream), 0.0) : 0;
}

double VorbisFile::timeTell() const { return decoder_ ? decoder_->timeTell() : 0; }

int VorbisFile::timeSeek(double seconds) {
  // Clamped because libvorbisfile refuses places outside the file: -2 seeks to 0.
  return decoder_ ? decoder_->timeSeek(std::clamp(seconds, 0.0, timeTotal())) : OV_EINVAL;
}

int VorbisFile::read(const Ref<Bytes>& buffer, int position, int length) {
  // With 4096 bytes in the buffer and position 4000, at most 96 are decoded.
  int room = buffer->length - position;
  if (!decoder_ || position < 0 || length <= 0 || room <= 0) return 0;
  return static_cast<int>(decoder_->read(buffer->data() + position, static_cast<size_t>(std::min(length, room))));
}

void VorbisFile::clear() {
  // The decoder goes first, since it points into the bytes.
  decoder_ = nullptr;
  source_ = nullptr;
}

}  // namespace lime::media::vorbis
