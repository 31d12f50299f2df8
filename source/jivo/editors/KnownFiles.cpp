#include "jivo/editors/KnownFiles.h"

#include <filesystem>

#include "jivo/backend/utils/SaveFile.h"
#include "jivo/editors/SaveAsset.h"
#include "jivo/editors/SaveWarning.h"
#include "jivo/editors/ui/DialogParts.h"
#include "jivo/editors/ui/UIWarningSubstate.h"
#include "runtime/Files.h"
#include "runtime/Path.h"

namespace jivo::editors {

// Returns the canonical path, so that a relative and an absolute path to the same file give the same key.
static std::string keyOf(const String& path) {
  std::error_code ignored;
  return std::filesystem::weakly_canonical(files::resolveForWriting(path.view()), ignored).string();
}

static size_t hashOf(const std::string& text) { return std::hash<std::string>()(text); }

bool KnownFiles::isSame(const String& path, const String& other) { return keyOf(path) == keyOf(other); }

void KnownFiles::recordContent(const String& path) {
  files_[keyOf(path)] = {hashOf(files::readText(path.view()).value_or("")), nullptr, nullptr};
}

// Does nothing if the file is already guarded, because "same" must stay equivalent to the file's content. A newer text
// may contain changes that were saved only to another file: if it became "same", save() would skip the guarded file,
// although the file lacks these changes.
void KnownFiles::guard(const String& path, const String& same, const String& why) {
  if (File& file = files_[keyOf(path)]; !file.guardReason) file = {file.content, why, same};
}

bool KnownFiles::isGuarded(const String& path) const {
  const auto known = files_.find(keyOf(path));
  return known != files_.end() && known->second.guardReason;
}

String KnownFiles::whyConfirm(const String& path) const {
  const auto known = files_.find(keyOf(path));
  const std::optional<std::string> now = files::readText(path.view());
  if (!now || known == files_.end()) return nullptr;
  const auto& [content, guardReason, same] = known->second;
  if (!guardReason && content == hashOf(*now)) return nullptr;
  return (guardReason ? guardReason : "Another program has changed "_s) + Path::withoutDirectory(path);
}

bool KnownFiles::needsWrite(const Draft& draft) const {
  if (!isGuarded(draft.path)) return true;
  const std::optional<std::string> now = files::readText(draft.path.view());
  return !now || (draft.text != files_.at(keyOf(draft.path)).same && draft.text != String(*now));
}

Refusal KnownFiles::save(std::vector<Draft> drafts) {
  std::erase_if(drafts, [this](const Draft& draft) { return !needsWrite(draft); });
  for (const auto& [path, text] : drafts) {
    if (const String why = whyConfirm(path)) return {why, path};
    if (const String why = backend::utils::checkWritable(path)) return {why};
  }
  for (const auto& [path, text] : drafts) {
    if (const String why = backend::utils::saveFile(path, text)) return {why};
    recordContent(path);
    ++writes;
  }
  return {};
}

void KnownFiles::resolveRefusal(const Ref<flixel::FlxState>& screen, const Refusal& refusal, const Function& retry) {
  if (!refusal.file) return reportSaveError(screen, refusal.why);
  // During "Save & Exit", restart that command after the answer: "retry" would only save, and the editor would stay
  // open.
  const Function next = SaveWarning::retrySave ? SaveWarning::retrySave : retry;
  const auto overwrite = [this, path = refusal.file, next] {
    recordContent(path);
    next();
  };
  using ui::WarningButtonDef;
  ++dialog::refusals;
  screen->openSubState(make<ui::UIWarningSubstate>(
      "Overwrite?", refusal.why + ".\n\nWhat is there now is lost if you save yours over it."_s,
      Array<WarningButtonDef>{{{"label", "Cancel"}},
                              {{"label", "Overwrite"}, {"color", 0xff0000}, {"onClick", Function(overwrite)}}}));
}

}  // namespace jivo::editors
