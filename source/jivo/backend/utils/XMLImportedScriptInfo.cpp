/*
 * Turns an XML element into a loaded script and a record of its options. The path comes from the
 * element's attributes, and the script joins the given pack, through which getScript finds it
 * again later.
 */
#include "jivo/backend/utils/XMLImportedScriptInfo.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/DummyScript.h"
#include "jivo/backend/system/Logs.h"

namespace jivo::backend::utils {

void XMLImportedScriptInfo::construct(const String& path, const Ref<scripting::ScriptPack>& parentScriptPack) {
  this->path = path;
  this->parentScriptPack = parentScriptPack;
}

Ref<scripting::Script> XMLImportedScriptInfo::getScript() {
  return parentScriptPack ? parentScriptPack->getByPath(path) : nullptr;
}

// A missing attribute counts as true; only the exact text "false" turns it off.
bool XMLImportedScriptInfo::shouldLoadBefore(const Ref<Xml>& node) { return node->get("loadBefore") != "false"; }

bool XMLImportedScriptInfo::isImport(const Ref<Xml>& node) {
  const String name = node->nodeName;
  return name == "ext" || name == "extension" || name == "use-extension";
}

String XMLImportedScriptInfo::pathOf(const Ref<Xml>& node) {
  if (!node->exists("script")) return nullptr;
  String folder = node->exists("folder") ? node->get("folder") : "data/scripts/"_s;
  // Folders work with or without the final slash: "data/stages" and script "a" give
  // "data/stages/a".
  if (!folder.view().ends_with('/')) folder += "/"_s;
  return assets::Paths::script(folder + node->get("script"));
}

Ref<XMLImportedScriptInfo> XMLImportedScriptInfo::prepareInfos(const Ref<Xml>& node,
                                                               const Ref<scripting::ScriptPack>& pack,
                                                               const Function& onScriptPreLoad) {
  String path = pathOf(node);
  if (!path || !pack) return nullptr;
  Ref<scripting::Script> script = scripting::Script::create(path);
  // A DummyScript stands for a file that wasn't found, and it must not get into the pack.
  if (script.as<scripting::DummyScript>()) {
    system::Logs::trace("Script Extension at "_s + path + " does not exist."_s, system::Level::ERROR);
    return nullptr;
  }
  // Keeps the script's own path, which may differ from the requested one, because getScript
  // searches the pack by it.
  Ref<XMLImportedScriptInfo> info = make<XMLImportedScriptInfo>(script->path, pack);
  info->shortLived = node->get("isShortLived") == "true" || node->get("shortLived") == "true";
  info->importStageSprites = node->get("importStageSprites") == "true";
  info->loadBefore = shouldLoadBefore(node);
  // The order matters: the callback can still change the options, and "scriptInfo" is set before
  // load, so the script can use it from its first line.
  if (onScriptPreLoad) onScriptPreLoad(info);
  pack->add(script);
  script->set("scriptInfo", info);
  script->load();
  return info;
}

}  // namespace jivo::backend::utils
