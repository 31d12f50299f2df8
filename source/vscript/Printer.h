#pragma once

#include "runtime/StringBuf.h"
#include "vscript/Error.h"
#include "vscript/ExprDef.h"

namespace vscript {

// Turns trees and types back into source text, and errors into messages. The source text is for people, not for the
// parser: it leaves out modifiers and default values, and adds no parentheses that the tree doesn't have.
class Printer : public Object {
 public:
  Ref<StringBuf> buf;  // the text so far; null until something is printed
  String tabs;

  static String toString(const Ref<Expr>& e);
  static String errorToString(const Ref<Error>& e);
  using Object::toString;

  String exprToString(const Ref<Expr>& e);
  String typeToString(const Ref<CType>& t);

  // These methods append to the text so far.
  void expr(const Ref<Expr>& e);
  void type(const Ref<CType>& t);
  void addType(const Ref<CType>& t);  // with " : " before it; nothing if "t" is null
  void add(const String& s);

 private:
  void write(const char* text) { add(text); }
  void write(const String& text) { add(text); }
  void write(const Ref<Expr>& e) { expr(e); }
  void write(const Ref<CType>& t) { type(t); }
  void write(const Ref<Const>& c);
  // Writes the items with ", " between them.
  template <class T>
  void write(const Array<T>& items) {
    const char* separator = "";
    for (const T& item : items) {
      write(separator, item);
      separator = ", ";
    }
  }
  void write(const Ref<FunctionArgument>& argument);
  template <class A, class... More>
    requires(sizeof...(More) > 0)
  void write(const A& first, const More&... more) {
    write(first);
    (write(more), ...);
  }
  // Writes a pair of braces, with a line for each item.
  template <class T, class F>
  void lines(const Array<T>& items, const char* end, F writeItem);
  void functionType(const Array<Ref<CType>>& arguments, const Ref<CType>& result);

  int depth_ = 0;
};

}  // namespace vscript
