/*
 * Runs one row of the event list: the row's click opens its event in the screen, and its small
 * button deletes it. The callbacks hold the screen and the list, and update() keeps the icon and
 * delete button in place as the row moves.
 */
#include "jivo/editors/charter/EventButton.h"

#include "flixel/util/Alive.h"
#include "jivo/editors/charter/CharterEventScreen.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIButtonList.h"
#include "jivo/editors/ui/UIUtil.h"

namespace jivo::editors::charter {

using flixel::util::whileAlive;
using ui::UIUtil;

void EventButton::construct(const backend::chart::ChartEvent& event, const Ref<flixel::FlxSprite>& icon, int id,
                            CharterEventScreen* substate, const Ref<ui::UIButtonList>& parent) {
  Ref<CharterEventScreen> screen = substate;
  UIButton::construct(0, 0, "",
                      whileAlive(this,
                                 [this, screen] {
                                   screen->rowClicked = true;
                                   // The tab is looked up at the time of the click, so the index
                                   // is right even after other events were removed or moved.
                                   screen->changeTab(screen->events.indexOf(this->event));
                                 }),
                      73, 40);
  autoAlpha = false;
  ID = id;
  this->event = event;
  this->icon = icon;
  members.push(icon);
  deleteButton = dialog::addDelete(this, deleteIcon,
                                   whileAlive(this,
                                              [this, screen, parent] {
                                                screen->removeEvent(this->event);
                                                parent->remove(this);
                                              }),
                                   26, 26);
}

void EventButton::update(double elapsed) {
  deleteButton->selectable = selectable;
  deleteButton->shouldPress = shouldPress;
  // Centres the icon on the point 18, 20 of the row, whatever its size.
  UIUtil::follow(icon, this, 18 - icon->width / 2, 20 - icon->height / 2);
  UIUtil::follow(deleteButton, this, bWidth - 30, (bHeight - 26) / 2.0);
  // Has to come after the button's own follow, because it builds on that position.
  UIUtil::follow(deleteIcon, deleteButton, 5, 4);
  UIButton::update(elapsed);
}

}  // namespace jivo::editors::charter
