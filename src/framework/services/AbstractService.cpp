#include "framework/services/AbstractService.h"

#include "framework/services/VGException.h"

#include <algorithm>

namespace game {

AbstractService::AbstractService(std::unique_ptr<ISubContextDef> contextDef, const ErrorMessageMap& errorMap)
    : m_contextDef(std::move(contextDef)) {
    if (!errorMap.IsEmpty()) VGErrorRepository::RegisterError(errorMap);
}

Logger& AbstractService::Log() const {
    if (!m_log) m_log = &Logger::Factory::Create(engine::TypeName(typeid(*this)));
    return *m_log;
}

void AbstractService::CheckContext() const {
    if (!m_contextDef) return;
    std::string reason;
    if (!m_contextDef->Validate(reason))
        throw VGExceptionHelper::CreateException(VGCoreErrors::SdkSubContextCannotBeValidated, typeid(*this),
                                                 reason);
}

ServiceDependencyBase::ServiceDependencyBase(AbstractService* owner, std::type_index declaringClass,
                                             std::type_index dependency)
    : m_declaringClass(declaringClass), m_dependency(dependency) {
    // Fields of a base class are constructed earlier but filled later.
    auto& all = owner->m_dependencies;
    const auto isSibling = [&](const ServiceDependencyBase* other) {
        return other->m_declaringClass == declaringClass;
    };
    all.insert(std::find_if_not(all.begin(), all.end(), isSibling), this);
}

} // namespace game
