// Wizard for a new song. The first page is for the song's name, tempo and sound files, the second page for what the
// menus show.
#pragma once

#include "flixel/FlxSprite.h"
#include "jivo/editors/ui/UISubstateWindow.h"

namespace flixel::group {
class FlxTypedGroup;
}
namespace jivo::editors::ui {
class UIButton;
class UICheckbox;
class UIColorwheel;
class UIFileExplorer;
class UINumericStepper;
class UITextBox;
}  // namespace jivo::editors::ui

namespace jivo::editors::charter {

// Most widget fields are null until create() has run. The class itself makes only the sound fields
// and the buttons; addSongFields() and addMenuFields() get this object for the rest.
class SongCreationScreen : public ui::UISubstateWindow {
 public:
  using Self = SongCreationScreen;
  void construct(const Function& onSave = {});

  Function onSave;  // called with (SongCreationRecord)
  Ref<ui::UITextBox> songNameTextBox;
  Ref<ui::UINumericStepper> bpmStepper;
  Ref<ui::UINumericStepper> beatsPerMeasureStepper;
  Ref<ui::UINumericStepper> stepsPerBeatStepper;
  Ref<ui::UICheckbox> needsVoicesCheckbox;
  Ref<ui::UIFileExplorer> instExplorer;
  Ref<ui::UIFileExplorer> voicesExplorer;
  Ref<ui::UITextBox> displayNameTextBox;
  Ref<ui::UITextBox> iconTextBox;
  Ref<flixel::FlxSprite> iconSprite;
  Ref<ui::UICheckbox> opponentModeCheckbox;
  Ref<ui::UICheckbox> coopAllowedCheckbox;
  Ref<ui::UIColorwheel> colorWheel;
  Ref<ui::UITextBox> difficulitesTextBox;
  Ref<ui::UIButton> saveButton;
  Ref<ui::UIButton> backButton;
  Ref<ui::UIButton> closeButton;
  Ref<flixel::group::FlxTypedGroup> songDataGroup;
  Ref<flixel::group::FlxTypedGroup> menuDataGroup;
  // Filled in create(). The length also tells next() which page is the last, and
  // updatePagesTexts() how many pages to show in the title.
  Array<Ref<flixel::group::FlxTypedGroup>> pages = Array<Ref<flixel::group::FlxTypedGroup>>::make();
  // Window size for the page with the same index in "pages".
  Array<Ref<flixel::math::FlxBasePoint>> pageSizes = Array<Ref<flixel::math::FlxBasePoint>>::make();
  // Index into pages and pageSizes. A change becomes visible in the next update().
  int curPage = 0;

  void update(double elapsed) override;
  void create() override;
  virtual void refreshPages();
  virtual void updatePagesTexts();
  virtual void updateIcon(const String& icon);
  // Calls onSave, or shows an error and calls nothing if a needed sound file is absent.
  virtual void saveSongInfo();

 private:
  void addSoundFields();
  void askForVoices(bool needed);
  bool hasSounds();
  void next();
  void back();
  // Caption of voicesExplorer, kept because its text depends on needsVoicesCheckbox.
  Ref<ui::UIText> voicesLabel_;
  // Page that was laid out last; differs from curPage only between a click and the next update().
  int shownPage_ = 0;
};

}  // namespace jivo::editors::charter
