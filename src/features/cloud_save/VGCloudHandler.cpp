#include "features/cloud_save/VGCloudHandler.h"

#include "board/objects/DrawnObjectLists.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/json/PlainText.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/social/backend/GameBackendService.h"
#include "features/social/backend/PersistencyGBSModule.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/infra/VGJson.h"
#include "framework/services/VGServices.h"
#include "levels/data/LevelDataManager.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

VGSaveMetaData VGCloudHandler::CreateMetaData() {
    IPersistencyService* store = VGServices::GetDB();
    return {.date = engine::Clock::LocalNow(),
            .stars = LevelDataManager::TotalStarsEarned(),
            .dragonPower = DrawnObjectLists::GetCampDragonPower(),
            .moodPoints = DragonHouseManager::ActiveMoodPoints(),
            .appVersion = ApplicationInfo::Version(),
            .friendTag = store ? store->GetString("FRIEND_TAG") : "",
            .nakamaId = store ? store->GetString("__NAKAMA_USERID") : ""};
}

CloudMismatchPtr VGCloudHandler::CreateMismatchData(const CloudFiles& remoteData) {
    const std::string* text = remoteData.Find(SAVE_METADATA_KEY);
    const auto remote = text ? VGJson::Deserialize<VGSaveMetaData>(*text) : std::nullopt;
    if (!remote) return nullptr;
    return std::make_shared<VGCloudSaveMismatch>(VGCloudSaveMismatch{CreateMetaData(), *remote, remoteData});
}

engine::Promise<VGCloudHandler::Result> VGCloudHandler::UploadSaveData(CloudFiles files, bool isPartial) {
    PersistencyGBSModule* saves = GameBackendModules::PersistencyModule();
    if (!saves) return engine::Promise<Result>::Resolved(Result::Fail_BackendException);
    files.Set(SAVE_METADATA_KEY, engine::JsonText(engine::ToJson(CreateMetaData())));
    const std::string value = engine::JsonText(engine::ToJson(files));

    engine::Promise<Result> outcome;
    const auto onSuccess = [outcome]() mutable { outcome.Resolve(Result::Success); };
    const auto onError = [outcome](const GameBackendServiceException& error) mutable {
        const bool isFatal = ShouldDeactivatePlayer(error);
        engine::Log::Error((isFatal ? "[CloudSave] Fatal error. Deactivating device: "
                                    : "[CloudSave] Exception while setting data to backend: ") +
                           std::string(error.what()));
        outcome.Resolve(isFatal ? Result::Fail_DeactivedDevice : Result::Fail_BackendException);
    };
    if (isPartial)
        saves->SetDataPartially(SAVE_DATA_KEY, value, onSuccess, onError);
    else
        saves->SetData(SAVE_DATA_KEY, value, onSuccess, onError);
    return outcome;
}

// "" when the backend didn't name one.
static std::string TypeOfError(const GameBackendServiceException& error) {
    const engine::Json body = engine::ReadableJson(error.rawAsJson);
    const auto result = body.is_object() ? body.find("result") : body.end();
    if (result == body.end() || !result->is_object()) return {};
    const auto type = result->find("type");
    return type != result->end() && type->is_string() ? type->get<std::string>() : "";
}

bool VGCloudHandler::ShouldDeactivatePlayer(const GameBackendServiceException& error) {
    const std::string type = TypeOfError(error);
    return type == "ERROR_GAME_DATA_NOT_FOUND" || type == "ERROR_INVALID_PLAYER_ID" ||
           type == "ERROR_PLAYER_NOT_FOUND" || type == "ERROR_USER_DATA_NOT_FOUND";
}
bool VGCloudHandler::IsMultipleAccountLinkError(const GameBackendServiceException& error) {
    return TypeOfError(error) == "ALREADY_CONNECTED_WITH_SAME_AUTH_TYPE_DIFFERENT_ID";
}

} // namespace game
