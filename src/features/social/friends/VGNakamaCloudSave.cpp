/*
 * Sends the home level and the owned monsters to the server as one packed upload. A save of either
 * file calls RequestUpload, which starts a short countdown; Update runs it down, sets the dirty
 * flag in the preferences and starts SendCamp. The flag is lowered only by a success with no newer
 * request waiting, so an upload that failed is still known after a restart. Nothing is sent unless
 * Update is called regularly, and Start has to hook up the events first.
 */
#include "features/social/friends/VGNakamaCloudSave.h"

#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "engine/base/Log.h"
#include "engine/object/Background.h"
#include "engine/object/Task.h"
#include "engine/store/Preferences.h"
#include "features/social/api/Recover.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "framework/services/VGServices.h"
#include "levels/data/LevelData.h"
#include "save/engine/CloudFiles.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/SaveData_OwnedMonsters.h"

namespace game {

static constexpr char k_isDirty[] = "nakama_cloud_dirty";
static int s_framesToCampUpload = 0;
static bool s_isUploadingCamp = false;

bool VGNakamaCloudSave::IsDirty() {
    return HalcyraAppConfig::Settings.UploadCampToNakamaEnabled &&
           engine::Preferences::GetInt(k_isDirty) == 1;
}
void VGNakamaCloudSave::SetDirty(bool isDirty) {
    if (engine::Preferences::GetInt(k_isDirty) != int(isDirty))
        engine::Preferences::SetInt(k_isDirty, isDirty);
}

void VGNakamaCloudSave::RequestUpload() {
    constexpr int k_framesToWait = 3;
    // Each request starts the wait again, so the upload begins on the third Update after the last
    // one. Saves on two frames in a row thus make one upload.
    s_framesToCampUpload = k_framesToWait;
}

static bool MayFriendsVisit() {
    const ISocialModuleFriendService* friends = VGServices::GetFriendService();
    return HalcyraAppConfig::Settings.UploadCampToNakamaEnabled && friends &&
           friends->HasCampProfileBeenSet();
}

using CampFiles = std::vector<std::pair<std::string, VGSyncObject>>;

static std::string PackCamp(const CampFiles& files) {
    engine::Json packed = engine::Json::object();
    for (const auto& [name, document] : files) packed[name] = Compress(document);
    return engine::JsonText({{"data", packed}});
}

static engine::Task<bool> SendCamp() {
    CampFiles files;
    for (const char* name : {Globals::k_homeLevelID, SaveData_OwnedMonsters::FileID}) {
        VGSyncObject document = VGSyncManager::Instance()->GetGameState(name);
        // Either file being empty ends the whole upload before anything is sent. The answer false
        // leaves the flag set, so a later sign-in tries again.
        if (document.GetCount() == 0) co_return false; // nothing to see yet
        files.emplace_back(name, std::move(document));
    }
    // The files are moved into the job, which owns them while it compresses in the background; the
    // game can go on changing its own state.
    const engine::Promise<std::string> packing =
        engine::InBackground([files = std::move(files)] { return PackCamp(files); });
    const std::string payload = co_await packing;
    const std::string reply = co_await VGServices::nakamaSession->SendRpc("save_upload", payload);
    co_return RpcResponse<>::Read(reply).status_code == int(RpcResponseCode::Success);
}

void VGNakamaCloudSave::Update() {
    // The countdown stands still during an upload instead of being lost, so two uploads never
    // overlap.
    if (s_framesToCampUpload == 0 || s_isUploadingCamp) return; // what is saved meanwhile goes afterwards
    if (--s_framesToCampUpload > 0) return;
    // Set before asking whether the camp may be sent: a save made without a profile is then
    // remembered, and SendWhatIsMissing picks it up once the profile is loaded.
    SetDirty(true);
    if (!MayFriendsVisit()) return;
    s_isUploadingCamp = true;
    Recover(engine::Promise<bool>(SendCamp()),
            [](const std::exception& error) { // no connection, or the player is banned
                engine::Log::Warning(std::string("The camp wasn't uploaded: ") + error.what());
                return false;
            })
        .Then([](bool isDone) {
            s_isUploadingCamp = false;
            SetDirty(!isDone || s_framesToCampUpload > 0); // it may have been saved again
        })
        .Forget();
}

// --- When ---

static void FollowSave(VGSyncAction& changes) {
    for (const SyncAction& change : changes.Payload())
        if (const auto* file = std::get_if<SyncAction_ReplaceFile>(&change);
            file && (file->file == Globals::k_homeLevelID || file->file == SaveData_OwnedMonsters::FileID))
            VGNakamaCloudSave::RequestUpload();
}
static void SendWhatIsMissing(const VGUserModel::Player&) {
    if (VGNakamaCloudSave::IsDirty()) VGNakamaCloudSave::RequestUpload();
}
// The new account has no copy of this camp yet. The friend service raises this event before the
// one for the loaded profile, so SendWhatIsMissing already finds the flag set.
static void BeginAnew() {
    VGNakamaCloudSave::SetDirty(true);
}
void VGNakamaCloudSave::Start() {
    SaveEvents::Saving += &FollowSave;
    ISocialModuleFriendService::Event_LoadedFriendProfile += &SendWhatIsMissing;
    ISocialModuleFriendService::Event_BecameSomebodyElse += &BeginAnew;
}

} // namespace game
