// OpenAL by its own names. Handles are numbers; null stands for none, and without a device every
// call does nothing and returns null or 0.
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
  static bool isBuffer(Null<int> buffer);  // false as well for one of a device that was closed
  static void deleteBuffer(Null<int> buffer);
  static void deleteSource(Null<int> source);
  static void bufferData(Null<int> buffer, int format, const Ref<Bytes>& data, int size, int frequency);
  // All of it. On another thread when it is long: a song takes longer to copy than a frame.
  HIDDEN static void bufferDataLater(Null<int> buffer, int format, const Ref<Bytes>& data, int frequency);
  HIDDEN static void finishBuffers();  // waits for these
  static void sourcei(Null<int> source, int parameter, Null<int> value);
  static void sourcef(Null<int> source, int parameter, double value);
  static void source3f(Null<int> source, int parameter, double x, double y, double z);
  static int getSourcei(Null<int> source, int parameter);
  static double getSourcef(Null<int> source, int parameter);
  // Seconds into what is attached or queued: at what is heard now, not at what the device took last.
  HIDDEN static double heardAt(Null<int> source, int frequency);
  static Array<double> getSource3f(Null<int> source, int parameter);
  static void sourcePlay(Null<int> source);
  // While one lives, sources that are told to play wait for each other, then start on the same sample.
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
