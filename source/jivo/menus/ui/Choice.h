// A choice among the rows of a menu: moving wraps at both ends, scripts may refuse a move or lead it elsewhere.
//
//   int change = steps(controls);                     // or steps(controls, true) to move by the wheel too
//   if (change && choose(curSelected, rows->length, change, [&](auto& event) { this->event("onChangeItem"_s, event);
//   }))
//     showChoice(rows, curSelected);
//
// A menu without rows stays as it is, so that one can always go back.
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

// By how many rows the player moves in this frame.
inline int steps(const Ref<backend::system::Controls>& keys, bool wheel = false) {
  return keys->DOWN_P - keys->UP_P - (wheel ? flixel::FlxG::mouse->wheel : 0);
}

// Whether the row that is selected may be another one now.
template <class Ask>
bool choose(int& selected, int rows, int change, Ask ask, double volume = 0.7) {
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
  if (event->playMenuSFX) backend::utils::CoolUtil::playMenuSFX(backend::utils::CoolSfx::SCROLL, volume);
  return true;
}

// Text that needs more room is written smaller.
inline void fitText(flixel::text::FlxText* text, double width, double height) {
  while ((text->width > width || text->height > height) && text->size > 8) text->size -= 1;
}

// What a row has on the screen; the lower ones stand further right.
inline double rowWidth() { return flixel::FlxG::width - 150; }

// Rows of menu text glide until the selected one is in the middle; the others are dimmed.
inline void showChoice(const Ref<flixel::FlxTypedGroup>& rows, int selected) {
  for (int i = 0; i < rows->length; ++i)
    if (Ref<Alphabet> row = rows->members[i].as<Alphabet>()) {
      row->targetY = i - selected;
      row->alpha = i == selected ? 1 : 0.6;
    }
}

}  // namespace jivo::menus::ui
