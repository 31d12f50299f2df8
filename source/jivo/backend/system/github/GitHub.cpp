/*
 * Fetches JSON from GitHub's web API and returns it as dynamic values. The getters only build a
 * path and choose a check and a fallback; request() downloads, parses, checks and reports errors
 * for all of them. filterReleases() works on a list that was fetched before.
 */
#include "jivo/backend/system/github/GitHub.h"

#include "jivo/backend/utils/HttpUtil.h"
#include "runtime/Json.h"

namespace jivo::backend::system::github {
namespace {

bool isList(const Value& answer) { return static_cast<bool>(answer.to<Array<Value>>()); }

// Error answers carry a documentation_url, which tells them from the requested record. An answer
// that isn't a record, such as a list of members, passes.
bool isNoError(const Value& answer) {
  const Record record = answer.to<Record>();
  return !record || !record.has("documentation_url");
}

Value request(const String& path, bool (*isRight)(const Value&), const Function& onError, const Value& none = {}) {
  try {
    Value answer = Json::parse(utils::HttpUtil::requestText(GitHub::address + path.str()));
    // Thrown inside the try, so an error answer takes the same path as a failed download or
    // invalid JSON: onError, then the fallback.
    if (!isRight(answer)) throwValue(GitHub::__parseGitHubException(answer));
    return answer;
  } catch (...) {
    const Value error = currentErrorValue();
    // Wraps other thrown values, so onError gets an Exception in each case.
    if (onError) onError(error.to<Ref<Exception>>() ? error : Value(make<Exception>(error.toString())));
    return none;
  }
}

Value noList() { return Array<Value>::make(); }

}  // namespace

Array<Value> GitHub::getReleases(const String& user, const String& repository, const Function& onError) {
  return request("/repos/"_s + user + "/"_s + repository + "/releases"_s, isList, onError, noList()).to<Array<Value>>();
}

Array<Value> GitHub::getContributors(const String& user, const String& repository, const Function& onError) {
  return request("/repos/"_s + user + "/"_s + repository + "/contributors"_s, isList, onError, noList())
      .to<Array<Value>>();
}

Value GitHub::getOrganization(const String& org, const Function& onError) {
  return request("/orgs/"_s + org, isNoError, onError);
}

Value GitHub::getOrganizationMembers(const String& org, const Function& onError) {
  return request("/orgs/"_s + org + "/members"_s, isNoError, onError, noList());
}

Value GitHub::getUser(const String& user, const Function& onError) {
  return request("/users/"_s + user, isNoError, onError);
}

Array<Value> GitHub::filterReleases(const Array<Value>& releases, bool keepPrereleases, bool keepDrafts) {
  auto kept = Array<Value>::make();
  for (const Value& release : releases) {
    const Record fields = release.to<Record>();
    // Both conditions must hold: a prerelease that is also a draft needs both flags. Entries that
    // aren't records are dropped.
    if (fields && (keepPrereleases || !fields["prerelease"].toBool()) && (keepDrafts || !fields["draft"].toBool()))
      kept.push(release);
  }
  return kept;
}

Ref<GitHubException> GitHub::__parseGitHubException(const Value& object) {
  const Record fields = object.to<Record>();
  // Also works if the answer isn't a record: then both placeholders are used.
  const auto text = [&](const char* name, const char* missing) {
    return fields && fields.has(name) ? fields[name].toString() : String(missing);
  };
  return make<GitHubException>(text("message", "(No message)"), text("documentation_url", "(No API url)"));
}

}  // namespace jivo::backend::system::github
