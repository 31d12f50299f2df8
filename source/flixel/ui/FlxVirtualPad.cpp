/*
 * Builds an on-screen gamepad out of sprite buttons. Construction turns the two mode numbers into
 * button positions in the lower screen corners, has createButton draw and configure a button for
 * the chosen places, and stores it both in its named field and in the D-pad or action group. The
 * two groups are then added to the pad itself. The pad passes no click callbacks, so game code
 * reads the button fields instead, and fields without a button stay null.
 */
#include "flixel/ui/FlxVirtualPad.h"

#include "flixel/FlxG.h"
#include "flixel/util/FlxSpriteUtil.h"

namespace flixel::ui {

using util::FlxSpriteUtil;

void FlxVirtualPad::construct(int dPadMode, int actionMode) {
  FlxTypedSpriteGroup::construct();
  // Without arguments this zeroes the scroll factor, so the pad stays in place on the screen while
  // the camera moves.
  scrollFactor->set();
  dPad = make<FlxSpriteGroup>();
  actions = make<FlxSpriteGroup>();
  constexpr int size = 44;
  const double bottom = FlxG::height, right = FlxG::width;
  // "button" is a reference to a field of the pad, so placing a button also fills that field.
  auto place = [&](const Ref<FlxSpriteGroup>& group, Ref<FlxButton>& button, double x, double y, const char* name) {
    button = createButton(x, y, size, size, name);
    group->add(button);
  };
  // Relies on the numeric order of the modes: from LEFT_RIGHT upwards they have side buttons. FULL
  // forms a cross with left at x 0, up and down at 44 and right at 88, while LEFT_RIGHT closes the
  // gap and puts right at 44.
  const bool sides = dPadMode >= FlxDPadMode::LEFT_RIGHT, full = dPadMode == FlxDPadMode::FULL;
  if (dPadMode == FlxDPadMode::UP_DOWN || dPadMode >= FlxDPadMode::UP_LEFT_RIGHT)
    place(dPad, buttonUp, sides ? size : 0, bottom - size * (full ? 3 : 2), "up");
  if (sides) place(dPad, buttonLeft, 0, bottom - size * (full ? 2 : 1), "left");
  if (sides)
    place(dPad, buttonRight, size * (dPadMode == FlxDPadMode::LEFT_RIGHT ? 1 : 2), bottom - size * (full ? 2 : 1),
          "right");
  if (dPadMode == FlxDPadMode::UP_DOWN || full) place(dPad, buttonDown, full ? size : 0, bottom - size, "down");

  const bool four = actionMode == FlxActionMode::A_B_X_Y;
  if (four) {
    place(actions, buttonY, right - size * 2, bottom - size * 2, "y");
    place(actions, buttonX, right - size, bottom - size * 2, "x");
  }
  // A moves left to make room for its neighbours: with A_B_C the row starts at right - 132, 88 and
  // 44, with A alone at right - 44.
  if (actionMode >= FlxActionMode::A)
    place(actions, buttonA,
          right - size * (four || actionMode == FlxActionMode::A_B ? 2
                          : actionMode == FlxActionMode::A_B_C     ? 3
                                                                   : 1),
          bottom - size, "a");
  if (actionMode >= FlxActionMode::A_B)
    place(actions, buttonB, right - size * (actionMode == FlxActionMode::A_B_C ? 2 : 1), bottom - size, "b");
  if (actionMode == FlxActionMode::A_B_C) place(actions, buttonC, right - size, bottom - size, "c");
  add(dPad);
  add(actions);
}

// Draws the button: an arrow for a direction, a letter for an action, brighter while it is pressed.
Ref<FlxButton> FlxVirtualPad::createButton(double x, double y, int width, int height, const String& name,
                                           const Function& onClick) {
  width = std::clamp(width, 1, 512);
  height = std::clamp(height, 1, 512);
  auto button = make<FlxButton>(x, y, nullptr, onClick);
  auto sheet = make<FlxSprite>();
  // The sheet has three frames side by side. The last argument asks for a bitmap of its own,
  // because the code below draws into it.
  sheet->makeGraphic(width * 3, height, 0, true);
  // The number of quarter turns clockwise from an arrow that points up, or -1 for a button with a
  // letter.
  const int way = name == "up" ? 0 : name == "right" ? 1 : name == "down" ? 2 : name == "left" ? 3 : -1;
  for (int state = 0; state < 3; ++state) {
    const double left = state * width, middleX = left + width / 2.0, middleY = height / 2.0;
    FlxSpriteUtil::drawRoundRect(sheet, left + 1, 1, width - 2, height - 2, 12, 12,
                                 static_cast<int>(state == 2 ? 0xff8090b0 : 0xff404858));
    if (way < 0) continue;
    auto arrow = Array<Ref<FlxBasePoint>>::make();
    for (auto [dx, dy] : {std::pair(0.0, -0.25), std::pair(0.22, 0.15), std::pair(-0.22, 0.15)}) {
      Ref<FlxBasePoint> corner = make<FlxBasePoint>(dx * width, dy * height);
      // Rotated around the origin first, then moved to the middle of the frame. For "right" at
      // size 44, the tip (0, -11) turns into (11, 0).
      arrow.push(corner->rotateByDegrees(way * 90)->add(middleX, middleY));
    }
    FlxSpriteUtil::drawPolygon(sheet, arrow, -1);
  }
  button->loadGraphic(sheet->graphic.value, true, width, height);
  if (way < 0) {
    button->text = name.toUpperCase();
    button->label->color = 0xffffff;
  }
  button->alpha = 0.75;
  button->moves = false;
  button->solid = false;
  return button;
}

void FlxVirtualPad::destroy() {
  // The base class runs first. Dropping the references afterwards leaves the fields null, as for
  // buttons that the pad doesn't have.
  FlxTypedSpriteGroup::destroy();
  dPad = actions = nullptr;
  buttonA = buttonB = buttonC = buttonX = buttonY = buttonLeft = buttonUp = buttonRight = buttonDown = nullptr;
}

}  // namespace flixel::ui
