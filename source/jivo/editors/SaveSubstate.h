// "Save as": the desktop's dialog asks where a text goes. The editor below waits.
//
//   auto dialog = make<SaveSubstate>(text, SaveSubstateOptions{{"defaultSaveFile", "events.json"}});
//   dialog->onSaved = whileAlive(this, [this] { undos->save(); });
//   openSubState(dialog);
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"
#include "jivo/editors/SaveSubstateOptions.h"

namespace jivo::editors {

class SaveSubstate : public backend::MusicBeatSubstate {
 public:
  using Self = SaveSubstate;
  void construct(const String& data, const SaveSubstateOptions& options = nullptr,
                 const Map<String, Value>& saveOptions = nullptr);

  Map<String, Value> saveOptions;  // free for scripts
  SaveSubstateOptions options;
  String data;
  Ref<flixel::FlxCamera> cam;  // free for scripts
  Function onSaved;            // (path), not after a cancel or a failure
  HIDDEN Function dataFor;     // (path), where the text depends on it
  HIDDEN Function instead;     // (path), true where it saved in its own way

  void create() override;
  void update(double elapsed) override;
};

}  // namespace jivo::editors
