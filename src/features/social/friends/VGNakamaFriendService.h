#pragma once

#include "engine/object/Promise.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "framework/services/AbstractService.h"

#include <memory>

namespace game {

class VGNakamaSessionApi;

class VGNakamaFriendService : public AbstractService, public ISocialModuleFriendService {
public:
    // Where the key-value store keeps who the player is among others; cloud saves carry both.
    static constexpr char FRIEND_TAG_USERPREF[] = "FRIEND_TAG", NAKAMA_USERID[] = "__NAKAMA_USERID";

    explicit VGNakamaFriendService(std::shared_ptr<VGNakamaSessionApi> sessionApi)
        : m_sessionApi(std::move(sessionApi)) {}
    void Start() override { Authenticate().Forget(); }

    void Authenticate(Answer answer) override;
    void LinkFacebook(Answer answer) override;
    void HijackFacebookLink(Answer answer) override;
    void SetAsSecondaryDevice(const std::string& friendTag, const std::string& nakamaId,
                              Answer answer) override;

private:
    engine::Promise<bool> Authenticate();
    engine::Promise<bool> EnsureSignedIn();
    engine::Promise<int> Call(const std::string& rpcName,
                              const engine::OrderedMap<std::string, std::string>& payload);
    void Logout();

    std::shared_ptr<VGNakamaSessionApi> m_sessionApi;
};

} // namespace game
