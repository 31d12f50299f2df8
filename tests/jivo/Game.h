// Runs the real program in a folder of its own and reads what it printed.
#pragma once

#include <sys/wait.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>

#include "Shell.h"

struct Game {
  std::filesystem::path folder;
  std::string output;
  int exitCode = -1;
  std::string screen = "flixel.FlxState";  // the first one
  std::string program = shellWord(std::getenv("VANTOR"));

  Game() {
    char name[] = "/tmp/vantor-XXXXXX";
    folder = mkdtemp(name);
    std::filesystem::create_directory_symlink(std::filesystem::current_path() / "assets", folder / "assets");
  }
  ~Game() { std::filesystem::remove_all(folder); }
  Game(const Game&) = delete;

  void write(const std::string& path, const std::string& text) const {
    std::filesystem::create_directories((folder / path).parent_path());
    std::ofstream(folder / path, std::ios::binary) << text;
  }
  std::string read(const std::string& path) const {
    std::ifstream file(folder / path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

  // Some frames without a display, and the end in good order.
  const std::string& run(const std::string& arguments = "", int frames = 8) {
    const std::string place = shellWord(folder.string());
    std::string command = "cd " + place + " && HOME=" + place + " XDG_DATA_HOME= VANTOR_STATE=" + screen +
                          " VANTOR_FRAMES=" + std::to_string(frames) + " " + program + " " + arguments + " 2>&1";
    output.clear();
    FILE* pipe = popen(command.c_str(), "r");
    for (int c; (c = std::fgetc(pipe)) != EOF;) output += static_cast<char>(c);
    // What the machine doesn't tell of itself is nobody's fault.
    for (size_t at; (at = output.find("Unable to grab")) != std::string::npos;) {
      const size_t begin = output.rfind('\n', at) + 1;
      output.erase(begin, output.find('\n', at) + 1 - begin);
    }
    int status = pclose(pipe);
    exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    return output;
  }
  bool says(const std::string& text) const { return output.find(text) != std::string::npos; }
};

// The lines that scripts traced, without time and place.
inline std::string traced(const Game& game) {
  std::string lines, line;
  for (std::istringstream all(game.output); std::getline(all, line);)
    if (size_t at = line.find(".hx:"); at != std::string::npos && line.find("TRACE") != std::string::npos)
      lines += line.substr(line.find(": ", at) + 2, line.find('\r') - line.find(": ", at) - 2) + "\n";
  return lines;
}
