/*
 * Turns "key = value" lines into a map that starts out with the defaults. Later lines replace
 * earlier ones with the same key.
 */
#include "jivo/backend/utils/IniUtil.h"

#include "jivo/backend/utils/CoolUtil.h"
#include "runtime/StringTools.h"

namespace jivo::backend::utils {

Map<String, String> IniUtil::parseString(const String& text, const Map<String, String>& defaults) {
  // A copy, so that the caller's defaults stay unchanged.
  Map<String, String> values = defaults ? defaults.copy() : Map<String, String>::make();
  for (const String& untrimmed : text.split("\n"_s)) {
    String line = StringTools::trim(untrimmed);
    std::string_view view = line.view();
    // Only the first "=" separates, so values may contain more.
    size_t sign = view.find('=');
    if (view.starts_with(';') || (view.starts_with('[') && view.ends_with(']')) || sign == std::string_view::npos)
      continue;
    String key = StringTools::trim(view.substr(0, sign)), value = StringTools::trim(view.substr(sign + 1));
    view = value.view();
    // max() keeps the length from wrapping below zero for a lone quote.
    if (view.starts_with('"') && view.ends_with('"')) value = view.substr(1, std::max<size_t>(view.size(), 2) - 2);
    // An empty value doesn't replace a default.
    if (!key.isEmpty() && !value.isEmpty()) values.set(key, value);
  }
  return values;
}

Map<String, String> IniUtil::parseAsset(const String& path, const Map<String, String>& defaults) {
  return parseString(CoolUtil::assetText(path), defaults);
}

}  // namespace jivo::backend::utils
