// The desktop's own file dialogs. The game continues while a dialog is open. Each dialog ends with exactly one event,
// on the main thread; if the dialog can't be shown, the event is onCancel.
#pragma once

#include "lime/app/Event.h"

namespace lime::ui {

enum class FileDialogType { OPEN, OPEN_DIRECTORY, SAVE };

class FileDialog : public Object {
 public:
  using Event = app::Event;
  Ref<Event> onCancel = make<Event>();
  Ref<Event> onOpen = make<Event>();    // (content: Bytes)
  Ref<Event> onSelect = make<Event>();  // (path)

  void construct() {}
  // "filter" lists extensions without dot, separated by commas; case-insensitive.
  void browse(FileDialogType type = FileDialogType::OPEN, const String& filter = {}, const String& defaultPath = {},
              const String& title = {});
  // Asks the user for a file, reads it and passes its content to onOpen.
  void open(const String& filter = {}, const String& defaultPath = {}, const String& title = {});
};

}  // namespace lime::ui
