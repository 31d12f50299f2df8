#pragma once

#include "jivo/editors/ui/UISprite.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors {

// Says in a dialog, or any other group, what a field is: above it.
template <class Group>
void addLabel(Group* dialog, const Ref<ui::UISprite>& field, const String& text) {
  dialog->add(make<ui::UIText>(field->x, field->y - 24, 0, text));
}

}  // namespace jivo::editors
