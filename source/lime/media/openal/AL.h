// OpenAL's functions under their own names. A handle of a buffer or source is a number, or null for none. Without an
// audio device, all functions do nothing and return null or 0.
#pragma once

#include "runtime/Bytes.h"
#include "runtime/runtime.h"

namespace lime::media::openal {

class AL : public Object {
 public:
  static constexpr int NONE = 0, FALSE = 0, TRUE = 1;
  static constexpr int SOURCE_RELATIVE = 0x202, PITCH = 0x1003, POSITION = 0x1004, VELOCITY = 0x1006;
  static constexpr int LOOPING = 0x1007, BUFFER = 0x1009, GAIN = 0x100A, SOURCE_STATE = 0x1010;
  static constexpr int INITIAL = 0x1011, PLAYING = 0x1012, PAUSED = 0x1013, STOPPED = 0x1014;
  static constexpr int BUFFERS_QUEUED = 0x1015, BUFFERS_PROCESSED = 0x1016;
  static constexpr int SEC_OFFSET = 0x1024, SAMPLE_OFFSET = 0x1025, BYTE_OFFSET = 0x1026;
  static constexpr int FORMAT_MONO8 = 0x1100, FORMAT_MONO16 = 0x1101;
  static constexpr int FORMAT_STEREO8 = 0x1102, FORMAT_STEREO16 = 0x1103;
  static constexpr int FREQUENCY = 0x2001, BITS = 0x2002, CHANNELS = 0x2003, SIZE = 0x2004;
  static constexpr int SOURCE_SPATIALIZE = 0x1214, AUTO = 2;
  static constexpr int NO_ERROR = 0;

  static Null<int> createBuffer();
  static Null<int> createSource();
  static bool isBuffer(Null<int> buffer);  // also false if its device was closed
  static void deleteBuffer(Null<int> buffer);
  static void deleteSource(Null<int> source);
  static void bufferData(Null<int> buffer, int format, const Ref<Bytes>& data, int size, int frequency);
  // Copies all of "data", on a worker thread if it is long: copying a song takes longer than a frame. Call
  // finishBuffers() before a source uses the buffer.
  HIDDEN static void bufferDataLater(Null<int> buffer, int format, const Ref<Bytes>& data, int frequency);
  HIDDEN static void finishBuffers();  // waits until all data is copied
  static void sourcei(Null<int> source, int parameter, Null<int> value);
  static void sourcef(Null<int> source, int parameter, double value);
  static void source3f(Null<int> source, int parameter, double x, double y, double z);
  static int getSourcei(Null<int> source, int parameter);
  static double getSourcef(Null<int> source, int parameter);
  // Audible position in seconds, within the source's buffer or queue: what the device has taken, minus its latency.
  HIDDEN static double audiblePosition(Null<int> source, int frequency);
  static Array<double> getSource3f(Null<int> source, int parameter);
  static void sourcePlay(Null<int> source);
  // Starts several sources at exactly the same time: while a SyncedStart exists, sourcePlay() only collects the
  // sources. The destructor starts them.
  struct SyncedStart {
    SyncedStart();
    ~SyncedStart();
    SyncedStart(const SyncedStart&) = delete;
  };
  static void sourcePause(Null<int> source);
  static void sourceStop(Null<int> source);
  static void sourceRewind(Null<int> source);
  static void sourceQueueBuffers(Null<int> source, int count, const Array<int>& buffers);
  static Array<int> sourceUnqueueBuffers(Null<int> source, int count);
  static void distanceModel(int model);
  static int getError();
};

}  // namespace lime::media::openal
