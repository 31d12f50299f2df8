/*
 * Splits a path into folder, name and extension, and toString puts them together again. The
 * functions that replace or remove a part parse the path, change one field and call toString. The
 * others work on the text itself, and join passes its result through normalize, so that it has
 * forward slashes only.
 */
#include "runtime/Path.h"

#include <vector>

void Path::construct(const String& path) {
  std::string_view text = path.view();
  // Without this case, the dots would be taken for the start of an extension.
  if (text == "." || text == "..") {
    dir = path;
    file = ""_s;
    return;
  }
  // The folder goes first, so that a dot in its name can't start an extension: "a.b/c" has none.
  // Of "x/a.tar.gz", the folder is "x", the name "a.tar" and the extension "gz".
  if (const size_t slash = text.find_last_of("/\\"); slash != text.npos) {
    backslash = text[slash] == '\\';
    dir = text.substr(0, slash);
    text.remove_prefix(slash + 1);
  }
  const size_t dot = text.rfind('.');
  file = text.substr(0, dot);
  if (dot != text.npos) ext = text.substr(dot + 1);
}

String Path::toString() {
  return (dir ? dir + (backslash ? "\\"_s : "/"_s) : ""_s) + file + (ext ? "."_s + ext : ""_s);
}

String Path::directory(const String& path) {
  const Ref<Path> parts = make<Path>(path);
  return parts->dir ? parts->dir : ""_s;
}

String Path::extension(const String& path) {
  const Ref<Path> parts = make<Path>(path);
  return parts->ext ? parts->ext : ""_s;
}

String Path::withExtension(const String& path, const String& extension) {
  const Ref<Path> parts = make<Path>(path);
  // Null rather than "", so that toString leaves out the dot too.
  parts->ext = extension.isEmpty() ? String() : extension;
  return parts->toString();
}

String Path::withoutExtension(const String& path) { return withExtension(path, nullptr); }

String Path::withoutDirectory(const String& path) {
  const Ref<Path> parts = make<Path>(path);
  parts->dir = nullptr;
  return parts->toString();
}

String Path::join(const Array<String>& paths) {
  String all = ""_s;
  for (const String& part : paths) {
    if (part.isEmpty()) continue;
    // A part with its own leading slash gives a double one, which normalize drops: "a" and "/b"
    // become "a/b".
    all = all.isEmpty() ? part : addTrailingSlash(all) + part;
  }
  return all.isEmpty() ? all : normalize(all);
}

String Path::normalize(const String& path) {
  std::string text = path.str();
  std::replace(text.begin(), text.end(), '\\', '/');
  const bool absolute = text.starts_with('/');
  std::vector<std::string> kept;
  for (size_t at = 0, end; at <= text.size(); at = end + 1) {
    end = std::min(text.find('/', at), text.size());
    const std::string part = text.substr(at, end - at);
    if (part.empty() || part == ".") continue;
    // ".." cancels the folder before it. With none left to cancel, a relative path keeps it and an
    // absolute one drops it: "a/../../b" becomes "../b", but "/../b" becomes "/b".
    if (part == ".." && !kept.empty() && kept.back() != "..")
      kept.pop_back();
    else if (part != ".." || !absolute)
      kept.push_back(part);
  }
  std::string result = absolute ? "/" : "";
  for (size_t i = 0; i < kept.size(); ++i) result += (i ? "/" : "") + kept[i];
  return result;
}

String Path::addTrailingSlash(const String& path) {
  const std::string_view text = path.view();
  // Without this, size() - 1 would wrap around to npos and equal the result of the failed search
  // below, so the path would come back without a slash.
  if (text.empty()) return "/"_s;
  // Adds the kind of slash that the path already has.
  const size_t slash = text.find_last_of("/\\");
  return slash == text.size() - 1 ? path : path + (slash != text.npos && text[slash] == '\\' ? "\\"_s : "/"_s);
}

String Path::removeTrailingSlashes(const String& path) {
  // If there are only slashes, the search gives npos, and adding 1 wraps around to 0: "//" becomes
  // "".
  return path.view().substr(0, path.view().find_last_not_of("/\\") + 1);
}

bool Path::isAbsolute(const String& path) {
  const std::string_view text = path.view();
  return text.starts_with('/') || text.starts_with("\\\\") || (text.size() > 1 && text[1] == ':');
}
