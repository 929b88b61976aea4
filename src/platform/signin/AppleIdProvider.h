#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace platform {

struct AppleCredential {
    std::string userId;
    std::array<std::string, 5> fullName; // prefix, given, middle, family, suffix
    std::optional<std::string> email;
    std::string state;         // as it was sent
    std::string identityToken; // proves the id, which is no secret. Never log it
};
struct AppleError {
    int code = 0; // 1001: the player cancelled
    std::string domain, failureReason, description;
};
ENUM(AppleCredentialState, int, Revoked = 0, Authorized, NotFound, Transferred)

// Signs players in with their Apple ID. All answers come on a later frame.
class AppleIdProvider {
public:
    virtual ~AppleIdProvider() = default;

    virtual bool IsSupported() const = 0;

    struct Question {
        std::string nonce, state;
    };
    using Done = std::function<void(const AppleCredential&)>;
    using Failed = std::function<void(const AppleError&)>;
    // Signs in with what the device has.
    virtual void QuickLogin(const Question& question, Done done, Failed failed) = 0;
    virtual void Login(const Question& question, Done done, Failed failed) = 0; // the player is asked

    // None: nobody could tell.
    virtual void GetCredentialState(const std::string& userId,
                                    std::function<void(std::optional<AppleCredentialState>)> done) = 0;
    engine::Event<> CredentialsRevoked;

    static AppleIdProvider& Instance();
    static void Use(std::unique_ptr<AppleIdProvider> provider);
};

} // namespace platform
