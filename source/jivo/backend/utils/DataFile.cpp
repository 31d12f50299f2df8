#include "jivo/backend/utils/DataFile.h"

#include "jivo/backend/utils/CoolUtil.h"
#include "openfl/utils/Assets.h"

namespace jivo::backend::utils {

// Checks first whether the file exists, or the asset layer would log an error of its own.
static String textOf(const String& asset) {
  if (!openfl::utils::Assets::exists(asset)) throwValue("There is no "_s + asset);
  return CoolUtil::assetText(asset);
}

Value DataFile::json(const String& asset, const String& errorPrefix, int color) {
  return attempt(errorPrefix, [&] { return CoolUtil::parseJsonString(textOf(asset)); }, color);
}

Ref<Xml> DataFile::xml(const String& asset, const String& errorPrefix) {
  return attempt(errorPrefix, [&] { return readXml(asset); });
}

Ref<Xml> DataFile::readXml(const String& asset) {
  Ref<Xml> root = Xml::parse(textOf(asset))->firstElement();
  if (!root) throwError("There is no element in it");
  return root;
}

}  // namespace jivo::backend::utils
