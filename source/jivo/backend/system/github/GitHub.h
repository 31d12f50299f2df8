// Public data of repositories and users. Each request blocks until the answer arrives, and never throws: on failure,
// onError gets the error, and the result is empty.
#pragma once

#include "jivo/backend/system/github/GitHubException.h"

namespace jivo::backend::system::github {

class GitHub : public Object {
 public:
  static Array<Value> getReleases(const String& user, const String& repository, const Function& onError = nullptr);
  static Array<Value> getContributors(const String& user, const String& repository, const Function& onError = nullptr);
  static Value getOrganization(const String& org, const Function& onError = nullptr);
  static Value getOrganizationMembers(const String& org, const Function& onError = nullptr);  // array of user records
  static Value getUser(const String& user, const Function& onError = nullptr);

  static Array<Value> filterReleases(const Array<Value>& releases, bool keepPrereleases = true,
                                     bool keepDrafts = false);
  static Ref<GitHubException> __parseGitHubException(const Value& object);

  HIDDEN static inline std::string address = "https://api.github.com";
};

}  // namespace jivo::backend::system::github
