#include "jivo/editors/KnownFiles.h"

#include <filesystem>

#include "jivo/backend/utils/SaveFile.h"
#include "jivo/editors/SaveAsset.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "runtime/Files.h"
#include "runtime/Path.h"

namespace jivo::editors {

// One file has many names: the desktop's dialogs give whole paths.
static std::string keyOf(const String& path) {
  std::error_code ignored;
  return std::filesystem::weakly_canonical(files::place(path.view()), ignored).string();
}

bool KnownFiles::isSame(const String& path, const String& other) { return keyOf(path) == keyOf(other); }

void KnownFiles::know(const String& path) {
  contents_[keyOf(path)] = std::hash<std::string>()(files::readText(path.view()).value_or(""));
  spared_.erase(keyOf(path));
}

// What went elsewhere a second time was saved there, not here.
void KnownFiles::spare(const String& path, const String& same) { spared_.try_emplace(keyOf(path), same); }

bool KnownFiles::isSpared(const String& path) const { return spared_.contains(keyOf(path)); }

String KnownFiles::check(const String& path) {
  const char* reason = "You saved this elsewhere, but what is open is still ";
  if (!isSpared(path)) {
    const auto known = contents_.find(keyOf(path));
    const std::optional<std::string> now = files::readText(path.view());
    if (!now || known == contents_.end() || known->second == std::hash<std::string>()(*now)) return nullptr;
    reason = "Another program has changed ";
  }
  asked_ = path;
  return why_ = reason + Path::withoutDirectory(path);
}

String KnownFiles::refusal(const String& path) {
  const String why = check(path);
  return why ? why : backend::utils::whyUnsaved(path);
}

String KnownFiles::write(const String& path, const Value& content) {
  bool wentElsewhere = false;
  if (const auto spared = spared_.find(keyOf(path)); spared != spared_.end()) {
    const std::optional<std::string> now = files::readText(path.view());
    const String text = content.toString();
    wentElsewhere = spared->second == text;
    if (now && (wentElsewhere || text == String(*now))) return nullptr;  // all since then was undone
  }
  if (!wentElsewhere)
    if (const String why = check(path)) return why;
  if (const String why = backend::utils::saveFile(path, content)) return why;
  if (!wentElsewhere) know(path);
  ++writes;
  return nullptr;
}

bool KnownFiles::isSaved(const Ref<flixel::FlxState>& screen, const String& why, const Function& again) {
  if (!isToAsk(why)) return editors::isSaved(screen, why);
  // A player who was about to leave still is.
  const Function next = SaveWarning::again ? SaveWarning::again : again;
  const auto overwrite = [this, path = asked_, next] {
    know(path);
    next();
  };
  using ui::WarningButtonDef;
  screen->openSubState(make<ui::UIWarningSubstate>(
      "Overwrite?", why + ".\n\nWhat is there now is lost if you save yours over it."_s,
      Array<WarningButtonDef>{{{"label", "Cancel"}},
                              {{"label", "Overwrite"}, {"color", 0xff0000}, {"onClick", Function(overwrite)}}}));
  return false;
}

}  // namespace jivo::editors
