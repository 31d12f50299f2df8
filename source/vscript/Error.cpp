/*
 * Copies an error's details into the object and leaves the wording of its text to Printer.
 */
#include "vscript/Error.h"

#include "vscript/Printer.h"

namespace vscript {

void Error::construct(const Ref<ErrorDef>& e, int pmin, int pmax, const String& origin, int line) {
  this->e = e;
  this->pmin = pmin;
  this->pmax = pmax;
  this->origin = origin;
  this->line = line;
}

String Error::toString() { return Printer::errorToString(this); }

}  // namespace vscript
