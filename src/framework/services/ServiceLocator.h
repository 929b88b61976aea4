#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/services/AbstractService.h"

#include <concepts>
#include <functional>
#include <memory>
#include <typeindex>
#include <vector>

namespace game {

// Services to boot, in order, each under the interface by which it is found.
class ServiceMap {
public:
    // The interface may also be the service's own class.
    template <class Interface, class Service> ServiceMap& Add(std::shared_ptr<Service> service) {
        static_assert(std::derived_from<Service, AbstractService> && std::derived_from<Interface, IService>);
        Interface* found = service.get();
        m_entries.push_back({typeid(Interface), {service, found}, service.get()});
        return *this;
    }

private:
    friend class ServiceLocator;
    struct Entry {
        std::type_index type;
        std::shared_ptr<IService> service;
        AbstractService* base; // the same object
    };
    std::vector<Entry> m_entries;
};

// Boots the services and hands them out by interface. On the main thread only.
class ServiceLocator {
public:
    static ServiceLocator& Instance();

    // Boots each service after those that it depends on; dependencies may come from earlier loads. Throws for
    // a dependency that is missing or goes in circles, which leaves the rest of the map unbooted. False when
    // a service failed to boot, or when the callback says so.
    bool LoadServices(const ServiceMap& services, const std::function<bool()>& loadPostCallback = {});

    // Throws when the service isn't there or hasn't booted.
    template <class Interface> Interface& GetService() {
        return dynamic_cast<Interface&>(GetService(typeid(Interface)));
    }
    // Null instead.
    template <class Interface> Interface* FindService() {
        return HasService<Interface>() ? &GetService<Interface>() : nullptr;
    }
    // Calls at once when the service has started, else at the end of the load that starts it.
    template <class Interface> void GetServiceAsync(std::function<void(Interface&)> callback) {
        if (HasService<Interface>())
            callback(GetService<Interface>());
        else
            m_waiting[typeid(Interface)].push_back(
                [callback](IService& service) { callback(dynamic_cast<Interface&>(service)); });
    }
    template <class Interface> bool HasService() const { return m_services.Contains(typeid(Interface)); }
    template <class Interface> ServiceStatus GetServiceStatus() const {
        const ServiceMap::Entry* service = m_services.Find(typeid(Interface));
        return service ? service->base->Status() : ServiceStatus::NotStarted;
    }
    template <class Interface> bool IsServiceStarted() const {
        return GetServiceStatus<Interface>() == ServiceStatus::Started;
    }
    bool IsBooted() const { return m_isBooted; } // from the end of the first load until Destroy, once

    // Ends the services, the first booted first, and forgets them.
    void Destroy();

private:
    using Entry = ServiceMap::Entry;

    IService& GetService(std::type_index type);
    void InitService(const Entry& entry);
    void FillDependency(const Entry& entry, ServiceDependencyBase& dependency);
    void BootService(const Entry& entry);
    void RunWaitingCallbacks();

    engine::OrderedMap<std::type_index, Entry> m_services;  // booted, in that order
    engine::OrderedMap<std::type_index, Entry> m_available; // all that were ever handed in
    std::vector<std::type_index> m_inProgress;
    bool m_isFirstLoad = true, m_isBooted = false;
    engine::OrderedMap<std::type_index, std::vector<std::function<void(IService&)>>> m_waiting;
};

} // namespace game
