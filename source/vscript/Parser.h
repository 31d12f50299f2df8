// Parser of the script language: turns source text into a syntax tree.
//
// It contains the lexer (ParserTokens.cpp), conditional compilation (#if, resolved while tokens are read:
// ParserConditions.cpp) and a recursive descent parser for expressions, statements, types and modules. Keywords are
// ordinary names to the lexer; they are recognised only where an expression begins.
//
// Scripts can use all public members, down to single tokens. To get a syntax tree, call parseString.
#pragma once

#include <memory>
#include <vector>

#include "vscript/Error.h"
#include "vscript/ModuleDecl.h"
#include "vscript/Precedence.h"
#include "vscript/Token.h"

namespace vscript {

class Parser : public Object {
 public:
  using Self = Parser;

  // Current line. parseString doesn't reset it: set it to 1 before you parse another script.
  int line = 1;
  String opChars = "+*/-=!><&|^%~"_s;
  String identChars = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_"_s;
  Map<String, Value> preprocesorValues = Map<String, Value>::make();
  bool allowJSON = false;
  bool allowTypes = false;
  bool allowMetadata = false;
  bool resumeErrors = false;  // continue after an error; parts of the tree may then be null

  // State of the lexer. char_ is the lookahead: a character that was read but not used, or -1.
  PROPERTY(String, input);
  int readPos = 0;
  int char_ = 0;
  int uid = 0;
  String origin;
  int tokenMin = 0;
  int tokenMax = 0;
  int oldTokenMin = 0;
  int oldTokenMax = 0;

  // Context that a construct sets for the expressions inside it.
  bool disableOrOp = false;  // true: "|" ends an expression, because it separates the values of a "case"
  bool nextIsOverride = false;
  bool nextIsStatic = false;
  bool nextIsPublic = false;
  Ref<CType> nextType;  // declared type of the variable whose value is being parsed

  virtual String set_input(const String& value);
  // Priority and associativity of each operator. Changes take effect when the next script is parsed.
  Map<String, int> get_opPriority();
  Map<String, bool> get_opRightAssoc();
  // Copies of the lexer's state: which characters belong to operators and to names (by character code), tokens that
  // were pushed back (the next one first), and open #if blocks as {r: whether the current branch is compiled}.
  Array<bool> get_ops() const;
  Array<bool> get_idents() const;
  Array<Record> get_tokens() const;
  Array<Record> get_preprocStack() const;

  // Parses a whole script. Throws an Error.
  Ref<Expr> parseString(const String& s, const String& origin = "vscript"_s);
  // Parses a module: source text with a package, imports, classes and type aliases.
  Array<Ref<ModuleDecl>> parseModule(const String& content, const String& origin = "vscript"_s);
  void initParser(const String& origin);

  Ref<Token> token();
  void push(const Ref<Token>& tk);
  void ensure(const Ref<Token>& tk);       // fails unless this token object comes next
  void ensureToken(const Ref<Token>& tk);  // fails unless an equal token comes next
  bool maybe(const Ref<Token>& tk);
  String getIdent();
  String tokenString(const Ref<Token>& t);
  String constString(const Ref<Const>& c);
  Ref<Token> _token();
  int readChar();
  String readString(int until);
  Ref<Token> tokenComment(const String& op, int c);  // skips the rest of a comment, after "//" or "/*"

  Ref<Expr> unexpected(const Ref<Token>& tk);
  void invalidChar(int c);
  void error(const Ref<ErrorDef>& err, int pmin, int pmax);

  Ref<Expr> mk(const Ref<ExprDef>& e, Null<int> pmin = {}, Null<int> pmax = {});
  int pmin(const Ref<Expr>& e) { return e ? e->pmin : 0; }
  int pmax(const Ref<Expr>& e) { return e ? e->pmax : 0; }
  Ref<ExprDef> expr(const Ref<Expr>& e) { return e->e; }

  Ref<Token> preprocess(const String& id);
  Value preprocValue(const String& id);
  void skipTokens() { push(token()); }  // token() already skips code that isn't compiled
  Ref<Expr> parsePreproCond();
  bool evalPreproCond(const Ref<Expr>& e);

  Ref<Expr> parseExpr();
  Ref<Expr> parseExprNext(const Ref<Expr>& e1);
  Ref<Expr> makeBinop(const String& op, const Ref<Expr>& e1, const Ref<Expr>& e);
  Ref<Expr> makeUnop(const String& op, const Ref<Expr>& e);
  void parseFullExpr(Array<Ref<Expr>> exprs);
  bool isBlock(const Ref<Expr>& e);
  Array<Ref<Expr>> parseExprList(const Ref<Token>& etk);
  Ref<Expr> parseObject(int p1);
  Ref<Expr> parseLambda(Array<Ref<FunctionArgument>> args, int pmin);
  Ref<Expr> mapCompr(const String& tmp, const Ref<Expr>& e);
  Ref<Expr> parseStructure(const String& id);

  Ref<CType> parseType();
  Ref<CType> parseTypeNext(const Ref<CType>& t);
  Array<String> parsePath();
  Record parseParams();

  Ref<ModuleDecl> parseModuleDecl();
  Ref<FieldDeclaration> parseField();
  Record parseFunctionDecl();
  Array<Ref<FunctionArgument>> parseFunctionArgs();
  Array<Ref<Expr>> parseMetaArgs();
  Array<Ref<MetadataEntry>> parseMetadata();

  // Maximum depth of a syntax tree. Limited because all code that walks a tree is recursive.
  HIDDEN static constexpr int kMaxDepth = 2000;

 private:
  struct PushedBack {  // a token that was pushed back
    Ref<Token> token;
    int min;
    int max;
  };
  // An operator in an expression that isn't complete yet, so its position in the tree isn't known.
  struct Link {
    enum Kind { Prefix, Binary, Ternary } kind;
    Ref<Token> op;
    int priority;
    bool rightAssociative;
    int start;
    Ref<Expr> operand;  // left operand, replaced by the right operand in join(); for Ternary the value if true
    Ref<Expr> other;    // for Ternary the value if false
  };
  // State of an #if block. Waiting: no branch has been compiled yet. Done: an earlier branch has been compiled.
  enum class Branch : uint8_t { Compiled, Waiting, Done };

  // ---- Lexer (ParserTokens.cpp)
  const Ref<Token>& upcoming();  // the next token, without consuming it
  void ensure(Token::Kind symbol);
  bool maybe(Token::Kind symbol);
  int at() const;  // index of the first character after the last token
  int unit(int at) const;
  void endToken(int at, bool pending);
  void fail(int at);
  void skipComment(int& at);
  Array<bool> charactersOf(uint8_t type) const;
  Ref<Token> number(int at);
  Ref<Token> exponent(double mantissa, int fraction, int letter);
  Ref<Token> digits(int at, int base);
  Ref<Token> operation(int& at);

  // ---- Conditional compilation (ParserConditions.cpp)
  bool applyDirective(const String& id);
  bool readCondition();
  Ref<Expr> condition(bool goesOn);
  Ref<Expr> conditionOperand(bool& goesOn);
  void enter(Branch branch);
  void leaveBranch();

  int deeper() const;  // depth_ + 1; throws if that is more than kMaxDepth
  // ---- Expressions (ParserExpressions.cpp, ParserBlocks.cpp)
  Ref<Expr> parseRest(size_t first, Ref<Expr> e);
  Ref<Expr> parseOperand(bool& closed);
  bool parseSuffix(Ref<Expr>& e);
  Ref<Expr> join(size_t first, Ref<Expr> e);
  Ref<Expr> negative(const Ref<Expr>& e, int start);
  Ref<Expr> parseParenthesis(int start, bool& closed);
  Ref<Expr> parseBraces(int start, bool& closed);
  Ref<Expr> parseBrackets(int start);
  Ref<Expr> arrow(const Array<Ref<FunctionArgument>>& args, const Ref<Expr>& body, int start, int bodyStart);
  void parseFurtherNames(Array<Ref<Expr>> exprs);

  // ---- Constructs (ParserStatements.cpp): a method for each keyword that starts one
  using Construct = Ref<Expr> (Parser::*)(int start);
  static Construct constructOf(const String& word);
  Ref<Expr> parseBreak(int start);
  Ref<Expr> parseClass(int start);
  Ref<Expr> parseContinue(int start);
  Ref<Expr> parseDo(int start);
  Ref<Expr> parseElse(int start);
  Ref<Expr> parseFor(int start);
  Ref<Expr> parseFunction(int start);
  Ref<Expr> parseIf(int start);
  Ref<Expr> parseImport(int start);
  Ref<Expr> parseInline(int start);
  Ref<Expr> parseNew(int start);
  Ref<Expr> parseOverride(int start);
  Ref<Expr> parsePublic(int start);
  Ref<Expr> parseReturn(int start);
  Ref<Expr> parseStatic(int start);
  Ref<Expr> parseSwitch(int start);
  Ref<Expr> parseThrow(int start);
  Ref<Expr> parseTry(int start);
  Ref<Expr> parseVar(int start);
  Ref<Expr> parseWhile(int start);
  Ref<Expr> parseModified(bool& modifier, Construct own);
  Ref<Expr> parseCaseBody();

  // ---- Types and modules (ParserTypes.cpp, ParserModules.cpp)
  Array<Ref<CType>> parseTypeParams();
  Ref<CType> parseTypeParenthesis();
  Array<Ref<AnonTypeField>> parseTypeFields();
  Ref<VarDeclaration> parseVariable();

  std::unique_ptr<Precedence> ownPrecedence_;
  const Precedence* precedence_ = &Precedence::standard();
  Map<String, int> priorities_;  // null until a script reads opPriority
  Map<String, bool> rightAssociative_;
  const char* text_ = "";  // one byte for each UTF-16 unit; 0xFF if it isn't ASCII
  int size_ = 0;
  std::string units_;
  std::array<uint8_t, 256> classes_{};
  std::vector<PushedBack> tokens_;
  std::vector<Branch> branches_;
  int skipped_ = 0;  // number of open #if blocks whose current branch isn't compiled
  int skipStart_ = 0;
  bool readsCondition_ = false;
  std::vector<Link> links_;
  std::vector<Link> above_;
  int depth_ = 0;
};

}  // namespace vscript
