/*
 * Derives a distinct manifest type from lime's, without adding any members.
 */
#pragma once

#include "lime/utils/AssetManifest.h"

namespace openfl::utils {

class AssetManifest : public lime::utils::AssetManifest {};

}  // namespace openfl::utils
