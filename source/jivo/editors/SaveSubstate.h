// "Save as": asks for a path with the system's file dialog and writes a text there. Meanwhile the editor is paused.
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

  Map<String, Value> saveOptions;  // not used by the engine
  SaveSubstateOptions options;
  String data;
  Ref<flixel::FlxCamera> cam;   // not used by the engine
  Function onSaved;             // called with (path) after the file was saved
  HIDDEN Function dataFor;      // called with (path), returns the text to save if that depends on the path
  HIDDEN Function saveInstead;  // called with (path); if it returns true, it has saved the file: onSaved isn't called

  void create() override;
  void update(double elapsed) override;
};

}  // namespace jivo::editors
