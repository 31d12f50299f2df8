#include "vscript/Parser.h"

namespace vscript {

using enum Token::Kind;

Map<String, int> Parser::get_opPriority() {
  if (!priorities_) priorities_ = Precedence::priorities();
  return priorities_;
}

Map<String, bool> Parser::get_opRightAssoc() {
  if (!rightAssociative_) rightAssociative_ = Precedence::rightAssociative();
  return rightAssociative_;
}

Ref<Expr> Parser::parseString(const String& s, const String& origin) {
  initParser(origin);
  input = s.isEmpty() ? "0;"_s : s;
  auto statements = Array<Ref<Expr>>::make();
  while (!maybe(TEof)) parseFullExpr(statements);
  return statements.length() == 1 ? statements[0] : mk(ExprDef::EBlock(statements), 0);
}

Ref<Expr> Parser::mk(const Ref<ExprDef>& e, Null<int> pmin, Null<int> pmax) {
  if (!e) return {};
  return make<Expr>(e, pmin.value_or(tokenMin), pmax.value_or(tokenMax), origin, line);
}

void Parser::error(const Ref<ErrorDef>& err, int pmin, int pmax) {
  if (!resumeErrors) throwValue(make<Error>(err, pmin, pmax, origin, line));
}

void Parser::invalidChar(int c) { error(ErrorDef::EInvalidChar(c), readPos - 1, readPos - 1); }

Ref<Expr> Parser::unexpected(const Ref<Token>& tk) {
  error(ErrorDef::EUnexpected(tokenString(tk)), tokenMin, tokenMax);
  return {};
}

// Throws even if resumeErrors is set, because deeper nesting would overflow the stack.
int Parser::deeper() const {
  if (depth_ < kMaxDepth) return depth_ + 1;
  throwValue(make<Error>(ErrorDef::ECustom("Too many levels of nesting"_s), tokenMin, tokenMax, origin, line));
}

}  // namespace vscript
