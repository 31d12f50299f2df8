// Empty companion classes (see Abstract) of the types that belong to Access (Xml.h). They exist because scripts may
// refer to these types by name.
#pragma once

#include "runtime/Annotations.h"

struct AttribAccess : Abstract {};
struct HasAttribAccess : Abstract {};
struct NodeAccess : Abstract {};
struct HasNodeAccess : Abstract {};
struct NodeListAccess : Abstract {};
