// Hints for whoever writes the script that runs just now. Each comes once for each place in a script; where no script
// runs, nobody needs them.
#pragma once

#include <string>

#include "runtime/String.h"
#include "runtime/Value.h"

class Class;
class Enum;

void advise(const String& text);
// A value of a kind that counts as nothing there: a text for a number, for a sprite, for one of an enumeration's
// values.
void adviseAgainst(const Value& given);
void adviseAgainstNone(const Value& numbers);  // the first in a list that is none
void adviseAgainst(const Value& given, Class* wanted);
void adviseAgainst(const Value& given, Enum* wanted);
// A value as such messages call it: "red", 5, this flixel.FlxSprite.
String describe(const Value& given);
// Where the innermost script is, as "global.hx:12"; empty when none runs.
std::string scriptPlace();

extern void (*adviceOutput)(const String& text);
