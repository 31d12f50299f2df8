#include <fcntl.h>
#include <unistd.h>

#include <csignal>
#include <cstdint>
#include <cstdio>
#include <cstdlib>

#include "jivo/ApplicationMain.h"

// Laptops with two graphics cards: drivers look for these names and choose the fast one.
extern "C" {
[[gnu::visibility("default"), gnu::used]] int32_t NvOptimusEnablement = 1;
[[gnu::visibility("default"), gnu::used]] int32_t AmdPowerXpressRequestHighPerformance = 1;
}

int main(int argc, char** argv) {
  // A console that goes away ("vantor | head") must not take the game with it.
  std::signal(SIGPIPE, SIG_IGN);
  // Without any console its three numbers are free: log lines would go into whatever is opened next.
  int file = 0;
  while (file >= 0 && file <= STDERR_FILENO) file = open("/dev/null", O_RDWR);
  close(file);
  World::enter();
  auto arguments = Array<String>::make();
  for (int i = 1; i < argc; ++i) arguments.push(argv[i]);
  int code = jivo::ApplicationMain::main(arguments);
  // Threads of mods may still run: nothing that they use may be taken down around them.
  std::fflush(nullptr);
  std::_Exit(code);
}
