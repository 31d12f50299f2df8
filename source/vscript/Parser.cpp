#include "vscript/Parser.h"

#include "vscript/Error.h"

namespace vscript {

Ref<Expr> Parser::parseString(const String&, const String& origin) {
  throwValue(make<Error>(ErrorDef::ECustom("Not parsed yet"_s), 0, 0, origin, line));
}

}  // namespace vscript
