// Hints: warnings for mod authors about mistakes in their scripts. Each hint is logged once per script line, and only
// while a script runs.
#pragma once

#include <string>

#include "runtime/String.h"
#include "runtime/Value.h"

class Class;
class Enum;

void advise(const String& text);
// Warns that a script has passed a value of the wrong type. The engine uses 0, null or the enum's first value instead.
void adviseAgainst(const Value& given);
void adviseAgainstNonNumbers(const Value& numbers);  // about the first array item that isn't a number
void adviseAgainst(const Value& given, Class* wanted);
void adviseAgainst(const Value& given, Enum* wanted);
// Returns how hints show a value: "red" (with quotes), 5, this flixel.FlxSprite.
String describe(const Value& given);
// File and line of the innermost running script, such as "global.hx:12"; empty if no script runs.
std::string scriptPlace();

extern void (*adviceOutput)(const String& text);
