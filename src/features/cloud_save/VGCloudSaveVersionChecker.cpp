#include "features/cloud_save/VGCloudSaveVersionChecker.h"

#include "config/AXOManager.h"
#include "engine/base/Text.h"
#include "framework/logging/ErrorReporting.h"
#include "game/VGServices.h"
#include "game/VGUtils.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

static bool IsListed(const std::vector<std::string>& versions, const std::string& version) {
    bool isListed = false;
    for (const std::string& listed : versions) // all are read, so that a damaged list allows nothing
        isListed |= VGUtils::CompareAppVersions(std::string(engine::Trim(listed)), version) == 0;
    return isListed;
}

VGCloudSaveVersionChecker::Result VGCloudSaveVersionChecker::CanSync(const std::string& localVersion,
                                                                     const std::string& remoteVersion) {
    try {
        if (VGUtils::CompareAppVersions(localVersion, remoteVersion) >= 0) return Result::Allowed;
    } catch (const engine::Error& error) {
        ErrorReporting::RecordException(error);
        return Result::Error;
    }
    const SaveData_Experiment* experiment = AXOManager::GetExperiment("hc_cloud_save_versioning");
    if (!experiment) return Result::Error;
    const std::string allowed = experiment->GetStringOrDefault("AllowedVersions", "");
    try {
        const std::vector<std::string> versions = engine::Split(allowed, ',');
        if (!allowed.empty() && IsListed(versions, localVersion) && IsListed(versions, remoteVersion))
            return Result::Allowed;
    } catch (const engine::Error& error) {
        ErrorReporting::RecordException(error);
    }
    return Result::NotAllowed;
}

static constexpr const char* k_collectedKey = "collected_fb_first_time_gem_bonus";

bool VGCloudSaveBonus::CollectedFirstTimeGemBonus() {
    IPersistencyService* store = VGServices::GetDB();
    return store && store->GetBool(k_collectedKey);
}
void VGCloudSaveBonus::SetCollectedFirstTimeGemBonus() {
    if (IPersistencyService* store = VGServices::GetDB()) store->SetBool(k_collectedKey, true, true);
}

} // namespace game
