/*
 * Walks through a selection and hands each marker to the callback for its kind; a null selection
 * does nothing.
 */
#include "jivo/editors/charter/Selection.h"

namespace jivo::editors::charter {

void Selection::loop(const Selected& selection, const Function& onNote, const Function& onEvent, bool draggableOnly) {
  if (!selection) return;
  for (const Ref<ui::UISprite>& marker : selection) {
    const ICharterSelectable* one = selectable(marker);
    if (!one || (draggableOnly && !one->mayBeDragged())) continue;
    // Whatever is selectable but not a note goes to onEvent.
    if (const Function& visit = marker.as<CharterNote>() ? onNote : onEvent) visit(marker);
  }
}

}  // namespace jivo::editors::charter
