/*
 * Fills and opens the options menu of one strum line. The entries are built again at each opening,
 * so their icons show the line's current state. Choosing an entry changes the strum line directly,
 * or hands its record to the Charter for editing and deletion.
 */
#include "jivo/editors/charter/CharterStrumlineOptions.h"

#include "flixel/sound/FlxSound.h"
#include "flixel/util/Alive.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterWaveformHandler.h"

namespace jivo::editors::charter {

using flixel::util::whileAlive;

void CharterStrumlineOptions::construct(const Ref<CharterStrumline>& parent) {
  UITopMenuButton::construct(0, 95, nullptr, "Options ↓"_s, Array<UIContextMenuOption>::make());
  strLine = parent;
  label->fieldWidth = bWidth = kLineWidth;
}

void CharterStrumlineOptions::update(double elapsed) {
  UITopMenuButton::update(elapsed);
  // Fades the button in by a twentieth of the remaining gap per frame: 0, 0.05, 0.0975 and so on
  // towards 1.
  alpha = alpha * 0.95 + 0.05;
}

void CharterStrumlineOptions::openContextMenu() {
  const auto choice = [&](const String& text, int icon, auto action) {
    // The action is tied to the strum line's lifetime, because the menu can outlast the line.
    const Function onSelect = whileAlive(strLine, [this, action] { action(*strLine); });
    return UIContextMenuOption(Record{{"label", text}, {"icon", icon}, {"onSelect", onSelect}});
  };
  const auto coloured = [](UIContextMenuOption option, unsigned color) {
    // An opaque colour such as 0xFF959829 doesn't fit a positive int, so its bits are stored as a
    // negative number.
    option.set("color"_s, static_cast<int>(color));
    return option;
  };
  const int shown = strLine->selectedWaveform;
  contextMenu = {choice("No Waveform"_s, shown == -1, [](CharterStrumline& line) { line.selectedWaveform = -1; })};
  const Array<String> waveforms = Charter::waveformHandler->waveformList;
  // The index is captured by value, so each entry keeps its own.
  for (int i = 0; i < waveforms.length(); ++i)
    contextMenu.push(
        choice(waveforms[i], i == shown ? 6 : 5, [i](CharterStrumline& line) { line.selectedWaveform = i; }));
  contextMenu.push(nullptr);
  contextMenu.push(
      choice("Hitsounds"_s, strLine->hitsounds, [](CharterStrumline& line) { line.hitsounds = !line.hitsounds; }));
  // The entry is marked while the volume is 0. Unmuting sets full volume.
  contextMenu.push(choice("Mute Vocals"_s, strLine->vocals->volume <= 0,
                          [](CharterStrumline& line) { line.vocals->volume = line.vocals->volume > 0 ? 0 : 1; }));
  contextMenu.push(nullptr);
  contextMenu.push(
      coloured(choice("Edit"_s, 4, [](CharterStrumline& line) { Charter::instance->editStrumline(line.strumLine); }),
               0xFF959829));
  contextMenu.push(coloured(
      choice("Delete"_s, 3, [](CharterStrumline& line) { Charter::instance->deleteStrumlineFromData(line.strumLine); }),
      0xFF982929));
  // Comes last, so the menu opens with the list built above.
  UITopMenuButton::openContextMenu();
}

}  // namespace jivo::editors::charter
