/*
 * Resolves a font name and style to an opened font, using two shared stores: the registered Font
 * objects and a map of opened files by path. registerFont() and assign() fill them, and opening a
 * file or system font adds to the map too. find() tries the map, then the registered fonts, then
 * the name as a path, and finally a system font. Where several registered fonts fit, the first one
 * wins, so the order of registration matters.
 */
#include "openfl/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <functional>
#include <map>

#include "lime/text/Font.h"
#include "runtime/StringTools.h"

namespace openfl::text {

using Opened = Ref<lime::text::Font>;

namespace {

struct Fonts {
  std::vector<Ref<Font>> registered;
  std::map<std::string, Opened, std::less<>> files;  // by path; null for a file that can't be opened
};
// Created on first use, so it is ready even when called while other static objects are being
// initialized.
Fonts& fonts() {
  static Fonts all;
  return all;
}

// A failed attempt is stored as null too, so the same path isn't opened again; only assign()
// replaces such an entry.
Opened open(const String& path) {
  const auto [entry, isNew] = fonts().files.try_emplace(path.str());
  if (isNew) entry->second = lime::text::Font::fromFile(path);
  return entry->second;
}

// From Debian's packages fonts-dejavu-core (most alphabets) and fonts-wqy-zenhei (Chinese, Japanese and Korean).
constexpr const char* kPlain = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";
constexpr const char* kBold = "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf";
constexpr const char* kMonospaced = "/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf";
constexpr const char* kEastAsian = "/usr/share/fonts/truetype/wqy/wqy-zenhei.ttc";

// Shares the map with open(), so a system font is loaded once and can also be found by its path.
Opened systemFont(const char* path) {
  const auto [entry, isNew] = fonts().files.try_emplace(path);
  if (isNew) entry->second = lime::text::Font::ofSystem(path);
  return entry->second;
}

int styleFor(bool bold, bool italic) {
  return bold ? italic ? FontStyle::BOLD_ITALIC : FontStyle::BOLD : italic ? FontStyle::ITALIC : FontStyle::REGULAR;
}

// Expects lower case, as does isMonospaced(), so "Arial.TTF" must be lowered first.
bool isPath(const String& lower) {
  return lower.indexOf("/") >= 0 || lower.indexOf("\\") >= 0 || StringTools::endsWith(lower, ".ttf") ||
         StringTools::endsWith(lower, ".otf");
}

bool isMonospaced(const String& lower) {
  for (const char* part : {"mono", "consol", "courier", "typewriter"})
    if (lower.indexOf(part) >= 0) return true;
  return false;
}

}  // namespace

Ref<Font> Font::fromBytes(const Ref<Bytes>& bytes) {
  const Opened font = lime::text::Font::fromBytes(bytes);
  if (!font) return nullptr;
  Ref<Font> made = make<Font>();
  made->__fromLimeFont(font);
  return made;
}

// Font objects made from the same path share one opened font.
Ref<Font> Font::fromFile(const String& path) {
  const Opened font = open(path);
  if (!font) return nullptr;
  Ref<Font> made = make<Font>();
  made->__fromLimeFont(font);
  return made;
}

// Builds the name under which the font is registered: family "Roboto" with style "Bold" becomes
// "Roboto Bold", while a plain style such as "Regular" leaves "Roboto".
void Font::__fromLimeFont(const Opened& font) {
  __font = font;
  if (!font) return;
  fontName = font->name;
  if (!font->face()) return;
  const long flags = font->face()->style_flags;
  fontStyle = styleFor(flags & FT_STYLE_FLAG_BOLD, flags & FT_STYLE_FLAG_ITALIC);
  const char* style = font->face()->style_name;
  for (const char* plain : {"Regular", "Book", "Roman", "Normal", "Medium"})
    if (style && std::string_view(style) == plain) return;
  if (style && *style) fontName += " "_s + style;
}

Array<Ref<Font>> Font::enumerateFonts(bool) {
  Array<Ref<Font>> all = Array<Ref<Font>>::make();
  for (const Ref<Font>& font : fonts().registered) all.push(font);
  return all;
}

// Given a class, creates an instance without arguments. Fonts without a loaded file are ignored,
// because find() reads __font of registered fonts without a check.
void Font::registerFont(const Value& given) {
  Class* type = objectAs<Class>(given.object());
  const Ref<Font> font = (type ? type->create(nullptr, 0) : given).to<Ref<Font>>();
  if (!font || !font->__font) return;
  auto& all = fonts().registered;
  std::erase_if(all, [&](const Ref<Font>& one) { return one->fontName == font->fontName; });
  all.push_back(font);
}

void Font::assign(const String& path, const Ref<Font>& font) {
  if (path && font && font->__font) fonts().files[path.str()] = font->__font;
}

Opened Font::find(const String& name, bool bold, bool italic) {
  const auto& all = fonts().registered;
  const auto first = [&](auto fits) -> Font* {
    const auto found = std::find_if(all.begin(), all.end(), fits);
    return found == all.end() ? nullptr : found->get();
  };
  // The full name takes precedence over the family name, so "Roboto Bold" picks exactly that font,
  // and "Roboto" can still match if only a variant is registered.
  const Font* base = first([&](const Ref<Font>& font) { return font->fontName == name; });
  if (!base) base = first([&](const Ref<Font>& font) { return font->__font->name == name; });
  const int style = styleFor(bold, italic);
  if (const auto file = name ? fonts().files.find(name.view()) : fonts().files.end();
      file != fonts().files.end() && file->second) {
    // An assigned regular file still yields to a registered variant of its family when bold or
    // italic is wanted.
    const Font* styled = style == FontStyle::REGULAR ? nullptr : first([&](const Ref<Font>& font) {
      return font->fontStyle == style && font->__font->name == file->second->name;
    });
    return styled ? styled->__font : file->second;
  }
  if (base) {
    // A base that is itself bold or italic is kept, whatever style was asked for.
    const Font* styled = base->fontStyle != FontStyle::REGULAR ? nullptr : first([&](const Ref<Font>& font) {
      return font->fontStyle == style && font->__font->name == base->__font->name;
    });
    return (styled ? styled : base)->__font;
  }
  const String lower = name ? name.toLowerCase() : ""_s;
  if (isPath(lower))
    if (const Opened font = open(name)) return font;
  // Monospaced is tested before bold, so bold code text keeps its fixed width.
  const char* path = isMonospaced(lower) ? kMonospaced : bold ? kBold : kPlain;
  if (const Opened font = systemFont(path)) return font;
  return all.empty() ? nullptr : all.front()->__font;
}

Opened Font::fallbackFor(char32_t character) {
  const auto has = [&](const Opened& font) {
    // FreeType returns glyph index 0 for a character that the font lacks.
    return font && font->face() && FT_Get_Char_Index(font->face(), character) != 0;
  };
  for (const char* path : {kPlain, kEastAsian})
    if (const Opened font = systemFont(path); has(font)) return font;
  for (const Ref<Font>& font : fonts().registered)
    if (has(font->__font)) return font->__font;
  return nullptr;
}

}  // namespace openfl::text
