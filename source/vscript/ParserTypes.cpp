// Type annotations, as written after a colon.
#include "vscript/Parser.h"
#include "vscript/ScopedValue.h"

namespace vscript {

using enum Token::Kind;

Ref<CType> Parser::parseType() {
  ScopedValue nesting(depth_, deeper());
  Ref<Token> tk = token();
  switch (tk->kind()) {
    case TId: {
      push(tk);
      Array<String> path = parsePath();
      Array<Ref<CType>> params;
      if (maybe("<"_op)) params = parseTypeParams();
      return parseTypeNext(CType::CTPath(path, params));
    }
    case TPOpen: return parseTypeParenthesis();
    case TBrOpen: return parseTypeNext(CType::CTAnon(parseTypeFields()));
    default: unexpected(tk); return {};
  }
}

// Completes a function type if "->" follows the type "t". Function types aren't nested: A -> B -> C is one function
// with two arguments.
Ref<CType> Parser::parseTypeNext(const Ref<CType>& t) {
  if (!maybe("->"_op)) return t;
  Ref<CType> result = parseType();
  if (!result || result->kind() != CType::Kind::CTFun) return CType::CTFun({t}, result);
  result->get<Array<Ref<CType>>>(0).unshift(t);
  return result;
}

Array<Ref<CType>> Parser::parseTypeParams() {
  auto params = Array<Ref<CType>>::make();
  do params.push(parseType());
  while (maybe(TComma));
  Ref<Token> tk = token();
  std::string_view closing = tk->kind() == TOp ? (*tk)[0].rawString()->data : "";
  if (!closing.starts_with('>')) {
    unexpected(tk);
  } else if (closing.size() > 1) {
    // ">>" closes two lists of type parameters, and ">=" closes one before an assignment. The rest of the token comes
    // after all tokens that were pushed back.
    closing.remove_prefix(1);
    tokens_.insert(tokens_.begin(), {Token::op(closing), tokenMax - static_cast<int>(closing.size()) + 1, tokenMax});
  }
  return params;
}

// Parses "(a:A, ?b:B) -> R", "(A, B) -> R" or a type in parentheses.
Ref<CType> Parser::parseTypeParenthesis() {
  Ref<Token> first = token(), second = token();
  push(second);
  push(first);
  auto arguments = Array<Ref<CType>>::make();
  if (first->kind() == TPClose || (first->kind() == TId && second->kind() == TDoubleDot)) {
    for (const Ref<FunctionArgument>& argument : parseFunctionArgs()) {
      if (argument->value)
        error(ErrorDef::ECustom("Default values not allowed in function types"_s), argument->value->pmin,
              argument->value->pmax);
      Ref<CType> type = argument->opt.value_or(false) ? CType::CTOpt(argument->t) : argument->t;
      arguments.push(CType::CTNamed(argument->name, type));
    }
  } else {
    Ref<CType> type = parseType();
    if (maybe(TPClose)) return parseTypeNext(CType::CTParent(type));
    arguments.push(type);
    ensure(TComma);
    do arguments.push(parseType());
    while (maybe(TComma));
    ensure(TPClose);
  }
  ensureToken("->"_op);
  return CType::CTFun(arguments, parseType());
}

// Parses "{ a:A, b:B }" or "{ var a:A; @:optional var b:B; }".
Array<Ref<AnonTypeField>> Parser::parseTypeFields() {
  auto fields = Array<Ref<AnonTypeField>>::make();
  Array<Ref<MetadataEntry>> meta;
  auto note = [&](const String& name, const Array<Ref<Expr>>& params) {
    if (!meta) meta = Array<Ref<MetadataEntry>>::make();
    meta.push(make<MetadataEntry>(name, params));
  };
  for (;;) {
    Ref<Token> tk = token();
    if (tk->kind() == TMeta) {
      note(tk->text(), parseMetaArgs());
      continue;
    }
    if (tk->kind() != TId) {
      if (tk->kind() != TBrClose) unexpected(tk);
      return fields;
    }
    bool constant = tk == "final"_id, declared = constant || tk == "var"_id;
    String name = declared ? getIdent() : tk->text();
    ensure(TDoubleDot);
    if (constant) note(":final"_s, Array<Ref<Expr>>::make());
    fields.push(make<AnonTypeField>(name, parseType(), meta));
    meta = nullptr;
    if (declared) {
      ensure(TSemicolon);
    } else if (!maybe(TComma)) {
      tk = token();
      if (tk->kind() == TBrClose) return fields;
      unexpected(tk);
    }
  }
}

Array<String> Parser::parsePath() {
  Array<String> path{getIdent()};
  while (maybe(TDot)) path.push(getIdent());
  return path;
}

// Reports type parameters as an error, because classes and type aliases can't have any.
Record Parser::parseParams() {
  if (maybe("<"_op)) error(ErrorDef::EInvalidOp("Unsupported class type parameters"_s), readPos, readPos);
  return Record::make();
}

}  // namespace vscript
