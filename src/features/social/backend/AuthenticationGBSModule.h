#pragma once

#include "features/social/backend/GameBackendModule.h"

namespace game {

// Signs this device in to the game backend.
class AuthenticationGBSModule : public AbstractGameBackendServiceModule {
public:
    AuthenticationGBSModule() : AbstractGameBackendServiceModule("Authentication") {}

    bool IsAuthenticated() const { return Client() && Client()->IsAuthenticated(); }
    const std::string& PlayerId() const { return m_playerId; } // there; "" before the first sign-in

    static constexpr char k_lineIsLost[] = "GameSparks core is not available yet!";
    // Waits for the line. Only the latest caller is answered, and again each time that the line was lost (the
    // error says so) or has come back.
    void Authenticate(OnDone onSuccess, OnError onError);
    // Another device may have taken over: then the reason says why this one may no longer write.
    void IsPlayerActive(std::function<void(bool isActive, const std::string& reason)> onSuccess,
                        OnError onError);

    engine::Event<> GBSAuthenticationSuccess, GBSAuthenticationError;

private:
    void SignIn(bool isAvailable);
    std::string DeviceId() const;
    void OnSignedIn(const engine::Json& reply);
    void MapUser(bool isNewPlayer);
    void Succeed();
    void Fail(const GameBackendServiceException& error);

    OnDone m_onSuccess;
    OnError m_onError;
    bool m_isListening = false;
    std::string m_playerId;
};

} // namespace game
