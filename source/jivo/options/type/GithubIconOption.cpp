/*
 * Joins a text row with an avatar sprite, and switches the circle shader on that sprite through
 * the setter of usePortrait.
 */
#include "jivo/options/type/GithubIconOption.h"

#include "jivo/backend/shaders/CustomShader.h"
#include "jivo/backend/utils/CoolUtil.h"

namespace jivo::options::type {

void GithubIconOption::construct(const Record& user, const String& desc, const Function& callback,
                                 const String& customName, int size, bool usePortrait, double waitUntilLoad) {
  // The address is read when the row is chosen, not when it is built.
  const Function openPage = [user] { backend::utils::CoolUtil::openURL(user["html_url"].toString()); };
  TextOption::construct(customName ? customName : user["login"].toString(), desc, callback ? callback : openPage);
  this->user = user;
  icon = make<GithubUserIcon>(user, size, waitUntilLoad);
  // Runs the setter, which needs the icon: before the line above it would store false and set no
  // shader.
  this->usePortrait = usePortrait;
  add(icon);
}

bool GithubIconOption::set_usePortrait(bool value) {
  if (!icon) return usePortrait.value = false;
  icon->shader = value ? make<backend::shaders::CustomShader>("engine/circleProfilePicture") : nullptr;
  return usePortrait.value = value;
}

}  // namespace jivo::options::type
