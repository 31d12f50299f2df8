#include "jivo/editors/extra/PropertyButton.h"

#include "flixel/util/Alive.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UIUtil.h"
#include "runtime/Reflect.h"

namespace jivo::editors::extra {

using flixel::util::whileAlive;
using ui::UIButton;
using ui::UITextBox;
using ui::UIUtil;

void PropertyButton::construct(const String& property, const String& value, const Value& parent) {
  UIButton::construct(0, 0, "", Function([] {}), 280, 35);
  parent_ = parent;
  propertyText = make<UITextBox>(5, 5, property, 100, 25);
  valueText = make<UITextBox>(propertyText->x + propertyText->bWidth + 10, 5, value, 135, 25);
  members.push(propertyText);
  members.push(valueText);
  deleteButton = dialog::addDelete(this, deleteIcon, whileAlive(this, [this] { removeSelf(); }), 25, 25);
  arrange();
}

void PropertyButton::removeSelf() { Reflect::callMethod(parent_, Reflect::field(parent_, "remove"_s), {this}); }

void PropertyButton::update(double elapsed) {
  UIButton::update(elapsed);
  arrange();
}

void PropertyButton::arrange() {
  // The offsets of valueText and deleteButton already contain the row's x, and follow() adds it a second time. The
  // result is a gap of 5 pixels between the parts, because the row's x is 5 in a list.
  UIUtil::follow(propertyText, this, 5, 5);
  UIUtil::follow(valueText, this, propertyText->x + propertyText->bWidth, 5);
  UIUtil::follow(deleteButton, this, valueText->x + 135, bHeight / 2.0 - 12.5);
  UIUtil::follow(deleteIcon, deleteButton, 5, 5);
}

Ref<ui::UIButtonList> addPropertyList(ui::UISubstateWindow* window, double x, double y, int height) {
  auto list = make<ui::UIButtonList>(x, y, 290, height, "", flixel::math::FlxPoint::get(280, 35), nullptr, 5.0);
  dialog::setPlainFrame(list);
  list->addButton->callback = whileAlive(list, [list = list.get()] {
    list->add(make<PropertyButton>("newProperty", "valueHere", Ref<ui::UIButtonList>(list)));
  });
  dialog::caption(list, "Custom Values (Advanced)");
  window->add(list);
  return list;
}

}  // namespace jivo::editors::extra
