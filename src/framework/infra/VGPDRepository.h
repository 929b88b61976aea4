#pragma once

#include "engine/base/OrderedMap.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// What packages asked of the compiler: a kind, "reference" (libraries) or "define" (symbols), and its values.
struct CompilerFlag {
    std::string Flag;
    std::vector<std::string> Value;
};

// Which packages this build is made of. The build writes the record.
namespace VGPDRepository {

using Versions = engine::OrderedMap<std::string, std::string>;

bool IsInstalled(std::string_view package); // "debian/sqlite3", in any letter case
std::optional<std::string> GetVersion(std::string_view package);
const Versions& GetPackageVersionMap();

const std::vector<CompilerFlag>& GetAllCompilerFlags();
const CompilerFlag* GetCompilerFlagInfo(std::string_view kind); // null when there is none

} // namespace VGPDRepository
} // namespace game
