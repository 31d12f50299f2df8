// Widgets for tools and settings. They are drawn with plain colours and gradients, so they need no images.
#pragma once

#include "flixel/group/FlxTypedSpriteGroup.h"
#include "flixel/text/FlxText.h"

namespace flixel::addons::ui {

class FlxButtonPlus : public FlxTypedSpriteGroup {
 public:
  using Self = FlxButtonPlus;
  void construct(double x = 0, double y = 0, const Function& callback = {}, const String& label = nullptr,
                 int width = 100, int height = 20);

  static constexpr int NORMAL = 0, HIGHLIGHT = 1, PRESSED = 2;
  Ref<FlxSprite> buttonNormal, buttonHighlight;
  Ref<FlxText> textNormal, textHighlight;
  int borderColor = -1;
  Array<int> offColor = {static_cast<int>(0xff008000), static_cast<int>(0xff00ff00)};  // gradient, from top to bottom
  Array<int> onColor = {static_cast<int>(0xff800000), static_cast<int>(0xffff0000)};
  Function onClickCallback, enterCallback, leaveCallback;
  PROPERTY_ACCESSORS(String, text);

  virtual void loadButtonGraphic(const Ref<FlxSprite>& normal, const Ref<FlxSprite>& highlight);
  virtual void updateInactiveButtonColors(const Array<int>& colors);
  virtual void updateActiveButtonColors(const Array<int>& colors);
  void update(double elapsed) override;
  void destroy() override;
  String get_text() { return textNormal ? textNormal->get_text() : nullptr; }
  virtual String set_text(const String& value);

 private:
  void paint(const Ref<FlxSprite>& button, const Array<int>& colors);
  void show(int status);
  int status_ = NORMAL, wide_ = 100, high_ = 20;
};

// Invisible area that can be clicked.
class FlxClickArea : public FlxObject {
 public:
  void construct(double x = 0, double y = 0, double width = 0, double height = 0, const Function& onUp = {});
  Function onUp;
  void update(double elapsed) override;
  void destroy() override;

 private:
  bool pressed_ = false;
};

// Slider that shows and sets a number, which is a member of any object.
class FlxSlider : public FlxTypedSpriteGroup {
 public:
  using Self = FlxSlider;
  void construct(const Value& object = {}, const String& varString = nullptr, double x = 0, double y = 0,
                 double minValue = 0, double maxValue = 10, int width = 100, int height = 15, int thickness = 3,
                 int color = 0xff000000, int handleColor = 0xff828282);

  Ref<FlxSprite> body, handle;
  Ref<FlxText> nameLabel, valueLabel, minLabel, maxLabel;
  double value = 0, minValue = 0, maxValue = 10;
  int decimals = 0;  // decimal places shown in valueLabel
  bool setVariable = true;
  Function callback;  // called with the new relativePos
  double hoverAlpha = 0.5;
  PROPERTY_ACCESSORS(double, relativePos);  // position of the handle, 0 to 1
  PROPERTY_ACCESSORS(String, varString);

  virtual void setTexts(const String& name, bool value = true, const String& min = nullptr, const String& max = nullptr,
                        int size = 8);
  void update(double elapsed) override;
  void destroy() override;
  double get_relativePos() { return maxValue != minValue ? (value - minValue) / (maxValue - minValue) : 0; }
  virtual double set_relativePos(double value);
  String get_varString() { return varString_; }
  virtual String set_varString(const String& value);

 private:
  void show();
  Value object_;
  String varString_;
  bool held_ = false;
};

}  // namespace flixel::addons::ui
