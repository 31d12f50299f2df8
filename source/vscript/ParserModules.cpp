// Parses functions, the fields of classes, and modules.
#include "vscript/Parser.h"
#include "vscript/ScopedValue.h"

namespace vscript {

using enum Token::Kind;

// The caller has already read the "(", and this method reads the ")" too, so "()" gives an empty
// array. A token that is no name ends the list early with the arguments read so far.
Array<Ref<FunctionArgument>> Parser::parseFunctionArgs() {
  auto arguments = Array<Ref<FunctionArgument>>::make();
  if (maybe(TPClose)) return arguments;
  for (;;) {
    bool optional = maybe(TQuestion);
    Ref<Token> tk = token();
    if (tk->kind() != TId) {
      unexpected(tk);
      return arguments;
    }
    auto argument = make<FunctionArgument>(tk->text());
    arguments.push(argument);
    if (optional) argument->opt = true;
    if (allowTypes) {
      if (maybe(TDoubleDot)) argument->t = parseType();
      if (maybe("="_op)) {
        // Lets the default value see the type of its own argument. The scope closes with the
        // value, so the type doesn't reach the next argument.
        ScopedValue wanted(nextType, argument->t);
        argument->value = parseExpr();
        // A default value makes the argument optional even without "?": "b = 1" and "?b" both set
        // opt.
        argument->opt = true;
      }
    }
    if (maybe(TPClose)) return arguments;
    if (!maybe(TComma)) {
      // The token is put back so that it can begin the next argument: for "(a b)", "b" is reported
      // and then read as an argument. At the end of the input, the check for a name ends the loop.
      tk = token();
      unexpected(tk);
      push(tk);
    }
  }
}

Record Parser::parseFunctionDecl() {
  ensure(TPOpen);
  Record function = Record::make();
  function.set("args"_s, parseFunctionArgs());
  // Without allowTypes, a ":" stays unread and the body is expected at once.
  function.set("ret"_s, allowTypes && maybe(TDoubleDot) ? parseType() : nullptr);
  // The body must not take over the type that the code around the function expects, such as that
  // of the variable it is assigned to.
  ScopedValue wanted(nextType, nullptr);
  function.set("body"_s, parseExpr());
  return function;
}

// Collects modifiers until "function" or "var" decides the kind of the field. Returns null if
// another word comes first.
Ref<FieldDeclaration> Parser::parseField() {
  auto field = make<FieldDeclaration>();
  field->meta = parseMetadata();
  field->access = Array<Ref<FieldAccess>>::make();
  for (;;) {
    String word = getIdent();
    if (word == "function"_s) {
      field->name = getIdent();
      Record parts = parseFunctionDecl();
      auto function = make<FunctionDeclaration>();
      function->args = parts.get<Array<Ref<FunctionArgument>>>("args"_s);
      function->expr = parts.get<Ref<Expr>>("body"_s);
      function->ret = parts.get<Ref<CType>>("ret"_s);
      field->kind = FieldKind::KFunction(function);
      return field;
    }
    if (word == "var"_s) {
      field->name = getIdent();
      field->kind = FieldKind::KVar(parseVariable());
      return field;
    }
    Ref<FieldAccess> access = word == "override"_s  ? FieldAccess::AOverride()
                              : word == "public"_s  ? FieldAccess::APublic()
                              : word == "private"_s ? FieldAccess::APrivate()
                              : word == "inline"_s  ? FieldAccess::AInline()
                              : word == "static"_s  ? FieldAccess::AStatic()
                              : word == "macro"_s   ? FieldAccess::AMacro()
                                                    : nullptr;
    if (!access) {
      // A null word means that getIdent() has already reported the token, so it isn't reported
      // twice.
      if (word) unexpected(Token::TId(word));
      return {};
    }
    field->access.push(access);
  }
}

Ref<VarDeclaration> Parser::parseVariable() {
  auto variable = make<VarDeclaration>();
  if (maybe(TPOpen)) {
    variable->get = getIdent();
    ensure(TComma);
    variable->set = getIdent();
    ensure(TPClose);
  }
  if (maybe(TDoubleDot)) variable->type = parseType();
  if (maybe("="_op)) variable->expr = parseExpr();
  // A declaration that ends in a block needs no semicolon. The value decides if there is one,
  // otherwise the type: "var p : { x : Int }" is complete without it.
  bool block =
      variable->expr ? isBlock(variable->expr) : variable->type && variable->type->kind() == CType::Kind::CTAnon;
  // maybe() comes first so that a semicolon after a block is read too, and isn't left for the next
  // field.
  if (!maybe(TSemicolon) && !block) ensure(TSemicolon);
  return variable;
}

Ref<ModuleDecl> Parser::parseModuleDecl() {
  Array<Ref<MetadataEntry>> meta = parseMetadata();
  String word = getIdent();
  bool isPrivate = false, isExtern = false;
  // The modifiers may come in either order, before the word that decides the kind of declaration.
  for (; word == "private"_s || word == "extern"_s; word = getIdent())
    (word == "private"_s ? isPrivate : isExtern) = true;

  if (word == "package"_s) {
    Array<String> path = parsePath();
    ensure(TSemicolon);
    return ModuleDecl::DPackage(path);
  }
  if (word == "import"_s) {
    // "import a.b.*" gives the path [a, b] with everything set to true.
    Array<String> path{getIdent()};
    bool everything = false;
    while (maybe(TDot)) {
      if (maybe("*"_op))
        everything = true;
      else
        path.push(getIdent());
    }
    ensure(TSemicolon);
    return ModuleDecl::DImport(path, everything);
  }
  if (word == "typedef"_s) {
    auto alias = make<TypedefDeclaration>();
    alias->name = getIdent();
    alias->meta = meta;
    alias->params = parseParams();
    alias->isPrivate = isPrivate;
    ensureToken("="_op);
    alias->t = parseType();
    return ModuleDecl::DTypedef(alias);
  }
  if (word == "class"_s) {
    auto declaration = make<ClassDeclaration>();
    declaration->name = getIdent();
    declaration->meta = meta;
    declaration->params = parseParams();
    declaration->isPrivate = isPrivate;
    declaration->isExtern = isExtern;
    declaration->implement = Array<Ref<CType>>::make();
    for (;;) {
      if (maybe("extends"_id))
        declaration->extend = parseType();
      else if (maybe("implements"_id))
        declaration->implement.push(parseType());
      else
        break;
    }
    ensure(TBrOpen);
    // With resumeErrors, the end of the input also closes the class. Otherwise a missing "}" would
    // keep this loop running, since the lexer returns TEof again and again.
    declaration->fields = Array<Ref<FieldDeclaration>>::make();
    while (!maybe(TBrClose) && !(resumeErrors && maybe(TEof))) declaration->fields.push(parseField());
    return ModuleDecl::DClass(declaration);
  }
  if (word) unexpected(Token::TId(word));
  return {};
}

// Reads declarations up to the end of the input. Empty content gives an empty array, and a
// declaration that couldn't be parsed leaves a null entry.
Array<Ref<ModuleDecl>> Parser::parseModule(const String& content, const String& origin) {
  initParser(origin);
  input = content;
  // Both are needed here: parseFunctionArgs() and parseFunctionDecl() read types only with
  // allowTypes, and parseOperand() accepts metadata only with allowMetadata. They stay on after
  // the call.
  allowTypes = allowMetadata = true;
  auto all = Array<Ref<ModuleDecl>>::make();
  while (!maybe(TEof)) all.push(parseModuleDecl());
  return all;
}

}  // namespace vscript
