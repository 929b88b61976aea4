/*
 * Declares a store of texts by key that is held in memory and saved through the persistency
 * service.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/services/AbstractService.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

// Marks that features set on a player, kept for good.
class ICRMAttributeManagementService : public IService {
public:
    virtual void SetAttribute(const std::string& key, const std::string& value) = 0;
    virtual const engine::OrderedMap<std::string, std::string>& Attributes() const = 0;
};

class CRMAttributeManagementService : public AbstractService, public ICRMAttributeManagementService {
public:
    // Replaces the map with the saved one, if there is any, so attributes should be set only after
    // it.
    void Awake() override;
    void SetAttribute(const std::string& key, const std::string& value) override;
    // Gives the service's own map, not a copy: later changes show in it.
    const engine::OrderedMap<std::string, std::string>& Attributes() const override { return m_attributes; }

private:
    ServiceDependency<IPersistencyService> m_persistency{this};
    engine::OrderedMap<std::string, std::string> m_attributes;
};

} // namespace game
