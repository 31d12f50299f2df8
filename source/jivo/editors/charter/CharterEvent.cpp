/*
 * Shows the events of one step as a framed marker with a row of icons. After the events change,
 * refreshEventIcons must run: it rebuilds the icons, decides whether the marker may be dragged,
 * and has align adapt the width. With an editor present, the icons come from its event group;
 * otherwise they are generated here. Drawing also decides about input, since updateButton does
 * nothing for a marker that was skipped.
 */
#include "jivo/editors/charter/CharterEvent.h"

#include "flixel/FlxCamera.h"
#include "flixel/FlxG.h"
#include "flixel/system/frontEnds/BitmapFrontEnd.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/editors/charter/Charter.h"
#include "jivo/editors/charter/EventBackdrop.h"
#include "jivo/editors/ui/UIUtil.h"
#include "jivo/game/Character.h"
#include "jivo/game/HealthIcon.h"
#include "openfl/display/BitmapData.h"
#include "openfl/utils/Assets.h"
#include "runtime/StringTools.h"

namespace jivo::editors::charter {

using backend::assets::Paths;
using backend::chart::ChartEvent;
using flixel::FlxG;
using flixel::FlxSprite;
using openfl::utils::Assets;

void CharterEvent::construct(double step, const Array<ChartEvent>& events) {
  // The marker is centered vertically on the line of its step. Its icons aren't loaded here but in
  // refreshEventIcons.
  UISliceSprite::construct(-100, step * kSquare - kEventHalfHeight, 100, 2 * kEventHalfHeight,
                           "editors/charter/event-spr"_s);
  this->step = step;
  this->events = events ? events : Array<ChartEvent>::make();
  cursor = "button"_s;
}

// Called when undo restores a deleted event. If the event was deleted before a playtest, its graphics were destroyed
// with the previous editor screen, and are loaded again.
void CharterEvent::revive() {
  UISliceSprite::revive();
  y = step * kSquare - kEventHalfHeight;
  if (graphic && !graphic->isDestroyed) return;
  frames = Paths::getFrames("editors/charter/event-spr");
  refreshEventIcons();
}

// The strum line to which a "Camera Movement" event moves the camera; null for other events.
static Ref<CharterStrumline> lineOf(const ChartEvent& event) {
  Ref<Charter> editor = Charter::instance;
  const Value target = event.params()[0];
  // The negated comparison also rejects NaN, for which "target < 0" would be false.
  if (event.name() != "Camera Movement"_s || !editor || target.isNull() || !(target.toFloat() >= 0)) return nullptr;
  return editor->strumLines->at(backend::utils::CoolUtil::floorInt(target.toFloat()));
}

Ref<FlxSprite> CharterEvent::generateEventIcon(const ChartEvent& event) {
  const Ref<CharterStrumline> line = lineOf(event);
  if (!line) return generateDefaultIcon(event.name());
  auto icon = make<game::HealthIcon>(game::Character::getIconFromCharName(line->strumLine.characters()[0]));
  backend::utils::CoolUtil::setUnstretchedGraphicSize(icon, 32, 32, false);
  icon->scrollFactor->set(1, 1);
  icon->active = false;
  return icon;
}

// Describes which icon an event gets: the line's first character for a camera movement, the name
// for other events. The prefixes keep a character and an event of the same name apart.
String CharterEvent::lookOf(const ChartEvent& event) {
  const Ref<CharterStrumline> line = lineOf(event);
  return line ? "singer "_s + line->strumLine.characters()[0] : "event "_s + event.name();
}

// The icon in a mod's packed event file, if there is one.
static Ref<openfl::display::BitmapData> packedIcon(const String& event) {
  constexpr size_t kLargest = 1 << 20;
  const String path = Paths::pack("events/"_s + event);
  if (!Assets::exists(path)) return nullptr;
  const Array<String> parts = Assets::getText(path).split("________PACKSEP________");
  // The icon is the fourth part of the file. Its size is checked before decoding, so that a huge
  // text isn't turned into an image.
  if (parts.length() < 4 || parts[3].view().size() > kLargest) return nullptr;
  return openfl::display::BitmapData::fromBase64(StringTools::trim(parts[3]));
}

Ref<FlxSprite> CharterEvent::generateDefaultIcon(const String& name) {
  const String key = "event icon "_s + name;  // cache key, so that thousands of events can share one image
  // Only packed icons are stored under this key, and a hit avoids reading and decoding the pack
  // again. Images from files are loaded by their path below.
  if (FlxG::bitmap->checkCache(key)) return make<FlxSprite>(0, 0, FlxG::bitmap->get(key));
  auto icon = make<FlxSprite>();
  if (Ref<openfl::display::BitmapData> packed = packedIcon(name)) {
    icon->loadGraphic(packed, false, 0, 0, false, key);
    return icon;
  }
  String path = Paths::image("editors/charter/event-icons/"_s + name, nullptr, true);
  if (!Assets::exists(path)) path = Paths::image("editors/charter/event-icons/Unknown", nullptr, true);
  icon->loadGraphic(path);
  return icon;
}

void CharterEvent::refreshEventIcons() {
  icons = Array<Ref<FlxSprite>>::make();
  // Reset first, because a "BPM Change" may have been removed since the last call. A single one is
  // enough to fix the marker in place.
  draggable = true;
  const Ref<Charter> editor = Charter::instance;
  for (const ChartEvent& event : events) {
    icons.push(editor ? editor->eventsGroup->iconOf(event) : generateEventIcon(event));
    if (event.name() == "BPM Change"_s) draggable = false;
  }
  align();
}

void CharterEvent::align() {
  // Three icons give a width of 103. A snapped marker keeps its right edge on the backdrop's right
  // edge, so it grows to the left.
  bWidth = 37 + 22 * icons.length();
  if (snappedToGrid && eventsBackdrop) x = eventsBackdrop->x + eventsBackdrop->width - bWidth;
}

void CharterEvent::update(double elapsed) {
  UISliceSprite::update(elapsed);
  align();
  tint(this, selected);
}

// Culling: draws only what is on the screen, because some charts have thousands of markers, or markers with more icons
// than fit on the screen. The mouse ignores markers that weren't drawn.
void CharterEvent::draw() {
  const Ref<flixel::FlxCamera> view = get_camera();
  if (y > view->viewBottom || y + bHeight < view->viewTop) return __lastDrawCameras.clear();
  UISliceSprite::draw();
  constexpr int kFirst = 30, kApart = 22, kHalf = 16;
  const double left = x + kFirst, right = view->viewRight + kHalf;
  // The first icon that can reach into the view. With x = 0 and a left view edge of 500, (500 - 16
  // - 30) / 22 is 20.6, so drawing starts at icon 20. Rounding down may include one icon too many
  // but doesn't leave out a visible one up to 32 pixels wide.
  int i = static_cast<int>(std::max(0.0, (view->viewLeft - kHalf - left) / kApart));
  for (; i < icons.length() && left + kApart * i < right; ++i) {
    const Ref<FlxSprite> icon = icons[i];
    if (!icon) continue;
    ui::UIUtil::follow(icon, this, kFirst + kApart * i - icon->width / 2, (bHeight - icon->height) / 2);
    // Passes on the marker's tint, so that the icons show the selection too.
    icon->colorTransform.value = colorTransform.value;
    icon->draw();
  }
}

void CharterEvent::updateButton() {
  if (!__lastDrawCameras.isEmpty()) UISliceSprite::updateButton();
}

bool CharterEvent::handleSelection(const Ref<UISliceSprite>& box) {
  // Two rectangles overlap if they do so on both axes. Edges that merely touch don't count.
  return box->x + box->bWidth > x && x + bWidth > box->x && box->y + box->bHeight > y && y + bHeight > box->y;
}

void CharterEvent::handleDrag(const Ref<flixel::FlxBasePoint>& change) {
  // The lower bound is applied last, so the step stays at 0 even if the end step is less than 1.
  if (change->x != 0) step = std::max(std::min(step + change->x, Charter::instance->__endStep - 1), 0.0);
  // Set even without a change of step, which puts the marker back on its line.
  y = step * kSquare - kEventHalfHeight;
}

}  // namespace jivo::editors::charter
