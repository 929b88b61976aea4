#include "framework/services/ServiceLocator.h"

#include "framework/services/VGException.h"

#include <algorithm>
#include <utility>

namespace game {
namespace {

Logger& s_locatorLog = Logger::Factory::Create<ServiceLocator>();

std::string NameOf(std::type_index type) {
    return engine::ReadableName(type.name());
}
std::string ClassOf(const AbstractService& service) {
    return engine::TypeName(typeid(service));
}

// Keeps a type in the list for as long as the scope runs.
class Listed {
public:
    Listed(std::vector<std::type_index>& list, std::type_index type) : m_list(list) {
        m_list.push_back(type);
    }
    ~Listed() { m_list.pop_back(); }

private:
    std::vector<std::type_index>& m_list;
};

} // namespace

ServiceLocator& ServiceLocator::Instance() {
    static ServiceLocator& instance = *new ServiceLocator; // never destroyed: services would miss each other
    return instance;
}

bool ServiceLocator::LoadServices(const ServiceMap& services, const std::function<bool()>& loadPostCallback) {
    for (const Entry& entry : services.m_entries)
        if (m_available.Contains(entry.type))
            throw engine::ArgumentError("A service of this type was loaded before: " + NameOf(entry.type));
    for (const Entry& entry : services.m_entries) m_available.Set(entry.type, entry);

    std::string failed;
    for (const Entry& entry : services.m_entries) {
        if (!entry.service)
            throw VGExceptionHelper::CreateException(VGCoreErrors::ServiceDeclarationError,
                                                     "Invalid interface declared for Service, {0} ({1})", "",
                                                     NameOf(entry.type));
        // It may have booted meanwhile, for one that depends on it.
        if (!m_services.Contains(entry.type)) InitService(entry);
        if (!m_services.Contains(entry.type)) failed += (failed.empty() ? "" : ", ") + ClassOf(*entry.base);
    }

    if (std::exchange(m_isFirstLoad, false)) m_isBooted = true;
    const bool isLoaded = (!loadPostCallback || loadPostCallback()) && failed.empty();
    s_locatorLog.Info(isLoaded ? "Loading services completed successfully!" : "Loading services failed!");
    if (!failed.empty()) s_locatorLog.Error("These services are missing: {0}", failed);
    RunWaitingCallbacks();
    return isLoaded;
}

void ServiceLocator::InitService(const Entry& entry) {
    const Listed inProgress(m_inProgress, entry.type);
    for (ServiceDependencyBase* dependency : entry.base->m_dependencies) FillDependency(entry, *dependency);
    BootService(entry);
}

void ServiceLocator::FillDependency(const Entry& entry, ServiceDependencyBase& dependency) {
    const std::type_index type = dependency.m_dependency;
    if (std::ranges::count(m_inProgress, type))
        throw VGExceptionHelper::CreateException(VGCoreErrors::ServiceCircularDependencyError,
                                                 "Circular dependency found between {0} and {1}",
                                                 ClassOf(*entry.base), NameOf(type));
    if (!m_services.Contains(type)) {
        const Entry* available = m_available.Find(type);
        if (!available || !available->service)
            throw VGExceptionHelper::CreateException(VGCoreErrors::ServiceDependencyNotInitializedOrNotFound,
                                                     typeid(*entry.base), NameOf(type));
        InitService(*available);
    }
    IService& service = GetService(type);
    dependency.Fill(service);
    s_locatorLog.Info("Injecting service \"{0}\" as dependency to \"{1}\"", engine::TypeName(typeid(service)),
                      ClassOf(*entry.base));
}

void ServiceLocator::BootService(const Entry& entry) {
    ServiceStatus& status = entry.base->m_status;
    try {
        status = ServiceStatus::Awaking;
        entry.base->CheckContext();
        entry.service->Awake();
        status = ServiceStatus::Awake;
        s_locatorLog.Info("Service '{0}' is awake!", NameOf(entry.type));

        status = ServiceStatus::Starting;
        entry.service->Start();
        status = ServiceStatus::Started;
        s_locatorLog.Info("Service '{0}' is started!", NameOf(entry.type));
        m_services.Set(entry.type, entry);
    } catch (const std::exception& error) {
        s_locatorLog.Error("Unable to initialize service {0}", ClassOf(*entry.base), error);
    }
}

IService& ServiceLocator::GetService(std::type_index type) {
    if (const Entry* entry = m_services.Find(type)) return *entry->service;
    const VGException error =
        VGExceptionHelper::CreateException(VGCoreErrors::ServiceNotInitializedOrNotFound, type, NameOf(type));
    s_locatorLog.Error(error.what());
    throw error;
}

void ServiceLocator::RunWaitingCallbacks() {
    for (auto& [type, callbacks] : m_waiting) {
        const Entry* entry = m_services.Find(type);
        if (!entry) continue;
        for (const auto& callback : std::exchange(callbacks, {})) {
            try {
                callback(*entry->service);
            } catch (const std::exception& error) {
                s_locatorLog.Error(
                    "Executing a callback for non-loaded yet services throws an exception: {0}", error);
            }
        }
    }
}

void ServiceLocator::Destroy() {
    for (auto& [type, entry] : m_services) {
        entry.base->m_status = ServiceStatus::Destroying;
        *entry.base->m_isAlive = false;
        entry.service->Destroy();
        entry.base->m_status = ServiceStatus::Destroyed;
    }
    m_services.Clear();
    m_available.Clear();
    m_isBooted = false;
}

} // namespace game
