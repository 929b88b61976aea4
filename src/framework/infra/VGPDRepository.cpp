#include "framework/infra/VGPDRepository.h"

#include "engine/base/Text.h"

#include <algorithm>

namespace game::VGPDRepository {

#include "PackageRecord.inc"

bool IsInstalled(std::string_view package) {
    return k_versions.Contains(engine::ToLower(package));
}
std::optional<std::string> GetVersion(std::string_view package) {
    const std::string* version = k_versions.Find(engine::ToLower(package));
    return version ? std::optional(*version) : std::nullopt;
}
const Versions& GetPackageVersionMap() {
    return k_versions;
}

const std::vector<CompilerFlag>& GetAllCompilerFlags() {
    return k_flags;
}
const CompilerFlag* GetCompilerFlagInfo(std::string_view kind) {
    const auto found = std::ranges::find(k_flags, kind, &CompilerFlag::Flag);
    return found == k_flags.end() ? nullptr : &*found;
}

} // namespace game::VGPDRepository
