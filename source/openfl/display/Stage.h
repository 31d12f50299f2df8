// Root of the display list. Each window has a stage of its own, but all stages use the same renderer. A stage converts
// the window's events to events of display objects, and updates and draws these objects in each frame.
#pragma once

#include <memory>

#include "openfl/display/Sprite.h"

namespace lime::ui {
class Window;
}
namespace openfl::renderer {
class Renderer;
}
namespace openfl::display3D {
class Context3D;
}

namespace openfl::display {

class ScreenCanvas;
class Stage3D;

struct StageQuality : Abstract {
  static constexpr int BEST = 0;
  static constexpr int HIGH = 1;
  static constexpr int LOW = 2;
  static constexpr int MEDIUM = 3;
};
struct StageScaleMode : Abstract {
  static constexpr int EXACT_FIT = 0;
  static constexpr int NO_BORDER = 1;
  static constexpr int NO_SCALE = 2;
  static constexpr int SHOW_ALL = 3;
};
struct StageAlign : Abstract {
  static constexpr int BOTTOM = 0;
  static constexpr int BOTTOM_LEFT = 1;
  static constexpr int BOTTOM_RIGHT = 2;
  static constexpr int LEFT = 3;
  static constexpr int RIGHT = 4;
  static constexpr int TOP = 5;
  static constexpr int TOP_LEFT = 6;
  static constexpr int TOP_RIGHT = 7;
};
struct StageDisplayState : Abstract {
  static constexpr int FULL_SCREEN = 0;
  static constexpr int FULL_SCREEN_INTERACTIVE = 1;
  static constexpr int NORMAL = 2;
};

class Stage : public DisplayObjectContainer {
 public:
  using Self = Stage;
  Ref<lime::ui::Window> window;
  Ref<display3D::Context3D> context3D;                         // null without OpenGL: bitmaps stay in memory
  Array<Ref<Stage3D>> stage3Ds = Array<Ref<Stage3D>>::make();  // one slot for each 3D view that may exist
  int stageWidth = 0;
  int stageHeight = 0;
  int align = StageAlign::TOP_LEFT;
  int scaleMode = StageScaleMode::NO_SCALE;
  int quality = StageQuality::BEST;
  bool showDefaultContextMenu = true;
  PROPERTY(Ref<InteractiveObject>, focus);
  PROPERTY(Null<int>, color) = 0;  // background colour; null: no background is drawn
  PROPERTY_ACCESSORS(double, frameRate);
  PROPERTY_ACCESSORS(int, displayState);

  // The window may be null, for tools and tests.
  void construct(const Ref<lime::ui::Window>& window = nullptr, Null<int> color = 0);
  virtual Ref<InteractiveObject> set_focus(const Ref<InteractiveObject>& value);
  virtual Null<int> set_color(Null<int> value) { return color.value = value; }
  virtual double get_frameRate();
  virtual double set_frameRate(double value);
  virtual int get_displayState();
  virtual int set_displayState(int value);
  double get_mouseX() override { return mouseX_; }
  double get_mouseY() override { return mouseY_; }

  void invalidate() override { invalid_ = true; }  // sends Event.RENDER before the next frame is drawn

  // Handlers of the window's input events; tests call them, too. Positions are in pixels of the window, keys are key
  // codes of lime::ui::KeyCode.
  HIDDEN void resize(int width, int height);
  HIDDEN void mouseMove(double x, double y);
  HIDDEN void mouseButton(int button, bool down);  // 0 left, 1 middle, 2 right
  HIDDEN void mouseWheel(double delta);
  HIDDEN void mouseLeave();
  HIDDEN void key(int windowKey, int modifiers, bool down);
  HIDDEN void textInput(const String& text) override;
  HIDDEN void activate(bool active);
  // Sends ENTER_FRAME, calls __enterFrame() of all objects, sends EXIT_FRAME.
  HIDDEN void nextFrame(int deltaTime);
  // Draws everything to the back buffer; the window then swaps the buffers.
  HIDDEN void drawWindow();
  // Frees textures and other GPU resources. Must be called while the window still has its graphics context.
  HIDDEN void close();

  HIDDEN void startDrag(Sprite* sprite, bool lockCenter, const Ref<geom::Rectangle>& bounds);
  HIDDEN void stopDrag(Sprite* sprite);
  HIDDEN void forget(DisplayObject* object);  // drops the stage's references to an object that has left the stage

 protected:
  ~Stage() override;

 private:
  bool isMain() const;  // whether this is the main window's stage
  void connect();
  InteractiveObject* objectUnderMouse();
  void mouseEvent(const String& type, InteractiveObject* to, int delta = 0, InteractiveObject* related = nullptr,
                  bool bubbles = true);
  void updateHover(InteractiveObject* now);
  void click(int button, InteractiveObject* on);
  void drag();
  void listenToText(bool listen);
  void focusNext(bool back);

  std::shared_ptr<renderer::Renderer> renderer_;
  std::shared_ptr<ScreenCanvas> canvas_;
  Ref<events::Event> enterFrame_, exitFrame_;
  bool invalid_ = false;
  bool fullScreen_ = false;

  double mouseX_ = 0, mouseY_ = 0;
  int modifiers_ = 0;
  Ref<InteractiveObject> over_;        // the object under the mouse
  Ref<InteractiveObject> pressed_[3];  // the object on which each mouse button was pressed
  Ref<InteractiveObject> clicked_;     // the object of the last click, for double clicks
  int clickTime_ = 0;
  int clicks_ = 0;

  Ref<Sprite> dragged_;
  double dragX_ = 0, dragY_ = 0;  // position of the dragged sprite relative to the mouse
  Ref<geom::Rectangle> dragBounds_;
};

}  // namespace openfl::display
