#pragma once

#include "engine/object/Routine.h"

// What the start of the game does about bundles, before any table is read.
namespace game::AssetBootModules {

engine::Routine LoadAssetMap();
bool MustDownload(); // some of the core bundles are neither shipped nor on this device

// Tries for ever: downloads, then what is on this device, then with all of that thrown away.
engine::Routine LoadCoreBundles();

void PreloadEssentialDragons(); // nobody waits for them

// --- When what was loaded before no longer counts ---

// The settings of the game were raised to a new number: all bundles are loaded anew.
void TryForceAssetFlush();
// The map that an older version of the game had loaded.
void TryClearAssetmapCacheIfAppVersionUpdated(bool isFirstInstallSession);

} // namespace game::AssetBootModules
