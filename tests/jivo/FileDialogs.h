// A program in the place of the desktop's dialogs for files: it notes what it is asked, and answers at once.
#pragma once

#include <cstdlib>
#include <filesystem>

#include "runtime/Files.h"

namespace jivo {

class FileDialogs {
 public:
  FileDialogs() {
    char temporary[] = "/tmp/vantor-dialogs-XXXXXX";
    folder = mkdtemp(temporary);
    setenv("PATH", (folder + ":" + path_).c_str(), 1);
  }
  ~FileDialogs() {
    setenv("PATH", path_.c_str(), 1);
    std::filesystem::remove_all(folder);
  }
  FileDialogs(const FileDialogs&) = delete;

  void answer(const std::string& path) const {  // "" cancels
    files::write(folder + "/zenity",
                 "#!/bin/sh\necho \"$@\" > " + folder + "/asked\n" + (path.empty() ? "exit 1" : "echo '" + path + "'"));
    std::filesystem::permissions(folder + "/zenity", std::filesystem::perms::owner_all);
  }
  std::string asked() const { return files::readText(folder + "/asked").value_or(""); }

  std::string folder;

 private:
  std::string path_ = getenv("PATH");
};

}  // namespace jivo
