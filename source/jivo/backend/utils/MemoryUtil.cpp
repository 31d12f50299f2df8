#include "jivo/backend/utils/MemoryUtil.h"

#include <cstdio>

#include "jivo/backend/utils/native/Windows.h"
#include "runtime/Files.h"

namespace jivo::backend::utils {

void MemoryUtil::change(int by) {
  disableCount += by;
  disableCount > 0 ? disable() : enable();
}

void MemoryUtil::clearMajor() {
  Heap::endFrame();
  Heap::collect();
}

double MemoryUtil::getTotalMem() { return native::Windows::getTotalRam(); }

String MemoryUtil::getMemType() {
  // Only root may read the memory type from the firmware, but udev has stored it in a readable file.
  std::string known = files::readText("/run/udev/data/+dmi:id").value_or("");
  constexpr std::string_view key = "MEMORY_DEVICE_0_TYPE=";
  size_t at = known.find(key);
  if (at == std::string::npos) return "Unknown"_s;
  at += key.size();
  return known.substr(at, known.find('\n', at) - at);
}

void MemoryUtil::destroyFlixelZombies() {
  std::printf("Zombies: %d; IFlxDestroyable Zombies: %d\n", _nb, _nbD);
  std::fflush(stdout);
}

}  // namespace jivo::backend::utils
