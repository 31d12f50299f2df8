/*
 * Builds a menu on a camera of its own and handles it until it closes. create stacks rows and
 * separators downwards, then gives them a common width and moves everything onto the screen.
 * update fades the menu in, scrolls it and decides whether to close it. A row asks ownsPress and
 * then calls select, which runs the callbacks before closing.
 */
#include "jivo/editors/ui/UIContextMenu.h"

#include "flixel/FlxG.h"
#include "flixel/input/keyboard/FlxKey.h"
#include "flixel/input/keyboard/FlxKeyboard.h"
#include "flixel/input/mouse/FlxMouse.h"
#include "flixel/system/scaleModes/BaseScaleMode.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/backend/system/framerate/Framerate.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/ui/UIContextMenuOptionSpr.h"
#include "jivo/editors/ui/UIState.h"

namespace jivo::editors::ui {

using backend::system::framerate::Framerate;
using backend::utils::CoolUtil;
using flixel::FlxG;
using flixel::FlxSprite;

// Whether the menu overlaps the frame rate counters. The counters are drawn above everything, so neither the counters
// nor the menu could be read.
static bool coversCounters(const Ref<UISliceSprite>& menu) {
  constexpr double kWidth = 130, kHeight = 85;  // of the counters' text: the text fields are larger
  const auto& counters = Framerate::instance;
  const auto& scale = FlxG::scaleMode->scale;
  // The menu's position is scaled to window pixels first. Only the right and lower edges of the
  // counters are compared, which relies on their being in the upper left corner.
  return menu->x * scale->x < counters->x + kWidth && menu->y * scale->y < counters->y + kHeight;
}

void UIContextMenu::construct(const Array<UIContextMenuOption>& options, const Function& callback, double x, double y) {
  MusicBeatSubstate::construct();
  this->options = options ? options : Array<UIContextMenuOption>::make();
  this->callback = callback;
  this->x = x;
  this->y = y;
}

void UIContextMenu::create() {
  MusicBeatSubstate::create();
  camera = contextCam = backend::overlayCamera();
  contextCam->alpha = 0;
  // The menu starts 7.5 pixels too high and slides down, because update eases the scroll position
  // to 0.
  contextCam->scroll->set(0, 7.5);

  bg = make<UISliceSprite>(x, y, 100, 100, "editors/ui/context-bg");
  bg->camera = contextCam;
  add(bg);
  double bottom = y + 4;
  int width = bg->bWidth - 8;
  for (const UIContextMenuOption& option : options) {
    if (!option) {
      Ref<FlxSprite> line = make<FlxSprite>(x + 8, bottom + 2);
      line->makeGraphic(1, 1);
      line->alpha = 0.3;
      separators.push(line);
      add(line);
      bottom += 5;
      continue;
    }
    auto row = make<UIContextMenuOptionSpr>(x + 4, bottom, option, this);
    row->camera = contextCam;
    bottom += row->bHeight;
    width = std::max(width, row->bWidth);
    contextMenuOptions.push(row);
    add(row);
    // The copy shares the option's record. The row is stored before onCreate runs, so the callback
    // can already find it there.
    UIContextMenuOption(option).set("button"_s, row);
    if (Function onCreate = option.onCreate()) onCreate(row);
  }

  for (const Ref<UIContextMenuOptionSpr>& row : contextMenuOptions) row->bWidth = width;
  for (const Ref<FlxSprite>& line : separators) {
    // Scaling works around the centre; updateHitbox makes the line start at its x again.
    line->scale->set(width - 8, 1);
    line->updateHitbox();
  }
  bg->bWidth = width + 8;
  bg->bHeight = static_cast<int>(bottom - y + 4);
  // Moves the menu onto the screen, so that every row can be clicked.
  const double left = std::clamp<double>(x + bg->bWidth - FlxG::width, 0, std::max(x, 0.0));
  // Opens the menu upwards if there is no room below, but not beyond the top. With a screen height
  // of 720, a menu 200 high at y 600 moves to 400, and one 650 high at 150 moves to 0.
  const double up = y + bg->bHeight > FlxG::height ? std::min<double>(bg->bHeight, std::max(y, 0.0)) : 0;
  for (const Ref<flixel::FlxBasic>& member : members)
    if (Ref<FlxSprite> sprite = member.as<FlxSprite>()) sprite->setPosition(sprite->x - left, sprite->y - up);
}

void UIContextMenu::update(double elapsed) {
  Framerate::isOverMenu = Framerate::isLoaded && coversCounters(bg);
  // The exchange sets the flag again, so a call of preventOutOfBoxClickDeletion holds for one
  // update only.
  const bool outside = std::exchange(__oobDeletion, true) && FlxG::mouse->justPressed && !bg->hoveredByChild;
  if (outside || FlxG::keys->justPressed->check(flixel::input::keyboard::FlxKey::ESCAPE)) close();
  MusicBeatSubstate::update(elapsed);
  // This is 0 if the menu fits, and then the wheel has no effect. A menu that ends at 900 on a
  // screen 720 high scrolls by up to 180, three steps of 60.
  const double below = std::max(bg->y + bg->bHeight - FlxG::height, 0.0);
  scrolled_ = std::clamp(scrolled_ - 60.0 * FlxG::mouse->wheel, 0.0, below);
  contextCam->scroll->y = CoolUtil::fpsLerp(contextCam->scroll->y, scrolled_, 0.5);
  contextCam->alpha = CoolUtil::fpsLerp(contextCam->alpha, 1, 0.25);
}

bool UIContextMenu::ownsPress() const {
  const Ref<UIState> state = UIState::state;
  return state && state->pressedSprite && members.contains(state->pressedSprite);
}

void UIContextMenu::select(const UIContextMenuOption& option) {
  const int index = options.indexOf(option);
  if (Function onSelect = option.onSelect()) onSelect(option);
  if (callback) callback(this, index, option);
  if (option.closeOnSelect()) close();
}

void UIContextMenu::destroy() {
  MusicBeatSubstate::destroy();
  // Only update sets this otherwise, and it no longer runs for this menu.
  Framerate::isOverMenu = false;
  FlxG::cameras->remove(contextCam);
  // Another menu may already have taken this one's place, and its entry must stay.
  if (Ref<UIState> state = UIState::state; state && state->curContextMenu.get() == this)
    state->curContextMenu = nullptr;
}

}  // namespace jivo::editors::ui
