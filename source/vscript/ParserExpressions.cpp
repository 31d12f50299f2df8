// Expressions: operands, their suffixes (calls, fields, indices), and the operators between them.
//
// A chain of operators is read in one loop. Its nodes are built when its end is known, from right to left, so that no
// later operator changes a node that was already built.
#include "vscript/Parser.h"
#include "vscript/ScopedValue.h"

namespace vscript {

using enum ExprDef::Kind;
using enum Token::Kind;

namespace {

// The parameter that "e" declares in "e -> ..."; null if "e" can't be one.
Ref<FunctionArgument> parameterOf(const Ref<Expr>& e) {
  if (!e) return {};
  ExprDef& def = *e->e;
  bool typed = def.kind() == ECheckType;
  ExprDef& name = typed || def.kind() == EParent ? *def.expr(0)->e : def;
  if (name.kind() != EIdent) return {};
  return make<FunctionArgument>(name.get<String>(0), typed ? def.get<Ref<CType>>(1) : nullptr);
}

// These functions cache the ExprDefs of small numbers and of recently used names. Several nodes can share an ExprDef,
// because it never changes.
Ref<ExprDef> literal(const Ref<Const>& c) {
  static auto& small = *new std::array<Ref<ExprDef>, 256>();
  int value = c->kind() == Const::Kind::CInt ? c->get<int>(0) : -1;
  if (value < 0 || value > 255) return ExprDef::EConst(c);
  if (!small[value]) small[value] = ExprDef::EConst(c);
  return small[value];
}
Ref<ExprDef> identifier(const String& name) {
  static auto& recent = *new std::array<Ref<ExprDef>, 1024>();
  Ref<ExprDef>& known = recent[name.hash() % recent.size()];
  if (!known || (*known)[0].rawString() != name.rep()) known = ExprDef::EIdent(name);
  return known;
}

}  // namespace

Ref<Expr> Parser::parseExpr() {
  ScopedValue nesting(depth_, deeper());
  ScopedValue orOp(disableOrOp);
  size_t first = links_.size();
  bool closed = false;
  Ref<Expr> e = parseOperand(closed);
  return closed ? join(first, e) : parseRest(first, e);
}

Ref<Expr> Parser::parseExprNext(const Ref<Expr>& e1) {
  ScopedValue nesting(depth_, deeper());
  ScopedValue orOp(disableOrOp);
  return parseRest(links_.size(), e1);
}

Ref<Expr> Parser::parseRest(size_t first, Ref<Expr> e) {
  for (bool closed = false; !closed && parseSuffix(e);) e = parseOperand(closed);
  return join(first, e);
}

// Parses an operand, with the prefix operators before it. Sets "closed" if the expression must end after the operand.
Ref<Expr> Parser::parseOperand(bool& closed) {
  for (;;) {
    Ref<Token> tk = token();
    int start = tokenMin;
    switch (tk->kind()) {
      case TConst: return mk(literal(tk->get<Ref<Const>>(0)));
      case TId: {
        Ref<Expr> construct = parseStructure(tk->text());
        return construct ? construct : mk(identifier(tk->text()));
      }
      case TOp: {
        const Precedence::Operator* op = precedence_->find(tk->text().view());
        bool minus = tk == "-"_op;
        if (!minus && (!op || op->priority >= 0)) break;
        if (minus) disableOrOp = false;
        depth_ = deeper();
        links_.push_back({Link::Prefix, tk, 0, false, start, {}, {}});
        continue;
      }
      case TPOpen: return parseParenthesis(start, closed);
      case TBrOpen: return parseBraces(start, closed);
      case TBkOpen: return parseBrackets(start);
      case TMeta: {
        if (!allowMetadata) break;
        closed = true;
        Array<Ref<Expr>> params = parseMetaArgs();
        return mk(ExprDef::EMeta(tk->text(), params, parseExpr()), start);
      }
      default: break;
    }
    closed = true;
    return unexpected(tk);
  }
}

// Parses what follows an operand: suffixes, then perhaps an operator. Returns true after a binary operator, which needs
// another operand; false if the expression is complete.
bool Parser::parseSuffix(Ref<Expr>& e) {
  for (;; depth_ = deeper()) {
    Ref<Token> tk = upcoming();
    switch (tk->kind()) {
      case TOp: {
        if (tk == "->"_op) {
          token();
          if (Ref<FunctionArgument> parameter = parameterOf(e)) {
            Ref<Expr> body = parseExpr();
            e = arrow({parameter}, body, pmin(e), pmin(body));
            return false;
          }
          unexpected(tk);
          push(tk);
        }
        const Precedence::Operator* op = precedence_->find(tk->text().view());
        int priority = op ? op->priority : std::numeric_limits<int>::max();
        if (priority == Precedence::kPostfix) {
          if (isBlock(e) || (e && e->e->kind() == EParent)) return false;
          token();
          e = mk(ExprDef::EUnop(tk->text(), false, e), pmin(e));
          continue;
        }
        if (disableOrOp && tk == "|"_op) return false;
        token();
        links_.push_back({Link::Binary, tk, priority, op && op->rightAssociative, 0, e, {}});
        depth_ = deeper();
        return true;
      }
      case TDot:
      case TQuestionDot: {
        // For the function Std.is, whose name the lexer reads as an operator.
        static const Ref<Token> is = Token::TOp("is"_s);
        token();
        String name = maybe(is) ? is->text() : getIdent();
        e = mk(ExprDef::EField(e, name, tk->kind() == TQuestionDot), pmin(e));
        continue;
      }
      case TPOpen: {
        token();
        Array<Ref<Expr>> arguments = parseExprList(Token::TPClose());
        e = mk(ExprDef::ECall(e, arguments), pmin(e));
        continue;
      }
      case TBkOpen: {
        token();
        ScopedValue wanted(nextType, nullptr);
        Ref<Expr> index = parseExpr();
        ensure(TBkClose);
        e = mk(ExprDef::EArray(e, index), pmin(e));
        continue;
      }
      case TQuestion: {
        token();
        Ref<Expr> yes = parseExpr();
        ensure(TDoubleDot);
        Ref<Expr> no = parseExpr();
        links_.push_back({Link::Ternary, tk, std::numeric_limits<int>::max(), false, 0, yes, no});
        return false;
      }
      default: return false;
    }
  }
}

// Builds the nodes for the operators in links_, from right to left. "above_" is a stack of operators that bind more
// weakly than those in "e", the weakest first. Each operator in above_ already has its right operand, and "e" becomes
// its left operand.
Ref<Expr> Parser::join(size_t first, Ref<Expr> e) {
  size_t top = above_.size();
  auto close = [&] {
    Link link = std::move(above_.back());
    above_.pop_back();
    Ref<ExprDef> def = link.kind == Link::Ternary ? ExprDef::ETernary(e, link.operand, link.other)
                                                  : ExprDef::EBinop(link.op->text(), e, link.operand);
    e = mk(def, pmin(e), pmax(link.kind == Link::Ternary ? link.other : link.operand));
  };
  while (links_.size() > first) {
    Link link = std::move(links_.back());
    links_.pop_back();
    if (link.kind == Link::Prefix) {
      // A minus sign becomes part of the number after it, unless an operator follows the number.
      e = link.op == "-"_op && above_.size() == top ? negative(e, link.start) : makeUnop(link.op->text(), e);
      continue;
    }
    if (link.kind == Link::Binary) {
      while (above_.size() > top && (link.rightAssociative || link.priority > above_.back().priority)) close();
      std::swap(e, link.operand);
    }
    above_.push_back(std::move(link));
  }
  while (above_.size() > top) close();
  return e;
}

Ref<Expr> Parser::negative(const Ref<Expr>& e, int start) {
  if (e && e->e->kind() == EConst) {
    auto number = e->e->get<Ref<Const>>(0);
    if (number->kind() == Const::Kind::CInt) {
      auto opposite = static_cast<int>(0u - static_cast<uint32_t>(number->get<int>(0)));
      return mk(ExprDef::EConst(Const::CInt(opposite)), start, e->pmax);
    }
    if (number->kind() == Const::Kind::CFloat)
      return mk(ExprDef::EConst(Const::CFloat(-number->get<double>(0))), start, e->pmax);
  }
  return makeUnop("-"_s, e);
}

// Joins two complete expressions. If "op" binds at least as tightly as the operator in "e", it takes only the first
// operand of "e".
Ref<Expr> Parser::makeBinop(const String& op, const Ref<Expr>& e1, const Ref<Expr>& e) {
  const Precedence::Operator* joining = precedence_->find(op.view());
  if (e && !(joining && joining->rightAssociative)) {
    ExprDef& right = *e->e;
    if (right.kind() == ETernary)
      return mk(ExprDef::ETernary(makeBinop(op, e1, right.expr(0)), right.expr(1), right.expr(2)), pmin(e1), e->pmax);
    if (right.kind() == EBinop) {
      const Precedence::Operator* top = precedence_->find(right.get<String>(0).view());
      if (joining && top ? joining->priority <= top->priority : joining == top)
        return mk(ExprDef::EBinop(right.get<String>(0), makeBinop(op, e1, right.expr(1)), right.expr(2)), pmin(e1),
                  e->pmax);
    }
  }
  return mk(ExprDef::EBinop(op, e1, e), pmin(e1), pmax(e));
}

// Applies a prefix operator to the first operand of "e".
Ref<Expr> Parser::makeUnop(const String& op, const Ref<Expr>& e) {
  if (!e) return {};
  ExprDef& def = *e->e;
  if (def.kind() == EBinop)
    return mk(ExprDef::EBinop(def.get<String>(0), makeUnop(op, def.expr(1)), def.expr(2)), e->pmin, e->pmax);
  if (def.kind() == ETernary)
    return mk(ExprDef::ETernary(makeUnop(op, def.expr(0)), def.expr(1), def.expr(2)), e->pmin, e->pmax);
  return mk(ExprDef::EUnop(op, true, e), e->pmin, e->pmax);
}

}  // namespace vscript
