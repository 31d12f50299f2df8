/*
 * Updates the overlay's frame rate and memory readouts. Each counter creates its text fields once,
 * then on every visible frame takes a reading and places the second field right after the first,
 * whose width changes with the number. Both skip their work while their own alpha is at or below
 * Framerate::kHidden.
 */
#include <algorithm>
#include <cmath>

#include "flixel/FlxG.h"
#include "jivo/backend/system/framerate/FramerateCounter.h"
#include "jivo/backend/system/framerate/MemoryCounter.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::backend::system::framerate {

using flixel::FlxG;
using utils::CoolUtil;

void FramerateCounter::construct() {
  Sprite::construct();
  addChild(fpsNum = Framerate::makeText(18));
  addChild(fpsLabel = Framerate::makeText(12));
}

void FramerateCounter::__enterFrame(int deltaTime) {
  if (alpha <= Framerate::kHidden) return;
  Sprite::__enterFrame(deltaTime);
  // An elapsed time of 0 would give an infinite rate, from which the running average couldn't
  // recover.
  double now = FlxG::elapsed == 0 ? 0 : 1 / FlxG::elapsed;
  lastFPS = CoolUtil::fpsLerp(lastFPS, now, 0.25);
  // Adds a tolerance: the smoothed rate approaches a steady rate from below without ever reaching it, so a steady 60
  // would be shown as 59.
  const std::string rate = std::to_string(Value(lastFPS + 1e-9).toInt());
  if (fpsNum->text.get().view() != rate) fpsNum->text = String(rate);
  fpsLabel->x = fpsNum->x + fpsNum->width;
  // Aligns the bottom edges, because the label's font is smaller than the number's.
  fpsLabel->y = fpsNum->y + fpsNum->height - fpsLabel->height;
}

void MemoryCounter::construct() {
  Sprite::construct();
  addChild(memoryText = Framerate::makeText(12));
  addChild(memoryPeakText = Framerate::makeText(12));
  memoryPeakText->alpha = 0.5;
}

void MemoryCounter::__enterFrame(int deltaTime) {
  if (alpha <= Framerate::kHidden) return;
  Sprite::__enterFrame(deltaTime);
  const double now = static_cast<double>(Heap::bytes());
  // exchange() stores the new reading while comparing it with the old one, so the lines below can
  // use memory.
  if (now == std::exchange(memory, now)) return;  // unchanged: the texts are up to date
  memoryPeak = std::max(memoryPeak, memory);
  memoryText->text = CoolUtil::getSizeString(memory);
  memoryPeakText->text = " / "_s + CoolUtil::getSizeString(memoryPeak);
  memoryPeakText->x = memoryText->x + memoryText->width;
}

}  // namespace jivo::backend::system::framerate
