#include "jivo/editors/SaveSubstate.h"

#include <filesystem>

#include "flixel/system/Contain.h"
#include "jivo/backend/utils/SaveFile.h"
#include "jivo/editors/SaveAsset.h"
#include "lime/ui/FileDialog.h"
#include "runtime/Files.h"
#include "runtime/Path.h"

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
    // What fails here must not keep the screen below waiting for ever: nobody sees what it waits for.
    flixel::system::contain(self.get(), "save", [&] {
      if (self->instead && self->instead(path).toBool()) return;
      if (self->dataFor) self->data = self->dataFor(path).to<String>();
      const String why = backend::utils::saveFile(path, self->data);
      if (self->destroyed && why)
        backend::utils::logUnsaved(why, true);
      else if (isSaved(self->_parentState, why) && self->onSaved)
        self->onSaved(path);
    });
    leave();
  }));
  const String file = options ? options.defaultSaveFile() : ""_s;
  // It knows only whole paths, and opens in the file's folder. Where that isn't there yet, as that of a song which the
  // mod takes from the game, the one around it is next to the right place.
  std::string folder;
  for (String place = Path::directory(file); folder.empty() && !place.isEmpty(); place = Path::directory(place))
    folder = files::find(place.view());
  const String name = Path::withoutDirectory(file), extension = options ? options.saveExt() : nullptr;
  dialog->browse(lime::ui::FileDialogType::SAVE, extension ? extension : Path::extension(name),
                 folder.empty() ? name : String(std::filesystem::absolute(folder).string()) + "/"_s + name);
}

void SaveSubstate::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  if (parent) parent->persistentUpdate = false;
}

}  // namespace jivo::editors
