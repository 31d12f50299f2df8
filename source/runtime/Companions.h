// Empty companion classes (see Abstract): scripts expect these names for the types of Access's results.
#pragma once

#include "runtime/Annotations.h"

struct AttribAccess : Abstract {};
struct HasAttribAccess : Abstract {};
struct NodeAccess : Abstract {};
struct HasNodeAccess : Abstract {};
struct NodeListAccess : Abstract {};
struct S : Abstract {};
