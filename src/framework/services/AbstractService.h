#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Errors.h"
#include "engine/base/OrderedMap.h"
#include "framework/logging/Logger.h"
#include "framework/services/IService.h"
#include "framework/services/ISubContextDef.h"

#include <memory>
#include <string>
#include <typeindex>
#include <vector>

namespace game {

ENUM(ServiceStatus, int, NotStarted = 0, Awaking, Awake, Starting, Started, Destroying, Destroyed)

class ServiceDependencyBase;

// Base of every service. A service names those that it needs as fields; the locator boots them first and
// fills the fields before the service wakes:
//
//   class UserService : public AbstractService, public IUserService {
//       ServiceDependency<IPersistencyService> m_persistency{this};
//   };
class AbstractService {
public:
    virtual ~AbstractService() { *m_isAlive = false; }
    AbstractService(const AbstractService&) = delete;
    AbstractService& operator=(const AbstractService&) = delete;

    ServiceStatus Status() const { return m_status; }

protected:
    // With a context definition, the service only wakes when its configuration set is valid. The error map
    // brings the message texts of the service's own error codes.
    explicit AbstractService(std::unique_ptr<ISubContextDef> contextDef = nullptr,
                             const engine::OrderedMap<int, std::string>& errorMap = {});

    Logger& Log() const; // named as the concrete class

    // False from its end on. Whoever waits for an answer keeps a copy, since that may come later.
    const std::shared_ptr<bool> m_isAlive = std::make_shared<bool>(true);

private:
    friend class ServiceDependencyBase;
    friend class ServiceLocator;

    void CheckContext() const;

    ServiceStatus m_status = ServiceStatus::NotStarted;
    mutable Logger* m_log = nullptr;
    std::unique_ptr<ISubContextDef> m_contextDef;
    std::vector<ServiceDependencyBase*> m_dependencies; // the class's own first, then inherited ones
};

class ServiceDependencyBase {
public:
    ServiceDependencyBase(const ServiceDependencyBase&) = delete;
    ServiceDependencyBase& operator=(const ServiceDependencyBase&) = delete;

protected:
    ServiceDependencyBase(AbstractService* owner, std::type_index declaringClass, std::type_index dependency);
    ~ServiceDependencyBase() = default;

private:
    friend class ServiceLocator;
    virtual void Fill(IService& service) = 0;

    std::type_index m_declaringClass;
    std::type_index m_dependency;
};

// A field that holds the service registered under the interface.
template <class Interface> class ServiceDependency final : public ServiceDependencyBase {
public:
    template <class Owner>
    explicit ServiceDependency(Owner* owner)
        : ServiceDependencyBase(owner, typeid(Owner), typeid(Interface)) {}

    void Set(Interface* service) { m_service = service; }
    Interface* Get() const { return m_service; }
    explicit operator bool() const { return m_service != nullptr; }
    Interface* operator->() const {
        if (!m_service) throw engine::NullReference();
        return m_service;
    }
    Interface& operator*() const { return *operator->(); }

private:
    void Fill(IService& service) override { m_service = &dynamic_cast<Interface&>(service); }

    Interface* m_service = nullptr;
};

} // namespace game
