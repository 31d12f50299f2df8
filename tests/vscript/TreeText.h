// Syntax trees as short texts: "a + 1" is "EBinop(+, a, 1)". Names and constants stand for
// themselves, and null or false arguments at the end are left out.
#pragma once

#include "runtime/Reflect.h"
#include "vscript/ModuleDecl.h"
#include "vscript/Parser.h"

// Calls itself for whatever a value holds, and tells the kinds of object apart by trying one class
// after the other. Const has to be asked for inside the EnumValue branch, before the general form,
// or constants would show their constructor's name.
inline std::string treeText(const Value& value) {
  using namespace vscript;
  Object* object = value.object();
  if (!object) return value.toString().str();
  auto list = [](const char* open, auto& items, int count, const char* close) {
    std::string text = open;
    for (int i = 0; i < count; ++i) text += (i ? ", " : "") + treeText(items[i]);
    return text + close;
  };
  // Only the expression inside the node is shown, so trees can be compared without regard to
  // anything else the node holds.
  if (auto* node = objectAs<Expr>(object)) return treeText(node->e);
  if (auto* array = objectAs<ArrayObject>(object)) {
    Value* items = array->data();
    return list("[", items, array->length(), "]");
  }
  if (auto* tree = objectAs<EnumValue>(object)) {
    int count = tree->count();
    if (auto* constant = objectAs<Const>(object)) {
      std::string text = (*constant)[0].toString().str();
      // Keeps a Float apart from an Int: 2 becomes "2.0". Texts with a point or an exponent stay
      // as they are, and the "n" does the same for nan and inf.
      if (constant->kind() == Const::Kind::CFloat && text.find_first_of(".en") == std::string::npos) text += ".0";
      return constant->kind() == Const::Kind::CString ? "'" + text + "'" : text;
    }
    String name = tree->name();
    if (name == "EIdent" || name == "EConst") return treeText((*tree)[0]);
    if (name == "CTPath" && (*tree)[1].isNull()) return (*tree)[0].to<Array<String>>().join(".").str();
    while (count && ((*tree)[count - 1].isNull() || (*tree)[count - 1] == Value(false))) --count;
    // Only unset arguments at the end were dropped from count. One before a set argument stays, so
    // that the places of the others can still be told.
    return name.str() + (count ? list("(", *tree, count, ")") : "");
  }
  // A record: its fields that are set.
  std::string text = "{";
  for (const String& name : object->getClass()->memberNames()) {
    Value field = Reflect::field(object, name);
    if (field.isNull() || field == Value(false) || Reflect::isFunction(field)) continue;
    text += (text.size() > 1 ? ", " : "") + name.str() + ": " + treeText(field);
  }
  return text + "}";
}
