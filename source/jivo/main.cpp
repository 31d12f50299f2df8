#include <fcntl.h>
#include <unistd.h>

#include <csignal>
#include <cstdint>
#include <cstdio>
#include <cstdlib>

#include "jivo/ApplicationMain.h"

// For laptops with two GPUs: if a program exports these names, the driver runs the program on the faster GPU.
extern "C" {
[[gnu::visibility("default"), gnu::used]] int32_t NvOptimusEnablement = 1;
[[gnu::visibility("default"), gnu::used]] int32_t AmdPowerXpressRequestHighPerformance = 1;
}

int main(int argc, char** argv) {
  // Writing to a closed pipe ("vantor | head") must not end the game.
  std::signal(SIGPIPE, SIG_IGN);
  // Opens /dev/null in place of a closed stdin, stdout or stderr. Otherwise the next opened file would get the free
  // descriptor, and log lines would be written into that file.
  int file = 0;
  while (file >= 0 && file <= STDERR_FILENO) file = open("/dev/null", O_RDWR);
  close(file);
  World::enter();
  auto arguments = Array<String>::make();
  for (int i = 1; i < argc; ++i) arguments.push(argv[i]);
  int code = jivo::ApplicationMain::main(arguments);
  // Exits without destructors, because threads of mods may still be using the objects.
  std::fflush(nullptr);
  std::_Exit(code);
}
