// Functions that move the selection in the rows of a menu. The selection wraps at both ends; scripts can cancel a move
// or select another row.
//
//   int change = steps(controls);                     // or steps(controls, true) to move by the wheel too
//   auto ask = [&](auto& event) { this->event("onChangeItem"_s, event); };
//   if (change && moveSelection(curSelected, rows->length, change, ask)) showChoice(rows, curSelected);
//
// In a menu without rows moveSelection() does nothing, so that the player can still leave the menu.
#pragma once

#include "flixel/FlxG.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/math/FlxMath.h"
#include "flixel/text/FlxText.h"
#include "jivo/backend/scripting/EventManager.h"
#include "jivo/backend/scripting/events/MenuChangeEvent.h"
#include "jivo/backend/system/Controls.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/menus/ui/Alphabet.h"

namespace jivo::menus::ui {

// Returns the number of rows by which the player moves the selection in this frame.
inline int steps(const Ref<backend::system::Controls>& keys, bool wheel = false) {
  return keys->DOWN_P - keys->UP_P - (wheel ? flixel::FlxG::mouse->wheel : 0);
}

// Moves the selection by "change" rows. "ask" sends the event to scripts. Returns false if they cancel it, or if there
// are no rows. A volume of 0 plays no sound, whatever the scripts want.
template <class Ask>
bool moveSelection(int& selected, int rows, int change, Ask ask, double volume = 0.7) {
  using backend::scripting::EventManager, backend::scripting::events::MenuChangeEvent;
  if (rows <= 0) return false;
  const int next = flixel::math::FlxMath::wrap(selected + change, 0, rows - 1);
  auto event = EventManager::get<MenuChangeEvent>()->recycle(selected, next, change);
  ask(event);
  if (event->cancelled) return false;
  selected = event->value;
  if (selected < 0 || selected >= rows) {
    backend::system::Logs::trace("A script chose row "_s + Value(selected).toString() +
                                     " of a menu whose last one is "_s + Value(rows - 1).toString(),
                                 backend::system::Level::WARNING);
    selected = next;
  }
  if (event->playMenuSFX && volume > 0) backend::utils::CoolUtil::playMenuSFX(backend::utils::CoolSfx::SCROLL, volume);
  return true;
}

// Reduces the font size until the text fits.
inline void fitText(flixel::text::FlxText* text, double width, double height) {
  while ((text->width > width || text->height > height) && text->size > 8) text->size -= 1;
}

// Maximum width of a row. It leaves room for the lower rows, which start further right.
inline double rowWidth() { return flixel::FlxG::width - 150; }

// Scrolls the selected row to the middle, and dims all other rows.
inline void showChoice(const Ref<flixel::FlxTypedGroup>& rows, int selected) {
  for (int i = 0; i < rows->length; ++i)
    if (Ref<Alphabet> row = rows->members[i].as<Alphabet>()) {
      row->targetY = i - selected;
      row->alpha = i == selected ? 1 : 0.6;
    }
}

}  // namespace jivo::menus::ui
