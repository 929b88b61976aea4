#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Promise.h"
#include "save/engine/CloudFiles.h"
#include "save/engine/VGSaveMetaData.h"

namespace game {

struct GameBackendServiceException;

// Two games of one player: here, and in the cloud.
struct VGCloudSaveMismatch {
    enum class Action { LoadFromRemote, OverrideRemoteWithLocal, KeepLocalAndDisconnect };

    VGSaveMetaData localMetadata, remoteMetadata;
    CloudFiles remoteData; // as the backend gave it
};
using CloudMismatchPtr = std::shared_ptr<const VGCloudSaveMismatch>;

// What is said to the backend about saves, and what its answers mean.
class VGCloudHandler {
public:
    static constexpr const char *SAVE_DATA_KEY = "save_data", *SAVE_METADATA_KEY = "save_metadata";

    ENUM_IN_CLASS(Result, int, Success, Fail_BackendException, Fail_DeactivedDevice)
    // Partially, the files join those that lie there; else they take the place of all.
    static engine::Promise<Result> UploadSaveData(CloudFiles files, bool isPartial);

    static VGSaveMetaData CreateMetaData(); // of the game as it stands here
    // Null when nobody could choose: the other game doesn't say how far it has come.
    static CloudMismatchPtr CreateMismatchData(const CloudFiles& remoteData);

    // It doesn't take saves from here.
    static bool ShouldDeactivatePlayer(const GameBackendServiceException& error);
    static bool IsMultipleAccountLinkError(const GameBackendServiceException& error);
};

} // namespace game
