#pragma once

#include "framework/services/AbstractService.h"
#include "framework/services/IUserService.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

// The id is made once and then kept in the key-value store.
class UserService : public AbstractService, public IUserService {
public:
    void Start() override;
    std::string GetUserId() override;
    bool IsFirstInstall() const override { return m_isFirstInstall; }

private:
    std::string GenerateOmbreviaUserId() const;

    ServiceDependency<IPersistencyService> m_persistency{this};
    std::string m_userId;
    bool m_isFirstInstall = false;
};

} // namespace game
