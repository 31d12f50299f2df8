/*
 * Lists each event type once as a button with an icon, in a scrolling area drawn by its own
 * camera. The rows have fixed positions in that camera's space, and scroll() moves only the
 * camera. Each update() aligns the camera with the window before scrolling. Choosing a row closes
 * the dialog and passes the name to the callback.
 */
#include "jivo/editors/charter/CharterEventTypeSelection.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/math/FlxMath.h"
#include "flixel/util/Alive.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/chart/EventsData.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/charter/CharterEvent.h"
#include "jivo/editors/ui/DialogCamera.h"
#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UIWindow.h"

namespace jivo::editors::charter {

using backend::chart::EventsData;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::util::whileAlive;
using namespace ui;

// The list is 16 * 32 = 512 pixels high and ends at 41 + 512 = 553. The Cancel button follows
// after a margin of 10, at 605 - 42 = 563.
static constexpr int kRow = 32, kRowsSeen = 16, kMargin = 10, kTop = 41;

void CharterEventTypeSelection::construct(const Function& callback) {
  UISubstateWindow::construct();
  this->callback = callback;
}

void CharterEventTypeSelection::create() {
  winTitle = "Choose an event type...";
  UISubstateWindow::create();
  const int width = winWidth - 2 * kMargin, height = kRow * kRowsSeen;
  buttonCameras = backend::overlayCamera(0, 0, width, height);
  buttonsBG = make<UIWindow>(kMargin, kTop, width, height, "");
  buttonsBG->frames = backend::assets::Paths::getFrames("editors/ui/inputbox");
  add(buttonsBG);

  auto names = Array<String>::make();
  for (const String& name : EventsData::eventsList)
    if (!names.contains(name)) names.push(name);
  for (const String& name : names) addRow(name);

  windowSpr->bHeight = 605;
  add(make<UIButton>(kMargin, 605 - 42, "Cancel", Function(this, &UISubstateWindow::close), width));
  for (auto [arrow, text] : {std::pair(&upIndicator, "↑"), std::pair(&downIndicator, "↓")}) {
    *arrow = make<UIText>(0, 0, 0, text, 18);
    (*arrow)->camera = buttonCameras;
    (*arrow)->scrollFactor->set();
    (*arrow)->borderSize = 2;
    add(*arrow);
  }
}

void CharterEventTypeSelection::addRow(const String& name) {
  auto choose = [this, name] {
    close();
    callback(name);
  };
  // The position comes from the number of rows so far, so the row must be pushed after this: the
  // third row gets y = 64.
  auto row = make<UIButton>(0, kRow * buttons.length(), name, whileAlive(this, choose), buttonsBG->bWidth);
  row->autoAlpha = false;
  row->camera = buttonCameras;
  add(row);
  buttons.push(row);
  auto icon = CharterEvent::generateEventIcon(Record{{"name", name}, {"time", 0}, {"params", Array<Value>::make()}});
  // The centring below needs the height that this sets.
  icon->updateHitbox();
  icon->camera = buttonCameras;
  icon->setPosition(row->x + 8, row->y + std::fabs(row->bHeight - icon->height) * 0.5);
  add(icon);
}

void CharterEventTypeSelection::update(double elapsed) {
  UISubstateWindow::update(elapsed);
  sinner += elapsed;
  // Rows outside the visible part still exist, so without this they could react to a mouse that is
  // elsewhere in the dialog.
  for (const Ref<UIButton>& row : buttons) row->selectable = buttonsBG->hovered;
  ui::dialog::alignCamera(buttonCameras, subCam, buttonsBG->x, buttonsBG->y);
  scroll();
}

// Needs at least one row. If the last row ends at 640, the camera can scroll by 640 - 512 = 128
// pixels. If all rows fit, it doesn't move.
void CharterEventTypeSelection::scroll() {
  const Ref<UIButton> last = buttons.last();
  const double height = buttonsBG->bHeight, most = last->y + last->bHeight - height;
  if (most > 0) {
    const double wheel = buttonsBG->hovered ? FlxG::mouse->wheel * 12 : 0;
    buttonCameras->scroll->y = std::clamp<double>(buttonCameras->scroll->y - wheel, 0, most);
  }
  const double seen = buttonCameras->scroll->y, nod = 4 * flixel::math::FlxMath::fastSin(2 * sinner);
  auto place = [&](const Ref<UIText>& arrow, double y, bool shown) {
    arrow->setPosition(buttonsBG->bWidth / 2.0 - arrow->width / 2, y);
    arrow->alpha = CoolUtil::fpsLerp(arrow->alpha, shown, 1.0 / 3);
  };
  // The up arrow fades in once more than one full row is scrolled away. The opposite signs of nod
  // make the two arrows move as mirror images.
  place(upIndicator, 22 + nod, seen > kRow);
  // Fades out as soon as the last row starts to show: with that row at y = 608, once the scroll
  // position exceeds 608 - 512 = 96.
  place(downIndicator, height - downIndicator->height - 22 - nod, seen + height <= last->y);
}

void CharterEventTypeSelection::destroy() {
  UISubstateWindow::destroy();
  // The camera is removed only after the rows and icons that draw to it are gone.
  FlxG::cameras->remove(std::exchange(buttonCameras, nullptr));
}

}  // namespace jivo::editors::charter
