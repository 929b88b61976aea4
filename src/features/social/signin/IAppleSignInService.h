#pragma once

#include "framework/services/IService.h"
#include "platform/signin/AppleIdProvider.h"

namespace game {

ENUM(AppleSignInErrors, int, Unknown = 0, Canceled, InvalidResponse, NotHandled, Failed)

struct AppleUser {
    std::string UserId;
    std::optional<std::string> Name, Email;
    std::string IdentityToken; // proves the id to a server. Never log it
};
struct AppleSignInErrorEventArgs {
    AppleSignInErrors Error = AppleSignInErrors::Unknown;
    std::string ErrorMessage;
};

// The player's Apple ID.
class IAppleSignInService : public IService {
public:
    using Done = std::function<void()>;

    engine::Event<const platform::AppleCredential&> OnLoggedIn;
    engine::Event<const AppleSignInErrorEventArgs&> OnError;
    engine::Event<> OnLoggedOut, OnInitComplete, OnCredentialsRevoked;

    virtual void Initialize() = 0;
    virtual void Login(Done success = {}, std::function<void(bool isCancelled)> failure = {}) = 0;
    virtual void Logout(Done success = {}) = 0;
    virtual void GetIdCredentialState(std::function<void(platform::AppleCredentialState)> success = {},
                                      Done failure = {}) = 0;
    virtual bool IsBound() const = 0;
    virtual bool IsSupported() const = 0;
    virtual const AppleUser* GetMe() const = 0; // null until he logged in, at each start anew
};

} // namespace game
