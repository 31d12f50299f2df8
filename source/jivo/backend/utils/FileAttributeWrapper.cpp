/*
 * Lists every attribute property of the wrapper as text, looking each up by name through Reflect,
 * so these names must match the properties declared in the header.
 */
#include "jivo/backend/utils/FileAttributeWrapper.h"

#include "runtime/Reflect.h"

namespace jivo::backend::utils {

String FileAttributeWrapper::toString() {
  String text = "("_s;
  for (const char* name : {"flags", "isArchived", "isHidden", "isNormal", "isNotContentIndexed", "isOffline",
                           "isReadOnly", "isSystem", "isTemporary", "isCompressed", "isDevice", "isDirectory",
                           "isEncrypted", "isReparsePoint", "isSparseFile", "isNothing"}) {
    // A length of 1 means only "(" so far.
    if (text.length() > 1) text += " | "_s;
    text += String(name) + ": "_s + Reflect::getProperty(this, name).toString();
  }
  return text + ")"_s;
}

}  // namespace jivo::backend::utils
