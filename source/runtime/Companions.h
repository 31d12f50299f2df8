// Names for the types of Access's results, so that scripts can refer to them. They have no static members.
#pragma once

#include "runtime/Annotations.h"

struct AttribAccess : Abstract {};
struct HasAttribAccess : Abstract {};
struct NodeAccess : Abstract {};
struct HasNodeAccess : Abstract {};
struct NodeListAccess : Abstract {};
struct S : Abstract {};
