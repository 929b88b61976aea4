/*
 * Signs the player in and carries out what concerns his own profile and account. Authenticate runs
 * SignIn, which fetches the counts of invites and gifts and hands them to GreetPlayer; that one
 * fills m_myUser, stores tag and id, and tells listeners. The other requests go through SignedIn,
 * so they sign in first when they must. The account requests also pass through OrNo, which turns
 * exceptions into false, while the profile requests let those of their own calls through to the
 * caller.
 */
#include "features/social/friends/VGNakamaFriendService.h"

#include "config/HalcyraAppConfig.h"
#include "features/social/api/Recover.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/device/Device.h"

using engine::Promise;
using engine::Task;

namespace game {

// --- Signing in ---

bool VGNakamaFriendService::IsSignedIn() const {
    // A model filled for another account doesn't count, so the id is compared with that of the
    // session's present account.
    return m_sessionApi->isAuthenticated() && m_myUser && m_myUser->Id == m_sessionApi->account->user.id;
}

Promise<bool> VGNakamaFriendService::Authenticate() {
    // Whoever asks during a sign-in gets the promise already running. Once that has settled, even
    // with a yes, the next call signs in afresh.
    if (m_signingIn && !m_signingIn->IsSettled()) return *m_signingIn;
    m_signingIn = Recover(Promise<bool>(SignIn()), [](const std::exception& error) {
        ErrorReporting::RecordKey("auth_exception_details", error.what());
        ErrorReporting::RecordException("AuthenticateFriendsFailed", "Failed to authenticate friend service");
        ErrorReporting::RecordException(error);
        return false;
    });
    return *m_signingIn;
}

Task<bool> VGNakamaFriendService::SignIn() {
    const RpcResponseCode code = co_await m_sessionApi->Authenticate();
    if (code != RpcResponseCode::Success) {
        // Without the model HasCampProfileBeenSet says no as well, so the player counts as having
        // no profile until a sign-in succeeds.
        m_myUser = nullptr;
        co_return false;
    }
    const Promise<VGNakamaFriendApi::Payload::Metadata> counting = m_friendApi.GetMetadata();
    const VGNakamaFriendApi::Payload::Metadata counted = co_await counting;
    // GreetPlayer reads the account without a check of its own, so it is tested here, after the
    // last wait.
    if (!m_sessionApi->account) co_return false; // signed out meanwhile
    GreetPlayer(counted);
    co_return true;
}

void VGNakamaFriendService::GreetPlayer(const VGNakamaFriendApi::Payload::Metadata& counted) {
    m_myUser = VGUserModel::FromApiUser<VGUserModel::Player>(m_sessionApi->account->user);
    TakeInviteCounts(counted.invite);
    TakeGiftCounts(counted.gifts);

    IPersistencyService& store = *VGServices::GetDB();
    // Has to be read before the new id is written over it, or a change of account would go
    // unnoticed.
    const std::string former = store.GetString(NAKAMA_USERID);
    store.SetString(FRIEND_TAG_USERPREF, m_myUser->Tag, true);
    store.SetString(NAKAMA_USERID, m_myUser->Id, true);
    // An empty former id is a first sign-in, with nobody to forget. With "a" stored and "b" signed
    // in, the lists are cleared first, then the change is announced, and only then the profile:
    // the cloud save marks the camp in the one event and uploads it in the other.
    if (!former.empty() && former != m_myUser->Id) {
        ForgetOthers();
        Event_BecameSomebodyElse();
    }
    if (HasCampProfileBeenSet()) Event_LoadedFriendProfile(*m_myUser);
}

void VGNakamaFriendService::ForgetOthers() {
    m_friends.Clear();
    m_notifications.Clear();
    m_notificationCursor.clear();
    SuggestionCache::Clear();
}

// The stored id stays as it is, so the next GreetPlayer can still tell whether the account has
// changed.
void VGNakamaFriendService::Logout() {
    m_sessionApi->Invalidate();
    ForgetOthers();
    m_myUser = nullptr;
}

bool VGNakamaFriendService::IsSocialModuleEnabled() const {
    return !HalcyraAppConfig::CHILD_MODE_ON() && HalcyraAppConfig::Settings.Friends.Enabled;
}

// --- The player's profile ---

bool VGNakamaFriendService::CanSetCampProfile() const {
    return IsSignedIn();
}

Promise<bool> VGNakamaFriendService::SetProfileInfo(const std::string& campName, const std::string& picture) {
    const auto take = [=, this](const std::optional<std::string>& tag) {
        // No tag means that the server refused. The model is tested too, as a Logout during the
        // request takes it away. Until this point nothing local has changed.
        if (!tag || !m_myUser) return false;
        m_myUser->Tag = *tag;
        m_myUser->Name = m_myUser->CampName = campName;
        m_myUser->ProfilePicUrl = picture;
        if (m_sessionApi->account) { // the next sign-in may find it there
            SocialUser& told = m_sessionApi->account->user;
            told.display_name = campName;
            told.avatar_url = picture;
            told.metadata.tag = *tag;
        }
        VGServices::GetDB()->SetString(FRIEND_TAG_USERPREF, *tag, true);
        Event_LoadedFriendProfile(*m_myUser);
        return true;
    };
    // A new profile gets its tag from the server, while an existing one keeps its own. The plain
    // yes or no of UpdateInfo is turned into a tag or nothing, so `take` can finish both.
    const auto set = [=, this]() -> Promise<bool> {
        if (!m_myUser->IsCreated()) return m_friendApi.CreateProfile(campName, picture).Then(take);
        const std::string tag = m_myUser->Tag;
        return m_friendApi.UpdateInfo(campName, picture).Then([take, tag](bool isDone) {
            return take(isDone ? std::optional(tag) : std::nullopt);
        });
    };
    return SignedIn(set);
}

Promise<bool> VGNakamaFriendService::SetUserStats(const SocialStats& stats) {
    return SignedIn([=, this] {
        // Without a created profile nothing is sent. Otherwise the model takes the new numbers
        // before the server answers, and keeps them even if it refuses.
        if (!m_myUser->IsCreated()) return Promise<bool>::Resolved(false);
        m_myUser->DragonPower = stats.dragon_power, m_myUser->DragonsDiscovered = stats.dragons_discovered;
        m_myUser->Score = stats.score, m_myUser->StarCount = stats.stars;
        m_myUser->BestLevelId = stats.best_level;
        return m_friendApi.UpdateStats(stats);
    });
}

// --- The account ---

static std::string CurrentFacebookToken() {
    const IFacebookService* facebook = VGServices::GetFacebookAdapter();
    return facebook && facebook->IsBound() ? facebook->GetCurrentAccessToken() : "";
}

// Whatever is thrown on the way is reported, and counts as a no.
static Promise<bool> OrNo(const Promise<bool>& outcome) {
    return Recover(outcome, [](const std::exception& error) {
        ErrorReporting::RecordException(error);
        return false;
    });
}

// The status that the server answers.
Promise<int> VGNakamaFriendService::Call(const std::string& rpcName,
                                         const engine::OrderedMap<std::string, std::string>& payload) {
    return m_sessionApi->SendRpc(rpcName, engine::JsonText(engine::ToJson(payload)))
        .Then([](const std::string& reply) { return RpcResponse<>::Read(reply).status_code; });
}

Promise<bool> VGNakamaFriendService::LinkFacebook() {
    return OrNo(SignedIn([=, this] {
        return m_sessionApi->LinkFacebook().Then([](LinkResult result) {
            // LinkInUse counts as a yes here, whereas HijackFacebookLink accepts nothing but
            // Success.
            return result == LinkResult::Success || result == LinkResult::LinkInUse;
        });
    }));
}

Promise<bool> VGNakamaFriendService::HijackFacebookLink() {
    // A coroutine outlives the lambda that starts it, and captures would go with the lambda. So
    // what it needs comes as parameters, which are kept in the coroutine itself.
    const auto hijack = [](VGNakamaFriendService* self) -> Task<bool> {
        const std::string token = CurrentFacebookToken();
        if (token.empty()) co_return false;
        const engine::OrderedMap<std::string, std::string> payload{{"fb_token", token}};
        const int status = co_await self->Call("hijack_facebook_link", payload);
        if (status != 0) co_return false;
        const LinkResult result = co_await self->m_sessionApi->LinkFacebook();
        co_return result == LinkResult::Success;
    };
    return OrNo(SignedIn([=, this]() -> Promise<bool> { return hijack(this); }));
}

Promise<bool> VGNakamaFriendService::SetAsSecondaryDevice(const std::string& friendTag,
                                                          const std::string& nakamaId) {
    const auto join = [](VGNakamaFriendService* self, std::string tag, std::string id) -> Task<bool> {
        constexpr int k_isThereAlready = -4;
        const std::string token = CurrentFacebookToken();
        engine::OrderedMap<std::string, std::string> payload{{"device_id", platform::Device::UniqueId()}};
        // Empty values are left out of the payload altogether rather than sent as "".
        if (!tag.empty()) payload.Set("tag", tag);
        if (!token.empty()) payload.Set("token", token);
        if (!id.empty()) payload.Set("nakama_id", id);
        const int status = co_await self->Call("set_as_secondary_device", payload);
        // Status 0 signs in again below and answers true. Status -4 answers true without a new
        // sign-in, and with a token also starts linking, for which nobody waits. Any other status
        // answers false.
        if (status == k_isThereAlready && !token.empty()) self->m_sessionApi->LinkFacebook().Forget();
        if (status != 0) co_return status == k_isThereAlready;
        // The former session, lists and model go first, so the account joined doesn't begin with
        // the other one's friends.
        self->Logout();
        co_await self->Authenticate(); // joined, whatever comes of it
        co_return true;
    };
    return OrNo(SignedIn([=, this]() -> Promise<bool> { return join(this, friendTag, nakamaId); }));
}

} // namespace game
