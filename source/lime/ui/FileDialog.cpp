#include "lime/ui/FileDialog.h"

#include <cctype>

#include "lime/app/MainThread.h"
#include "lime/system/Child.h"
#include "lime/utils/Log.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"

namespace lime::ui {
namespace {

// "ogg,wav" → "*.[oO][gG][gG] *.[wW][aA][vV]"
std::string patterns(std::string_view extensions) {
  std::string result;
  bool begins = true;
  for (char c : extensions) {
    if (c == ',' || c == ';') {
      begins = true;
    } else if (std::isalnum(static_cast<unsigned char>(c))) {
      if (std::exchange(begins, false)) result += result.empty() ? "*." : " *.";
      result += {'[', static_cast<char>(std::tolower(c)), static_cast<char>(std::toupper(c)), ']'};
    }
  }
  return result;
}

std::vector<std::string> command(FileDialogType type, const String& filter, const String& path,
                                 const String& title) {
  std::vector<std::string> words{"zenity", "--file-selection"};
  if (type == FileDialogType::SAVE) words.insert(words.end(), {"--save", "--confirm-overwrite"});
  if (type == FileDialogType::OPEN_DIRECTORY) words.push_back("--directory");
  if (std::string pattern = patterns(filter.view()); !pattern.empty())
    words.push_back("--file-filter=" + pattern);
  if (!path.isEmpty()) words.push_back("--filename=" + path.str());
  if (!title.isEmpty()) words.push_back("--title=" + title.str());
  return words;
}

struct Answer {
  bool shown = false;
  std::string path;  // "" when the user chose none
  std::optional<std::vector<uint8_t>> content;
};

Answer ask(const std::vector<std::string>& words, bool read) {
  system::ChildResult result = system::runChild(words);
  Answer answer;
  answer.shown = result.started;
  if (result.exitCode == 0) answer.path = result.output.substr(0, result.output.find('\n'));
  if (read && !answer.path.empty()) answer.content = files::read(answer.path);
  return answer;
}

void complain(const std::string& text) { utils::Log::error(String(text), "lime.ui.FileDialog"); }

}  // namespace

void FileDialog::browse(FileDialogType type, const String& filter, const String& path, const String& title) {
  app::inBackground([words = command(type, filter, path, title)] { return ask(words, false); },
                    [self = Ref<FileDialog>(this)](const Answer& answer) {
                      if (!answer.shown) complain("The program zenity, which shows file dialogs, is missing");
                      answer.path.empty() ? self->onCancel->dispatch()
                                          : self->onSelect->dispatch(String(answer.path));
                    });
}

void FileDialog::open(const String& filter, const String& path, const String& title) {
  app::inBackground([words = command(FileDialogType::OPEN, filter, path, title)] { return ask(words, true); },
                    [self = Ref<FileDialog>(this)](Answer answer) {
                      if (!answer.shown) complain("The program zenity, which shows file dialogs, is missing");
                      if (!answer.path.empty() && !answer.content) complain("Can't read " + answer.path);
                      answer.content ? self->onOpen->dispatch(::Bytes::of(std::move(*answer.content)))
                                     : self->onCancel->dispatch();
                    });
}

}  // namespace lime::ui
