// Input fields for a strum line and their layout, shared by CharterStrumlineScreen and StrumLineButton. Include this
// file only in the .cpp files of these classes.
#pragma once

#include "flixel/util/Alive.h"
#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UICheckbox.h"
#include "jivo/editors/ui/UIDropDown.h"
#include "jivo/editors/ui/UINumericStepper.h"

namespace jivo::editors::charter {

using backend::chart::ChartStrumLine;

constexpr Null<double> kNoLimit;
inline const Array<String> kPositions{"DAD", "BOYFRIEND", "GIRLFRIEND"};

// Creates the input fields. "chartSpeed" returns the chart's scroll speed, which is shown for strum lines without a
// scroll speed of their own.
template <class Owner, class Speed>
void makeLineFields(Owner* owner, const ChartStrumLine& line, Speed chartSpeed) {
  using namespace ui;
  const String position = line.get<String>("position"_s);
  owner->typeDropdown = make<UIDropDown>(0, 0, 200, 32, Array<String>{"OPPONENT", "PLAYER", "ADDITIONAL"}, line.type());
  owner->stagePositionDropdown =
      make<UIDropDown>(0, 0, 200, 32, kPositions, position ? kPositions.indexOf(position.toUpperCase()) : line.type());
  owner->hudScaleStepper = make<UINumericStepper>(0, 0, line.strumScale(), 0.001, 2, kNoLimit, kNoLimit, 74);
  owner->hudXStepper = make<UINumericStepper>(0, 0, line.strumLinePos(), 0.01, 2, 0.0, 2.0, 84);
  const Array<double> place = line.strumPos();
  owner->hudYStepper = make<UINumericStepper>(0, 0, place ? place[1] : 50, 0.001, 2, kNoLimit, kNoLimit, 84);
  // If the x position is the default of the old type, it changes to the default of the new type.
  owner->typeDropdown->onChange = flixel::util::whileAlive(owner, [owner, old = line.type()](int type) mutable {
    const auto usual = [](int of) { return ChartStrumLine(Record{{"type", of}}).strumLinePos(); };
    if (owner->hudXStepper->value == usual(std::exchange(old, type))) owner->hudXStepper->value = usual(type);
  });
  owner->visibleCheckbox = make<UICheckbox>(0, 0, "Visible?", line.visible());

  const Null<double> speed = line.scrollSpeed();
  owner->scrollSpeedStepper = make<UINumericStepper>(0, 0, speed ? *speed : chartSpeed(), 0.1, 2, 0.0, 10.0, 82);
  owner->scrollSpeedStepper->selectable = static_cast<bool>(speed);
  owner->usesChartscrollSpeed = make<UICheckbox>(0, 0, "Uses charts scroll speed?", !speed);
  owner->usesChartscrollSpeed->onChecked = flixel::util::whileAlive(owner, [owner, chartSpeed](bool checked) {
    if (checked) owner->scrollSpeedStepper->value = chartSpeed();
    owner->scrollSpeedStepper->selectable = !checked;
  });
}

// Calls action(field, x, y, caption) for each field. x and y are relative to the field "Type"; "caption" may be null.
template <class Owner, class Do>
void eachLineField(Owner* owner, Do action) {
  action(owner->typeDropdown, 0, 0, "Type");
  action(owner->stagePositionDropdown, 194, 0, "Stage Position");
  action(owner->hudScaleStepper, 0, 64, "Scale");
  action(owner->hudXStepper, 74, 64, "Hud Position (X [Ratio 0-1],Y)");
  action(owner->hudYStepper, 152, 64, nullptr);
  action(owner->visibleCheckbox, 246, 73, nullptr);
  action(owner->scrollSpeedStepper, 0, 128, "Scroll Speed");
  action(owner->usesChartscrollSpeed, 104, 135, nullptr);
}

template <class Owner>
void readLineFields(Owner* owner, ChartStrumLine line) {
  line.set("type"_s, owner->typeDropdown->index);
  // Keeps a position that isn't in the list: stages may define other positions.
  if (const String position = kPositions[owner->stagePositionDropdown->index])
    line.set("position"_s, position.toLowerCase());
  line.set("strumLinePos"_s, dialog::commitInput(owner->hudXStepper));
  line.set("strumPos"_s, Array<double>{0, dialog::commitInput(owner->hudYStepper)});
  line.set("strumScale"_s, dialog::commitInput(owner->hudScaleStepper));
  line.set("visible"_s, owner->visibleCheckbox->checked);
  const double speed = dialog::commitInput(owner->scrollSpeedStepper);
  line.set("scrollSpeed"_s, owner->usesChartscrollSpeed->checked ? Value() : Value(speed));
}

}  // namespace jivo::editors::charter
