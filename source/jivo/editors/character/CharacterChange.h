#pragma once

#include "runtime/runtime.h"

namespace jivo::editors::character {

// What can be undone. All arguments are copies: what happens to the character later doesn't touch them.
class CharacterChange : public EnumValue {
 public:
  static Ref<CharacterChange> CEditInfo(const Value& oldInfo, const Value& newInfo) {
    return value<CharacterChange>(0, oldInfo, newInfo);
  }
  static Ref<CharacterChange> CCreateAnim(int animID, const Value& animData) {
    return value<CharacterChange>(1, animID, animData);
  }
  static Ref<CharacterChange> CEditAnim(const String& name, const Value& oldData, const Value& animData) {
    return value<CharacterChange>(2, name, oldData, animData);
  }
  static Ref<CharacterChange> CDeleteAnim(int animID, const Value& animData) {
    return value<CharacterChange>(3, animID, animData);
  }
  static Ref<CharacterChange> CChangeOffset(const String& name, const Value& change) {
    return value<CharacterChange>(4, name, change);
  }
  static Ref<CharacterChange> CResetOffsets(const Value& oldOffsets) { return value<CharacterChange>(5, oldOffsets); }
  // Names from top to bottom.
  static Ref<CharacterChange> COrderAnims(const Value& oldOrder, const Value& newOrder) {
    return value<CharacterChange>(6, oldOrder, newOrder);
  }
};

}  // namespace jivo::editors::character
