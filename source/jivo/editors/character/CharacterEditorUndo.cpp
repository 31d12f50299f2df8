// The character editor's changes to the character's properties and to the order of animations; undo and redo.
#include "flixel/FlxG.h"
#include "flixel/group/FlxTypedGroup.h"
#include "flixel/math/FlxPoint.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxColor.h"
#include "jivo/editors/UndoList.h"
#include "jivo/editors/character/CharacterAnimButtons.h"
#include "jivo/editors/character/CharacterChange.h"
#include "jivo/editors/character/CharacterEditor.h"
#include "jivo/editors/character/CharacterGhostsHandler.h"
#include "jivo/editors/character/CharacterInfoScreen.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/game/Character.h"

namespace jivo::editors::character {

using flixel::math::FlxPoint;

void CharacterEditor::editInfoWithUI() {
  auto apply = [this](const Ref<Xml>& info) {
    // The dialog passes null if it was closed without saving; then nothing changes.
    if (!info) return;
    // The dialog's XML contains a colour only if the player has changed the colour. Otherwise keep the old colour.
    const String color = character->buildXML()->get("color");
    if (color && !info->exists("color")) info->set("color", color);
    editInfo(info);
  };
  openSubState(make<CharacterInfoScreen>(character, flixel::util::whileAlive(this, apply)));
}

void CharacterEditor::editInfo(const Ref<Xml>& newInfo, bool addToUndo) {
  // The current animation and the old XML are read first, because the rebuild replaces the state
  // they describe.
  const String playing = currentAnim();
  const Ref<Xml> oldInfo = character->buildXML();
  CharacterGhostsHandler::rebuild(character, newInfo);
  ghosts->updateInfos(newInfo);
  // The new XML may bring other offsets, so each row is refreshed before the animation is resumed.
  for (const String& anim : animNames()) showOffset(anim);
  playAnimation(playing);
  if (addToUndo) undos->addToUndo(CharacterChange::CEditInfo(oldInfo, newInfo));
}

void CharacterEditor::recordOrder() {
  // Taking order_ out and leaving null means that one mouse press is compared only once.
  const Array<String> before = std::exchange(order_, nullptr), now = animNames();
  // A different number of rows, or a name that wasn't there before, means that animations were
  // added, deleted or renamed. Those changes have their own undo entries. From [a, b, c] to [b, a,
  // c] is a move; from [a, b] to [a, c] is not.
  if (!before || before.length() != now.length()) return;
  bool moved = false;
  for (int i = 0; i < now.length(); ++i) {
    if (!before.contains(now[i])) return;
    moved = moved || before[i] != now[i];
  }
  if (moved) undos->addToUndo(CharacterChange::COrderAnims(before, now));
}

void CharacterEditor::orderAnims(const Array<String>& names) {
  auto place = [&](const Ref<flixel::FlxBasic>& member) {
    Ref<CharacterAnimButtons> row = member.as<CharacterAnimButtons>();
    // Members that aren't rows get the number after the last name, so they are sorted to the end.
    // With two names the rows get 0 and 1, and other members get 2.
    return row ? names.indexOf(row->anim) : names.length();
  };
  characterAnimsWindow->buttons->members.sort(
      [&](const Ref<flixel::FlxBasic>& a, const Ref<flixel::FlxBasic>& b) { return place(a) < place(b); });
}

void CharacterEditor::_edit_undo(const Value&) { replay(undos->undo().to<Ref<CharacterChange>>(), true); }
void CharacterEditor::_edit_redo(const Value&) { replay(undos->redo().to<Ref<CharacterChange>>(), false); }

// Calls the normal editing methods with addToUndo = false, since a replayed step must not be
// recorded as a new one. Where a change holds both states, the lower index is the earlier one.
void CharacterEditor::replay(const Ref<CharacterChange>& change, bool undone) {
  using enum CharacterChange::Kind;
  if (!change) return;
  const CharacterChange& c = *change;
  switch (c.index()) {
    case kEditInfo: return editInfo(c.get<Ref<Xml>>(undone ? 0 : 1), false);
    case kCreateAnim:
    case kDeleteAnim: {
      const Record anim = c.get<Record>(1);
      // Undoing a creation and redoing a deletion both delete. The other two cases create the
      // animation at the stored position.
      if ((c.index() == kCreateAnim) == undone) return deleteAnim(anim.get<String>("name"), false);
      return createAnim(anim, c.get<int>(0), false);
    }
    case kEditAnim: {
      const Record old = c.get<Record>(1);
      // Undo looks the animation up under its new name, redo under its old name, because a rename
      // changes which name exists at that moment.
      return undone ? editAnim(c.get<String>(0), old, false)
                    : editAnim(old.get<String>("name"), c.get<Record>(2), false);
    }
    case kChangeOffset: {
      const Ref<Point> way = c.get<Ref<Point>>(1);
      // The change is relative, so undo applies its negative: (3, -2) becomes (-3, 2).
      return changeOffset(c.get<String>(0), undone ? FlxPoint::get(-way->x, -way->y) : way, false);
    }
    case kResetOffsets: {
      if (!undone) return clearOffsets(false);
      const auto old = c.get<Map<String, Ref<Point>>>(0);
      restoreOffsets(old);
      // restoreOffsets doesn't reach the ghosts, so they get the old offsets here.
      for (const auto& [anim, place] : old) ghosts->setOffsets(anim, FlxPoint::get(place->x, place->y));
      return;
    }
    case kOrderAnims: return orderAnims(c.get<Array<String>>(undone ? 0 : 1));
  }
}

}  // namespace jivo::editors::character
