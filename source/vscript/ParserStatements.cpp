// Statements and other constructs that begin with a keyword. Each of them is an expression: it can be assigned, and
// operators may follow it.
#include <unordered_map>

#include "vscript/Parser.h"
#include "vscript/ScopedValue.h"

namespace vscript {

using enum Token::Kind;

// Finds the method for a keyword, or null. The result is a plain method pointer, so
// parseModified() can compare it to see which construct comes next. Words such as "catch", "case"
// and "in" are not keys, so an expression reads them as ordinary names.
Parser::Construct Parser::constructOf(const String& word) {
  // Built at the first call and never freed, so no destructor runs when the program ends.
  static const auto* all = new std::unordered_map<String, Construct>{{"break", &Parser::parseBreak},
                                                                     {"class", &Parser::parseClass},
                                                                     {"continue", &Parser::parseContinue},
                                                                     {"do", &Parser::parseDo},
                                                                     {"else", &Parser::parseElse},
                                                                     {"final", &Parser::parseVar},
                                                                     {"for", &Parser::parseFor},
                                                                     {"function", &Parser::parseFunction},
                                                                     {"if", &Parser::parseIf},
                                                                     {"import", &Parser::parseImport},
                                                                     {"inline", &Parser::parseInline},
                                                                     {"new", &Parser::parseNew},
                                                                     {"override", &Parser::parseOverride},
                                                                     {"public", &Parser::parsePublic},
                                                                     {"return", &Parser::parseReturn},
                                                                     {"static", &Parser::parseStatic},
                                                                     {"switch", &Parser::parseSwitch},
                                                                     {"throw", &Parser::parseThrow},
                                                                     {"try", &Parser::parseTry},
                                                                     {"var", &Parser::parseVar},
                                                                     {"while", &Parser::parseWhile}};
  auto found = all->find(word);
  return found == all->end() ? nullptr : found->second;
}

// Parses the construct that starts with the keyword "id", which was just read; null if "id" is an ordinary name.
Ref<Expr> Parser::parseStructure(const String& id) {
  Construct construct = constructOf(id);
  // tokenMin is still the start of the keyword here, because no other token has been read since.
  // It becomes the start of the node.
  return construct ? (this->*construct)(tokenMin) : nullptr;
}

Ref<Expr> Parser::parseBreak(int) { return mk(ExprDef::EBreak()); }

Ref<Expr> Parser::parseContinue(int) { return mk(ExprDef::EContinue()); }

// Parses a class used as an expression. The name may be missing, and then stays null.
Ref<Expr> Parser::parseClass(int start) {
  String name, base;
  Ref<Token> tk = token();
  // In "class extends B {", the word "extends" must not be taken for the name. It is put back for
  // the loop below.
  if (tk->kind() == TId && tk != "extends"_id)
    name = tk->text();
  else
    push(tk);
  while (maybe("extends"_id)) {
    Ref<CType> type = parseType();
    if (type && type->kind() == CType::Kind::CTPath) {
      if (base) error(ErrorDef::ECustom("Cannot extend a class twice."_s), 0, 0);
      // The parts of the path are joined, so [a, B] becomes "a.B".
      base = type->get<Array<String>>(0).join("."_s);
    } else {
      error(ErrorDef::ECustom(Value(type).toString() + " is not a valid path."_s), 0, 0);
    }
  }
  ensure(TBrOpen);
  auto members = Array<Ref<Expr>>::make();
  while (!maybe(TBrClose) && !(resumeErrors && maybe(TEof))) {
    // Semicolons between members are dropped here, because parseExpr() would reject them as
    // operands.
    if (maybe(TSemicolon)) continue;
    members.push(parseExpr());
    parseFurtherNames(members);
  }
  // Looks one token ahead. push() then sets tokenMin and tokenMax back to those of the "}", so the
  // node can still take its end from there.
  push(token());
  return mk(ExprDef::EClass(name, members, base, Array<String>::make()), start);
}

// The body is read first, but EDoWhile takes the condition first.
Ref<Expr> Parser::parseDo(int start) {
  Ref<Expr> body = parseExpr();
  ensureToken("while"_id);
  Ref<Expr> condition = parseExpr();
  return mk(ExprDef::EDoWhile(condition, body), start, pmax(condition));
}

// Called only for an "else" without an "if": parseIf() reads every other "else".
Ref<Expr> Parser::parseElse(int) { return unexpected("else"_id); }

Ref<Expr> Parser::parseFor(int start) {
  ensure(TPOpen);
  String key, name = getIdent();
  // Only the token after the first name tells what that name is. In "for (k => v in m)", "k" is
  // read as the name and then moves to key. In "for (v in m)", key stays null.
  if (maybe("=>"_op)) {
    key = name;
    name = getIdent();
  }
  ensureToken("in"_id);
  Ref<Expr> iterated = parseExpr();
  ensure(TPClose);
  Ref<Expr> body = parseExpr();
  return mk(ExprDef::EFor(name, iterated, body, key), start, pmax(body));
}

// The name is optional: if no TId follows, the token is put back and must be the "(" that
// parseFunctionDecl() expects.
Ref<Expr> Parser::parseFunction(int start) {
  String name;
  Ref<Token> tk = token();
  if (tk->kind() == TId)
    name = tk->text();
  else
    push(tk);
  Record parts = parseFunctionDecl();
  push(token());
  auto body = parts.get<Ref<Expr>>("body"_s);
  // The three flags are read only after the body was parsed. They still hold, because
  // parseModified() keeps them set until this method returns.
  return mk(ExprDef::EFunction(parts.get<Array<Ref<FunctionArgument>>>("args"_s), body, name,
                               parts.get<Ref<CType>>("ret"_s), nextIsPublic, nextIsStatic, nextIsOverride),
            start, pmax(body));
}

Ref<Expr> Parser::parseIf(int start) {
  ensure(TPOpen);
  Ref<Expr> condition = parseExpr();
  ensure(TPClose);
  Ref<Expr> then = parseExpr();
  // A semicolon may come before "else". If no "else" follows, the semicolon ends the statement.
  bool semicolon = maybe(TSemicolon);
  // This check puts the token that follows on the stack when it isn't "else".
  if (maybe("else"_id)) {
    Ref<Expr> otherwise = parseExpr();
    return mk(ExprDef::EIf(condition, then, otherwise), start, pmax(otherwise));
  }
  // tokens_ is a stack, so the semicolon goes on top of the token that was just looked at, and is
  // read before it.
  if (semicolon) push(Token::TSemicolon());
  return mk(ExprDef::EIf(condition, then), start);
}

// Accepts a dotted path with an optional alias, as in "import a.B as C;", or a string in
// parentheses. For the string form, alias stays null.
Ref<Expr> Parser::parseImport(int start) {
  Ref<Token> tk = token();
  String path, alias;
  if (tk->kind() == TId) {
    path = tk->text();
    while (maybe(TDot)) path += "."_s + getIdent();
    if (maybe("as"_id)) alias = getIdent();
  } else if (tk->kind() == TPOpen) {
    tk = token();
    Ref<Const> text = tk->kind() == TConst ? tk->get<Ref<Const>>(0) : nullptr;
    // Other constants, such as numbers, are rejected like any other wrong token.
    if (!text || text->kind() != Const::Kind::CString) return unexpected(tk);
    path = text->get<String>(0);
    token();
  } else {
    return unexpected(tk);
  }
  // The semicolon is required but not used up: it goes back for the code that ends the statement.
  ensure(TSemicolon);
  push(Token::TSemicolon());
  return mk(ExprDef::EImport(path, alias), start);
}

// Only a function may follow. The resulting node carries no mark of "inline", and it starts at
// "function", which maybe() has just read.
Ref<Expr> Parser::parseInline(int) {
  if (!maybe("function"_id)) return unexpected("inline"_id);
  return parseStructure("function"_s);
}

// "new a.B(1)" gives the path "a.B" and one argument. The parentheses are required even without
// arguments.
Ref<Expr> Parser::parseNew(int start) {
  String path = getIdent();
  while (maybe(TDot)) path += "."_s + getIdent();
  ensure(TPOpen);
  return mk(ExprDef::ENew(path, parseExprList(Token::TPClose())), start);
}

// Each of these three methods passes its own flag, and itself as the construct that must not
// follow directly: "static static" is an error.
Ref<Expr> Parser::parseOverride(int) { return parseModified(nextIsOverride, &Parser::parseOverride); }
Ref<Expr> Parser::parsePublic(int) { return parseModified(nextIsPublic, &Parser::parsePublic); }
Ref<Expr> Parser::parseStatic(int) { return parseModified(nextIsStatic, &Parser::parseStatic); }

// Parses the declaration after a modifier. More modifiers may come in between.
Ref<Expr> Parser::parseModified(bool& modifier, Construct own) {
  // The next word is compared by its method, not by its text, so "final" is allowed wherever "var"
  // is.
  Ref<Token> tk = token();
  Construct next = tk->kind() == TId ? constructOf(tk->text()) : nullptr;
  for (Construct allowed :
       {&Parser::parseFunction, &Parser::parseVar, &Parser::parseOverride, &Parser::parsePublic, &Parser::parseStatic})
    if (next == allowed && next != own) {
      // Modifiers call each other without going through parseExpr(), so a long row of them has to
      // be counted in depth_ here.
      ScopedValue nesting(depth_, deeper());
      // The flag is set only while the declaration is parsed, and so doesn't affect the next one.
      ScopedValue modified(modifier, true);
      // tokenMin now belongs to the word after the modifier, so the node of "public var x" starts
      // at "var".
      return (this->*next)(tokenMin);
    }
  return unexpected(tk);
}

Ref<Expr> Parser::parseReturn(int start) {
  Ref<Token> tk = token();
  // The token is only looked at. For "return;", the semicolon stays for the caller. Without a
  // semicolon a value is needed, so "return }" is an error.
  push(tk);
  if (tk->kind() == TSemicolon) return mk(ExprDef::EReturn(), start);
  Ref<Expr> value = parseExpr();
  return mk(ExprDef::EReturn(value), start, pmax(value));
}

Ref<Expr> Parser::parseSwitch(int start) {
  // Parentheses around the subject are part of the expression, so "switch x {" parses as well.
  Ref<Expr> subject = parseExpr(), otherwise;
  auto cases = Array<Ref<SwitchCase>>::make();
  ensure(TBrOpen);
  for (;;) {
    Ref<Token> tk = token();
    if (tk == "case"_id) {
      auto values = Array<Ref<Expr>>::make();
      {
        // With disableOrOp, parseSuffix() stops at "|", which then separates values. For "case 1 |
        // 2:", the first parseExpr() returns 1, maybe() reads the "|", and values becomes [1, 2].
        // The scope ends before the body is parsed.
        ScopedValue bars(disableOrOp, true);
        do values.push(parseExpr());
        while (maybe(TComma) || maybe("|"_op));
      }
      ensure(TDoubleDot);
      cases.push(make<SwitchCase>(values, parseCaseBody()));
    } else if (tk == "default"_id) {
      if (otherwise) unexpected(tk);
      ensure(TDoubleDot);
      otherwise = parseCaseBody();
    } else {
      // Any token other than "case" or "default" ends the switch. It is reported unless it is the
      // "}".
      if (tk->kind() != TBrClose) unexpected(tk);
      return mk(ExprDef::ESwitch(subject, cases, otherwise), start);
    }
  }
}

Ref<Expr> Parser::parseCaseBody() {
  // The whole switch may stand inside a case value of another one, where disableOrOp is on. In a
  // body, "|" is an operator again.
  ScopedValue bars(disableOrOp, false);
  auto statements = Array<Ref<Expr>>::make();
  for (;;) {
    Ref<Token> tk = token();
    push(tk);
    // The token that ends the body was put back, because parseSwitch() has to read it.
    if (tk == "case"_id || tk == "default"_id || tk->kind() == TBrClose || (tk->kind() == TEof && resumeErrors)) break;
    parseFullExpr(statements);
  }
  if (statements.length() == 1) return statements[0];
  // An empty body has no first or last statement to take a position from. After the push above,
  // tokenMin is that of the ":".
  if (statements.isEmpty()) return mk(ExprDef::EBlock(statements), tokenMin, tokenMin);
  return mk(ExprDef::EBlock(statements), pmin(statements.first()), pmax(statements.last()));
}

Ref<Expr> Parser::parseThrow(int start) {
  Ref<Expr> value = parseExpr();
  return mk(ExprDef::EThrow(value), start, pmax(value));
}

Ref<Expr> Parser::parseTry(int start) {
  Ref<Expr> body = parseExpr();
  ensureToken("catch"_id);
  ensure(TPOpen);
  String name = getIdent();
  ensure(TDoubleDot);
  // Without allowTypes, only the word "Dynamic" is accepted after the ":", and type stays null.
  Ref<CType> type;
  if (allowTypes)
    type = parseType();
  else
    ensureToken("Dynamic"_id);
  ensure(TPClose);
  Ref<Expr> handler = parseExpr();
  return mk(ExprDef::ETry(body, name, type, handler), start, pmax(handler));
}

Ref<Expr> Parser::parseVar(int start) {
  String name = getIdent();
  Ref<CType> type;
  if (allowTypes && maybe(TDoubleDot)) type = parseType();
  Ref<Expr> value;
  if (maybe("="_op)) {
    // Also needed when type is null: the value must not see a type that was expected further
    // outside.
    ScopedValue wanted(nextType, type);
    value = parseExpr();
  }
  // Without a value, the node ends with the name or type. A maybe() that finds nothing sets
  // tokenMax back to that token.
  return mk(ExprDef::EVar(name, type, value, nextIsPublic, nextIsStatic), start, value ? value->pmax : tokenMax);
}

Ref<Expr> Parser::parseWhile(int start) {
  // Declarators are evaluated from left to right, so the condition is read before the body. As two
  // arguments of one call, their order would be open.
  Ref<Expr> condition = parseExpr(), body = parseExpr();
  return mk(ExprDef::EWhile(condition, body), start, pmax(body));
}

}  // namespace vscript
