/*
 * Decides whether a save made by one version of the game may go on in another, and keeps the mark
 * that the first gems were given. The checker compares the two versions first and reads the
 * experiment's list only when the remote one is newer. An engine::Error on the way is recorded and
 * turned into a result, so the caller doesn't have to catch it.
 */
#include "features/cloud_save/VGCloudSaveVersionChecker.h"

#include "config/AXOManager.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"
#include "framework/infra/VGUtils.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

static int Compare(const std::string& a, const std::string& b) {
    if (a.empty() || b.empty())
        throw engine::FormatError("a version is missing"); // else it would mean this one
    return VGUtils::CompareAppVersions(a, b);
}

static bool IsListed(const std::vector<std::string>& versions, const std::string& version) {
    bool isListed = false;
    for (const std::string& listed : versions) // all are read, so that a damaged list allows nothing
        isListed |= Compare(std::string(engine::Trim(listed)), version) == 0;
    return isListed;
}

// Both versions must be listed, in whatever order: "10.24.0, 10.25.0" lets these two go together,
// but 10.24.0 and 10.26.0 not.
bool VGCloudSaveVersionRule::CanSync(const std::string& a, const std::string& b) const {
    if (AllowedVersions.empty()) return false;
    try {
        const std::vector<std::string> versions = engine::Split(AllowedVersions, ',');
        return IsListed(versions, a) && IsListed(versions, b);
    } catch (const engine::Error& error) {
        ErrorReporting::RecordException(error);
        return false;
    }
}

VGCloudSaveVersionChecker::Result VGCloudSaveVersionChecker::CanSync(const std::string& localVersion,
                                                                     const std::string& remoteVersion) {
    try {
        // An equal or older save needs no experiment: local 10.25.0 with remote 10.24.0 is allowed
        // here.
        if (Compare(localVersion, remoteVersion) >= 0) return Result::Allowed;
    } catch (const engine::Error& error) {
        ErrorReporting::RecordException(error);
        return Result::Error;
    }
    const SaveData_Experiment* experiment = AXOManager::GetExperiment("hc_cloud_save_versioning");
    // Error, not NotAllowed: without the experiment nobody has judged the pair.
    if (!experiment) return Result::Error;
    const VGCloudSaveVersionRule rule{experiment->GetStringOrDefault("AllowedVersions", "")};
    return rule.CanSync(localVersion, remoteVersion) ? Result::Allowed : Result::NotAllowed;
}

static constexpr const char* k_collectedKey = "collected_fb_first_time_gem_bonus";

bool VGCloudSaveBonus::CollectedFirstTimeGemBonus() {
    IPersistencyService* store = VGServices::GetDB();
    // No store reads as not collected.
    return store && store->GetBool(k_collectedKey);
}
void VGCloudSaveBonus::SetCollectedFirstTimeGemBonus() {
    if (IPersistencyService* store = VGServices::GetDB()) store->SetBool(k_collectedKey, true, true);
}

} // namespace game
