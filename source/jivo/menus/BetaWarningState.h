// Message that the engine isn't finished, shown once when the game starts. The accept key opens the title screen.
#pragma once

#include "jivo/backend/MusicBeatState.h"

namespace jivo::backend {
class JivoText;
}
namespace jivo::menus::ui {
class Alphabet;
}

namespace jivo::menus {

class BetaWarningState : public backend::MusicBeatState {
 public:
  using Self = BetaWarningState;

  Ref<ui::Alphabet> titleAlphabet;
  Ref<backend::JivoText> disclaimer;
  bool transitioning = false;  // the accept key was pressed

  void create() override;
  void update(double elapsed) override;
  HIDDEN void onSwitchVetoed() override;
  virtual void goToTitle();
};

}  // namespace jivo::menus
