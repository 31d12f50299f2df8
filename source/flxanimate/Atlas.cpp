/*
 * Reads an animation folder into symbols that sprites can share. open() returns a usable atlas
 * from a registry or has read() build one: sheets first, because elements look up their pictures
 * by name, then the timelines, then the middle point. Symbols are parsed recursively through
 * symbol(), readTimeline() and readElement(), with unread_ holding the timelines still to come.
 * Missing parts are counted and reported once at the end, while an exception makes open() return
 * null. The atlas holds a use count on its sheets until finalize().
 */
#include "flxanimate/Atlas.h"

#include <cmath>
#include <limits>
#include <unordered_map>

#include "flixel/FlxG.h"
#include "flixel/system/FlxAssets.h"
#include "flixel/util/FlxColor.h"
#include "openfl/utils/Assets.h"
#include "runtime/Json.h"

namespace flxanimate {
namespace {

using flixel::FlxG;
using flixel::graphics::FlxGraphic;
using flixel::graphics::frames::FlxFrameAngle;
using openfl::geom::ColorTransform;
using openfl::utils::Assets;
using Transform = FlxSymbol::Transform;

// symbol() parses nested symbols recursively, so this also limits the use of the call stack.
constexpr int kDeepest = 100;        // maximum depth of nested symbols
constexpr int kLongest = 1'000'000;  // maximum length of a symbol, in frames

// The pointers are plain, so the registry doesn't keep an atlas alive. finalize() must remove the
// entry before the object goes away.
std::unordered_map<std::string, Atlas*>& openAtlases() {
  static std::unordered_map<std::string, Atlas*> all;
  return all;
}

// Returns a value by its full or abbreviated key, because files contain either of the two.
template <class T>
T get(const Record& data, const String& name, const String& shortName, const T& fallback = {}) {
  if (!data) return fallback;
  const Value& value = data[name];
  // The full key wins. A full key with a null value counts as missing, and the short key is tried.
  return value.isNull() ? data.get<T>(shortName, fallback) : value.to<T>();
}

// Returns an empty list if the value is missing or isn't a list.
Array<Record> list(const Record& data, const String& name, const String& shortName) {
  const Array<Record> found = get<Array<Record>>(data, name, shortName);
  return found ? found : Array<Record>::make();
}

Record parse(const String& path) {
  String text = flixel::system::FlxAssets::getText(path);
  if (!text) throwValue(path + " is missing"_s);
  // Drops a UTF-8 byte order mark, which is no part of the JSON text.
  if (text.view().starts_with("\xEF\xBB\xBF")) text = text.view().substr(3);
  Record data = Json::parse(text).to<Record>();
  if (!data) throwValue(path + " holds no animation"_s);
  return data;
}

// Paths of the sprite sheets without extension: spritemap, spritemap1 and so on.
std::vector<String> sheetsIn(const String& folder) {
  std::vector<String> names;
  auto add = [&](const String& name) {
    const bool there = Assets::exists(name + ".json"_s);
    if (there) names.push_back(name);
    return there;
  };
  add(folder + "/spritemap"_s);
  // Stops at the first gap: with spritemap1, spritemap2 and spritemap4, the last one isn't found.
  // The sheet without a number is optional and doesn't affect this loop.
  for (int i = 1; add(folder + "/spritemap"_s + Value(i).toString()); ++i) {
  }
  return names;
}

Transform transformOf(const Record& data) {
  const Value matrix = get<Value>(data, "Matrix3D", "M3D");
  // Starts as the identity matrix, so numbers that the file leaves out have no effect.
  double numbers[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
  if (auto list = matrix.to<Array<double>>()) {
    for (int i = 0; i < std::min(list.length(), 16); ++i) numbers[i] = list[i];
  } else if (Record named = matrix.to<Record>()) {
    for (int i = 0; i < 16; ++i) {
      // Builds the key from row and column: i = 4 gives "m10" and i = 13 gives "m31".
      const char name[] = {'m', static_cast<char>('0' + i / 4), static_cast<char>('0' + i % 4), 0};
      numbers[i] = named.get<double>(name, numbers[i]);
    }
  }
  // Keeps the 2D part of the 4x4 matrix: two numbers from each of the first two rows, and the
  // translation from the last row.
  return {numbers[0], numbers[1], numbers[4], numbers[5], numbers[12], numbers[13]};
}

Ref<ColorTransform> colorOf(const Record& data) {
  Record color = get<Record>(data, "color", "C");
  if (!color) return nullptr;
  auto number = [&](const char* name, const char* shortName, double fallback) {
    return get<double>(color, name, shortName, fallback);
  };
  auto result = make<ColorTransform>(number("RedMultiplier", "RM", 1), number("greenMultiplier", "GM", 1),
                                     number("blueMultiplier", "BM", 1), number("alphaMultiplier", "AM", 1),
                                     number("redOffset", "RO", 0), number("greenOffset", "GO", 0),
                                     number("blueOffset", "BO", 0), number("AlphaOffset", "AO", 0));
  // Brightness blends the symbol's colours with white or black, a tint blends them with the tint's colour.
  const double brightness = number("brightness", "BRT", 0), share = number("tintMultiplier", "TM", 0);
  // Brightness takes precedence over a tint. A tint colour that can't be parsed counts as black.
  const int tint = brightness ? (brightness > 0 ? 0xffffff : 0)
                              : flixel::util::FlxColor::fromString(get<String>(color, "tintColor", "TC")).value_or(0);
  // Replaces the red, green and blue values read above but keeps alpha. A tint of 0xff0000 with a
  // share of 0.5 gives multipliers of 0.5 and a red offset of 127.5; a brightness of -0.25 gives
  // multipliers of 0.75 and no offsets.
  if (const double part = brightness ? std::abs(brightness) : share) {
    result->redMultiplier = result->greenMultiplier = result->blueMultiplier = 1 - part;
    result->redOffset = (tint >> 16 & 255) * part;
    result->greenOffset = (tint >> 8 & 255) * part;
    result->blueOffset = (tint & 255) * part;
  }
  return result;
}

// Bounding box of a frame, with all nested symbols.
struct Bounds {
  // The box starts inside out, so that the first point sets all four sides. While left is greater
  // than right, nothing has been added.
  double left = std::numeric_limits<double>::infinity(), top = left, right = -left, bottom = -left;

  void add(const FlxSymbol& symbol, int frame, const Transform& outer) {
    for (const auto& layer : symbol.layers) {
      const FlxSymbol::Keyframe* key = FlxSymbol::at(layer, frame);
      if (!key) continue;
      for (const auto& element : key->elements) {
        // The element's own transform applies first, then that of the symbols around it.
        const Transform t = element.transform * outer;
        if (element.symbol)
          add(*element.symbol, element.frameOfSymbol(frame, key->begin), t);
        else
          add(t, element.picture->sourceSize->x, element.picture->sourceSize->y);
      }
    }
  }
  void add(const Transform& t, double width, double height) {
    // All four corners are needed, because rotation can make any of them the outermost. A 10 by 20
    // picture with a = 0, b = 1, c = -1 and d = 0 covers x from -20 to 0 and y from 0 to 10.
    for (double x : {0.0, width})
      for (double y : {0.0, height}) {
        const double px = x * t.a + y * t.c + t.tx, py = x * t.b + y * t.d + t.ty;
        left = std::min(left, px);
        right = std::max(right, px);
        top = std::min(top, py);
        bottom = std::max(bottom, py);
      }
  }
};

}  // namespace

Ref<Atlas> Atlas::open(const String& folder) {
  auto known = openAtlases().find(std::string(folder.view()));
  if (known != openAtlases().end()) {
    bool usable = true;
    // One destroyed sheet makes the shared atlas unusable. A new atlas then takes over its place
    // in the registry, while sprites that hold the old one keep it.
    for (const auto& sheet : known->second->sheets_) usable = usable && !sheet->isDestroyed;
    if (usable) return known->second;
  }
  Ref<Atlas> atlas = make<Atlas>();
  try {
    atlas->read(folder);
  } catch (...) {
    FlxG::log->error("The animation in "_s + folder + " can't be read: "_s + currentErrorText());
    return nullptr;
  }
  if (atlas->missingCount_ > 0)
    FlxG::log->error(
        "The animation in "_s + folder + " lacks "_s + atlas->missing_ +
        (atlas->missingCount_ > 1 ? " and "_s + Value(atlas->missingCount_ - 1).toString() + " more"_s : ""_s));
  // finalize() finds the registry entry by this name, so both must use the same text.
  atlas->folder_ = folder.view();
  openAtlases()[atlas->folder_] = atlas.get();
  return atlas;
}

void Atlas::finalize() noexcept {
  auto known = openAtlases().find(folder_);
  // The entry may already belong to a newer atlas for the same folder, which must stay registered.
  if (known != openAtlases().end() && known->second == this) openAtlases().erase(known);
  // Empties the list before the counts go down, so a second call, such as the one from the
  // destructor, doesn't release a sheet twice.
  for (const auto& sheet : std::exchange(sheets_, {})) sheet->decrementUseCount();
}

void Atlas::read(const String& folder) {
  const Record data = parse(folder + "/Animation.json"_s), animation = get<Record>(data, "ANIMATION", "AN"),
               dictionary = get<Record>(data, "SYMBOL_DICTIONARY", "SD"),
               metadata = get<Record>(data, "metadata", "MD");
  const std::vector<String> sheets = sheetsIn(folder);
  for (const String& name : sheets) readSheet(name);
  if (sheets.empty()) reportMissing("its spritemap");
  frameRate = get<double>(metadata, "framerate", "FRT", 24);
  // Written as a negation so that NaN is replaced as well as zero and negative rates.
  if (!(frameRate > 0)) frameRate = 24;
  auto names = Array<String>::make();
  // Collects all timelines before any is parsed, so a symbol can contain one that comes later in
  // the file. If a name occurs twice, the later timeline replaces the earlier one.
  for (const Record& entry : list(dictionary, "Symbols", "S")) {
    const String name = get<String>(entry, "SYMBOL_name", "SN");
    if (!name) continue;
    names.push(name);
    unread_.set(name, get<Record>(entry, "TIMELINE", "TL"));
  }
  // Walks the separate list of names, because symbol() removes entries from unread_. Symbols
  // already parsed as part of another are simply found again.
  for (const String& name : names) symbol(name);
  const String name = get<String>(animation, "SYMBOL_name", "SN", "");
  main = readTimeline(name, get<Record>(animation, "TIMELINE", "TL"));
  // A dictionary symbol of the same name keeps its entry.
  if (!symbols.exists(name)) symbols.set(name, main);
  findMiddle();
}

void Atlas::reportMissing(const String& what) {
  // Keeps the first name and counts the rest: three missing parts are logged as the first "and 2
  // more".
  if (missingCount_++ == 0) missing_ = what;
}

void Atlas::preload(const String& folder) {
  for (const String& name : sheetsIn(folder)) FlxG::bitmap->add(name + ".png"_s);
}

void Atlas::readSheet(const String& name) {
  const Record atlas = parse(name + ".json"_s).get<Record>("ATLAS");
  Ref<FlxGraphic> sheet = FlxG::bitmap->add(name + ".png"_s);
  if (!sheet || !atlas) return reportMissing(name + (sheet ? ".json"_s : ".png"_s));
  // Paired with the decrement in finalize(), which covers the sheets in sheets_, so the two lines
  // belong together.
  sheet->incrementUseCount();
  sheets_.push_back(sheet);
  for (const Record& entry : list(atlas, "SPRITES", "SPRITES")) {
    const Record place = entry ? entry.get<Record>("SPRITE") : nullptr;
    if (!place || !place.get<String>("name")) continue;
    const double x = place.get<double>("x"), y = place.get<double>("y"), width = place.get<double>("w"),
                 height = place.get<double>("h");
    // Skips pictures that are empty or reach beyond the sheet. NaN fails the comparisons too, so
    // it is also rejected.
    if (!(x >= 0 && y >= 0 && width > 0 && height > 0 && x + width <= sheet->width && y + height <= sheet->height))
      continue;
    const bool turned = place.get<bool>("rotated");
    Ref<FlxFrame> picture = make<FlxFrame>(sheet, turned ? FlxFrameAngle::ANGLE_NEG_90 : FlxFrameAngle::ANGLE_0);
    picture->name = place.get<String>("name");
    picture->frame->set(x, y, width, height);
    // The sheet holds a rotated picture on its side: 30 by 50 pixels there become a picture of 50
    // by 30.
    picture->sourceSize->set(turned ? height : width, turned ? width : height);
    pictures_.set(picture->name, picture);
  }
}

// Returns a symbol, and parses it on first use. Null if there is no such symbol, or if it contains itself.
Ref<FlxSymbol> Atlas::symbol(const String& name) {
  if (symbols.exists(name) || !unread_.exists(name)) return symbols.get(name);
  const Record timeline = unread_.get(name);
  // Must happen before parsing. If A contains B and B contains A, the inner request for A finds it
  // neither here nor in symbols and gets null, which ends the recursion.
  unread_.remove(name);
  if (depth_ >= kDeepest) return nullptr;
  ++depth_;
  Ref<FlxSymbol> made = readTimeline(name, timeline);
  --depth_;
  symbols.set(name, made);
  return made;
}

Ref<FlxSymbol> Atlas::readTimeline(const String& name, const Record& timeline) {
  Ref<FlxSymbol> made = make<FlxSymbol>(name);
  for (const Record& data : list(timeline, "LAYERS", "L")) {
    std::vector<FlxSymbol::Keyframe> layer;
    for (const Record& frame : list(data, "Frames", "FR")) {
      // With both values limited to kLongest, their sum is at most 2,000,000 and can't overflow.
      const int begin = std::clamp(get<int>(frame, "index", "I"), 0, kLongest),
                duration = std::clamp(get<int>(frame, "duration", "DU", 1), 0, kLongest);
      // Keeps a layer's keyframes in order and without overlap. After one that covers frames 0 to
      // 9, an index of 5 is dropped and an index of 10 is kept.
      if (!layer.empty() && begin < layer.back().end) continue;
      FlxSymbol::Keyframe key{begin, begin + duration, {}};
      for (const Record& entry : list(frame, "elements", "E"))
        if (FlxSymbol::Element element; readElement(entry, element)) key.elements.push_back(std::move(element));
      layer.push_back(std::move(key));
    }
    made->layers.insert(made->layers.begin(), std::move(layer));  // the file lists the top layer first
  }
  made->measure();
  return made;
}

// False tells readTimeline() to leave the element out; the rest of the keyframe stays. A picture
// is looked for first, then a symbol instance.
bool Atlas::readElement(const Record& data, FlxSymbol::Element& element) {
  if (Record picture = get<Record>(data, "ATLAS_SPRITE_instance", "ASI")) {
    const String name = get<String>(picture, "name", "N");
    element.picture = pictures_.get(name);
    element.transform = transformOf(picture);
    if (!element.picture) reportMissing("the picture "_s + name);
    return static_cast<bool>(element.picture);
  }
  Record instance = get<Record>(data, "SYMBOL_Instance", "SI");
  if (!instance) return false;
  const String name = get<String>(instance, "SYMBOL_name", "SN");
  // May parse the nested symbol right here, which leads back into this method for its elements.
  element.symbol = symbol(name);
  if (!element.symbol) {
    reportMissing("the symbol "_s + name);
    return false;
  }
  element.transform = transformOf(instance);
  element.color = colorOf(instance);
  element.firstFrame = std::clamp(get<int>(instance, "firstFrame", "FF"), 0, kLongest);
  const String type = get<String>(instance, "symbolType", "ST"), loop = get<String>(instance, "loop", "LP");
  // The type is tested before the loop mode, so a movie clip plays independently whatever its loop
  // value. If nothing matches, the element's default mode remains.
  if (type == "movieclip" || type == "MC")
    element.play = FlxSymbol::Play::Independent;
  else if (loop == "singleframe" || loop == "SF")
    element.play = FlxSymbol::Play::Still;
  else if (loop == "playonce" || loop == "PO")
    element.play = FlxSymbol::Play::Once;
  return true;
}

void Atlas::findMiddle() {
  auto from = [this](const Ref<FlxSymbol>& symbol) {
    Bounds bounds;
    // Ends at the first frame that adds a point, so later frames don't shift the centre. A box
    // from -10 to 30 gives a middle of 10.
    for (int frame = 0; frame < symbol->length && bounds.left > bounds.right; ++frame) bounds.add(*symbol, frame, {});
    if (bounds.left > bounds.right) return false;
    middleX = (bounds.left + bounds.right) / 2;
    middleY = (bounds.top + bounds.bottom) / 2;
    return true;
  };
  // The main timeline comes first, then the other symbols until one has a picture. If none has,
  // the middle stays at 0, 0.
  if (from(main)) return;
  for (const auto& [name, symbol] : symbols)
    if (from(symbol)) return;
}

}  // namespace flxanimate
