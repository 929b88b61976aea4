// How the friend service leads into other camps.
#include "config/HalcyraAppConfig.h"
#include "features/social/friends/VGNakamaFriendService.h"
#include "features/social/friends/visit/VGCamp.h"

using engine::Promise;

namespace game {

static bool Enter(const VGUserModel::Ref& user, std::optional<VGFriendCamp> camp) {
    // Without a camp the answer is false and no visit starts; otherwise the camp is moved on into
    // it.
    return camp && VGCamp::Visit(user, std::move(*camp));
}

Promise<bool> VGNakamaFriendService::VisitCamp(const User& user, std::function<bool()> isWanted) {
    const auto* known = dynamic_cast<const VGUserModel::Friend*>(user.get());
    // Stands before the check of the setting, so a guide's camp opens without a request even when
    // camps aren't uploaded.
    if (known && known->ProfileType == VGUserModel::Friend::Guide)
        return Promise<bool>::Resolved(Enter(user, VGFriendCamp::OfGuide()));
    if (!user || !HalcyraAppConfig::Settings.UploadCampToNakamaEnabled) return Promise<bool>::Resolved(false);
    // User and isWanted are captured by value, as they are needed after this method has returned.
    return SignedIn([=, this] {
        return m_friendApi.VisitFriend(user->Id).Then([=](const VGNakamaFriendApi::VisitResponse& answer) {
            // Asked only when the answer is here, since the player may have left by then. An empty
            // function counts as yes.
            if (isWanted && !isWanted()) return false;
            return answer.success && Enter(user, VGFriendCamp::Unpack(answer.data.camp, answer.data.dragons));
        });
    });
}

} // namespace game
