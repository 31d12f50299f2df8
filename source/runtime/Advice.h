// Hints for whoever writes the script that runs just now. Each comes once for each place in a script; where no script
// runs, nobody needs them.
#pragma once

#include <string>

#include "runtime/String.h"
#include "runtime/Value.h"

void advise(const String& text);
// An argument of a kind that counts as nothing there: a text for a number.
void adviseAgainst(const Value& argument);
// Where the innermost script is, as "global.hx:12"; empty when none runs.
std::string scriptPlace();

extern void (*adviceOutput)(const String& text);
