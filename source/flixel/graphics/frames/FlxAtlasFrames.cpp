/*
 * Builds named frames for a graphic from three kinds of sprite sheet description, and merges,
 * crops or shifts existing frames. Each parser function gives load() a test that tells atlas text
 * from an asset id, and a reader that adds frames. load() fetches the graphic, returns frames it
 * already has, and otherwise obtains the text and runs the reader. A reader returns false if it
 * couldn't read everything, but the frames it has added by then are kept.
 */
#include "flixel/graphics/frames/FlxAtlasFrames.h"

#include <cmath>

#include "flixel/FlxG.h"
#include "flixel/system/FlxAssets.h"
#include "runtime/Json.h"
#include "runtime/Std.h"
#include "runtime/StringTools.h"

namespace flixel::graphics::frames {

namespace {

constexpr const char* kBlank = " \t\r\n";

// Pull parser for the start tags of an XML text. It builds no DOM tree, which would be slow for sprite sheets with
// thousands of frames: all data of a frame is in the attributes of one tag.
class Tags {
 public:
  // Tags keeps views into the text and copies nothing, so the text has to outlive the parser and
  // each value that attribute() returns.
  explicit Tags(std::string_view text) : text_(text) {}

  // Moves to the next start tag, passing over comments, end tags, declarations and processing
  // instructions. False means that the text is finished or, if cutOff is set, that it ends inside
  // a tag or comment.
  bool next() {
    while (true) {
      size_t open = text_.find('<', at_);
      if (open == text_.npos) return false;
      // A comment may contain '>' or whole tags, so it ends only at "-->".
      bool comment = text_.substr(open, 4) == "<!--";
      size_t close = comment ? text_.find("-->", open) : text_.find('>', open);
      cutOff = close == text_.npos;
      if (cutOff) return false;
      at_ = close + 1;
      tag_ = text_.substr(open + 1, close - open - 1);
      if (!comment && !tag_.starts_with('/') && !tag_.starts_with('?') && !tag_.starts_with('!')) return true;
    }
  }

  bool is(std::string_view name) const {
    // The character after the name has to end it: "SubTexture" doesn't match a tag named
    // "SubTextures".
    return tag_.starts_with(name) && (tag_.size() == name.size() || strchr(" \t\r\n/", tag_[name.size()]));
  }

  // Returns the attribute's value; empty if the tag doesn't have the attribute.
  std::string_view attribute(std::string_view name) const {
    for (size_t at = tag_.find(name); at != tag_.npos; at = tag_.find(name, at + 1)) {
      size_t equals = tag_.find_first_not_of(kBlank, at + name.size());
      // Accepts a hit only if a blank precedes it and '=' follows. In SubTexture name="a" x="5",
      // the first "x" found is the one inside "SubTexture"; the 'e' before it rules it out, and
      // the search goes on to the attribute.
      if (at == 0 || !strchr(kBlank, tag_[at - 1]) || equals == tag_.npos || tag_[equals] != '=') continue;
      size_t quote = tag_.find_first_not_of(kBlank, equals + 1);
      if (quote == tag_.npos || (tag_[quote] != '"' && tag_[quote] != '\'')) return {};
      size_t end = tag_.find(tag_[quote], quote + 1);
      return end == tag_.npos ? std::string_view() : tag_.substr(quote + 1, end - quote - 1);
    }
    return {};
  }
  double number(std::string_view name) const {
    double value = Std::readFloat(attribute(name));
    // Only NaN differs from itself, so a value that isn't a number counts as 0.
    return value == value ? value : 0;
  }
  bool flag(std::string_view name) const { return attribute(name) == "true"; }

  bool cutOff = false;

 private:
  std::string_view text_, tag_;
  size_t at_ = 0;
};

// Returns the atlas data (XML, JSON or plain text). "description" is either that text or the asset id of its file.
using IsText = bool (*)(std::string_view);
String textOf(const Value& description, IsText isText) {
  String text = description.to<String>();
  // Skips a byte order mark and leading blanks for the test only; the text is returned with them.
  // The test never gets an empty view, which is why the parsers may look at s[0].
  size_t begin = text.view().find_first_not_of("\xEF\xBB\xBF \t\r\n");
  return begin == std::string_view::npos || isText(text.view().substr(begin)) ? text : system::FlxAssets::getText(text);
}

// Returns the existing frames of the graphic, or creates them: "read" parses the atlas data. If the data has no valid
// frame, the whole graphic becomes the only frame, so that something is visible.
template <class Read>
Ref<FlxAtlasFrames> load(const Value& source, const Value& description, IsText isText, Read read) {
  Ref<FlxGraphic> graphic = FlxG::bitmap->add(source);
  if (!graphic || description.isNull()) return nullptr;
  // Existing frames win over the description, which then isn't read at all.
  if (Ref<FlxAtlasFrames> known = FlxAtlasFrames::findFrame(graphic)) return known;
  String text = textOf(description, isText);
  Ref<FlxAtlasFrames> frames = make<FlxAtlasFrames>(graphic);
  bool whole = text && read(text, *frames);
  // Also logs when only part of the data was readable, although the frames that were read remain
  // usable.
  if (!whole || frames->numFrames == 0)
    FlxG::log->error("Frames of \""_s + graphic->key + "\" can't be read"_s + (text ? "" : ": no description"));
  if (frames->numFrames == 0) frames->addSpriteSheetFrame(FlxRect::weak(0, 0, graphic->width, graphic->height));
  return frames;
}

}  // namespace

Ref<FlxAtlasFrames> FlxAtlasFrames::findFrame(const Ref<FlxGraphic>& graphic, const Ref<FlxBasePoint>& border) {
  // This check has to come first, because destroy() takes away the map that getFramesCollections
  // reads.
  if (!graphic || graphic->isDestroyed) return nullptr;
  // Without a border argument, only a collection with a zero border matches, so the results of
  // addBorder aren't mistaken for the full frames.
  for (Ref<FlxFramesCollection> known : graphic->getFramesCollections(FlxFrameCollectionType::ATLAS()))
    if (border ? known->border->equals(border) : known->border->isZero()) return known.as<FlxAtlasFrames>();
  return nullptr;
}

Ref<FlxAtlasFrames> FlxAtlasFrames::fromSparrow(const Value& source, const Value& xml) {
  auto isText = [](std::string_view s) { return s[0] == '<'; };
  return load(source, xml, isText, [](const String& text, FlxAtlasFrames& frames) {
    Tags tags(text.view());
    while (tags.next()) {
      if (!tags.is("SubTexture")) continue;
      double width = tags.number("width"), height = tags.number("height");
      // The presence of frameX decides whether the image was trimmed; its value may well be 0.
      bool turned = tags.flag("rotated"), trimmed = !tags.attribute("frameX").empty();
      // Width and height are those of the area in the sheet. An untrimmed frame that takes up 40 x
      // 30 there and is rotated is therefore 30 x 40 when drawn. The frameX and frameY values are
      // negated into offsets: -5 places the image 5 pixels from the left edge.
      Ref<FlxBasePoint> size = trimmed  ? FlxPoint::weak(tags.number("frameWidth"), tags.number("frameHeight"))
                               : turned ? FlxPoint::weak(height, width)
                                        : FlxPoint::weak(width, height);
      frames.addAtlasFrame(FlxRect::weak(tags.number("x"), tags.number("y"), width, height), size,
                           trimmed ? FlxPoint::weak(-tags.number("frameX"), -tags.number("frameY")) : nullptr,
                           StringTools::htmlUnescape(String(tags.attribute("name"))),
                           turned ? FlxFrameAngle::ANGLE_NEG_90 : FlxFrameAngle::ANGLE_0, tags.flag("flipX"),
                           tags.flag("flipY"));
    }
    // A text that ends in the middle of a tag counts as incomplete.
    return !tags.cutOff;
  });
}

// Format: one line "name = x y width height" for each frame.
Ref<FlxAtlasFrames> FlxAtlasFrames::fromSpriteSheetPacker(const Value& source, const Value& description) {
  auto isText = [](std::string_view s) { return s.find(" = ") != s.npos; };
  return load(source, description, isText, [](const String& text, FlxAtlasFrames& frames) {
    bool whole = true;
    for (String line : text.split("\n")) {
      line = StringTools::trim(line);
      if (line.isEmpty()) continue;
      // Splits at the first '='. The line "walk_0 = 0 10 32 48" gives the name "walk_0" and a 32 x
      // 48 area at (0, 10). Numbers after the fourth are ignored.
      size_t equals = line.view().find('=');
      double box[4];
      int count = 0;
      if (equals != std::string_view::npos)
        for (String number : String(line.view().substr(equals + 1)).split(" "))
          if (!number.isEmpty() && count < 4) box[count++] = Std::parseFloat(number);
      // If one of the numbers is NaN, so is the sum, and the comparison fails. The line is then
      // left out and reported through "whole", while the other lines still count.
      if (count == 4 && box[0] + box[1] + box[2] + box[3] >= 0)
        frames.addAtlasFrame(FlxRect::weak(box[0], box[1], box[2], box[3]), FlxPoint::weak(box[2], box[3]), nullptr,
                             StringTools::trim(String(line.view().substr(0, equals))));
      else
        whole = false;
    }
    return whole;
  });
}

// The JSON field "frames" is an array, or a record with the frames' names as keys. The size of a rotated frame is given
// as it was before the rotation, so width and height are swapped in the sheet.
Ref<FlxAtlasFrames> FlxAtlasFrames::fromTexturePackerJson(const Value& source, const Value& description,
                                                          bool useFrameDuration) {
  auto isText = [](std::string_view s) { return s[0] == '{'; };
  return load(source, description, isText, [&](const String& text, FlxAtlasFrames& frames) {
    Value parsed;
    try {
      parsed = Json::parse(text);
    } catch (...) {
      // Leaves the frames empty, so load() logs the error and falls back to the whole graphic.
      return false;
    }
    // Entries without a "frame" record are skipped. A rotated entry with w = 30 and h = 40 covers
    // 40 x 30 in the sheet but keeps a source size of 30 x 40. Durations are divided by 1000, so
    // 100 becomes 0.1.
    auto add = [&](const String& name, const Record& data) {
      if (!data) return;
      Record place = data.get<Record>("frame"), size = data.get<Record>("sourceSize"),
             kept = data.get<Record>("spriteSourceSize");
      if (!place) return;
      double width = place.get<double>("w"), height = place.get<double>("h");
      bool turned = data.get<bool>("rotated");
      frames.addAtlasFrame(
          FlxRect::weak(place.get<double>("x"), place.get<double>("y"), turned ? height : width,
                        turned ? width : height),
          size ? FlxPoint::weak(size.get<double>("w"), size.get<double>("h")) : FlxPoint::weak(width, height),
          kept ? FlxPoint::weak(kept.get<double>("x"), kept.get<double>("y")) : nullptr, name,
          turned ? FlxFrameAngle::ANGLE_NEG_90 : FlxFrameAngle::ANGLE_0, false, false,
          useFrameDuration ? data.get<double>("duration") / 1000 : 0);
    };
    // If the top level isn't a record or has no "frames", neither branch below applies and no
    // frame is added, which load() detects by the count.
    Value list = parsed.to<Record>() ? parsed.to<Record>()["frames"] : Value();
    if (auto all = list.to<Array<Record>>()) {
      for (Record data : all)
        if (data) add(data.get<String>("filename"), data);
    } else if (Record named = list.to<Record>()) {
      for (String name : named.fields()) add(name, named.get<Record>(name));
    }
    return true;
  });
}

// Frames are shared with the other collection, not copied, so a later change of a frame shows in
// both. If a name is taken, the new frame is dropped completely, or with overwriteHash it is
// appended and takes over the name, while the old one stays in the list. Unnamed frames are always
// appended.
Ref<FlxAtlasFrames> FlxAtlasFrames::addAtlas(const Ref<FlxFramesCollection>& collection, bool overwriteHash) {
  if (!collection || !collection->frames) return this;
  for (Ref<FlxFrame> frame : collection->frames) {
    if (frame->name) {
      if (!overwriteHash && framesHash.exists(frame->name)) continue;
      framesHash.set(frame->name, frame);
    }
    frames.push(frame);
  }
  return this;
}

Ref<FlxAtlasFrames> FlxAtlasFrames::concat(const Ref<FlxFramesCollection>& collection, bool overwriteHash) {
  auto both = make<FlxAtlasFrames>(parent, border);
  // This atlas goes first, so its frames keep their names in a clash unless overwriteHash is set.
  both->addAtlas(this);
  return both->addAtlas(collection, overwriteHash);
}

Ref<FlxAtlasFrames> FlxAtlasFrames::addBorder(const Ref<FlxBasePoint>& cut) {
  auto smaller = make<FlxAtlasFrames>(parent, make<FlxBasePoint>(border->x + cut->x, border->y + cut->y));
  for (Ref<FlxFrame> frame : frames) {
    // Cuts the border from all four sides: a 32 x 32 frame with a cut of (2, 3) keeps 28 x 26
    // pixels starting at (2, 3). The size stops at 0 if the cut is larger than the frame.
    Ref<FlxFrame> copy = frame->clipTo(FlxRect::weak(cut->x, cut->y, std::fmax(frame->sourceSize->x - 2 * cut->x, 0),
                                                     std::fmax(frame->sourceSize->y - 2 * cut->y, 0)));
    // The frame's corner has moved inward by the cut, so the offset shrinks by the same amount.
    copy->offset->subtract(cut->x, cut->y);
    copy->sourceSize->set(std::fmax(frame->sourceSize->x - 2 * cut->x, 0),
                          std::fmax(frame->sourceSize->y - 2 * cut->y, 0));
    smaller->pushFrame(copy);
  }
  // Released only now, because the loop reads it for each frame.
  cut->putWeak();
  return smaller;
}

void FlxAtlasFrames::setFrameOffset(const Value& frameNames, double offsetX, double offsetY) {
  auto names = frameNames.to<Array<String>>();
  // A value that isn't an array is taken as one name. Names without a frame are passed over.
  if (!names) names = {frameNames.toString()};
  for (String name : names)
    if (Ref<FlxFrame> frame = getByName(name)) frame->offset->set(offsetX, offsetY);
}

}  // namespace flixel::graphics::frames
