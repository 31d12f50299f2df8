#pragma once

#include "jivo/options/type/GithubUserIcon.h"
#include "jivo/options/type/TextOption.h"

namespace jivo::options::type {

// Option for a GitHub user: a record of login, avatar_url and html_url. Without a callback, choosing it opens html_url.
class GithubIconOption : public TextOption {
 public:
  using Self = GithubIconOption;
  void construct(const Record& user, const String& desc, const Function& callback = {},
                 const String& customName = nullptr, int size = 96, bool usePortrait = true,
                 double waitUntilLoad = 0.25);

  Record user;
  Ref<GithubUserIcon> icon;
  PROPERTY(bool, usePortrait) = true;  // the avatar is cropped to a circle

  virtual bool set_usePortrait(bool value);
};

}  // namespace jivo::options::type
