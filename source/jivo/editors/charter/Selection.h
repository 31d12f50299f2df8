// The selected notes and events, in the order in which they were selected: a plain array, and functions for scripts.
#pragma once

#include "jivo/editors/charter/CharterEvent.h"
#include "jivo/editors/charter/CharterNote.h"

namespace jivo::editors::charter {

using Selected = Array<Ref<ui::UISprite>>;

inline ICharterSelectable* selectable(const Ref<ui::UISprite>& marker) {
  return dynamic_cast<ICharterSelectable*>(marker.get());
}

struct Selection : Abstract {
  static Selected _new(const Selected& list = nullptr) { return list ? list : Selected::make(); }
  // Calls onNote or onEvent for each member. Each of the two functions may be null. Members that are neither notes nor
  // events are skipped.
  static void loop(const Selected& selection, const Function& onNote, const Function& onEvent = {},
                   bool draggableOnly = true);
};

// Calls visit(marker, one) for each note and event of the selection, and skips whatever else a script has put into it.
template <class Visit>
void eachMarker(const Selected& selection, const Visit& visit) {
  for (const Ref<ui::UISprite>& marker : selection)
    if (ICharterSelectable* const one = selectable(marker)) visit(marker, *one);
}

}  // namespace jivo::editors::charter
