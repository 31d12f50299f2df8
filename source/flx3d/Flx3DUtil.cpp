/*
 * Compares the 3D slots in use with the length of the stage's list, so the answer can change
 * whenever a view is created or disposed.
 */
#include "flx3d/Flx3DUtil.h"

#include "away3d/core/managers/Stage3DManager.h"
#include "flixel/FlxG.h"
#include "openfl/display/Stage.h"
#include "openfl/display/Stage3D.h"

namespace flx3d {

using away3d::core::managers::Stage3DManager;
using away3d::library::assets::IAsset;
using flixel::FlxG;

int Flx3DUtil::getTotal3D() { return FlxG::stage->stage3Ds.length(); }
int Flx3DUtil::getUsed3D() { return Stage3DManager::numProxySlotsUsed; }
// With 4 slots, 3 in use gives true and 4 in use gives false.
bool Flx3DUtil::is3DAvailable() { return getUsed3D() < getTotal3D(); }

Ref<IAsset> Flx3DUtil::dispose(IAsset* asset) {
  if (asset) asset->dispose();
  return nullptr;
}

}  // namespace flx3d
