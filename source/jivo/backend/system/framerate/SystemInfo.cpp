/*
 * Gathers facts about the operating system, processor, graphics card and memory, and formats them
 * for a panel. init() runs the readers; a reader that fails logs an error and leaves its field at
 * "Unknown". formatSysInfo() then joins the known facts into one stored text. compose() adds only
 * the garbage collector's state to it, so no hardware is queried per frame.
 */
#include "jivo/backend/system/framerate/SystemInfo.h"

#include <epoxy/gl.h>

#include "flixel/FlxG.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/MemoryUtil.h"
#include "lime/system/System.h"
#include "openfl/Lib.h"
#include "openfl/display/Stage.h"
#include "runtime/Files.h"
#include "runtime/StringTools.h"

namespace jivo::backend::system::framerate {
namespace {

using utils::CoolUtil;
using utils::MemoryUtil;

void logMissing(const String& text) { Logs::trace(text, Level::ERROR, ConsoleColor::RED); }

bool isKnown(const String& text) { return text != "Unknown"; }

String trimmed(std::string_view text) { return StringTools::trim(text); }

void readSystem() {
  String label = lime::system::System::get_platformLabel(), version = lime::system::System::get_platformVersion();
  if (label.isEmpty() || version.isEmpty()) return logMissing("Unable to grab OS Label"_s);
  // Takes the version out of the label before appending it, so label "Linux 6.1" with version
  // "6.1" doesn't become "Linux 6.1 6.1".
  SystemInfo::osInfo = StringTools::trim(StringTools::replace(label, version, ""_s)) + " "_s + version;
}

void readProcessor() {
  // An unreadable file becomes an empty text and ends in the same error as a file without a model
  // name.
  std::string known = files::readText("/proc/cpuinfo").value_or("");
  size_t at = known.find("model name");
  size_t colon = at == std::string::npos ? at : known.find(':', at);
  if (colon == std::string::npos) return logMissing("Unable to grab CPU Name: Could not fetch CPU information"_s);
  // Takes what follows the colon on the first matching line. If no newline follows, the count is
  // huge and substr() stops at the end of the text.
  SystemInfo::cpuName = trimmed(std::string_view(known).substr(colon + 1, known.find('\n', colon) - colon - 1));
}

void readGraphics() {
  // The GL calls below need a context, so init() finds the graphics card only after the stage has
  // one.
  Ref<openfl::display::Stage> stage = openfl::Lib::current->stage;
  if (!stage || !stage->context3D) return logMissing("Unable to grab GPU Info"_s);
  std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  // Keeps the part before the first slash: "Card/PCIe/SSE2" gives "Card". Without a slash the
  // whole name stays.
  SystemInfo::gpuName = trimmed(renderer.substr(0, renderer.find('/')));
  String side = Value(flixel::FlxG::bitmap->get_maxTextureSize()).toString();
  SystemInfo::gpuMaxSize = side + "x"_s + side;
  // Without this extension the video memory stays "Unknown", and no error is logged.
  if (!epoxy_has_gl_extension("GL_NVX_gpu_memory_info")) return;
  GLint kilobytes = 0;
  glGetIntegerv(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX, &kilobytes);
  if (kilobytes == 1000 || kilobytes == 1 || kilobytes == 0) return logMissing("Unable to grab GPU VRAM"_s);
  SystemInfo::vRAM = CoolUtil::getSizeString(static_cast<uint32_t>(kilobytes) * 1000.0);
}

}  // namespace

void SystemInfo::init() {
  readSystem();
  readProcessor();
  readGraphics();
  totalMem = Value(MemoryUtil::getTotalMem() / 1024).toString() + " GB"_s;
  memType = MemoryUtil::getMemType();
  if (!isKnown(memType)) logMissing("Unable to grab RAM Type: Could not fetch RAM information"_s);
  formatSysInfo();
}

void SystemInfo::formatSysInfo() {
  String all = ""_s;
  if (isKnown(osInfo)) all += "System: "_s + osInfo;
  if (isKnown(cpuName)) all += "\nCPU: "_s + cpuName + " x86 "_s + (sizeof(void*) == 8 ? "64-Bit"_s : "32-Bit"_s);
  // A graphics name equal to the processor's name is left out. The separator appears only if both
  // parts do, as in "GPU: A | VRAM: B".
  bool name = isKnown(gpuName) && gpuName != cpuName, memory = isKnown(vRAM);
  if (name || memory) all += "\n"_s;
  if (name) all += "GPU: "_s + gpuName;
  if (name && memory) all += " | "_s;
  if (memory) all += "VRAM: "_s + vRAM;
  if (isKnown(totalMem) && isKnown(memType)) all += "\nTotal MEM: "_s + totalMem + " "_s + memType;
  __formattedSysText = all;
}

String SystemInfo::compose() {
  return __formattedSysText + (__formattedSysText.isEmpty() ? ""_s : "\n"_s) + "Garbage Collector: "_s +
         (MemoryUtil::disableCount > 0 ? "OFF"_s : "ON"_s) + " ("_s + Value(MemoryUtil::disableCount).toString() +
         ")"_s;
}

}  // namespace jivo::backend::system::framerate
