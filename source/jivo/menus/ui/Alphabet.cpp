/*
 * Lays out a text as glyph sprites side by side and rebuilds them when the text changes.
 * construct() loads the font if necessary, then addText() places the glyphs at once or a timer
 * adds them one by one. Both use addGlyph(), which starts at the right edge of lastSprite, so that
 * must be null at the start of a line. The font itself is static in AlphaCharacter and shared by
 * all texts.
 */
#include "jivo/menus/ui/Alphabet.h"

#include "flixel/FlxG.h"
#include "flixel/math/FlxRandom.h"
#include "flixel/util/Alive.h"
#include "flixel/util/FlxTimer.h"
#include "jivo/backend/assets/AssetsLibraryList.h"
#include "jivo/backend/assets/IModsAssetLibrary.h"
#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/DataFile.h"

namespace jivo::menus::ui {
namespace {

using backend::assets::Paths;
using backend::utils::DataFile;
using flixel::FlxG;
using flixel::util::FlxTimer;

constexpr int kLineHeight = 110;  // distance between two lines of a text, in pixels: no glyph is higher
constexpr double kWidest = 5000;  // maximum width of a line; the rest is cut off, as it never fits on a screen
// Distance between two menu rows, in pixels. Rows further than kLastRow from the selected row are off-screen.
constexpr double kRowHeight = 156, kLastRow = 8;

// Height at which the selected menu row rests: 345.6 on a screen 720 pixels high.
double middle() { return FlxG::height * 0.48; }

// Contains the assets root, so the font is read again when the root changes, even if the path is
// the same.
String fontKey(const String& path) { return Paths::getAssetsRoot() + path; }

// Whether the file has changed since it was read.
bool isEdited(const String& path) {
  if (!Paths::assetsTree) return false;
  for (const Ref<lime::utils::AssetLibrary>& library : Paths::assetsTree->libraries) {
    auto mod = backend::assets::IModsAssetLibrary::resolve(library);
    // The first mod that contains the file decides; libraries that aren't mods are skipped.
    if (!mod || !mod->exists(path)) continue;
    return !mod->__isCacheValid(Map<String, Value>{{path, true}, {mod->libName + ":"_s + path, true}}, path);
  }
  return false;
}

}  // namespace

void Alphabet::construct(double x, double y, const String& text, bool bold, bool typed) {
  FlxTypedSpriteGroup::construct(x, y);
  // Both get the same value, so the first update() doesn't rebuild the glyphs.
  this->text = _finalText = text ? text : ""_s;
  isBold = bold;
  String path = Paths::xml("alphabet");
  if (AlphaCharacter::__alphaPath != fontKey(path) || isEdited(path)) refreshAlphabetXML(path);
  if (_finalText.isEmpty()) return;
  if (typed)
    startTypedText();
  else
    addText();
}

void Alphabet::refreshAlphabetXML(const String& path) {
  using Glyph = AlphaCharacter;
  Glyph::__alphaPath = fontKey(path);  // set first, or a broken file would be read again for each text
  const String complaint = "Can't read the menu font "_s + path;
  Ref<Xml> root = DataFile::xml(path, complaint);
  if (!root)  // a mod's file is damaged: use the game's own
    root = DataFile::attempt(complaint, [&] {
      const Value own = Paths::assetsTree->getSpecificAsset(path, "TEXT", backend::assets::AssetSource::SOURCE);
      return Xml::parse(own.to<String>())->firstElement();
    });
  // If neither file can be read, the previous font stays in use.
  if (!root) return;
  Glyph::boldAnims = Map<String, String>::make();
  Glyph::letterAnims = Map<String, String>::make();
  Glyph::otherSheets = Map<String, String>::make();
  // Used by a face that names no sheet of its own.
  Glyph::letterAlphabetPath = Glyph::boldAlphabetPath = "ui/alphabet";
  for (const Ref<Xml>& face : Access::elements(root)) {
    const bool bold = face->nodeName == "bold"_s;
    if (String sheet = face->get("spritesheet")) (bold ? Glyph::boldAlphabetPath : Glyph::letterAlphabetPath) = sheet;
    // A handle to the static map, not a copy: what is set here is what the glyphs look up.
    Map<String, String> anims = bold ? Glyph::boldAnims : Glyph::letterAnims;
    for (const Ref<Xml>& letter : Access::nodes(face, "letter"_s)) {
      String character = letter->get("char"), anim = letter->get("anim");
      if (!character || !anim) continue;
      anims.set(character, anim);
      // Stored by animation name and not by character, because the glyph looks up its sheet by
      // animation.
      if (String sheet = letter->get("spritesheet")) Glyph::otherSheets.set(anim, sheet);
    }
  }
}

void Alphabet::doSplitWords() {
  splitWords = Array<String>::make();
  std::string_view rest = _finalText.view();
  while (!rest.empty()) {
    // In UTF-8, the further bytes of a character have the form 10xxxxxx. "é" is C3 A9, and A9 & C0
    // is 80, so both bytes make one entry. Starting at 1 guarantees progress on malformed text
    // too.
    size_t bytes = 1;
    while (bytes < rest.size() && (rest[bytes] & 0xc0) == 0x80) ++bytes;
    splitWords.push(rest.substr(0, bytes));
    rest.remove_prefix(bytes);
  }
}

void Alphabet::addText() {
  doSplitWords();
  for (int i = 0; i < splitWords.length(); ++i) {
    // All glyphs go into row 0; only typed text is broken into lines.
    addGlyph(splitWords[i], 0);
    // Glyph positions include that of the group, so x is subtracted to get the width so far.
    if (lastSprite->x - x > kWidest) break;
  }
  shrink();
}

void Alphabet::fitInto(double width) {
  maxWidth_ = width;
  shrink();
}

void Alphabet::shrink() {
  // A text 800 wide with a maximum of 400 gives 0.5. Text that already fits is never enlarged.
  const double ratio = maxWidth_ / width;
  if (maxWidth_ <= 0 || ratio >= 1) return;
  // The height that stays fixed while the glyphs shrink, so the text remains centred on its line:
  // 45 below y for bold, 45 + 16 = 61 for normal text.
  const double line = y + (isBold ? kBoldMiddle : kBoldMiddle - kBesideBold);
  for (const Ref<flixel::FlxSprite>& glyph : get_members()) {
    const double left = x + (glyph->x - x) * ratio, top = line + (glyph->y - line) * ratio;
    // Gaps are only moved. updateHitbox() would replace their width of 40, which isn't taken from
    // a frame.
    if (glyph->visible) {
      glyph->scale->set(ratio, ratio);
      glyph->updateHitbox();
    }
    glyph->setPosition(left, top);
  }
}

void Alphabet::addGlyph(const String& character, int row) {
  // Relative to the group, because add() shifts the glyph by the group's position.
  double left = lastSprite ? lastSprite->x + lastSprite->width - x : 0;
  Ref<AlphaCharacter> glyph = make<AlphaCharacter>(left, 0.0);
  if (isBold)
    glyph->createBold(character);
  else
    glyph->createLetter(character);
  // Added to y rather than assigned, since createLetter() has already aligned the glyph in its
  // line.
  glyph->y += row * kLineHeight;
  glyph->setColor(color, isBold);
  add(glyph);
  lastSprite = glyph;
}

// The text must not be empty: the timer runs once for each character, and FlxTimer takes 0 loops
// as endless.
void Alphabet::startTypedText() {
  _finalText = text;
  doSplitWords();
  typing_ = make<FlxTimer>()->start(0.05,
                                    flixel::util::whileAlive(this,
                                                             [this, next = 0, row = 0](Ref<FlxTimer> timer) mutable {
                                                               String character = splitWords[next++];
                                                               // The pause before the next character varies between
                                                               // 0.04 and 0.09 seconds.
                                                               timer->time = FlxG::random->float_(0.04, 0.09);
                                                               if (character != "\n") return addGlyph(character, row);
                                                               yMulti += 1;
                                                               xPosResetted = true;
                                                               // Makes the next glyph start at the left edge again.
                                                               // The line break uses up one run of the timer
                                                               // without adding a glyph.
                                                               lastSprite = nullptr;
                                                               ++row;
                                                             }),
                                    splitWords.length());
}

// The limit is 7 * 156 = 1092 pixels from the middle. Rows parked at kLastRow are 1248 away, so
// they count as far.
bool Alphabet::isFar() { return isMenuItem && std::abs(y - middle()) > (kLastRow - 1) * kRowHeight; }

void Alphabet::draw() {
  if (!isFar()) FlxTypedSpriteGroup::draw();
}

// Moves a menu row towards its position, and recreates the glyphs if the text has changed. Rows further away than
// kLastRow are all placed at kLastRow and aren't updated, so that a menu of a thousand rows costs as much as a menu of
// twenty.
void Alphabet::update(double elapsed) {
  const bool far = isFar();
  if (!far) FlxTypedSpriteGroup::update(elapsed);
  if (isMenuItem) {
    const double row = std::clamp(targetY, -kLastRow, kLastRow);
    // A far row whose target lies beyond kLastRow jumps to its place at once. Others cover part of
    // the remaining distance in each update, so a row that comes back into range glides in.
    const double way = far && row != targetY ? 1 : backend::utils::CoolUtil::getFPSRatio(0.16);
    y += way * (row * kRowHeight + middle() - y);
    // Rows are indented by 20 pixels each: the selected one rests at 90, the third below it at
    // 150.
    x += way * (row * 20 + 90 - x);
  }
  // Far rows get this far too, so their glyphs are already right when they scroll into view.
  if (text == _finalText) return;
  if (!text) text = "";
  _finalText = text;
  // Before the glyphs are replaced, or the timer would go on adding characters to the new text.
  stopTyping();
  for (const Ref<flixel::FlxSprite>& glyph : get_members()) glyph->destroy();
  group->members = Array<Ref<flixel::FlxBasic>>::make();
  // It points to a destroyed glyph, and the new text has to start at the left edge.
  lastSprite = nullptr;
  addText();
}

int Alphabet::set_color(int value) {
  for (const Ref<flixel::FlxSprite>& member : get_members())
    if (Ref<AlphaCharacter> glyph = member.as<AlphaCharacter>()) glyph->setColor(value, isBold);
  // The group keeps the value too, and addGlyph() uses it for glyphs that are added later.
  return FlxTypedSpriteGroup::set_color(value);
}

void Alphabet::stopTyping() {
  if (Ref<FlxTimer> timer = std::exchange(typing_, nullptr)) timer->cancel();
}

void Alphabet::destroy() {
  // The timer's callback adds glyphs to this group, so it is stopped before the group is
  // destroyed.
  stopTyping();
  FlxTypedSpriteGroup::destroy();
}

}  // namespace jivo::menus::ui
