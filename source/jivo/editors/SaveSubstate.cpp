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

// Returns the folder, or its nearest parent that exists, because the file dialog can't open in a missing folder. The
// folder isn't created for the dialog: if the player cancelled, an empty song folder would stay in the mod, and the
// menus don't list the game's songs if the mod has song folders.
static String nearestExistingFolder(String folder) {
  while (!folder.isEmpty() && files::find(folder.view()).empty()) folder = Path::directory(folder);
  return folder;
}

// If the path has none of the extensions (a list such as "ogg,wav"), adds the first of them, because the game wouldn't
// read a file without an extension.
static String withExtension(const String& path, const String& extensions) {
  const Array<String> known = extensions.toLowerCase().split(",");
  return extensions.isEmpty() || known.contains(Path::extension(path).toLowerCase()) ? path : path + "."_s + known[0];
}

void SaveSubstate::create() {
  MusicBeatSubstate::create();
  // The callbacks keep a reference to this sub-state: the file dialog may still be open after the sub-state was
  // destroyed, and the file must be saved even then.
  auto leave = [self = Ref<SaveSubstate>(this)] {
    if (!self->destroyed) self->close();
  };
  const String file = options ? options.defaultSaveFile() : ""_s, name = Path::withoutDirectory(file);
  const String wanted = Path::directory(file), opened = nearestExistingFolder(wanted);
  const String given = options ? options.saveExt() : nullptr, extensions = given ? given : Path::extension(name);
  auto dialog = make<lime::ui::FileDialog>();
  dialog->onCancel->add(Function(leave));
  dialog->onSelect->add(
      Function([self = Ref<SaveSubstate>(this), leave, wanted, opened, extensions](const String& chosen) {
        // An error here must not skip leave(): the editor would stay paused, and the player wouldn't know why.
        flixel::system::contain(self.get(), "save", [&] {
          const bool isMeant = opened != wanted && KnownFiles::isSame(Path::directory(chosen), opened);
          const String typed = isMeant ? wanted + "/"_s + Path::withoutDirectory(chosen) : chosen;
          const String path = withExtension(typed, extensions);
          String why;
          // An extension was added to the chosen name, so the file dialog didn't ask whether to overwrite this file.
          if (path != typed && !files::find(path.view()).empty()) {
            why = path + " exists already. To overwrite it, choose it with its extension."_s;
          } else {
            if (self->saveInstead && self->saveInstead(path).toBool()) return;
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
  const std::string folder = files::find(opened.view());  // the file dialog needs an absolute path
  dialog->browse(lime::ui::FileDialogType::SAVE, extensions,
                 folder.empty() ? name : String(std::filesystem::absolute(folder).string()) + "/"_s + name);
}

void SaveSubstate::update(double elapsed) {
  MusicBeatSubstate::update(elapsed);
  if (parent) parent->persistentUpdate = false;
}

}  // namespace jivo::editors
