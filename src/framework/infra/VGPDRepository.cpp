#include "framework/infra/VGPDRepository.h"

#include "engine/base/Text.h"

#include <algorithm>

namespace game::VGPDRepository {

#include "PackageRecord.inc"

bool IsInstalled(std::string_view package) {
    return kVersions.Contains(engine::ToLower(package));
}
std::optional<std::string> GetVersion(std::string_view package) {
    const std::string* version = kVersions.Find(engine::ToLower(package));
    return version ? std::optional(*version) : std::nullopt;
}
const Versions& GetPackageVersionMap() {
    return kVersions;
}

const std::vector<CompilerFlag>& GetAllCompilerFlags() {
    return kFlags;
}
const CompilerFlag* GetCompilerFlagInfo(std::string_view kind) {
    const auto found = std::ranges::find(kFlags, kind, &CompilerFlag::Flag);
    return found == kFlags.end() ? nullptr : &*found;
}

} // namespace game::VGPDRepository
