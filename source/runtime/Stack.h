// Protection against stack overflow, for recursive functions whose depth depends on data: groups in groups, lists in
// lists. Such functions call checkStack() first, so that endless nesting becomes an error that can be caught.
#pragma once

// Throws if the thread's stack is almost full.
void checkStack();
// Lowest stack address that recursive functions may use. Below it is only the reserve for handling the error.
char* stackLimit() noexcept;
