/*
 * Carries out the view commands of the chart editor: zooming, and switching separators and
 * waveform detail. Each switch flips a stored option, then passes the new value on to the objects
 * that draw with it.
 */
#include <cmath>

#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterBackdropGroup.h"
#include "jivo/editors/charter/CharterWaveformHandler.h"
#include "jivo/editors/charter/EventBackdrop.h"
#include "jivo/options/Options.h"

namespace jivo::editors::charter {

using options::Options;

// Zoom is an exponent of two, so four steps of 0.25 double the size. The camera has its own
// limits: zoom 1.75 would give about 3.36, which set___camZoom cuts to 3.
double Charter::set_zoom(double value) { return zoom.value = std::clamp(value, -3.5, 1.75); }
double Charter::set___camZoom(double value) { return __camZoom.value = std::clamp(value, 0.1, 3.0); }

void Charter::zoomTo(double value) {
  zoom = value;
  // Reads the property back rather than using the argument, so the limited zoom counts.
  __camZoom = std::pow(2, zoom);
}

void Charter::_view_zoomin(const Value&) { zoomTo(zoom + 0.25); }
void Charter::_view_zoomout(const Value&) { zoomTo(zoom - 0.25); }
void Charter::_view_zoomreset(const Value&) { zoomTo(0); }

void Charter::_view_showeventSecSeparator(const UIContextMenuOption& option) {
  toggleSetting(Options::charterShowSections, option);
  gridBackdrops->sectionsVisible = Options::charterShowSections;
  eventsBackdrop->eventSecSeparator->visible = Options::charterShowSections;
}

void Charter::_view_showeventBeatSeparator(const UIContextMenuOption& option) {
  toggleSetting(Options::charterShowBeats, option);
  gridBackdrops->beatsVisible = Options::charterShowBeats;
  eventsBackdrop->eventBeatSeparator->visible = Options::charterShowBeats;
}

void Charter::_view_switchWaveformDetail(const UIContextMenuOption& option) {
  toggleSetting(Options::charterLowDetailWaveforms, option);
  // Updates the shaders that exist already; generateShader gives new ones the current setting.
  for (const auto& [name, shader] : waveformHandler->waveShaders)
    if (auto detail = shader->data->get<Ref<openfl::display::ShaderParameter>>("lowDetail"_s))
      detail->value = Array<Value>{Options::charterLowDetailWaveforms};
}

void Charter::toggleSetting(bool& setting, UIContextMenuOption option) {
  // The reference changes the option itself. A null menu entry is accepted, and then no icon is
  // updated.
  setting = !setting;
  if (option) option.set("icon"_s, setting ? 1 : 0);
}

}  // namespace jivo::editors::charter
