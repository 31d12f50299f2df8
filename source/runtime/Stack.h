// The end of a thread's stack, for everything that goes as deep as somebody's data does: groups in groups, lists in
// lists. Whoever calls itself there asks first, and an endless nesting becomes an error that can be caught.
#pragma once

// Throws when little is left.
void checkStack();
// Below this address.
char* stackLimit() noexcept;
