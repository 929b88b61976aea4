#pragma once

#include "engine/base/Fields.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform {

// What Facebook tells the game of the player who signed in.
struct FacebookLogin {
    std::string token, userId, name, pictureUrl;
    std::vector<std::string> permissions; // those that he granted
    bool isLimited = false;               // without tracking: the token is good for nothing but to name him
    std::string nonce;                    // then, as it was sent
    FIELDS(FacebookLogin, token, userId, name, pictureUrl, permissions, isLimited, nonce)
};

// Signs players in to Facebook and remembers it. All answers come on a later frame.
class FacebookSdk {
public:
    virtual ~FacebookSdk() = default;

    virtual void Initialize(std::function<void()> done) = 0;
    virtual bool IsInitialized() const = 0;

    struct Question {
        std::vector<std::string> permissions;
        bool isLimited = false;
        std::string nonce;
    };
    struct Outcome {
        bool isCancelled = false;
        std::optional<std::string> error;
    };
    virtual void LogIn(const Question& question, std::function<void(const Outcome&)> done) = 0;
    virtual void LogOut() = 0;
    virtual const FacebookLogin* Current() const = 0; // null when nobody is signed in

    // The player chooses friends whom he asks to play. None: he chose nobody.
    virtual void AskFriends(const std::string& message,
                            std::function<void(const std::vector<std::string>& friendIds)> done) = 0;

    // "LDU", 1, 1000: limited use of what a Californian does. No options: no limits.
    virtual void SetDataProcessingOptions(const std::vector<std::string>& options, int country,
                                          int state) = 0;

    static FacebookSdk& Instance();
    static void Use(std::unique_ptr<FacebookSdk> sdk);
};

} // namespace platform
