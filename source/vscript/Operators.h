// Implements the operators of the script language: conversion of operands to numbers and strings, arithmetic, equality
// and order.
//
// A whole result from -1 to 255 becomes an Int, any other number a Float. So sums never overflow, and small counters
// stay Ints.
#pragma once

#include <climits>
#include <cmath>

#include "runtime/runtime.h"

namespace vscript {

// Whether the result is a whole number from -1 to 255. The test for a whole number comes first: the CPU can predict
// that branch, but not the range check. A double as large as kHigh has no fraction bits, so adding kHigh rounds.
inline bool isSmallInt(double result) noexcept {
  constexpr double kHigh = 0x1.8p52;
  return result + kHigh - kHigh == result && result >= -1 && result <= 255;
}
inline Value number(double result) noexcept {
  if (isSmallInt(result)) return static_cast<int>(result);
  return result;
}
inline Value number(int64_t result) noexcept {
  if (static_cast<uint64_t>(result + 1) <= 256) return static_cast<int>(result);
  return static_cast<double>(result);
}

// Like number(), but stores the result in an existing Value.
inline void putNumber(Value& place, double result) noexcept {
  if (isSmallInt(result))
    place.set(static_cast<int>(result));
  else
    place.set(result);
}
inline void putNumber(Value& place, int64_t result) noexcept {
  if (static_cast<uint64_t>(result + 1) <= 256)
    place.set(static_cast<int>(result));
  else
    place.set(static_cast<double>(result));
}

// Converts an operand to a number: a string to the number that it starts with, null and objects to 0.
double floatOfOther(const Value& value) noexcept;
inline double floatOf(const Value& value) noexcept {
  return value.isFloat() ? value.rawFloat() : value.isInt() ? value.rawInt() : floatOfOther(value);
}
// Converts an operand to an int: truncates towards zero, INT_MIN if the number doesn't fit.
int intOfOther(const Value& value) noexcept;
inline int intOf(const Value& value) noexcept {
  if (value.isInt()) return value.rawInt();
  if (!value.isFloat()) return intOfOther(value);
  double number = value.rawFloat();
  return number > -2147483649.0 && number < 2147483648.0 ? static_cast<int>(number) : INT_MIN;
}

// Whether the value is a whole number that fits an int. For "%", which is many times faster with ints.
inline bool isWhole(const Value& value, int& number) noexcept {
  if (value.isInt()) {
    number = value.rawInt();
    return true;
  }
  if (!value.isFloat() || !(std::fabs(value.rawFloat()) < 0x1p31)) return false;
  number = static_cast<int>(value.rawFloat());
  return number == value.rawFloat();
}
inline void putRemainder(Value& place, const Value& a, const Value& b) noexcept {
  int x, y;
  if (isWhole(a, x) && isWhole(b, y) && y > 0)
    putNumber(place, static_cast<int64_t>(x % y));
  else
    putNumber(place, std::fmod(floatOf(a), floatOf(b)));
}
// Remainder by a constant, with multiplications instead of a division. (Lemire, Kaser, Kurz: Faster remainder by
// direct computation. Exact for all 32-bit numbers.)
inline uint64_t reciprocalOf(int divisor) noexcept { return divisor > 1 ? UINT64_MAX / divisor + 1 : 0; }
inline int remainder(int number, int divisor, uint64_t reciprocal) noexcept {
  return static_cast<int>(static_cast<unsigned __int128>(reciprocal * number) * divisor >> 64);
}
Value add(const Value& a, const Value& b);  // adds two numbers; else converts both operands to strings and joins them
Value increment(const Value& value, int delta);
inline int shiftLeft(int a, int by) noexcept { return static_cast<int>(static_cast<unsigned>(a) << (by & 31)); }
inline int shiftRight(int a, int by) noexcept { return a >> (by & 31); }
inline int shiftUnsigned(int a, int by) noexcept { return static_cast<int>(static_cast<unsigned>(a) >> (by & 31)); }

// Only true, 1 and 1.0 count as true.
inline bool isTrue(const Value& value) noexcept {
  return value.isFloat() ? value.rawFloat() == 1 : (value.isBool() || value.isInt()) && value.rawInt() == 1;
}
bool equals(const Value& a, const Value& b);
bool less(const Value& a, const Value& b);         // false if a or b is null
bool lessOrEqual(const Value& a, const Value& b);  // true for two nulls

}  // namespace vscript
