/*
 * Lets a script answer requests for assets before the mod's folder does. Each override passes
 * ask() the function's name, its arguments and a lambda that calls the base method, so the folder
 * is used only if the script gives no answer. The script is loaded once, in construct(), and
 * serves all later requests.
 */
#include "jivo/backend/assets/ScriptedAssetLibrary.h"

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/scripting/Script.h"
#include "runtime/Trace.h"

namespace jivo::backend::assets {

using Base = ModsFolderLibrary;

void ScriptedAssetLibrary::construct(const String& scriptName, const Array<Value>& args, const String& folderPath,
                                     const String& libName, const String& modName) {
  // Until the script is assigned below, it is null and ask() goes straight to the base class, so
  // the overrides already work during this call.
  Base::construct(folderPath, libName, modName ? modName : scriptName);
  this->scriptName = scriptName;
  script = scripting::Script::create(Paths::script("data/library/"_s + scriptName));
  // The parent and NULL are set before load(), so that code at the script's top level can use
  // them. "create" is called last, because the script's functions exist only after loading.
  script->setParent(this);
  script->set("NULL", nullValue);
  script->load();
  script->call("create", args);
  trace(script);
}

template <class T, class Otherwise>
T ScriptedAssetLibrary::ask(const char* function, const Array<Value>& arguments, Otherwise otherwise) {
  Value answer = script ? script->call(function, arguments) : Value();
  // Only null means "no answer". If the script's exists() returns false, that is an answer and
  // hides the asset.
  if (answer.isNull()) return otherwise();
  // Compares the object itself, not its content, so another empty record isn't taken for NULL. For
  // a bool, T() is false.
  if (answer.object() && answer.object() == nullValue.object()) return T();
  return answer.to<T>();
}

bool ScriptedAssetLibrary::exists(const String& asset, const String& type) {
  return ask<bool>("exists", {asset, type}, [&] { return Base::exists(asset, type); });
}
String ScriptedAssetLibrary::getPath(const String& asset) {
  return ask<String>("getPath", {asset}, [&] { return Base::getPath(asset); });
}
String ScriptedAssetLibrary::getAssetPath() {
  return ask<String>("getAssetPath", nullptr, [&] { return Base::getAssetPath(); });
}
Ref<Bytes> ScriptedAssetLibrary::getBytes(const String& asset) {
  return ask<Ref<Bytes>>("getBytes", {asset}, [&] { return Base::getBytes(asset); });
}
Ref<lime::graphics::Image> ScriptedAssetLibrary::getImage(const String& asset) {
  return ask<Ref<lime::graphics::Image>>("getImage", {asset}, [&] { return Base::getImage(asset); });
}
Ref<lime::media::AudioBuffer> ScriptedAssetLibrary::getAudioBuffer(const String& asset) {
  return ask<Ref<lime::media::AudioBuffer>>("getAudioBuffer", {asset}, [&] { return Base::getAudioBuffer(asset); });
}
Ref<lime::text::Font> ScriptedAssetLibrary::getFont(const String& asset) {
  return ask<Ref<lime::text::Font>>("getFont", {asset}, [&] { return Base::getFont(asset); });
}
Null<double> ScriptedAssetLibrary::getEditedTime(const String& asset) {
  return ask<Null<double>>("getEditedTime", {asset}, [&] { return Base::getEditedTime(asset); });
}
Array<String> ScriptedAssetLibrary::list(const String& type) {
  return ask<Array<String>>("list", {type}, [&] { return Base::list(type); });
}
Array<String> ScriptedAssetLibrary::__getFiles(const String& folder, bool folders) {
  return ask<Array<String>>("__getFiles", {folder, folders}, [&] { return Base::__getFiles(folder, folders); });
}
bool ScriptedAssetLibrary::__isCacheValid(const Map<String, Value>& cache, const String& asset, bool isLocal) {
  return ask<bool>("__isCacheValid", {cache, asset, isLocal},
                   [&] { return Base::__isCacheValid(cache, asset, isLocal); });
}
// If the script answers, the base class doesn't parse the id at all.
bool ScriptedAssetLibrary::__parseAsset(const String& asset) {
  return ask<bool>("__parseAsset", {asset}, [&] { return Base::__parseAsset(asset); });
}

}  // namespace jivo::backend::assets
