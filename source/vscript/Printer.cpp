/*
 * Turns syntax trees, types and errors into text. exprToString and typeToString start a fresh
 * buffer, then expr and type walk the tree recursively and append piece by piece, mostly through
 * the write overloads, which choose the method by argument type and end in add. expr and type
 * share depth_, so a type inside an expression counts towards the same nesting limit. Error
 * messages are built without the buffer.
 */
#include "vscript/Printer.h"

#include "runtime/StringTools.h"
#include "vscript/ScopedValue.h"

namespace vscript {

using enum ExprDef::Kind;

namespace {

String messageOf(const Ref<ErrorDef>& e) {
  // Read only on demand, because the argument of case 0 is an int and not a string.
  auto text = [&] { return e->get<String>(0); };
  switch (e->index()) {
    case 0: {
      int code = e->get<int>(0);
      // Consoles and logs can't show half of a surrogate pair, so it is shown as the replacement character.
      bool half = code >= 0xD800 && code < 0xE000;
      String shown = code == 0 ? "EOF (End Of File)"_s : half ? "\uFFFD"_s : String::fromCharCode(code);
      // The number stays the original code even where the character is replaced: 65 gives "'A'
      // (65)", and 0xD800 gives the replacement character with "(55296)".
      return "Invalid character: '"_s + shown + "' ("_s + Value(code).toString() + ")"_s;
    }
    case 1: return "Unexpected token: \""_s + text() + "\""_s;
    case 2: return "Unterminated string"_s;
    case 3: return "Unterminated comment"_s;
    case 4: return "Invalid preprocessor ("_s + text() + ")"_s;
    case 5: return "Unknown variable: "_s + text();
    case 6: return "Invalid iterator: "_s + text();
    case 7: return "Invalid operator: "_s + text();
    case 8: return "Invalid access to field "_s + text();
    case 10: return "Invalid class: "_s + text() + " was not found."_s;
    case 11: return "Custom Class named "_s + text() + " already exists."_s;
    default: return text();
  }
}

}  // namespace

String Printer::errorToString(const Ref<Error>& e) {
  return e->origin + ":"_s + Value(e->line).toString() + ": "_s + messageOf(e->e);
}

String Printer::toString(const Ref<Expr>& e) { return make<Printer>()->exprToString(e); }

String Printer::exprToString(const Ref<Expr>& e) {
  buf = make<StringBuf>();
  // Needed when a Printer is reused: an error thrown inside lines skips the step that shortens
  // tabs again. depth_ needs no reset, since ScopedValue restores it.
  tabs = ""_s;
  expr(e);
  return buf->toString();
}

String Printer::typeToString(const Ref<CType>& t) {
  buf = make<StringBuf>();
  tabs = ""_s;
  type(t);
  return buf->toString();
}

void Printer::add(const String& s) { buf->add(s); }

void Printer::addType(const Ref<CType>& t) {
  if (t) write(" : ", t);
}

// Only strings get quotes and escapes: a"b is written as "a\"b", while a number is written as its
// plain text.
void Printer::write(const Ref<Const>& c) {
  String text = (*c)[0].toString();
  if (c->kind() != Const::Kind::CString) return add(text);
  constexpr const char* kEscapes[][2] = {{"\"", "\\\""}, {"\n", "\\n"}, {"\r", "\\r"}, {"\t", "\\t"}};
  for (auto& [plain, escaped] : kEscapes) text = StringTools::replace(text, plain, escaped);
  write("\"", text, "\"");
}

void Printer::write(const Ref<FunctionArgument>& argument) {
  write(argument->opt.value_or(false) ? "?" : "", argument->name);
  addType(argument->t);
}

// Puts "end" after each item, the last one too, so the statements a and b become a tabbed "a;" and
// a tabbed "b;" on lines of their own. Nested calls lengthen tabs, so inner items get one tab
// more.
template <class T, class F>
void Printer::lines(const Array<T>& items, const char* end, F writeItem) {
  add("{\n"_s);
  tabs += "\t"_s;
  for (const T& item : items) {
    add(tabs);
    writeItem(item);
    add(end);
  }
  tabs = tabs.substr(1);
  add("}"_s);
}

void Printer::expr(const Ref<Expr>& e) {
  if (!e) return add("\?\?NULL\?\?"_s);
  if (depth_ > 10000) throwError("Too deeply nested to print");
  ScopedValue nesting(depth_, depth_ + 1);
  ExprDef& def = *e->e;
  auto name = [&](int argument) { return def.get<String>(argument); };
  auto child = [&](int argument) { return def.expr(argument); };
  auto statement = [&](const Ref<Expr>& item) { expr(item); };

  switch (def.kind()) {
    case EConst: return write(def.get<Ref<Const>>(0));
    case EIdent: return add(name(0));
    case EVar:
      write("var ", name(0));
      addType(def.get<Ref<CType>>(1));
      if (def[2]) write(" = ", child(2));
      return;
    case EParent: return write("(", child(0), ")");
    case EBlock:
      if (def.exprs(0).isEmpty()) return add("{}"_s);
      return lines(def.exprs(0), ";\n", statement);
    case EField: return write(child(0), def.get<bool>(2) ? "?." : ".", name(1));
    case EBinop: return write(child(1), " ", name(0), " ", child(2));
    // Argument 1 tells whether the operator comes first: true gives "-x", false gives "x++".
    case EUnop: return def.get<bool>(1) ? write(name(0), child(2)) : write(child(2), name(0));
    case ECall: {
      Ref<Expr> callee = child(0);
      ExprDef::Kind kind = callee ? callee->e->kind() : EIdent;
      if (kind == EConst || kind == EIdent || kind == EField)
        expr(callee);
      else
        write("(", callee, ")");
      return write("(", def.exprs(1), ")");
    }
    case EIf:
      write("if( ", child(0), " ) ", child(1));
      if (def[2]) write(" else ", child(2));
      return;
    case EWhile: return write("while( ", child(0), " ) ", child(1));
    case EFor:
      add("for( "_s);
      // With a key, as in "for( k => v in m )", the key is argument 3 and the value variable is
      // argument 0.
      if (def[3]) write(name(3), " => ");
      return write(name(0), " in ", child(1), " ) ", child(2));
    case EBreak: return add("break"_s);
    case EContinue: return add("continue"_s);
    case EFunction:
      add("function"_s);
      if (def[2]) write(" ", name(2));
      write("(", def.get<Array<Ref<FunctionArgument>>>(0), ")");
      addType(def.get<Ref<CType>>(3));
      return write(" ", child(1));
    case EReturn:
      add("return"_s);
      if (def[0]) write(" ", child(0));
      return;
    case EArray: return write(child(0), "[", child(1), "]");
    case EArrayDecl: return write("[", def.exprs(0), "]");
    case ENew: return write("new ", name(0), "(", def.exprs(1), ")");
    case EThrow: return write("throw ", child(0));
    case ETry:
      write("try ", child(0), " catch( ", name(1));
      addType(def.get<Ref<CType>>(2));
      return write(") ", child(3));
    case EObject: {
      auto fields = def.get<Array<Ref<ObjectField>>>(0);
      if (fields.isEmpty()) return add("{}"_s);
      return lines(fields, ",\n", [&](const Ref<ObjectField>& field) { write(field->name, " : ", field->e); });
    }
    case ETernary: return write(child(0), " ? ", child(1), " : ", child(2));
    case ESwitch:
      write("switch( ", child(0), ") {");
      for (const Ref<SwitchCase>& one : def.get<Array<Ref<SwitchCase>>>(1))
        write("case ", one->values, ": ", one->expr, ";\n");
      if (def[2]) write("default: ", child(2), ";\n");
      return add("}"_s);
    case EDoWhile: return write("do ", child(1), " while ( ", child(0), " )");
    case EMeta:
      write("@", name(0));
      // The parameters may be null as well as empty, and both leave out the parentheses. The null
      // test must come first.
      if (def[1] && !def.exprs(1).isEmpty()) write("(", def.exprs(1), ")");
      return write(" ", child(2));
    case ECheckType:
      write("(", child(0), " : ");
      if (def[1]) type(def.get<Ref<CType>>(1));
      return add(")"_s);
    case EImport:
      write("import ", name(0));
      if (def[1]) write(" as ", name(1));
      return;
    case EClass:
      write("class ", def[0].toString());
      if (def[2]) write(" extends ", name(2));
      for (const String& interface : def.get<Array<String>>(3)) write(" implements ", interface);
      add(" "_s);
      return lines(def.exprs(1), ";\n", statement);
  }
}

// Needs a type that isn't null, unlike expr, which prints a marker. That is why addType,
// ECheckType, CTOpt and CTNamed test their type first.
void Printer::type(const Ref<CType>& t) {
  if (depth_ > 10000) throwError("Too deeply nested to print");
  ScopedValue nesting(depth_, depth_ + 1);
  auto inner = [&](int argument) { return t->get<Ref<CType>>(argument); };
  auto types = [&](int argument) { return t->get<Array<Ref<CType>>>(argument); };
  switch (t->kind()) {
    case CType::Kind::CTPath:
      add(t->get<Array<String>>(0).join("."_s));
      if (types(1)) write("<", types(1), ">");
      return;
    case CType::Kind::CTFun: return functionType(types(0), inner(1));
    case CType::Kind::CTAnon: {
      // Also records whether a field was written: it becomes ", " after the first one, so the
      // closing brace gets a space in "{ a : Int }", but an empty structure is "{}".
      const char* separator = " ";
      add("{"_s);
      for (const Ref<AnonTypeField>& field : t->get<Array<Ref<AnonTypeField>>>(0)) {
        write(separator, field->name, " : ", field->t);
        separator = ", ";
      }
      return add(*separator == ',' ? " }"_s : "}"_s);
    }
    case CType::Kind::CTParent: return write("(", inner(0), ")");
    // The type of a named argument may be missing.
    case CType::Kind::CTOpt: return inner(0) ? write("?", inner(0)) : add("?"_s);
    case CType::Kind::CTNamed: return inner(1) ? write(t->get<String>(0), ":", inner(1)) : add(t->get<String>(0));
  }
}

// One named argument is enough for the form in parentheses, where unnamed ones get the name "_":
// "(a:Int, _:String)->Bool". Without names the result is "Int -> String -> Bool", or "Void ->
// Bool" if there are no arguments.
void Printer::functionType(const Array<Ref<CType>>& arguments, const Ref<CType>& result) {
  auto isNamed = [](const Ref<CType>& argument) { return argument->kind() == CType::Kind::CTNamed; };
  bool named = false;
  for (const Ref<CType>& argument : arguments) named = named || isNamed(argument);
  if (named) {
    auto all = Array<Ref<CType>>::make();
    for (const Ref<CType>& argument : arguments)
      all.push(isNamed(argument) ? argument : CType::CTNamed("_"_s, argument));
    return write("(", all, ")->", result);
  }
  if (arguments.isEmpty()) add("Void -> "_s);
  for (const Ref<CType>& argument : arguments) write(argument, " -> ");
  type(result);
}

}  // namespace vscript
