// The accuracy has changed, and "rating" is about to become the current rating.
#pragma once

#include "jivo/backend/scripting/events/CancellableEvent.h"

namespace jivo::game {
class ComboRating;
}

namespace jivo::backend::scripting::events {

class RatingUpdateEvent : public CancellableEvent {
 public:
  OPTIONAL Ref<game::ComboRating> rating;  // null: no rating applies
  OPTIONAL Ref<game::ComboRating> oldRating;

  Ref<RatingUpdateEvent> recycle(const Ref<game::ComboRating>& rating, const Ref<game::ComboRating>& oldRating) {
    recycleBase();
    this->rating = rating;
    this->oldRating = oldRating;
    return this;
  }
};

}  // namespace jivo::backend::scripting::events
