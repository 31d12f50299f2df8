/*
 * Labels the button with its snap value and keeps the number for layOutMenuBar().
 */
#include "jivo/editors/charter/CharterQuantButton.h"

namespace jivo::editors::charter {

void CharterQuantButton::construct(double x, double y, int quant) {
  UITopButton::construct(x, y, Value(quant).toString());
  this->quant = quant;
}

}  // namespace jivo::editors::charter
