// Marks in headers that the binding generator reads. To the compiler they are nothing.
#pragma once

#ifdef BINDINGS_PARSER
// A public member that only C++ sees.
#define HIDDEN __attribute__((annotate("hidden")))
// A pointer that scripts may pass as null. Others must be given, unless they have a default value.
#define OPTIONAL __attribute__((annotate("optional")))
// A class whose fields, and those of the classes below it, scripts can't fill with nonsense: null where it isn't
// OPTIONAL, and numbers that aren't finite, leave what was there.
#define GUARDED __attribute__((annotate("guarded")))
// The name under which scripts know a class whose C++ name is taken by its typed view.
#define SCRIPT_NAME(name) __attribute__((annotate("name:" name)))
#else
#define HIDDEN
#define OPTIONAL
#define GUARDED
#define SCRIPT_NAME(name)
#endif

// Base of the types that are only a set of constants and functions over plain values (colours,
// keys, blend modes). Scripts read them through the companion class that is named like the type
// plus "_HSC"; a script that writes one changes the companion, never the engine. Where "new" makes
// something, a static function "construct" returns it.
struct Abstract {};
