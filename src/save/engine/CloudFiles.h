#pragma once

#include "engine/base/OrderedMap.h"
#include "save/engine/VGSyncObject.h"

#include <map>
#include <optional>
#include <string>

namespace game {

// Save files as they travel, by their names: the document's JSON, gzipped, as Base64.
using CloudFiles = engine::OrderedMap<std::string, std::string>;

// What came back from there.
struct CloudSaveSplitData {
    std::map<std::string, std::string> dataBinary; // the files of versions that had no documents yet
    std::map<std::string, VGSyncObject> dataSyncObject;
};

std::string Compress(const VGSyncObject& document);
std::string TimeOfSave(const VGSyncObject& document); // Unix seconds; "-1" for what was never saved here
// Nothing, and a report, when a file is damaged, or larger than any save can be. It may come from another
// player.
std::optional<CloudSaveSplitData> SplitMigratedData(const CloudFiles& files);

} // namespace game
