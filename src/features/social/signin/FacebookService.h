/*
 * Wraps the Facebook SDK's single instance as a game service. Whether somebody is logged in is
 * asked of the SDK at each call, while whether an account is bound is read from the persistency
 * service, so the two can differ. The player's own profile and friends are kept in members, and
 * the getters hand out pointers and references into them rather than copies.
 */
#pragma once

#include "engine/json/Json.h"
#include "features/compliance/IOMBVCoreComplianceService.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/signin/FacebookSdk.h"

namespace game {

class FacebookService : public AbstractService, public IFacebookService {
public:
    FacebookService(std::vector<std::string> readPermissions, bool disableLimitedLogin = false);
    // Declared here without a body because the unique_ptr members hold types that are only
    // forward-declared, and deleting them needs the complete types.
    ~FacebookService() override;

    void Start() override;

    void Initialize() override;
    void Login(Done success, std::function<void(LoginFailureReason)> failure) override;
    void Logout(Done success, Done failure) override;
    bool IsLoggedIn() const override { return Sdk().Current(); }
    bool IsBound() const override { return m_persistency->GetBool(k_boundKey); }
    bool IsLimitedLoginActive() const override;

    std::string GetCurrentAccessToken() const override;
    std::optional<FacebookToken> GetCurrentToken() const override;
    // Gives an empty text without a session, so that Current() is never dereferenced when null.
    std::string GetUserId() const override { return IsLoggedIn() ? Sdk().Current()->userId : ""; }

    // The pointer leads into m_self, so don't keep it across anything that may reset or reload the
    // profile.
    const FBUser* GetMe() const override { return m_self ? &*m_self : nullptr; }
    const FBUser* GetFriend(const std::string& id) const override;
    const std::vector<FBUser>& GetFriends() const override { return m_friends; }
    void RefreshFriends() override;
    void SendAppRequest(const std::string& message,
                        std::function<void(const std::vector<std::string>& friendIds)> onComplete,
                        Done onFail) override;

    // Dereferences without a check: m_picture must be set before this is called, as must m_score
    // for Score().
    PictureImplementation& Picture() override { return *m_picture; }
    ScoreImplementation& Score() override { return *m_score; }

private:
    static platform::FacebookSdk& Sdk() { return platform::FacebookSdk::Instance(); }
    void HandleInitComplete();
    void HandleLoginCompleted();
    void HandleLoginFailed(LoginFailureReason reason, const std::string& message);
    bool HasPermissions(const std::string& permission) const;
    std::vector<std::string> AllowedPermissions() const;
    void LoadSelf();
    void TakeSelf(FBUser self);
    void LoadFriends();

    // The flag is stored under this name; with another one, bindings already saved would no longer
    // be found.
    static constexpr char k_boundKey[] = "facebookBound";
    ServiceDependency<IPersistencyService> m_persistency{this};
    ServiceDependency<IOMBVCoreComplianceService> m_coreCompliance{this};
    std::vector<std::string> m_readPermissions;
    bool m_disableLimitedLogin;
    std::optional<FBUser> m_self;
    std::vector<FBUser> m_friends;
    std::unique_ptr<PictureImplementation> m_picture;
    std::unique_ptr<ScoreImplementation> m_score;
};

} // namespace game
