// Tokens: the output of the lexer.
//
// The tokens of names and operators are interned like strings: there is one token for each name, shared by all scripts.
// So tk == "else"_id compares two pointers.
#pragma once

#include "vscript/Const.h"

namespace vscript {

class Token : public SyntaxValue {
 public:
  enum class Kind {
    TEof,
    TConst,
    TId,
    TOp,
    TPOpen,
    TPClose,
    TBrOpen,
    TBrClose,
    TDot,
    TQuestionDot,
    TComma,
    TSemicolon,
    TBkOpen,
    TBkClose,
    TQuestion,
    TDoubleDot,
    TMeta,
    TPrepro
  };
  HIDDEN Kind kind() const { return static_cast<Kind>(index()); }
  HIDDEN String text() const { return get<String>(0); }

  static Ref<Token> TEof() { return value<Token>(0); }
  static Ref<Token> TConst(const Ref<Const>& c) { return value<Token>(1, c); }
  static Ref<Token> TId(const String& s) { return value<Token>(2, s); }
  static Ref<Token> TOp(const String& s) { return value<Token>(3, s); }
  static Ref<Token> TPOpen() { return value<Token>(4); }
  static Ref<Token> TPClose() { return value<Token>(5); }
  static Ref<Token> TBrOpen() { return value<Token>(6); }
  static Ref<Token> TBrClose() { return value<Token>(7); }
  static Ref<Token> TDot() { return value<Token>(8); }
  static Ref<Token> TQuestionDot() { return value<Token>(9); }
  static Ref<Token> TComma() { return value<Token>(10); }
  static Ref<Token> TSemicolon() { return value<Token>(11); }
  static Ref<Token> TBkOpen() { return value<Token>(12); }
  static Ref<Token> TBkClose() { return value<Token>(13); }
  static Ref<Token> TQuestion() { return value<Token>(14); }
  static Ref<Token> TDoubleDot() { return value<Token>(15); }
  static Ref<Token> TMeta(const String& s) { return value<Token>(16, s); }
  static Ref<Token> TPrepro(const String& id) { return value<Token>(17, id); }

  // The shared token of a symbol, a name or an operator.
  HIDDEN static Ref<Token> symbol(Kind kind) { return value<Token>(static_cast<int>(kind)); }
  HIDDEN static Ref<Token> name(std::string_view text);
  HIDDEN static Ref<Token> op(std::string_view text);
};

template <StringLiteral Text>
const Ref<Token>& operator""_id() {
  static const Ref<Token> token = Token::name(std::string_view(Text.text, sizeof(Text.text) - 1));
  return token;
}
template <StringLiteral Text>
const Ref<Token>& operator""_op() {
  static const Ref<Token> token = Token::op(std::string_view(Text.text, sizeof(Text.text) - 1));
  return token;
}

}  // namespace vscript
