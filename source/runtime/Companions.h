// Types that scripts name for what Access gives them. They have nothing that could be called by them.
#pragma once

#include "runtime/Annotations.h"

struct AttribAccess : Abstract {};
struct HasAttribAccess : Abstract {};
struct NodeAccess : Abstract {};
struct HasNodeAccess : Abstract {};
struct NodeListAccess : Abstract {};
struct S : Abstract {};
