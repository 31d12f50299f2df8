// Hints: warnings for mod authors about mistakes in their scripts. Each hint is logged once per script line, and only
// while a script runs.
#pragma once

#include <string>

#include "runtime/String.h"
#include "runtime/Value.h"

class Class;
class Enum;

void advise(const String& text);
// Warns that a script has passed a value of the wrong type. The engine then uses 0 in place of a number, null in place
// of an object, or the enum's first value.
void adviseAgainst(const Value& given);
void adviseAgainstNonNumbers(const Value& numbers);  // about the first array item that isn't a number
void adviseAgainst(const Value& given, Class* wanted);
void adviseAgainst(const Value& given, Enum* wanted);
// Returns a short text for a value, as hints show it: "red" (with quotes), 5 or this flixel.FlxSprite.
String describe(const Value& given);
// File and line of the innermost running script, such as "global.hx:12"; empty if no script runs.
std::string scriptPlace();

extern void (*adviceOutput)(const String& text);
