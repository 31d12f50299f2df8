/*
 * Shows a marker's events as rows and builds input fields for the selected one from the parameter
 * list of its type. changeTab() is the centre: it stores the input of the old selection, rebuilds
 * the fields and remembers what they show. saveCurTab() compares against that to find the player's
 * changes. Rows and the events array refer to the same event records, so saveEvents() can collect
 * the edited events from the rows and hand them to the marker.
 */
#include "jivo/editors/charter/CharterEventScreen.h"

#include "flixel/group/FlxTypedGroup.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxColor.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/CharterEventTypeSelection.h"
#include "jivo/editors/charter/EachTrack.h"
#include "jivo/editors/charter/EventButton.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UICheckbox.h"
#include "jivo/editors/ui/UIColorwheel.h"
#include "jivo/editors/ui/UIDropDown.h"
#include "jivo/editors/ui/UINumericStepper.h"

namespace jivo::editors::charter {

using backend::chart::ChartEvent;
using backend::chart::EventParamInfo;
using backend::chart::EventParamType;
using backend::chart::EventsData;
using backend::utils::CoolUtil;
using flixel::FlxBasic;
using flixel::math::FlxPoint;
using flixel::util::whileAlive;
using namespace ui;

static constexpr int kListWidth = 75, kLeft = kListWidth + 15, kAllDecimals = 6;
static constexpr int kMostRows = 200;  // limit for damaged files with far more events, which are kept but not shown

// Copies each event and its parameter array, so that replacing a parameter in a copy leaves the
// source as it was. The values inside the array aren't copied themselves.
static Array<ChartEvent> copyOf(const Array<ChartEvent>& events) {
  auto copies = Array<ChartEvent>::make();
  for (const ChartEvent& event : events) {
    copies.push(event.copy());
    copies.last().set("params"_s, event.params().copy());
  }
  return copies;
}

void CharterEventScreen::construct(double step, const Ref<CharterEvent>& chartEvent) {
  UISubstateWindow::construct();
  this->step = step;
  this->chartEvent = chartEvent;
}

void CharterEventScreen::create() {
  creating_ = !chartEvent;
  // This marker is only a holder for the step and the events. It reaches the editor in
  // saveEvents(), so closing the dialog without saving leaves nothing behind.
  if (creating_) chartEvent = make<CharterEvent>(step);
  winTitle = creating_ ? "Create Event Group" : "Edit Event Group";
  winWidth = 960;
  UISubstateWindow::create();
  pausePlayback();

  // Of 250 events, the first 200 get copies and rows. saveEvents() appends the other 50 unchanged.
  events = copyOf(chartEvent->events.slice(0, kMostRows));
  eventsList = make<UIButtonList>(0, 0, kListWidth, winHeight, "", FlxPoint::get(73, 40), nullptr, 0);
  eventsList->drawTop = false;
  eventsList->addButton->callback = whileAlive(this, [this] {
    openSubState(make<CharterEventTypeSelection>(whileAlive(this, [this](const String& name) { addEvent(name); })));
  });
  for (const ChartEvent& event : events) addRow(event);
  add(eventsList);
  add(paramsPanel = make<flixel::group::FlxTypedGroup>());
  std::tie(saveButton, closeButton) = dialog::addEnding(this, Function(this, &CharterEventScreen::saveEvents));
  add(eventName = make<UIText>(kLeft, 41, 0, "", 24));
  // Must come last, because it fills eventName and paramsPanel. Nothing is stored by this call, as
  // curEvent is still -1. For a marker without events it shows "No event".
  changeTab(0);
}

void CharterEventScreen::update(double elapsed) {
  UISubstateWindow::update(elapsed);
  paramsPanel->visible = true;
}

void CharterEventScreen::addRow(const ChartEvent& event) {
  const int id = eventsList->buttons->members.length();
  eventsList->add(make<EventButton>(event, CharterEvent::generateEventIcon(event), id, this, eventsList));
}

void CharterEventScreen::addEvent(const String& name) {
  const double time = Charter::instance->tempo.timeAt(chartEvent->step);
  // The parameters start empty. changeTab() then shows the defaults, and saveCurTab() writes them
  // because nothing is stored yet.
  events.push(Record{{"time", time}, {"params", Array<Value>::make()}, {"name", name}});
  addRow(events.last());
  changeTab(events.length() - 1);
}

void CharterEventScreen::removeEvent(const ChartEvent& event) {
  const int id = events.indexOf(event);
  // Input for another event is stored before the removal shifts the indexes. Input for the removed
  // event is dropped.
  if (id != curEvent) saveCurTab();
  events.removeAt(id);
  // Doesn't save, because curEvent may now point to a different event than the fields do. The
  // event that moved into the gap gets selected: after removing index 1 of three, that is the
  // former index 2. After removing the last one, nothing is selected.
  changeTab(id, false);
}

void CharterEventScreen::changeTab(int id, bool save) {
  if (save) saveCurTab();
  paramsFields.clear();
  paramsPanel->visible = false;  // until update() has positioned the labels on the fields
  // Loops over a copy, because remove() changes the member list.
  for (const Ref<FlxBasic>& member : paramsPanel->members.copy()) {
    paramsPanel->remove(member, true);
    member->destroy();
  }
  curEvent = id >= 0 && id < events.length() ? id : -1;
  const ChartEvent event = curEvent >= 0 ? events[id] : ChartEvent();
  eventName->text = event ? event.name() : "No event"_s;
  for (const Ref<FlxBasic>& member : eventsList->buttons->members)
    if (auto row = member.as<EventButton>()) row->alpha = !rowClicked || !event || row->event == event ? 1 : 0.25;
  if (!event) return;

  double y = eventName->y + eventName->height + 10;
  const Array<Value> params = event.params();
  int place = 0;
  for (const EventParamInfo& param : EventsData::getEventParams(event.name())) {
    // The place advances for invalid parameters too, and these add a null field below. Index i
    // therefore means the same parameter in params, paramsFields and shown_.
    const Value given = params[place++];
    Ref<UISprite> field;
    if (param && param.type()) {
      // A checkbox gets the parameter's name as its own text, so it needs no separate label.
      if (param.type() != EventParamType::TBool()) {
        auto label = make<UIText>(kLeft, y, 0, param.name());
        paramsPanel->add(label);
        y += label->height + 4;
      }
      paramsPanel->add(field = makeField(param, CoolUtil::getDefault(given, param.defValue()), y));
      auto box = field.as<UISliceSprite>();
      y += box ? box->bHeight + 4 : field->height + 6;
    }
    paramsFields.push(field);
  }
  // Read back from the fields instead of taken from params. If a field shows a stored value
  // differently, for example rounded, that difference doesn't count as a change by the player.
  shown_ = readFields();
}

Ref<UISprite> CharterEventScreen::makeField(const EventParamInfo& param, const Value& value, double y) {
  const EventParamType& type = *param.type();
  // Optional arguments of the parameter type. Argument 2 falls back to 1, and argument 3, the
  // decimals of a TFloat, to 6. Arguments 0 and 1 are passed on even if null.
  auto limit = [&](int argument) { return type.get<Null<double>>(argument); };
  auto number = [&](int precision) {
    return make<UINumericStepper>(kLeft, y, value.toFloat(), limit(2).value_or(1), precision, limit(0), limit(1));
  };
  const String& kind = type.name();
  if (kind == "TBool"_s) return make<UICheckbox>(kLeft, y, param.name(), value.to<bool>());
  if (kind == "TInt"_s) return number(0);
  if (kind == "TFloat"_s) return number(limit(3) ? static_cast<int>(*limit(3)) : kAllDecimals);
  if (kind == "TColorWheel"_s) {
    const Null<int> color = CoolUtil::getColorFromDynamic(value);
    return make<UIColorwheel>(kLeft, y, color ? *color : -1);
  }
  // The event stores the index of the strum line, while the labels count from 1: value 0 selects
  // "Strumline #1".
  if (kind == "TStrumLine"_s) {
    auto lines = Array<String>::make();
    for (const Ref<FlxBasic>& member : Charter::instance->strumLines->members)
      if (auto line = member.as<CharterStrumline>())
        lines.push("Strumline #"_s + Value(lines.length() + 1).toString() + " ("_s +
                   Value(line->strumLine.characters()[0]).toString() + ")"_s);
    return make<UIDropDown>(kLeft, y, 320, 32, lines, value.toInt());
  }
  const String text = value.isNull() ? ""_s : value.toString();
  // Types not handled above are edited as plain text.
  if (kind != "TDropDown"_s) return make<UITextBox>(kLeft, y, text);
  const auto options = type.get<Array<String>>(0);
  return make<UIDropDown>(kLeft, y, 320, 32, options, options.indexOf(text));
}

// With isPlace, a drop-down yields its index, as strum lines need, otherwise the text of the
// option. A stepper without decimals yields an int, so whole numbers aren't stored as floats. A
// null field yields null.
static Value valueOf(const Ref<UISprite>& field, bool isPlace) {
  if (auto list = field.as<UIDropDown>()) return isPlace ? Value(list->index) : Value(list->options[list->index]);
  if (auto number = field.as<UINumericStepper>()) {
    const double value = dialog::commitInput(number);
    return number->precision == 0 ? Value(static_cast<int>(value)) : Value(value);
  }
  if (auto text = field.as<UITextBox>()) return text->label->text.get();
  if (auto box = field.as<UICheckbox>()) return box->checked;
  if (auto wheel = field.as<UIColorwheel>()) return wheel->curColor;
  return {};
}

// Needs a selected event, because the type of that event tells which drop-downs stand for strum
// lines.
Array<Value> CharterEventScreen::readFields() {
  const Array<EventParamInfo> params = EventsData::getEventParams(events[curEvent].name());
  auto values = Array<Value>::make();
  for (int i = 0; i < paramsFields.length(); ++i)
    values.push(valueOf(paramsFields[i], params[i] && params[i].type() == EventParamType::TStrumLine()));
  return values;
}

// Writes the input to the selected event. Parameters that the player didn't change keep their value, even if their
// field is missing or can't show the value.
void CharterEventScreen::saveCurTab() {
  if (curEvent < 0) return;
  ChartEvent event = events[curEvent];
  // The stored array is replaced by an edited copy, not changed in place. With stored values [5]
  // and a second parameter whose default is 1, saving untouched fields gives [5, 1]: the 5 stays,
  // and the missing value is filled in.
  const Array<Value> params = event.params().copy(), entered = readFields();
  for (int i = 0; i < entered.length(); ++i)
    if (entered[i] != shown_[i] || !CoolUtil::isNotNull(params[i])) params.object()->set(i, entered[i]);
  event.set("params"_s, params);
  // The next save then compares with what is already stored.
  shown_ = entered;
}

void CharterEventScreen::saveEvents() {
  saveCurTab();
  Ref<Charter> editor = Charter::instance;
  auto ordered = Array<ChartEvent>::make();
  // The order of the rows decides the order in the chart.
  for (const Ref<FlxBasic>& member : eventsList->buttons->members)
    if (auto row = member.as<EventButton>()) ordered.push(row->event);
  for (const ChartEvent& event : chartEvent->events.slice(kMostRows)) ordered.push(event);
  // An existing marker without events is deleted. A new one is simply never created.
  if (ordered.isEmpty()) {
    if (!creating_) editor->deleteSelection({chartEvent});
    return;
  }
  // The marker gets a new array, so this one still holds the earlier state for undo.
  const Array<ChartEvent> before = chartEvent->events;
  chartEvent->events = ordered;
  chartEvent->refreshEventIcons();
  if (creating_) {
    editor->createSelection({chartEvent});
    return;
  }
  // The edited events may include tempo changes.
  editor->updateBPMEvents();
  // The undo entry gets its own copies, so later edits of the marker's events can't alter it.
  Charter::undos->addToUndo(CharterChange::CEditEvent(chartEvent, before, copyOf(ordered)));
}

}  // namespace jivo::editors::charter
