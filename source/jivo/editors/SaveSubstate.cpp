#include "jivo/editors/SaveSubstate.h"

#include <filesystem>

#include "flixel/system/Contain.h"
#include "jivo/backend/utils/SaveFile.h"
#include "jivo/editors/KnownFiles.h"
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

// The dialog only opens in a folder that exists. One that is still to be made isn't made for the question alone: that
// of a song, left empty, would hide the game's songs. The folder around it stands for it.
static String nearest(String folder) {
  while (!folder.isEmpty() && files::find(folder.view()).empty()) folder = Path::directory(folder);
  return folder;
}

// Adds the extension if the player left it out, because nothing reads a file without it. "Extensions" may be "ogg,wav".
static String withExtension(const String& path, const String& extensions) {
  const Array<String> known = extensions.toLowerCase().split(",");
  return extensions.isEmpty() || known.contains(Path::extension(path).toLowerCase()) ? path : path + "."_s + known[0];
}

void SaveSubstate::create() {
  MusicBeatSubstate::create();
  // The dialog may outlive this screen: what was chosen there is saved all the same.
  auto leave = [self = Ref<SaveSubstate>(this)] {
    if (!self->destroyed) self->close();
  };
  const String file = options ? options.defaultSaveFile() : ""_s, name = Path::withoutDirectory(file);
  const String wanted = Path::directory(file), opened = nearest(wanted);
  const String given = options ? options.saveExt() : nullptr, extensions = given ? given : Path::extension(name);
  auto dialog = make<lime::ui::FileDialog>();
  dialog->onCancel->add(Function(leave));
  dialog->onSelect->add(
      Function([self = Ref<SaveSubstate>(this), leave, wanted, opened, extensions](const String& chosen) {
        // A failure must not keep the screen below waiting for ever: nobody sees what it waits for.
        flixel::system::contain(self.get(), "save", [&] {
          const bool isMeant = opened != wanted && KnownFiles::isSame(Path::directory(chosen), opened);
          const String typed = isMeant ? wanted + "/"_s + Path::withoutDirectory(chosen) : chosen;
          const String path = withExtension(typed, extensions);
          String why;
          if (path != typed && !files::find(path.view()).empty()) {  // the dialog has only asked about "typed"
            why = path + " exists already. To overwrite it, choose it with its extension."_s;
          } else {
            if (self->instead && self->instead(path).toBool()) return;
            if (self->dataFor) self->data = self->dataFor(path).to<String>();
            why = backend::utils::saveFile(path, self->data);
          }
          if (why)
            self->destroyed ? backend::utils::logUnsaved(why, true) : reportSaveError(self->_parentState, why);
          else if (self->onSaved)
            self->onSaved(path);
        });
        leave();
      }));
  const std::string folder = files::find(opened.view());  // it knows only whole paths
  dialog->browse(lime::ui::FileDialogType::SAVE, extensions,
                 folder.empty() ? name : String(std::filesystem::absolute(folder).string()) + "/"_s + name);
}

void SaveSubstate::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  if (parent) parent->persistentUpdate = false;
}

}  // namespace jivo::editors
