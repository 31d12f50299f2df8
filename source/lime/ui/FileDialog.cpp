/*
 * Shows file dialogs by running zenity as a child process and turns its output into an event.
 * browse() and open() build the command line with command() and give it to ask(), which runs it in
 * the background and passes an Answer back. Their callbacks then choose the event to dispatch.
 */
#include "lime/ui/FileDialog.h"

#include <cctype>

#include "lime/app/Application.h"
#include "lime/app/MainThread.h"
#include "lime/system/Child.h"
#include "lime/ui/Window.h"
#include "lime/ui/X11Window.h"
#include "lime/utils/Log.h"
#include "runtime/Bytes.h"
#include "runtime/Files.h"

namespace lime::ui {
namespace {

// Returns the file filter for zenity: "ogg,wav" → "OGG, WAV files | *.[oO][gG][gG] *.[wW][aA][vV]"
std::string fileTypes(std::string_view extensions) {
  std::string names, patterns;
  // True until the first letter or digit of an extension. Dots, spaces and empty entries therefore
  // add nothing: "ogg,, .wav" gives the same as "ogg,wav".
  bool begins = true;
  for (char c : extensions) {
    if (c == ',' || c == ';') {
      begins = true;
    } else if (std::isalnum(static_cast<unsigned char>(c))) {
      const char low = static_cast<char>(std::tolower(c)), high = static_cast<char>(std::toupper(c));
      if (std::exchange(begins, false)) {
        names += names.empty() ? "" : ", ";
        patterns += " *.";
      }
      names += high;
      // The bracket pair matches either case. A digit is simply doubled: "mp3" becomes
      // "[mM][pP][33]".
      patterns += {'[', low, high, ']'};
    }
  }
  return names.empty() ? "" : names + " files |" + patterns;
}

std::vector<std::string> command(FileDialogType type, const String& filter, const String& path, const String& title) {
  // setpriv closes the dialog when the game ends, because the user's answer would be lost.
  std::vector<std::string> words{"setpriv", "--pdeathsig", "TERM", "zenity", "--file-selection", "--modal"};
  const char* usualTitle = "Open a File";
  if (type == FileDialogType::SAVE) {
    words.insert(words.end(), {"--save", "--confirm-overwrite"});
    usualTitle = "Save As";
  } else if (type == FileDialogType::OPEN_DIRECTORY) {
    words.push_back("--directory");
    usualTitle = "Choose a Folder";
  }
  // Option and value form one word, so a title or path that starts with a dash isn't taken for
  // another option.
  words.push_back("--title=" + (title.isEmpty() ? usualTitle : title.str()));
  if (std::string types = fileTypes(filter.view()); !types.empty()) words.push_back("--file-filter=" + types);
  if (!path.isEmpty()) words.push_back("--filename=" + path.str());
  return words;
}

struct Answer {
  bool shown = false;
  std::string path;  // empty if the user chose no file
  // Set only if reading was requested and succeeded.
  std::optional<std::vector<uint8_t>> content;
};

void complain(const std::string& text) { utils::Log::error(String(text), "lime.ui.FileDialog"); }

// Shows a dialog and passes the user's answer to "then". Keeps the dialog in front of the game, even in fullscreen.
template <class Then>
void ask(const std::vector<std::string>& words, bool read, Then then) {
  const auto& program = app::Application::current;
  // The window is looked up before the job starts, so the job needs only a number. It is 0 without
  // a window.
  const uint32_t owner = program && program->window ? x11Id(program->window->native()) : 0;
  const auto show = [words, read, owner] {
    system::ChildResult result = system::runChild(words, [owner](int process) { keepInFront(process, owner); });
    Answer answer;
    answer.shown = result.started && result.exitCode != 127;  // 127: setpriv didn't find zenity
    // Cancelling gives another exit code and leaves the path empty. Without a line break, find()
    // returns npos and the whole output counts.
    if (result.exitCode == 0) answer.path = result.output.substr(0, result.output.find('\n'));
    // The file is read within the background job, so a big file doesn't stop the game.
    if (read && !answer.path.empty()) answer.content = files::read(answer.path);
    return answer;
  };
  app::inBackground(show, [then = std::move(then)](Answer answer) {
    if (!answer.shown) complain("The program zenity, which shows file dialogs, is missing");
    then(std::move(answer));
  });
}

}  // namespace

void FileDialog::browse(FileDialogType type, const String& filter, const String& path, const String& title) {
  // The callback's Ref keeps this object alive until the answer arrives, even if the caller drops
  // its own.
  ask(command(type, filter, path, title), false, [self = Ref<FileDialog>(this)](const Answer& answer) {
    answer.path.empty() ? self->onCancel->dispatch() : self->onSelect->dispatch(String(answer.path));
  });
}

void FileDialog::open(const String& filter, const String& path, const String& title) {
  ask(command(FileDialogType::OPEN, filter, path, title), true, [self = Ref<FileDialog>(this)](Answer answer) {
    // A cancelled dialog isn't an error; only a chosen file without content is logged. Both cases
    // end in onCancel.
    if (!answer.path.empty() && !answer.content) complain("Can't read " + answer.path);
    answer.content ? self->onOpen->dispatch(::Bytes::of(std::move(*answer.content))) : self->onCancel->dispatch();
  });
}

}  // namespace lime::ui
