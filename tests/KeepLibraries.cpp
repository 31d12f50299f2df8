// Graphics drivers keep a little memory in their own variables. When such a library is unloaded, the leak
// check can no longer see those, nor name the library, and takes the memory for our leak. So nothing is
// ever unloaded in test builds.

extern "C" int dlclose(void*) { return 0; }
