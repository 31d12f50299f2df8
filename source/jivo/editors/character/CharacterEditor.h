// The character editor: one character on a plain stage, half-transparent copies ("ghosts") of its other animations
// behind it, and at the side a list of its animations, in the order of the file.
//
// An animation is stored in four places: in the character, in the list, among the ghosts and in the undo list.
// createAnim, editAnim, deleteAnim, changeOffset, clearOffsets and editInfo keep them consistent. Undo and redo call
// the same methods, with addToUndo = false.
#pragma once

#include "jivo/editors/KnownFiles.h"
#include "jivo/editors/ui/UIState.h"
#include "runtime/Xml.h"

namespace flixel::group {
class FlxTypedGroup;
}
namespace jivo::backend {
class JivoSprite;
}
namespace jivo::editors {
class UndoList;
}
namespace jivo::editors::ui {
class UIButtonList;
class UITopMenu;
}  // namespace jivo::editors::ui
namespace jivo::game {
class Character;
}

namespace jivo::editors::character {

class CharacterAnimButtons;
class CharacterChange;
class CharacterGhostsHandler;
class CharacterPropertiesWindow;

class CharacterEditor : public ui::UIState {
 public:
  using Self = CharacterEditor;
  void construct(const String& character = nullptr);  // null: the character that was edited last

  static inline String __character;
  STATIC_READER(Ref<CharacterEditor>, instance);  // the open character editor, or null
  static Ref<CharacterEditor> get_instance();

  Ref<game::Character> character;
  Ref<CharacterGhostsHandler> ghosts;
  Ref<backend::JivoSprite> characterBG;
  Array<ui::UIContextMenuOption> topMenu;
  Ref<ui::UITopMenu> topMenuSpr;
  Ref<flixel::group::FlxTypedGroup> uiGroup;
  Ref<CharacterPropertiesWindow> characterPropertiresWindow;
  Ref<ui::UIButtonList> characterAnimsWindow;  // contains CharacterAnimButton rows
  Ref<flixel::FlxCamera> charCamera;
  Ref<flixel::FlxCamera> animsCamera;  // not used by the editor
  Ref<flixel::FlxCamera> uiCamera;
  Ref<UndoList> undos;                         // contains CharacterChange objects
  Ref<flixel::math::FlxBasePoint> nextScroll;  // target of the smooth scrolling
  PROPERTY(double, zoom) = 0;                  // exponent: 1 is twice the size, -1 half the size
  PROPERTY(double, __camZoom) = 1;

  void destroy() override;
  void update(double elapsed) override;
  void create() override;

  // Menu commands. The argument is the selected menu option.
  virtual void _file_exit(const Value& option = {});
  virtual void _file_new(const Value& = {}) {}
  virtual void _file_save(const Value& option = {});
  virtual void _file_saveas(const Value& option = {});
  virtual String buildCharacter();  // returns the XML text of the character's file
  virtual void _edit_undo(const Value& option = {});
  virtual void _edit_redo(const Value& option = {});
  virtual void _char_add_anim(const Value& option = {});
  virtual void _char_edit_anim(const Value& option = {});
  virtual void _char_remove_anim(const Value& option = {});
  virtual void _char_edit_info(const Value& option = {});

  // Animations are passed as records in the format of XMLUtil::extractAnimFromXML.
  virtual void createAnimWithUI();
  virtual void editAnimWithUI(const String& name);
  virtual void createAnim(const Record& animData, int animID = -1, bool addToUndo = true);  // animID -1: at the end
  virtual void editAnim(const String& name, const Record& animData, bool addToUndo = true);
  virtual void deleteAnim(const String& name, bool addToUndo = true);
  virtual void editInfoWithUI();
  virtual void editInfo(const Ref<Xml>& newInfo, bool addToUndo = true);
  virtual void ghostAnim(const String& anim);

  virtual void _playback_play_anim(const Value& option = {});
  virtual void _playback_stop_anim(const Value& option = {});
  virtual void playAnimation(const String& anim);

  virtual void _offsets_left(const Value& option = {});
  virtual void _offsets_up(const Value& option = {});
  virtual void _offsets_down(const Value& option = {});
  virtual void _offsets_right(const Value& option = {});
  virtual void _offsets_extra_left(const Value& option = {});
  virtual void _offsets_extra_up(const Value& option = {});
  virtual void _offsets_extra_down(const Value& option = {});
  virtual void _offsets_extra_right(const Value& option = {});
  virtual void _offsets_clear(const Value& option = {});
  virtual void changeOffset(const String& anim, const Ref<flixel::math::FlxBasePoint>& change, bool addToUndo = true);
  virtual void clearOffsets(bool addToUndo = true);

  virtual double set_zoom(double value);
  virtual double set___camZoom(double value);
  virtual void _view_zoomin(const Value& option = {});
  virtual void _view_zoomout(const Value& option = {});
  virtual void _view_zoomreset(const Value& option = {});

  HIDDEN Array<String> animNames();  // in the order of the list

 private:
  using Point = flixel::math::FlxBasePoint;
  String rescue();
  void makeMenu();
  void makeWindows();
  void showWhole();
  void showOpenError();
  void moveView();
  void updateInfoText();
  void recordOrder();
  void orderAnims(const Array<String>& names);
  void replay(const Ref<CharacterChange>& change, bool undone);
  void zoomBy(double steps);
  void nudge(double left, double up);
  void dragOffset(double right, double down);
  void addRow(const String& anim, int position);
  template <class Do>
  void eachRow(Do action);
  void showOffset(const String& anim);
  void showFrameOffset();
  void define(const Record& animData);
  void restoreOffsets(const Map<String, Ref<Point>>& offsets);
  String currentAnim();  // the playing animation; if none plays, the highlighted animation
  KnownFiles files_;
  String path_;  // of the character's file
  String autosaveFolder_;
  String leadingComments_ = "";  // XML comments before the file's root element, kept when saving
  Array<String> order_;          // animation names at the last mouse press, to detect that a drag reordered the list
  Ref<Point> mouse_;
  String highlightedAnim_;                   // animation whose row is highlighted
  String dragged_;                           // animation whose offset the mouse drags (with Shift), or null
  Ref<Point> mouseDistance_, offsetChange_;  // movement of the mouse and change of the offset since the drag began
};

}  // namespace jivo::editors::character
