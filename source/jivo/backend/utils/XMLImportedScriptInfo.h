// A script that a stage or character file names: where it lies, whose pack it joined, and what the file
// says about it. The script knows this as "scriptInfo".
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

  // Finds, adds and loads the node's script; null when it has none. The callback gets the record before
  // the script runs.
  static Ref<XMLImportedScriptInfo> prepareInfos(const Ref<Xml>& node,
                                                 const Ref<scripting::ScriptPack>& parentScriptPack,
                                                 const Function& onScriptPreLoad = {});
  HIDDEN static bool isImport(const Ref<Xml>& node);  // whether an element names a script
  HIDDEN static String pathOf(const Ref<Xml>& node);  // of the script that it names; null when it has none
  static bool shouldLoadBefore(const Ref<Xml>& node);
};

}  // namespace jivo::backend::utils
