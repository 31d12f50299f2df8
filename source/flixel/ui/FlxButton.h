// Buttons as sprites. They react to the mouse on every camera that draws them.
#pragma once

#include "flixel/FlxSprite.h"
#include "flixel/input/FlxInput.h"
#include "flixel/sound/FlxSound.h"
#include "flixel/text/FlxText.h"

namespace flixel::ui {

struct FlxButtonState : Abstract {
  static constexpr int NORMAL = 0, HIGHLIGHT = 1, PRESSED = 2, DISABLED = 3;
};

class FlxButtonEvent : public Object {
 public:
  using Self = FlxButtonEvent;
  void construct(const Function& callback = {}, const Ref<sound::FlxSound>& sound = {}) {
    this->callback = callback;
    this->sound = sound;
  }
  Function callback;
  Ref<sound::FlxSound> sound;

  virtual void fire();
  virtual void destroy();
};

// Button with any sprite as its label. The button's sprite sheet has one frame for each FlxButtonState.
class FlxTypedButton : public FlxSprite {
 public:
  using Self = FlxTypedButton;
  void construct(double x = 0, double y = 0, const Function& onClick = {});

  PROPERTY(Ref<FlxSprite>, label);
  Array<Ref<FlxBasePoint>> labelOffsets;  // one for each FlxButtonState
  Array<double> labelAlphas = {0.8, 1.0, 0.5, 0.3};
  Array<String> statusAnimations = {"normal", "highlight", "pressed", "disabled"};
  bool allowSwiping = true;  // the button is also pressed when the mouse is dragged onto it
  Array<int> mouseButtons = {-1};
  double maxInputMovement = 1e300;  // in pixels: moving the mouse farther between press and release cancels the click
  PROPERTY(int, status) = FlxButtonState::NORMAL;
  Ref<FlxButtonEvent> onUp, onDown, onOver, onOut;
  Ref<input::FlxInput> input;
  PROPERTY_READER(bool, justReleased);
  PROPERTY_READER(bool, released);
  PROPERTY_READER(bool, pressed);
  PROPERTY_READER(bool, justPressed);

  void update(double elapsed) override;
  void draw() override;
  void destroy() override;
  void graphicLoaded() override;
  virtual Ref<FlxSprite> set_label(const Ref<FlxSprite>& value);
  virtual int set_status(int value);
  bool get_justReleased() { return input->justReleased; }
  bool get_released() { return input->released; }
  bool get_pressed() { return input->pressed; }
  bool get_justPressed() { return input->justPressed; }
  double set_alpha(double value) override;
  bool set_visible(bool value) override;

 protected:
  virtual void updateButton();
  virtual void updateLabelPosition();
  virtual void updateLabelAlpha();
  virtual void onUpHandler();
  virtual void onDownHandler();
  virtual void onOverHandler();
  virtual void onOutHandler();

 private:
  bool mouseIsOver();
  Ref<FlxBasePoint> pressedAt_;
};

class FlxSpriteButton : public FlxTypedButton {
 public:
  void construct(double x = 0, double y = 0, const Ref<FlxSprite>& label = {}, const Function& onClick = {});
  virtual Ref<FlxSpriteButton> createTextLabel(const String& text, const String& font = nullptr, int size = 8,
                                               int color = 0x333333, const String& align = "center");
};

class FlxButton : public FlxTypedButton {
 public:
  using Self = FlxButton;
  void construct(double x = 0, double y = 0, const String& text = nullptr, const Function& onClick = {});
  PROPERTY_ACCESSORS(String, text);
  virtual String get_text();
  virtual String set_text(const String& value);
};

}  // namespace flixel::ui
