/*
 * Declares a service for promo codes, gifts and the server's knowledge of the player. The public
 * calls take callbacks or return a promise, and the private tasks beside them can suspend.
 */
#pragma once

#include "engine/object/Task.h"
#include "features/crm/ICRMService.h"
#include "framework/services/AbstractService.h"
#include "framework/services/IUserService.h"
#include "net/rest/RestAdapter.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <optional>

namespace game {

class CRMService : public AbstractService, public ICRMService {
public:
    void Awake() override;

    void RedeemPromoCode(const std::string& code, Action succeeded, Action failed) override;
    void FinishPromoCode() override;
    void RedeemGift(Action succeeded, Action failed) override;
    void ValidateRedeemGift(const std::vector<std::string>& ids) override;
    engine::Promise<engine::Json> GetServerUserAttributes() override;

private:
    // The adapter is used unchecked, so it must be filled before the first request. The user id is
    // read anew for each one.
    engine::Json NewRequest() const { return m_rest->NewRequest(m_user->GetUserId()); }
    // Parameters come by value because a coroutine may outlive its caller's variables.
    engine::Task<> AskForCode(std::string code, Action succeeded, Action failed);
    engine::Task<> AskForGifts(Action succeeded, Action failed);
    engine::Task<> TellGiven(std::vector<std::string> ids);
    engine::Task<engine::Json> AskForAttributes();

    ServiceDependency<IPersistencyService> m_persistency{this};
    ServiceDependency<IUserService> m_user{this};
    std::optional<RestAdapter> m_rest;
};

} // namespace game
