// Annotations that the binding generator reads. For the compiler they are empty.
#pragma once

#ifdef BINDINGS_PARSER
// A public member or type that scripts can't access.
#define HIDDEN __attribute__((annotate("hidden")))
// Nullable: a pointer parameter, or a field of a GUARDED class, that accepts null from scripts. Other pointer
// parameters throw on null, unless they have a default value.
#define OPTIONAL __attribute__((annotate("optional")))
// Fields of this class and its subclasses ignore invalid values from scripts: null (unless OPTIONAL), objects of other
// classes, and for numbers everything but finite numbers and their text.
#define GUARDED __attribute__((annotate("guarded")))
// The class's name in scripts, if it differs from the C++ name: ArrayObject is "Array".
#define SCRIPT_NAME(name) __attribute__((annotate("name:" name)))
#else
#define HIDDEN
#define OPTIONAL
#define GUARDED
#define SCRIPT_NAME(name)
#endif

// Base of types that consist only of constants and static functions for plain values (colours, keys, blend modes).
// Scripts use such a type through a companion class, which has the type's name plus "_HSC". A script that assigns to a
// constant changes only the companion's copy, never the engine's. If the type has a static function "construct",
// scripts can create values with "new", which calls it.
struct Abstract {};
