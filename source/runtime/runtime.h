// The object model that the engine and its scripts share. This header includes all of it.
//
// Scripts and the engine hold the same objects, never copies or wrappers. So there is one set of types for both:
//
//   Value            anything a script can hold, 16 bytes, copied by value
//   String           immutable text
//   Array<T>, Map<K, T>, Record      shared by reference; Array<T> and Map<K, T> convert their items on access
//   Function         lambdas, methods bound to their object, script functions
//   Object, Ref<T>   everything else; make<T>(...) creates an object, Ref<T> counts its references
//   Class, Enum      generated descriptions of classes and enums, which find members by name
//
// These types are in the global namespace, because scripts expect them in the root package (a namespace is a package).
#pragma once

#include "runtime/Annotations.h"
#include "runtime/Array.h"
#include "runtime/Class.h"
#include "runtime/Convert.h"
#include "runtime/Enum.h"
#include "runtime/Error.h"
#include "runtime/Function.h"
#include "runtime/Heap.h"
#include "runtime/Lazy.h"
#include "runtime/Map.h"
#include "runtime/Object.h"
#include "runtime/Property.h"
#include "runtime/Record.h"
#include "runtime/String.h"
#include "runtime/Value.h"
#include "runtime/World.h"
