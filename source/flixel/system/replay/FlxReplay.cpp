/*
 * Stores input as a list of changes and plays it back frame by frame. Recording adds a record only
 * when the input differs from the previous frame, and playback repeats the latest record until the
 * next one is due. As text, the seed is on the first line and each record follows on its own line.
 */
#include "flixel/system/replay/FlxReplay.h"

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "runtime/Std.h"

namespace flixel::system::replay {

Ref<FrameRecord> FrameRecord::create(int newFrame, const Array<Ref<CodeValuePair>>& newKeys,
                                     const Ref<MouseRecord>& newMouse) {
  frame = newFrame;
  keys = newKeys;
  mouse = newMouse;
  return this;
}

String FrameRecord::save() {
  std::string line = std::to_string(frame) + "k";
  if (keys)
    for (int i = 0; i < keys.length(); ++i)
      line += (i ? "," : "") + std::to_string(keys[i]->code) + ":" + std::to_string(keys[i]->value);
  if (mouse)
    line += "m" + std::to_string(mouse->x) + "," + std::to_string(mouse->y) + "," + std::to_string(mouse->button) +
            "," + std::to_string(mouse->wheel);
  return line;
}

Ref<FrameRecord> FrameRecord::load(const String& data) {
  auto number = [](const String& text) { return Std::parseInt(text).value_or(0); };
  const Array<String> device = data.split("m"), parts = device[0].split("k");
  // The upper limit keeps the frame number plus one, which FlxReplay::load() computes, within the
  // range of int.
  frame = std::clamp(number(parts[0]), 0, 1 << 30);
  keys = nullptr;
  mouse = nullptr;
  if (parts.length() > 1 && !parts[1].isEmpty()) {
    keys = Array<Ref<CodeValuePair>>::make();
    for (String key : parts[1].split(",")) {
      const Array<String> pair = key.split(":");
      keys.push(make<CodeValuePair>(number(pair[0]), number(pair[1])));
    }
  }
  if (device.length() > 1) {
    const Array<String> m = device[1].split(",");
    mouse = make<MouseRecord>(number(m[0]), number(m[1]), number(m[2]), number(m[3]));
  }
  return this;
}

void FlxReplay::create(int newSeed) {
  destroy();
  seed = newSeed;
}

void FlxReplay::destroy() {
  frames_.clear();
  frameCount = 0;
  // With no last text, the first recorded frame always counts as a change.
  last_ = nullptr;
  rewind();
}

void FlxReplay::rewind() {
  marker_ = 0;
  frame = 0;
  finished = false;
}

String FlxReplay::save() {
  std::string text = std::to_string(seed) + "\n";
  for (const Ref<FrameRecord>& record : frames_) text += record->save().str() + "\n";
  return text;
}

void FlxReplay::load(const String& fileContents) {
  const Array<String> lines = fileContents.split("\n");
  create(Std::parseInt(lines[0]).value_or(0));
  for (int i = 1; i < lines.length(); ++i)
    if (lines[i].length() > 2) frames_.push_back(make<FrameRecord>()->load(lines[i]));
  frameCount = frames_.empty() ? 0 : frames_.back()->frame + 1;
}

void FlxReplay::recordFrame() {
  // The record has frame number 0 while its text is made, so that equal input gives equal text in
  // different frames. The real number is set afterwards.
  auto record = make<FrameRecord>()->create(0, FlxG::keys->record(), FlxG::mouse->record());
  const String now = record->save();
  record->frame = frame++;
  if (now == last_) return;
  last_ = now;
  frames_.push_back(record);
  // The frame was already incremented, so a last change in frame 5 gives a count of 6.
  frameCount = frame;
}

void FlxReplay::playNextFrame() {
  FlxG::inputs->reset();
  // The marker is the index of the next record, so the current one is at marker_ - 1. With records
  // for frames 0 and 5, it becomes 1 in frame 0, stays there through frame 4 and becomes 2 in
  // frame 5, which finishes the replay.
  if (marker_ < frames_.size() && frames_[marker_]->frame <= frame) ++marker_;
  if (marker_ > 0) {
    FlxG::keys->playback(frames_[marker_ - 1]->keys);
    if (frames_[marker_ - 1]->mouse) FlxG::mouse->playback(frames_[marker_ - 1]->mouse);
  }
  ++frame;
  finished = marker_ >= frames_.size();
}

}  // namespace flixel::system::replay
