#include "jivo/editors/extra/PropertyButton.h"

#include "flixel/util/Alive.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/editors/ui/UIUtil.h"
#include "runtime/Reflect.h"

namespace jivo::editors::extra {

using flixel::FlxSprite;
using ui::UIButton;
using ui::UITextBox;
using ui::UIUtil;

void PropertyButton::construct(const String& property, const String& value, const Value& parent) {
  UIButton::construct(0, 0, "", Function([] {}), 280, 35);
  parent_ = parent;
  propertyText = make<UITextBox>(5, 5, property, 100, 25);
  valueText = make<UITextBox>(propertyText->x + propertyText->bWidth + 10, 5, value, 135, 25);
  deleteButton = make<UIButton>(valueText->x + 135, bHeight / 2.0 - 12.5, "",
                                flixel::util::whileAlive(this, [this] { removeSelf(); }), 25, 25);
  deleteButton->color = 0xff0000;
  deleteButton->autoAlpha = false;
  deleteIcon = make<FlxSprite>(deleteButton->x + 7.5, deleteButton->y + 8,
                               backend::assets::Paths::image("editors/delete-button"));
  deleteIcon->antialiasing = false;
  for (const Ref<FlxSprite>& part :
       {Ref<FlxSprite>(propertyText), Ref<FlxSprite>(valueText), Ref<FlxSprite>(deleteButton), deleteIcon})
    members.push(part);
}

void PropertyButton::removeSelf() { Reflect::callMethod(parent_, Reflect::field(parent_, "remove"_s), {this}); }

void PropertyButton::update(double elapsed) {
  UIButton::update(elapsed);
  // From the places of the boxes, not from their offsets: made for lists that put their rows at x = 5.
  UIUtil::follow(propertyText, this, 5, 5);
  UIUtil::follow(valueText, this, propertyText->x + propertyText->bWidth, 5);
  UIUtil::follow(deleteButton, this, valueText->x + 135, bHeight / 2.0 - 12.5);
  UIUtil::follow(deleteIcon, deleteButton, 5, 5);
}

}  // namespace jivo::editors::extra
