// Conditional compilation: #if, #elseif, #else and #end. These directives are resolved while tokens are read, so the
// rest of the parser sees neither directives nor skipped code. Skipped code must still consist of valid tokens.
#include "vscript/Parser.h"
#include "vscript/ScopedValue.h"

namespace vscript {

using enum ExprDef::Kind;
using enum Token::Kind;

// Processes a directive. Returns false if it is unknown, or an #elseif, #else or #end without an #if.
bool Parser::applyDirective(const String& id) {
  if (id == "if"_s) {
    enter(readCondition() ? Branch::Compiled : Branch::Waiting);
    return true;
  }
  bool otherwise = id == "else"_s;
  if (branches_.empty() || !(otherwise || id == "elseif"_s || id == "end"_s)) return false;
  Branch before = branches_.back();
  if (id == "end"_s) {
    leaveBranch();
  } else {
    bool chosen = before == Branch::Waiting && (otherwise || readCondition());
    leaveBranch();
    enter(chosen ? Branch::Compiled : before == Branch::Waiting ? before : Branch::Done);
  }
  return true;
}

void Parser::enter(Branch branch) {
  if (branch != Branch::Compiled && !skipped_++) skipStart_ = readPos;
  branches_.push_back(branch);
}

void Parser::leaveBranch() {
  skipped_ -= branches_.back() != Branch::Compiled;
  branches_.pop_back();
}

bool Parser::readCondition() {
  ScopedValue reads(readsCondition_, true);
  return evalPreproCond(parsePreproCond());
}

Array<Record> Parser::get_preprocStack() const {
  auto all = Array<Record>::make();
  for (Branch branch : branches_) all.push(Record{{"r", branch == Branch::Compiled}});
  return all;
}

Ref<Token> Parser::preprocess(const String& id) { return applyDirective(id) ? token() : Token::TPrepro(id); }

Value Parser::preprocValue(const String& id) { return preprocesorValues.get(id); }

Ref<Expr> Parser::parsePreproCond() { return condition(false); }

// Parses the condition of an #if. "&&" and "||" belong to the condition only if it begins with parentheses. After a
// plain name they belong to the code that follows.
Ref<Expr> Parser::condition(bool goesOn) {
  ScopedValue nesting(depth_, deeper());
  Ref<Expr> left = conditionOperand(goesOn);
  if (!goesOn) return left;
  Ref<Token> tk = token();
  if (tk == "&&"_op || tk == "||"_op) return makeBinop(tk->text(), left, condition(true));
  push(tk);
  return left;
}

Ref<Expr> Parser::conditionOperand(bool& goesOn) {
  ScopedValue nesting(depth_, deeper());
  Ref<Token> tk = token();
  int start = tokenMin;
  if (tk == "!"_op) return mk(ExprDef::EUnop(tk->text(), true, conditionOperand(goesOn)), start);
  if (tk->kind() == TPOpen) {
    goesOn = true;
    Ref<Expr> inner = parseExpr();
    ensure(TPClose);
    return mk(ExprDef::EParent(inner), start);
  }
  if (tk->kind() != TId) return unexpected(tk);
  String name = tk->text();
  while (maybe(TDot)) name += "."_s + getIdent();
  return mk(ExprDef::EIdent(name), start);
}

bool Parser::evalPreproCond(const Ref<Expr>& e) {
  if (!e) return false;
  ExprDef& def = *e->e;
  String cause = def.name();
  switch (def.kind()) {
    case EIdent: return !preprocValue(def.get<String>(0)).isNull();
    case EParent: return evalPreproCond(def.expr(0));
    case EField: {
      ExprDef& object = *def.expr(0)->e;
      if (object.kind() == EIdent) return !preprocValue(object.get<String>(0) + "."_s + def.get<String>(1)).isNull();
      cause += " with "_s + object.name();
      break;
    }
    case EBinop: {
      String op = def.get<String>(0);
      if (op == "&&"_s) return evalPreproCond(def.expr(1)) && evalPreproCond(def.expr(2));
      if (op == "||"_s) return evalPreproCond(def.expr(1)) || evalPreproCond(def.expr(2));
      break;
    }
    case EUnop:
      if (def.get<String>(0) == "!"_s) return !evalPreproCond(def.expr(2));
      break;
    default: break;
  }
  error(ErrorDef::EInvalidPreprocessor("Can't eval "_s + cause), readPos, readPos);
  return false;
}

}  // namespace vscript
