#include "jivo/editors/SaveSubstate.h"

#include "jivo/backend/utils/SaveFile.h"
#include "jivo/editors/SaveAsset.h"
#include "lime/ui/FileDialog.h"

namespace jivo::editors {

void SaveSubstate::construct(const String& data, const SaveSubstateOptions& options,
                             const Map<String, Value>& saveOptions) {
  MusicBeatSubstate::construct();
  this->data = data;
  this->options = options;
  this->saveOptions = saveOptions ? saveOptions : Map<String, Value>::make();
}

void SaveSubstate::create() {
  MusicBeatSubstate::create();
  // The dialog may outlive this screen: what was chosen there is saved all the same.
  auto leave = [self = Ref<SaveSubstate>(this)] {
    if (!self->destroyed) self->close();
  };
  auto dialog = make<lime::ui::FileDialog>();
  dialog->onCancel->add(Function(leave));
  dialog->onSelect->add(Function([self = Ref<SaveSubstate>(this), leave](const String& path) {
    const String why = backend::utils::saveFile(path, self->data);
    if (self->destroyed && why)
      backend::utils::logUnsaved(why, true);
    else if (isSaved(self->_parentState.get(), why) && self->onSaved)
      self->onSaved();
    leave();
  }));
  const String file = options ? options.defaultSaveFile() : ""_s;
  String extension = options ? options.saveExt() : nullptr;
  if (!extension) extension = file.substring(file.lastIndexOf(".") + 1, file.indexOf(".") < 0 ? 0 : file.length());
  dialog->browse(lime::ui::FileDialogType::SAVE, extension, file);
}

void SaveSubstate::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  if (parent) parent->persistentUpdate = false;
}

}  // namespace jivo::editors
