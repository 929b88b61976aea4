#include "features/social/friends/VGNakamaFriendService.h"

#include "engine/json/PlainText.h"
#include "engine/object/Task.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "features/social/signin/IFacebookService.h"
#include "game/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/device/Device.h"

using engine::Promise;
using engine::Task;

namespace game {

// Every outcome is told once; what is thrown on the way is reported, and counts as a no.
static void Tell(const Promise<bool>& outcome, const ISocialModuleFriendService::Answer& answer) {
    outcome.OnSettled([outcome, answer] {
        bool isDone = false;
        try {
            isDone = outcome.Value();
        } catch (const std::exception& error) {
            ErrorReporting::RecordException(error);
        }
        if (answer) answer(isDone);
    });
}

Promise<bool> VGNakamaFriendService::Authenticate() {
    return m_sessionApi->Authenticate().Then([this](RpcResponseCode code) {
        if (code != RpcResponseCode::Success) return false;
        IPersistencyService& store = *VGServices::GetDB();
        const SocialUser& user = m_sessionApi->account->user;
        store.SetString(FRIEND_TAG_USERPREF, user.metadata.tag, true);
        store.SetString(NAKAMA_USERID, user.id, true);
        return true;
    });
}
void VGNakamaFriendService::Authenticate(Answer answer) {
    Tell(Authenticate(), answer);
}
Promise<bool> VGNakamaFriendService::EnsureSignedIn() {
    return m_sessionApi->isAuthenticated() ? Promise<bool>::Resolved(true) : Authenticate();
}
void VGNakamaFriendService::Logout() {
    m_sessionApi->Invalidate();
}

static std::string CurrentFacebookToken() {
    const IFacebookService* facebook = VGServices::GetFacebookAdapter();
    return facebook && facebook->IsBound() ? facebook->GetCurrentAccessToken() : "";
}

// The status that the server answers.
Promise<int> VGNakamaFriendService::Call(const std::string& rpcName,
                                         const engine::OrderedMap<std::string, std::string>& payload) {
    return m_sessionApi->SendRpc(rpcName, engine::JsonText(engine::ToJson(payload)))
        .Then([](const std::string& reply) { return RpcResponse<>::Read(reply).status_code; });
}

void VGNakamaFriendService::LinkFacebook(Answer answer) {
    const auto link = [](VGNakamaFriendService* self) -> Task<bool> {
        const bool isSignedIn = co_await self->EnsureSignedIn();
        if (!isSignedIn) co_return false;
        const LinkResult result = co_await self->m_sessionApi->LinkFacebook();
        co_return result == LinkResult::Success || result == LinkResult::LinkInUse;
    };
    Tell(link(this), answer);
}

void VGNakamaFriendService::HijackFacebookLink(Answer answer) {
    const auto hijack = [](VGNakamaFriendService* self) -> Task<bool> {
        const bool isSignedIn = co_await self->EnsureSignedIn();
        const std::string token = CurrentFacebookToken();
        if (!isSignedIn || token.empty()) co_return false;
        const engine::OrderedMap<std::string, std::string> payload{{"fb_token", token}};
        const int status = co_await self->Call("hijack_facebook_link", payload);
        if (status != 0) co_return false;
        const LinkResult result = co_await self->m_sessionApi->LinkFacebook();
        co_return result == LinkResult::Success;
    };
    Tell(hijack(this), answer);
}

void VGNakamaFriendService::SetAsSecondaryDevice(const std::string& friendTag, const std::string& nakamaId,
                                                 Answer answer) {
    const auto join = [](VGNakamaFriendService* self, std::string tag, std::string id) -> Task<bool> {
        constexpr int kIsThereAlready = -4;
        const bool isSignedIn = co_await self->EnsureSignedIn();
        if (!isSignedIn) co_return false;
        const std::string token = CurrentFacebookToken();
        engine::OrderedMap<std::string, std::string> payload{{"device_id", platform::Device::UniqueId()}};
        if (!tag.empty()) payload.Set("tag", tag);
        if (!token.empty()) payload.Set("token", token);
        if (!id.empty()) payload.Set("nakama_id", id);
        const int status = co_await self->Call("set_as_secondary_device", payload);
        if (status == kIsThereAlready && !token.empty()) self->m_sessionApi->LinkFacebook().Forget();
        if (status != 0) co_return status == kIsThereAlready;
        self->Logout();
        const Promise<bool> signIn = self->Authenticate(); // joined, whatever comes of it
        co_await signIn.Catch([](std::exception_ptr) {});
        co_return true;
    };
    Tell(join(this, friendTag, nakamaId), answer);
}

} // namespace game
