#pragma once

#include "jivo/editors/ui/UISliceSprite.h"

class Bytes;
namespace lime::ui {
class FileDialog;
}

namespace jivo::editors::ui {

class UIButton;

// A field for a file, chosen with the system's file dialog. Its owner may add a widget that shows the file:
//
//   field->onFile = Function([field](const Ref<Bytes>& file) {
//     field->members.push(field->uiElement = make<UIAudioPlayer>(field->x + 8, field->y + 8, file));
//   });
class UIFileExplorer : public UISliceSprite {
 public:
  using Self = UIFileExplorer;
  void construct(double x, double y, int w = 320, int h = 58, const String& fileType = "txt",
                 const Function& onFile = {});

  Ref<UIButton> uploadButton;
  Ref<flixel::FlxSprite> uploadIcon;
  Ref<UIButton> deleteButton;
  Ref<flixel::FlxSprite> deleteIcon;
  Ref<Bytes> file;
  Function onFile;                   // called with (content) after a file was chosen
  Ref<flixel::FlxSprite> uiElement;  // widget that shows the file; removed together with it

  void update(double elapsed) override;
  virtual void removeFile();

 private:
  void openFileDialog(const String& fileType);
  void showButtons();
  Ref<lime::ui::FileDialog> dialog_;  // the system's file dialog while it is open, else null
};

}  // namespace jivo::editors::ui
