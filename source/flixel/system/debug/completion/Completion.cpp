/*
 * Completes names typed into the debug console. Each change of the input makes the handler split
 * off the last, unfinished name as the filter and collect candidates: the members of the
 * expression before a dot, or else the interpreter's variables. The list keeps those that start
 * with the filter and shows a scrolling part of them in a fixed set of rows. Choosing one calls
 * completed, through which the handler replaces the unfinished name in the input.
 */
#include "flixel/system/debug/completion/Completion.h"

#include "flixel/system/debug/console/Console.h"
#include "openfl/events/Event.h"
#include "openfl/text/TextField.h"
#include "runtime/Reflect.h"
#include "runtime/Type.h"

namespace flixel::system::debug::completion {

using openfl::text::TextField;

void CompletionListEntry::construct() {
  Sprite::construct();
  label_ = make<TextField>();
  label_->width = WIDTH;
  label_->height = HEIGHT;
  label_->selectable = false;
  label_->mouseEnabled = false;
  label_->defaultTextFormat = make<openfl::text::TextFormat>(String(), 11, 0xffffff);
  addChild(label_);
  set_selected(false);
}

void CompletionListEntry::setItem(const String& item) {
  label_->text = item ? item : ""_s;
  // A null item hides the row, which is how select() blanks rows past the end of the list.
  visible = static_cast<bool>(item);
}

bool CompletionListEntry::set_selected(bool value) {
  selected.value = value;
  auto pen = graphics.get();
  pen->clear();
  pen->beginFill(value ? 0x6080b0 : 0x202028);
  pen->drawRect(0, 0, WIDTH, HEIGHT);
  pen->endFill();
  return value;
}

void CompletionListScrollBar::construct(double newX, double newY, double newWidth, double newHeight) {
  Sprite::construct();
  x = newX;
  y = newY;
  width_ = newWidth;
  height_ = newHeight;
}

void CompletionListScrollBar::updateHandle(int first, int shown, int all) {
  visible = all > shown;
  auto pen = graphics.get();
  pen->clear();
  if (!visible) return;
  pen->beginFill(0x8090b0);
  // With 40 names, 10 shown and the first at 20, the handle starts at half the height and is a
  // quarter of it tall.
  pen->drawRect(0, height_ * first / all, width_, height_ * shown / all);
  pen->endFill();
}

void CompletionList::construct(int capacity) {
  Sprite::construct();
  // At least one row is needed: with none, the lower limit for first_ in select() would exceed the
  // upper one.
  for (int i = 0; i < std::clamp(capacity, 1, 100); ++i) {
    auto entry = make<CompletionListEntry>();
    entry->y = i * CompletionListEntry::HEIGHT;
    addChild(entry);
    entries_.push_back(entry);
  }
  scrollBar_ = make<CompletionListScrollBar>(CompletionListEntry::WIDTH, 0, 5,
                                             static_cast<double>(entries_.size()) * CompletionListEntry::HEIGHT);
  addChild(scrollBar_);
  visible = false;
}

void CompletionList::show(double newX, const Array<String>& names) {
  x = newX;
  all_ = names;
  // Applies the current filter to the new names, so callers set the filter before show().
  set_filter(filter);
}

String CompletionList::set_filter(const String& value) {
  filter.value = value;
  items = Array<String>::make();
  // A null filter becomes an empty prefix, which matches every name. Case is ignored.
  const String start = value ? value.toLowerCase() : ""_s;
  for (int i = 0; all_ && i < all_.length(); ++i)
    if (all_[i].toLowerCase().view().starts_with(start.view())) items.push(all_[i]);
  first_ = selected_ = 0;
  visible = !items.isEmpty();
  select(0);
  return value;
}

void CompletionList::select(int index) {
  if (items.isEmpty()) return;
  const int shown = static_cast<int>(entries_.size()), count = items.length();
  // Wraps around at both ends: of 5 items, index -1 selects 4 and index 5 selects 0. The index
  // must not be below -count.
  selected_ = (index + count) % count;
  // Scrolls only as far as needed: with 10 rows and first_ at 0, selecting item 12 moves first_ to
  // 3.
  first_ = std::clamp(first_, std::max(selected_ - shown + 1, 0), selected_);
  for (int i = 0; i < shown; ++i) {
    const int item = first_ + i;
    entries_[i]->setItem(item < count ? items[item] : nullptr);
    entries_[i]->selected = item == selected_;
  }
  scrollBar_->updateHandle(first_, shown, count);
  if (selectionChanged) selectionChanged(items[selected_]);
}

void CompletionList::choose() {
  if (visible && completed && !items.isEmpty()) completed(items[selected_]);
  close();
}

void CompletionHandler::construct(const Ref<CompletionList>& completionList, const Ref<TextField>& input,
                                  const Ref<console::Interp>& interp) {
  list_ = completionList;
  input_ = input;
  interp_ = interp ? interp : make<console::Interp>();
  list_->completed = Function(this, &CompletionHandler::onCompleted);
  input_->addEventListener(openfl::events::Event::CHANGE, Function(this, &CompletionHandler::onTextChange));
}

// Returns where the last name starts: 7 for "player.sc", or 0 if there is no separator.
static size_t lastName(const String& text) {
  const size_t before = text.view().find_last_of(". =(,");
  return before == std::string_view::npos ? 0 : before + 1;
}

void CompletionHandler::onTextChange() {
  const String text = input_->text;
  const size_t start = lastName(text);
  // Bypasses the setter, which would filter the old names: show() filters the new names.
  list_->filter.value = text.view().substr(start);
  // The dot isn't a separator here, so a path such as "a.b" stays whole. For "x = player.sc",
  // start is 11 and from is 4, which leaves "player" as the path and "sc" as the filter.
  const size_t path = start ? text.view().find_last_of(" =(,", start - 1) : std::string_view::npos;
  const size_t from = path == std::string_view::npos ? 0 : path + 1;
  list_->show(list_->x, start && text.view()[start - 1] == '.'
                            ? getCompletions(text.view().substr(from, start - 1 - from))
                            : getCompletions(nullptr));
}

void CompletionHandler::onCompleted(const String& item) {
  const String text = input_->text;
  // Keeps everything up to the last separator: "player.sc" with the item "scale" becomes
  // "player.scale".
  input_->text = text.view().substr(0, lastName(text)) + item;
  input_->setSelection(input_->length, input_->length);
}

Array<String> CompletionHandler::getCompletions(const String& path) {
  auto names = Array<String>::make();
  if (path.isEmpty()) {
    for (const auto& [name, value] : interp_->variables) names.push(name);
    return names;
  }
  try {
    // Evaluates the path on every change that leaves a name after a dot. From onTextChange() it
    // contains no space, "=", "(" or ",".
    const Value value = interp_->execute(path);
    // The order matters: a class lists its static fields, an instance those of its class, and a
    // value without a class its own.
    if (auto* type = objectAs<Class>(value.object())) return Type::getClassFields(type);
    if (Ref<Class> type = Type::getClass(value)) return Type::getInstanceFields(type);
    return Reflect::fields(value);
  } catch (const Thrown&) {  // an incomplete expression has no members yet
    return names;
  }
}

}  // namespace flixel::system::debug::completion
