// The head of a strum line's column on the grid: its characters' icons, a handle to drag it, and its options menu.
#pragma once

#include "jivo/backend/chart/ChartData.h"
#include "jivo/editors/ui/UISprite.h"

namespace flixel::group {
class FlxTypedSpriteGroup;
}
namespace flixel::sound {
class FlxSound;
}
namespace jivo::backend::shaders {
class CustomShader;
}

namespace jivo::editors::charter {

class CharterStrumlineOptions;

class CharterStrumline : public ui::UISprite {
 public:
  using Self = CharterStrumline;
  void construct(const backend::chart::ChartStrumLine& strumLine);

  backend::chart::ChartStrumLine strumLine;  // the strum line's record in the chart
  bool hitsounds = true;
  Ref<ui::UISprite> draggingSprite;
  Ref<flixel::group::FlxTypedSpriteGroup> healthIcons;
  Ref<CharterStrumlineOptions> button;
  bool draggable = false;
  bool dragging = false;
  Ref<flixel::sound::FlxSound> vocals;   // never null
  PROPERTY(int, selectedWaveform) = -1;  // index in CharterWaveformHandler::waveformList, or -1
  Ref<backend::shaders::CustomShader> waveformShader;
  double __healthYOffset = 0;
  double __draggingYOffset = 0;

  void destroy() override;
  void update(double elapsed) override;
  virtual int set_selectedWaveform(int value);
  virtual void updateInfo();  // updates the icons and the vocals; call it after replacing "strumLine"

 private:
  void showSingers();
  void loadVocals();
};

}  // namespace jivo::editors::charter
