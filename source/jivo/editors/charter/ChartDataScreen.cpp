/*
 * Edits the stage and scroll speed of a chart and records the edit as one undo step. create()
 * fills the inputs from the data given to construct(), whereas saveInfo() writes to
 * Charter::currentChart(). It captures the state before and after its changes and puts both into
 * the undo entry.
 */
#include "jivo/editors/charter/ChartDataScreen.h"

#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/EachTrack.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIAutoCompleteTextBox.h"
#include "jivo/editors/ui/UINumericStepper.h"
#include "jivo/game/Stage.h"

namespace jivo::editors::charter {

void ChartDataScreen::construct(const ChartData& data) {
  UISubstateWindow::construct();
  this->data = data;
}

void ChartDataScreen::create() {
  pausePlayback();
  winTitle = "Chart Properties";
  winWidth = 420, winHeight = 230;
  UISubstateWindow::create();

  const double y = dialog::addHeading(this, "Edit Chart Data") + 38;
  stageTextBox = make<ui::UIAutoCompleteTextBox>(20, y, data.get("stage"_s, ""_s), 200);
  stageTextBox->suggestItems = dialog::names<game::Stage>();
  dialog::caption(stageTextBox, "Stage");
  add(stageTextBox);
  scrollSpeedStepper =
      make<ui::UINumericStepper>(stageTextBox->x + 226, y, data.get<double>("scrollSpeed"_s), 0.1, 2, 0.0, 10.0, 82);
  dialog::caption(scrollSpeedStepper, "Scroll Speed");
  add(scrollSpeedStepper);

  std::tie(saveButton, closeButton) = dialog::addEnding(this, Function(this, &ChartDataScreen::saveInfo));
}

void ChartDataScreen::saveInfo() {
  ChartData chart = Charter::currentChart();
  const Ref<Charter> editor = Charter::instance;
  // Without an editor instance this is empty, and no strum line's speed is touched.
  const auto heads =
      editor ? editor->strumLines->members.as<Ref<CharterStrumline>>() : Array<Ref<CharterStrumline>>::make();
  // Reads the live values at each call, so the same lambda gives both sides of the undo step. The
  // speeds are in the order of the strum lines.
  auto state = [&] {
    auto speeds = Array<Value>::make();
    for (const Ref<CharterStrumline>& head : heads) speeds.push(head->strumLine["scrollSpeed"_s]);
    return Record{{"stage", chart["stage"_s]}, {"speed", chart["scrollSpeed"_s]}, {"speeds", speeds}};
  };
  const Record before = state();
  // Kept because the chart's field is overwritten before the strum lines are compared with it. If
  // the speed changes from 2 to 3, a line at 2 becomes 3 and a line at 2.5 keeps its speed. If the
  // chart had no speed, no line changes.
  const Value old = chart["scrollSpeed"_s];
  chart.set("stage"_s, stageTextBox->label->text.get());
  chart.set("scrollSpeed"_s, dialog::commitInput(scrollSpeedStepper));
  // In new charts, each strum line has its own scroll speed, which is equal to the chart's speed. If the two speeds are
  // still equal, the strum line's speed changes together with the chart's speed.
  for (const Ref<CharterStrumline>& head : heads)
    if (!old.isNull() && head->strumLine["scrollSpeed"_s] == old)
      head->strumLine.set("scrollSpeed"_s, chart["scrollSpeed"_s]);
  // Has to come after the loop, or the second state would lack the strum lines' new speeds.
  Charter::undos->addToUndo(CharterChange::CEditChartData(before, state()));
}

}  // namespace jivo::editors::charter
