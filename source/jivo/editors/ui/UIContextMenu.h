// A list of options that pops up over an editor. Releasing the left mouse button on a row selects the row, but only if
// the button was also pressed on the menu. A press outside closes the menu. See UIState::openContextMenu.
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"
#include "jivo/editors/ui/UIContextMenuOption.h"

namespace flixel {
class FlxSprite;
}

namespace jivo::editors::ui {

class UIContextMenuOptionSpr;
class UISliceSprite;

class UIContextMenu : public backend::MusicBeatSubstate {
 public:
  using Self = UIContextMenu;
  void construct(const Array<UIContextMenuOption>& options, const Function& callback = {}, double x = 0, double y = 0);

  Array<UIContextMenuOption> options;
  // Screen position of the upper left corner, or of the lower left corner if there is no room below.
  double x = 0;
  double y = 0;
  Function callback;  // called with (menu, index, option) when a row is selected
  Ref<flixel::FlxCamera> contextCam;
  Ref<UISliceSprite> bg;
  Array<Ref<UIContextMenuOptionSpr>> contextMenuOptions = Array<Ref<UIContextMenuOptionSpr>>::make();
  Array<Ref<flixel::FlxSprite>> separators = Array<Ref<flixel::FlxSprite>>::make();
  bool __oobDeletion = true;

  void destroy() override;
  void update(double elapsed) override;
  void create() override;
  virtual void select(const UIContextMenuOption& option);
  HIDDEN bool ownsPress() const;  // the left mouse button was pressed on this menu
  // The widget that opened the menu calls this in each frame in which the mouse is on the widget, so that a press on
  // the widget doesn't close the menu.
  void preventOutOfBoxClickDeletion() { __oobDeletion = false; }

 private:
  double scrolled_ = 0;  // in pixels, if the menu is taller than the window
};

}  // namespace jivo::editors::ui
