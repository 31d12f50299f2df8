#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::character {

// Undo step of the character editor. All arguments are copies, so that later changes to the character don't affect
// them.
class CharacterChange : public EnumValue {
 public:
  enum Kind {  // each value must be the index of its function below
    kEditInfo,
    kCreateAnim,
    kEditAnim,
    kDeleteAnim,
    kChangeOffset,
    kResetOffsets,
    kOrderAnims
  };

  static Ref<CharacterChange> CEditInfo(const Value& oldInfo, const Value& newInfo) {
    return value<CharacterChange>(kEditInfo, oldInfo, newInfo);
  }
  // The number of animations is the position at which "Redo" adds the animation again: the end of the list.
  static Ref<CharacterChange> CCreateAnim(int animCount, const Value& animData) {
    return value<CharacterChange>(kCreateAnim, animCount, animData);
  }
  static Ref<CharacterChange> CEditAnim(const String& name, const Value& oldData, const Value& animData) {
    return value<CharacterChange>(kEditAnim, name, oldData, animData);
  }
  static Ref<CharacterChange> CDeleteAnim(int animID, const Value& animData) {
    return value<CharacterChange>(kDeleteAnim, animID, animData);
  }
  static Ref<CharacterChange> CChangeOffset(const String& name, const Value& change) {
    return value<CharacterChange>(kChangeOffset, name, change);
  }
  static Ref<CharacterChange> CResetOffsets(const Value& oldOffsets) {
    return value<CharacterChange>(kResetOffsets, oldOffsets);
  }
  // A new order of the list of animations. Both arguments are arrays of the animations' names.
  static Ref<CharacterChange> COrderAnims(const Value& oldOrder, const Value& newOrder) {
    return value<CharacterChange>(kOrderAnims, oldOrder, newOrder);
  }
};

}  // namespace jivo::editors::character
