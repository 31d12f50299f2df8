/*
 * Shows a dialog on a camera of its own over the paused editor. The blur shader is made in
 * construct(), handed to dialog::open() in create() and given up to dialog::close() in destroy(),
 * so these steps depend on each other in this order.
 */
#include "jivo/editors/ui/UISubstateWindow.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/ui/DialogCamera.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UISliceSprite.h"
#include "jivo/editors/ui/UIText.h"

namespace jivo::editors::ui {

using flixel::FlxG;

void UISubstateWindow::construct(bool scriptsAllowed, const String& scriptName) {
  blurShader = dialog::makeBlur();
  MusicBeatSubstate::construct(scriptsAllowed, scriptName);
}

void UISubstateWindow::create() {
  MusicBeatSubstate::create();
  camera = subCam = dialog::open(camShaders, blurShader);
  add(windowSpr = make<UISliceSprite>(0, 0, winWidth, winHeight, "editors/ui/normal-popup"));
  add(titleSpr = make<UIText>(25, 0, winWidth - 50, winTitle));
  // Centers the title in the 30 pixels of the title bar: a text 20 pixels high gets y = 5.
  titleSpr->y = (30 - titleSpr->height) / 2;
}

void UISubstateWindow::onSubstateOpen() {
  MusicBeatSubstate::onSubstateOpen();
  parent->persistentUpdate = false;
  parent->persistentDraw = true;
}

void UISubstateWindow::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  if (!touched && FlxG::mouse->justPressed) {
    touched = true;
    SaveWarning::updateGuard();
  }
  // The window stays at (0, 0) and the camera moves instead. With a screen 1280 wide and a window
  // 560 wide, scroll.x is -360, so the window appears at x = 360.
  subCam->scroll->set(std::trunc((windowSpr->bWidth - FlxG::width) * 0.5),
                      std::trunc((windowSpr->bHeight - FlxG::height) * 0.5));
}

// Doesn't use dialog::trySave(), because trySave() also returns false after a script error. Saving may run scripts of
// the edited object, and the input is saved even if these scripts fail.
bool UISubstateWindow::saveAndClose() {
  // save() returns no result here, so a refusal shows only as a change of this counter.
  const int refused = dialog::refusals;
  save();
  if (dialog::refusals != refused) return false;
  close();
  return true;
}

void UISubstateWindow::destroy() {
  MusicBeatSubstate::destroy();
  dialog::close(subCam, camShaders, std::exchange(blurShader, nullptr));
  SaveWarning::updateGuard();
}

}  // namespace jivo::editors::ui
