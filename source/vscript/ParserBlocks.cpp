// Parses what is in parentheses, braces and brackets: statements, literals, arguments, parameters.
#include "vscript/Parser.h"
#include "vscript/ScopedValue.h"

namespace vscript {

using enum ExprDef::Kind;
using enum Token::Kind;

void Parser::parseFullExpr(Array<Ref<Expr>> exprs) {
  exprs.push(parseExpr());
  parseFurtherNames(exprs);
  Ref<Token> tk = token();
  if (tk->kind() == TSemicolon || tk->kind() == TEof) return;
  if (isBlock(exprs.last()))
    push(tk);
  else
    unexpected(tk);
}

// Parses the other names in "public var a, b". The modifiers apply to all names.
void Parser::parseFurtherNames(Array<Ref<Expr>> exprs) {
  Ref<Expr> first = exprs.last();
  if (!first || first->e->kind() != EVar) return;
  ScopedValue isPublic(nextIsPublic, first->e->get<bool>(3)), isStatic(nextIsStatic, first->e->get<bool>(4));
  while (maybe(TComma)) exprs.push(parseStructure("var"_s));
}

// Whether the expression ends with a brace, so that it needs no semicolon.
bool Parser::isBlock(const Ref<Expr>& e) {
  if (!e) return false;
  ExprDef& def = *e->e;
  switch (def.kind()) {
    case EBlock:
    case EObject:
    case ESwitch:
    case EClass: return true;
    case EVar: {
      auto type = def.get<Ref<CType>>(1);
      return def[2] ? isBlock(def.expr(2)) : type && type->kind() == CType::Kind::CTAnon;
    }
    case EIf: return isBlock(def.expr(def[2] ? 2 : 1));
    case EFunction:
    case EWhile:
    case EDoWhile: return isBlock(def.expr(1));
    case EBinop:
    case EFor:
    case EMeta: return isBlock(def.expr(2));
    case EUnop: return !def.get<bool>(1) && isBlock(def.expr(2));
    case EReturn: return isBlock(def.expr(0));
    case ETry: return isBlock(def.expr(3));
    default: return false;
  }
}

Array<Ref<Expr>> Parser::parseExprList(const Ref<Token>& etk) {
  ScopedValue wanted(nextType, nullptr);
  auto list = Array<Ref<Expr>>::make();
  if (maybe(etk)) return list;
  do list.push(parseExpr());
  while (maybe(TComma));
  ensure(etk);
  return list;
}

Ref<Expr> Parser::parseParenthesis(int start, bool& closed) {
  if (maybe(TPClose)) {
    closed = true;
    ensureToken("->"_op);
    return arrow(Array<Ref<FunctionArgument>>::make(), parseExpr(), start, start);
  }
  Ref<Expr> e;
  {
    ScopedValue orOp(disableOrOp, false);
    e = parseExpr();
  }
  Ref<Token> tk = token();
  if (tk->kind() == TPClose) return mk(ExprDef::EParent(e), start);
  Ref<CType> type;
  if (tk->kind() == TDoubleDot) {
    type = parseType();
    tk = token();
    if (tk->kind() == TPClose) return mk(ExprDef::ECheckType(e, type), start);
  }
  closed = true;
  if (tk->kind() != TComma || !e || e->e->kind() != EIdent) return unexpected(tk);
  return parseLambda({make<FunctionArgument>(e->e->get<String>(0), type)}, e->pmin);
}

// Parses the rest of "(a, b) -> ...", after the first comma.
Ref<Expr> Parser::parseLambda(Array<Ref<FunctionArgument>> args, int pmin) {
  do {
    String name = getIdent();
    args.push(make<FunctionArgument>(name, maybe(TDoubleDot) ? parseType() : nullptr));
  } while (maybe(TComma));
  ensure(TPClose);
  ensureToken("->"_op);
  return arrow(args, parseExpr(), pmin, pmin);
}

Ref<Expr> Parser::arrow(const Array<Ref<FunctionArgument>>& args, const Ref<Expr>& body, int start, int bodyStart) {
  return mk(ExprDef::EFunction(args, mk(ExprDef::EReturn(body), bodyStart)), start);
}

// Parses what follows "{": an object literal if the braces are empty or start with a name and a colon, else a block.
Ref<Expr> Parser::parseBraces(int start, bool& closed) {
  if (maybe(TBrClose)) return mk(ExprDef::EObject(Array<Ref<ObjectField>>::make()), start);
  Ref<Token> key = token();
  bool text = allowJSON && key->kind() == TConst && key->get<Ref<Const>>(0)->kind() == Const::Kind::CString;
  bool object = false;
  if (key->kind() == TId || text) {
    Ref<Token> colon = token();
    object = colon->kind() == TDoubleDot;
    push(colon);
  }
  push(key);
  if (object) return parseObject(start);

  closed = true;
  ScopedValue wanted(nextType, nullptr);
  auto statements = Array<Ref<Expr>>::make();
  do parseFullExpr(statements);
  while (!maybe(TBrClose) && !(resumeErrors && maybe(TEof)));
  return mk(ExprDef::EBlock(statements), start);
}

// Parses an object literal, from its first key on.
Ref<Expr> Parser::parseObject(int p1) {
  ScopedValue wanted(nextType, nullptr);
  auto fields = Array<Ref<ObjectField>>::make();
  for (;;) {
    Ref<Token> tk = token();
    if (tk->kind() == TBrClose) break;
    String key;
    Ref<Const> text = tk->kind() == TConst && allowJSON ? tk->get<Ref<Const>>(0) : nullptr;
    if (tk->kind() == TId) {
      key = tk->text();
    } else if (text && text->kind() == Const::Kind::CString) {
      key = text->get<String>(0);
    } else {
      unexpected(tk);
      if (tk->kind() != TConst) break;
    }
    ensure(TDoubleDot);
    fields.push(make<ObjectField>(key, parseExpr()));
    tk = token();
    if (tk->kind() == TBrClose) break;
    if (tk->kind() != TComma) unexpected(tk);
  }
  return mk(ExprDef::EObject(fields), p1);
}

// Parses an array or map literal, or an array comprehension. Commas between elements are optional.
Ref<Expr> Parser::parseBrackets(int start) {
  auto elements = Array<Ref<Expr>>::make();
  {
    // nextType is the type of this literal, not of its elements.
    ScopedValue wanted(nextType, nullptr);
    ScopedValue orOp(disableOrOp, false);
    while (!maybe(TBkClose) && !(resumeErrors && maybe(TEof))) {
      elements.push(parseExpr());
      maybe(TComma);
    }
  }
  Ref<Expr> only = elements.length() == 1 ? elements[0] : nullptr;
  if (!only || (only->e->kind() != EFor && only->e->kind() != EWhile && only->e->kind() != EDoWhile))
    return mk(ExprDef::EArrayDecl(elements, nextType), start);

  String name = "__a_"_s + Value(uid++).toString();
  Ref<Expr> empty = mk(ExprDef::EArrayDecl(Array<Ref<Expr>>::make()), start);
  return mk(ExprDef::EBlock({mk(ExprDef::EVar(name, nullptr, empty), start), mapCompr(name, only),
                             mk(ExprDef::EIdent(name), start)}),
            start);
}

// Rewrites the loop of an array comprehension so that it pushes each value to the array "tmp".
Ref<Expr> Parser::mapCompr(const String& tmp, const Ref<Expr>& e) {
  if (!e) return {};
  ExprDef& def = *e->e;
  auto inside = [&](int argument) { return mapCompr(tmp, def.expr(argument)); };
  auto rebuilt = [&]() -> Ref<ExprDef> {
    switch (def.kind()) {
      case EFor: return ExprDef::EFor(def.get<String>(0), def.expr(1), inside(2), def.get<String>(3));
      case EWhile: return ExprDef::EWhile(def.expr(0), inside(1));
      case EDoWhile: return ExprDef::EDoWhile(def.expr(0), inside(1));
      case EParent: return ExprDef::EParent(inside(0));
      case EIf:
        if (!def[2]) return ExprDef::EIf(def.expr(0), inside(1));
        break;
      case EBlock:
        if (def.exprs(0).length() == 1) return ExprDef::EBlock({mapCompr(tmp, def.exprs(0)[0])});
        break;
      default: break;
    }
    Ref<Expr> array = mk(ExprDef::EIdent(tmp), e->pmin, e->pmax);
    return ExprDef::ECall(mk(ExprDef::EField(array, "push"_s), e->pmin, e->pmax), {e});
  };
  return mk(rebuilt(), e->pmin, e->pmax);
}

// Parses the arguments of metadata. Returns null if there are no parentheses.
Array<Ref<Expr>> Parser::parseMetaArgs() {
  if (!maybe(TPOpen)) return {};
  return parseExprList(Token::TPClose());
}

Array<Ref<MetadataEntry>> Parser::parseMetadata() {
  auto all = Array<Ref<MetadataEntry>>::make();
  for (;;) {
    Ref<Token> tk = token();
    if (tk->kind() != TMeta) {
      push(tk);
      return all;
    }
    all.push(make<MetadataEntry>(tk->text(), parseMetaArgs()));
  }
}

}  // namespace vscript
