// The desktop's own file dialogs. They stay open while the game goes on; exactly one event answers,
// on the main thread. A desktop without dialogs answers like a user who cancels.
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
  // filter: extensions without dot, several with commas, in any letter case.
  void browse(FileDialogType type = FileDialogType::OPEN, const String& filter = {}, const String& defaultPath = {},
              const String& title = {});
  // Reads the chosen file and hands it to onOpen.
  void open(const String& filter = {}, const String& defaultPath = {}, const String& title = {});
};

}  // namespace lime::ui
