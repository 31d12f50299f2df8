/*
 * Keeps the wanted cursor, the hovered one and the hidden state, and lets apply work out from them
 * what the window shows.
 */
#include "openfl/ui/Mouse.h"

#include "lime/app/Application.h"
#include "lime/ui/Window.h"

namespace openfl::ui {

String Mouse::set_cursor(const String& value) {
  const String wanted = value ? value : MouseCursor::AUTO;
  if (!(wanted == cursor_)) {
    cursor_ = wanted;
    apply();
  }
  return cursor_;
}

void Mouse::hide() {
  // Calls aren't counted: one show() undoes several hide() calls.
  if (!std::exchange(hidden_, true)) apply();
}
void Mouse::show() {
  if (std::exchange(hidden_, false)) apply();
}

void Mouse::hover(const String& cursor) {
  // Stored even while another cursor is set, so that a return to AUTO finds the latest one.
  hovered_ = cursor;
  if (cursor_ == MouseCursor::AUTO) apply();
}

void Mouse::apply() {
  const auto& program = lime::app::Application::current;
  // Without a window the state is still kept, for the next call that gets here.
  if (!program || !program->window) return;
  const String shown = hidden_ ? String() : cursor_ == MouseCursor::AUTO ? hovered_ : cursor_;
  if (!(program->window->cursor.get() == shown)) program->window->cursor = shown;
}

}  // namespace openfl::ui
