/*
 * Lets the user load one file into memory and clear it again. The upload button starts
 * openFileDialog(), whose result is stored in "file" and passed to onFile; the delete button runs
 * removeFile(). Whether "file" is null decides in showButtons() which of the two buttons is
 * available, so a change of "file" has to be followed by that call.
 */
#include "jivo/editors/ui/UIFileExplorer.h"

#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/MemoryUtil.h"
#include "jivo/editors/ui/UIButton.h"
#include "lime/ui/FileDialog.h"
#include "runtime/Bytes.h"

namespace jivo::editors::ui {

using backend::assets::Paths;
using flixel::FlxSprite;
using flixel::util::whileAlive;
using lime::ui::FileDialog;

void UIFileExplorer::construct(double x, double y, int w, int h, const String& fileType, const Function& onFile) {
  UISliceSprite::construct(x, y, w, h, "editors/ui/inputbox");
  this->onFile = onFile;
  const int side = bHeight - 16;
  uploadButton = make<UIButton>(x + 8, y + 8, "", whileAlive(this, [this, fileType] { openFileDialog(fileType); }),
                                bWidth - 16, side);
  uploadIcon = make<FlxSprite>(uploadButton->x + uploadButton->bWidth / 2 - 8, uploadButton->y + side / 2 - 8,
                               Paths::image("editors/ui/upload-button"));
  // As a member of the button, this icon is hidden together with it. The delete icon belongs to
  // the field itself, so showButtons() has to hide it separately.
  uploadButton->members.push(uploadIcon);
  members.push(uploadButton);
  deleteButton =
      make<UIButton>(x + bWidth - side - 8, y + 8, "", Function(this, &UIFileExplorer::removeFile), side, side);
  deleteButton->color = 0xffff0000;
  members.push(deleteButton);
  deleteIcon = make<FlxSprite>(deleteButton->x + side / 2 - 8, deleteButton->y + side / 2 - 8,
                               Paths::image("editors/delete-button"));
  members.push(deleteIcon);
  uploadIcon->antialiasing = deleteIcon->antialiasing = false;
  showButtons();
}

void UIFileExplorer::showButtons() {
  const bool empty = !file;
  uploadButton->selectable = empty;
  uploadButton->visible = empty;
  deleteButton->selectable = !empty;
  deleteButton->visible = !empty;
  deleteIcon->visible = !empty;
}

void UIFileExplorer::openFileDialog(const String& fileType) {
  // One dialog at a time: both callbacks reset dialog_, or the upload button would stay without
  // effect.
  if (dialog_) return;
  dialog_ = make<FileDialog>();
  dialog_->onCancel->add(whileAlive(this, [this] { dialog_ = nullptr; }));
  dialog_->onOpen->add(whileAlive(this, [this](const Ref<Bytes>& content) {
    dialog_ = nullptr;
    file = content;
    showButtons();
    if (onFile) onFile(file);
  }));
  dialog_->open(fileType);
}

void UIFileExplorer::removeFile() {
  if (Ref<FlxSprite> element = std::exchange(uiElement, nullptr)) {
    // Taken out of the list first, so that "members" doesn't keep a destroyed widget.
    members.remove(element);
    element->destroy();
  }
  file = nullptr;
  // The reference to the content is dropped before this call, so that the field no longer keeps it
  // in memory.
  backend::utils::MemoryUtil::clearMajor();
  showButtons();
}

void UIFileExplorer::update(double elapsed) {
  UISliceSprite::update(elapsed);
  alpha = selectable ? 1 : 0.4;
  uploadIcon->alpha = deleteIcon->alpha = deleteButton->alpha = uploadButton->alpha = alpha;
  if (!uiElement) return;
  uiElement->alpha = alpha;
  if (Ref<UIButton> button = uiElement.as<UIButton>()) button->selectable = selectable;
}

}  // namespace jivo::editors::ui
