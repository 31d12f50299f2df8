#include "jivo/editors/SaveAsset.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Logs.h"
#include "jivo/backend/utils/CoolUtil.h"
#include "jivo/backend/utils/NativeAPI.h"
#include "runtime/Files.h"

namespace jivo::editors {

using backend::system::Level;
using backend::system::Logs;

bool saveAsset(const String& path, const Value& content) {
  const String root = backend::assets::Paths::getAssetsRoot();
  // The archive wins over the folder, where nobody would find the file again.
  if (const String archive = root + ".zip"; files::isFile(archive.view())) {
    const String message = "Can't write into "_s + archive + ". Unpack it to " + root + " and take the archive away.";
    Logs::trace(message, Level::ERROR);
    backend::utils::NativeAPI::showMessageBox("Vantor Engine Warning", message);
    return false;
  }
  return backend::utils::CoolUtil::safeSaveFile(root + "/" + path, content);
}

}  // namespace jivo::editors
