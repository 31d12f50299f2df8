#pragma once

#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UITextBox.h"

namespace jivo::editors::ui {
class UIButtonList;
class UISubstateWindow;
}  // namespace jivo::editors::ui

namespace jivo::editors::extra {

// A row of a list in which one writes names and their values.
class PropertyButton : public ui::UIButton {
 public:
  using Self = PropertyButton;
  // The parent is the list, or whatever else has a "remove" for the row.
  void construct(const String& property, const String& value, const Value& parent);

  Ref<ui::UITextBox> propertyText;
  Ref<ui::UITextBox> valueText;
  Ref<ui::UIButton> deleteButton;
  Ref<flixel::FlxSprite> deleteIcon;

  void update(double elapsed) override;

 private:
  void arrange();
  void removeSelf();
  Value parent_;
};

// An empty list of them, with the button for a new one.
Ref<ui::UIButtonList> addPropertyList(ui::UISubstateWindow* window, double x, double y, int height);

}  // namespace jivo::editors::extra
