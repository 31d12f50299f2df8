#pragma once

#include "jivo/editors/ui/UIButton.h"
#include "jivo/editors/ui/UITextBox.h"

namespace jivo::editors::ui {
class UIButtonList;
class UISubstateWindow;
}  // namespace jivo::editors::ui

namespace jivo::editors::extra {

// Row of a list of names and values, with a text box for each.
class PropertyButton : public ui::UIButton {
 public:
  using Self = PropertyButton;
  // "parent" is the list, or any other object with a method remove(row).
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

// Adds an empty list of PropertyButton rows to the window, with a button that adds a row.
Ref<ui::UIButtonList> addPropertyList(ui::UISubstateWindow* window, double x, double y, int height);

}  // namespace jivo::editors::extra
