#pragma once

#include "engine/object/Routine.h"

// What the start of the game does about bundles, before any table is read.
namespace game::AssetBootModules {

void BeginAssetMap(bool isFirstInstallSession); // the server answers while other things are waited for, too
engine::Routine LoadAssetMap();
bool MustDownload(); // some of the core bundles are neither shipped nor on this device

// Downloads, then takes what is on this device, then throws all of that away. Throws with the names of those
// that can't be had in any way.
engine::Routine LoadCoreBundles();

void PreloadEssentialDragons(); // nobody waits for them

// --- When what was loaded before no longer counts ---

// The settings of the game were raised to a new number: all bundles are loaded anew.
void TryForceAssetFlush();
// The map that an older version of the game had loaded.
void TryClearAssetmapCacheIfAppVersionUpdated(bool isFirstInstallSession);

} // namespace game::AssetBootModules
