#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "framework/services/IService.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

class PictureImplementation;
class ScoreImplementation;

ENUM(LoginFailureReason, int, None = 0, UserCancelled, RequestError, ApiNotLoggedIn, RequestNonceNotMatched)

struct FBUser {
    std::string Name, Id;
    std::string RawData; // the JSON that tells of him; friends have none
};

struct FacebookToken {
    std::string text;
    bool isLimitedLogin = false;
};
struct FacebookErrorEventArgs {
    std::string errorMessage;
};
struct FacebookLoginErrorEventArgs : FacebookErrorEventArgs {
    LoginFailureReason failureReason = LoginFailureReason::None;
};
struct FacebookLoginEventArgs {
    std::optional<FacebookToken> CurrentToken;
};

// The player's Facebook account. It stays bound until he logs out: each start signs him in again.
class IFacebookService : public IService {
public:
    using Done = std::function<void()>;

    engine::Event<const FacebookLoginEventArgs&> OnLoggedIn;
    engine::Event<const FacebookLoginErrorEventArgs&> OnLoginFailed;
    engine::Event<> OnSelfLoad, OnFriendsLoad, OnLoggedOut, OnScoreUpdate, OnInitComplete;
    engine::Event<const FacebookErrorEventArgs&> OnSelfLoadFailed, OnFriendsLoadFailed;

    virtual void Initialize() = 0;
    // Before the service is ready it only gets ready, and tells nobody.
    virtual void Login(Done success = {}, std::function<void(LoginFailureReason)> failure = {}) = 0;
    virtual void Logout(Done success = {}, Done failure = {}) = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual bool IsBound() const = 0; // an account belongs to this game, also while nobody is logged in
    virtual bool IsLimitedLoginActive() const = 0; // the player refused to be tracked

    virtual std::string GetCurrentAccessToken() const = 0; // never log it
    virtual std::optional<FacebookToken> GetCurrentToken() const = 0;
    virtual std::string GetUserId() const = 0;

    virtual const FBUser* GetMe() const = 0; // null until it has loaded
    virtual const FBUser* GetFriend(const std::string& id) const = 0;
    virtual const std::vector<FBUser>& GetFriends() const = 0;
    virtual void RefreshFriends() = 0;
    virtual void SendAppRequest(const std::string& message,
                                std::function<void(const std::vector<std::string>& friendIds)> onComplete,
                                Done onFail = {}) = 0;

    virtual PictureImplementation& Picture() = 0;
    virtual ScoreImplementation& Score() = 0;
};

} // namespace game
