// Asks what to do about unsaved changes to the chart before the player leaves a playtest. The code that opens this
// question defines its buttons, which are the only way to close it.
#pragma once

#include "jivo/backend/MusicBeatSubstate.h"

namespace jivo::backend {
class JivoText;
}
namespace jivo::menus::ui {
class Alphabet;
}

namespace jivo::menus {

class PlaytestingWarningSubstate : public backend::MusicBeatSubstate {
 public:
  using Self = PlaytestingWarningSubstate;
  void construct(bool windowClosing, const Array<Record>& buttonsData);

  Ref<ui::Alphabet> titleAlphabet;
  Ref<backend::JivoText> disclaimer;
  bool windowClosing = false;  // the player tried to close the window
  int curSelected = 0;
  Array<Ref<backend::JivoText>> options = Array<Ref<backend::JivoText>>::make();
  Array<Record> buttonsData;  // records of label and, optionally, color and onClick (called with null)
  Ref<backend::JivoText> indicator;
  double sinner = 0;  // seconds since this question opened
  bool __firstFrame = true;

  void create() override;
  void update(double elapsed) override;
  void destroy() override;
  virtual void changeSelection(int change);

 private:
  void moveButtons();
  Ref<flixel::FlxCamera> ownCamera_;
};

}  // namespace jivo::menus
