// The script language's front end: text in, syntax tree out.
//
// One object holds the lexer (ParserTokens.cpp), the conditionals that it resolves while it reads
// (ParserConditions.cpp) and the recursive descent over expressions, statements, types and modules.
// Nothing is a reserved word to the lexer; words get their meaning where an expression begins.
//
// Scripts reach all of it, down to single tokens. Whoever only wants a tree calls parseString.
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

  // Counts on from text to text: whoever parses a second one sets it to 1 first.
  int line = 1;
  String opChars = "+*/-=!><&|^%~"_s;
  String identChars = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_"_s;
  Map<String, Value> preprocesorValues = Map<String, Value>::make();
  bool allowJSON = false;
  bool allowTypes = false;
  bool allowMetadata = false;
  bool resumeErrors = false;  // go on after an error; the tree may then have gaps

  // Where the lexer stands. char_ is a character that was read but not used, or -1.
  PROPERTY(String, input);
  int readPos = 0;
  int char_ = 0;
  int uid = 0;
  String origin;
  int tokenMin = 0;
  int tokenMax = 0;
  int oldTokenMin = 0;
  int oldTokenMax = 0;

  // What a construct tells those inside it.
  bool disableOrOp = false;  // "|" ends an expression: it separates the values of a case
  bool nextIsOverride = false;
  bool nextIsStatic = false;
  bool nextIsPublic = false;
  Ref<CType> nextType;  // of the variable whose value is being read

  virtual String set_input(const String& value);
  // Operators by text. Changes count from the next text on.
  Map<String, int> get_opPriority();
  Map<String, bool> get_opRightAssoc();
  // Copies of what the lexer works with: characters by code, tokens that were given back (the next
  // one first), and the conditionals that are open, {r: whether this branch counts}.
  Array<bool> get_ops() const;
  Array<bool> get_idents() const;
  Array<Record> get_tokens() const;
  Array<Record> get_preprocStack() const;

  // The whole text as one tree. Throws an Error.
  Ref<Expr> parseString(const String& s, const String& origin = "vscript"_s);
  // A text of packages, imports, classes and type aliases.
  Array<Ref<ModuleDecl>> parseModule(const String& content, const String& origin = "vscript"_s);
  void initParser(const String& origin);

  Ref<Token> token();
  void push(const Ref<Token>& tk);
  void ensure(const Ref<Token>& tk);       // this very token
  void ensureToken(const Ref<Token>& tk);  // an equal one
  bool maybe(const Ref<Token>& tk);
  String getIdent();
  String tokenString(const Ref<Token>& t);
  String constString(const Ref<Const>& c);
  Ref<Token> _token();
  int readChar();
  String readString(int until);
  Ref<Token> tokenComment(const String& op, int c);  // behind "//" or "/*"

  Ref<Expr> unexpected(const Ref<Token>& tk);
  void invalidChar(int c);
  void error(const Ref<ErrorDef>& err, int pmin, int pmax);

  Ref<Expr> mk(const Ref<ExprDef>& e, Null<int> pmin = {}, Null<int> pmax = {});
  int pmin(const Ref<Expr>& e) { return e ? e->pmin : 0; }
  int pmax(const Ref<Expr>& e) { return e ? e->pmax : 0; }
  Ref<ExprDef> expr(const Ref<Expr>& e) { return e->e; }

  Ref<Token> preprocess(const String& id);
  Value preprocValue(const String& id);
  void skipTokens() { push(token()); }  // token() itself leaves out what isn't compiled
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

  // How deep a tree may become: all that walk one do so by recursion.
  HIDDEN static constexpr int kMaxDepth = 2000;

 private:
  struct Given {  // back, by push
    Ref<Token> token;
    int min;
    int max;
  };
  // An operator with what is known of it while an expression is still being read.
  struct Link {
    enum Kind { Prefix, Binary, Choice } kind;
    Ref<Token> op;
    int priority;
    bool rightAssociative;
    int start;
    Ref<Expr> operand;  // the left one, then the right one; of a Choice the value if true
    Ref<Expr> other;    // of a Choice
  };
  enum class Branch : uint8_t { Compiled, Waiting, Done };  // Done: one before it was compiled

  // ParserTokens.cpp
  const Ref<Token>& upcoming();  // the next token, which stays the next
  void ensure(Token::Kind symbol);
  bool maybe(Token::Kind symbol);
  int at() const;  // index of the next character that no token has
  int unit(int at) const;
  void leave(int at, bool pending);
  void fail(int at);
  void skipComment(int& at);
  Array<bool> charactersOf(uint8_t type) const;
  Ref<Token> number(int at);
  Ref<Token> exponent(double mantissa, int fraction, int letter);
  Ref<Token> digits(int at, int base);
  Ref<Token> operation(int& at);

  // ParserConditions.cpp
  bool applyDirective(const String& id);
  bool readCondition();
  Ref<Expr> condition(bool goesOn);
  Ref<Expr> conditionOperand(bool& goesOn);
  void enter(Branch branch);
  void leaveBranch();

  int deeper() const;  // the next level, or an error
  // ParserExpressions.cpp, ParserBlocks.cpp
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

  // ParserStatements.cpp: one for each word that starts a construct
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

  // ParserTypes.cpp, ParserModules.cpp
  Array<Ref<CType>> parseTypeParams();
  Ref<CType> parseTypeParenthesis();
  Array<Ref<AnonTypeField>> parseTypeFields();
  Ref<VarDeclaration> parseVariable();

  std::unique_ptr<Precedence> ownPrecedence_;
  const Precedence* precedence_ = &Precedence::standard();
  Map<String, int> priorities_;  // null until a script asks for them
  Map<String, bool> rightAssociative_;
  const char* text_ = "";  // one byte for each character, those beyond ASCII as 0xFF
  int size_ = 0;
  std::string units_;
  std::array<uint8_t, 256> classes_{};
  std::vector<Given> tokens_;
  std::vector<Branch> branches_;
  int skipped_ = 0;  // how many of those are not being compiled
  int skipStart_ = 0;
  bool readsCondition_ = false;
  std::vector<Link> links_;
  std::vector<Link> above_;
  int depth_ = 0;
};

}  // namespace vscript
