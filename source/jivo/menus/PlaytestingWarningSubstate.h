// Asks before a chart that was tried out from the editor is left with unsaved changes. Whoever opens it says what
// the buttons do; there is no way out but through one of them.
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
  Array<Record> buttonsData;  // label, color and onClick(null), both optional
  Ref<backend::JivoText> indicator;
  double sinner = 0;  // seconds since it opened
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
