// Empty companion classes (see Abstract) for types that belong to Access (Xml.h): scripts may refer to them by name.
#pragma once

#include "runtime/Annotations.h"

struct AttribAccess : Abstract {};
struct HasAttribAccess : Abstract {};
struct NodeAccess : Abstract {};
struct HasNodeAccess : Abstract {};
struct NodeListAccess : Abstract {};
struct S : Abstract {};
