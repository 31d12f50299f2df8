// Script that a stage or character file imports: its path, its script pack, and the options that the file contains for
// it. The script's variable "scriptInfo" refers to this object.
#pragma once

#include "jivo/backend/scripting/ScriptPack.h"
#include "runtime/Xml.h"

namespace jivo::backend::utils {

class XMLImportedScriptInfo : public Object {
 public:
  String path;
  bool shortLived = false;
  bool loadBefore = true;
  bool importStageSprites = false;
  Ref<scripting::ScriptPack> parentScriptPack;

  void construct(const String& path, const Ref<scripting::ScriptPack>& parentScriptPack);
  virtual Ref<scripting::Script> getScript();

  // Adds the node's script to the pack and loads it. Returns null if there is no script. The callback gets the result
  // before the script runs.
  static Ref<XMLImportedScriptInfo> prepareInfos(const Ref<Xml>& node,
                                                 const Ref<scripting::ScriptPack>& parentScriptPack,
                                                 const Function& onScriptPreLoad = {});
  HIDDEN static bool isImport(const Ref<Xml>& node);  // whether the element imports a script
  HIDDEN static String pathOf(const Ref<Xml>& node);  // path of the node's script; null if there is none
  static bool shouldLoadBefore(const Ref<Xml>& node);
};

}  // namespace jivo::backend::utils
