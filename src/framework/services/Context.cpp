#include "framework/services/Context.h"

#include "framework/logging/Logger.h"
#include "framework/services/VGException.h"

#include <memory>

namespace game {
namespace {
std::unique_ptr<Context> s_contexts;
}

Context& Context::GetInstance() {
    if (!s_contexts) s_contexts = std::make_unique<Context>();
    return *s_contexts;
}
void Context::Destroy() {
    s_contexts.reset();
}

void Context::CreateContext(const std::string& contextKey, bool forceOverride) {
    if (contextKey.empty())
        throw VGExceptionHelper::CreateException(VGCoreErrors::ParametersNullOrCannotBeValidated,
                                                 typeid(Context), "contextKey is null or empty");
    if (forceOverride || !HasContext(contextKey)) m_sets.Set(contextKey, {});
}

engine::Value Context::GetData(const std::string& contextKey, const std::string& dataKey) const {
    const engine::ValueMap* set = m_sets.Find(contextKey);
    return set ? set->GetOr(dataKey, {}) : engine::Value();
}

bool Context::PutData(const std::string& contextKey, const std::string& dataKey, engine::Value value,
                      bool updateIfExists) {
    engine::ValueMap* set = m_sets.Find(contextKey);
    if (!set || dataKey.empty()) return false;
    if (updateIfExists)
        set->Set(dataKey, std::move(value));
    else if (!set->Add(dataKey, std::move(value)))
        Logger::Factory::Create<Context>().Debug(
            "Context has already data for key: {0}. Cannot be overwritten.", dataKey);
    return true;
}

void Context::RemoveData(const std::string& contextKey, const std::string& dataKey) {
    if (engine::ValueMap* set = m_sets.Find(contextKey)) set->Erase(dataKey);
}

bool Context::ContainsData(const std::string& contextKey, const std::string& dataKey) const {
    const engine::ValueMap* set = m_sets.Find(contextKey);
    return set && set->Contains(dataKey);
}

ContextDataBuilder ContextBuilder::BeginContext(const std::string& contextName) const {
    Context::GetInstance().CreateContext(contextName);
    return ContextDataBuilder(contextName);
}

ContextDataBuilder& ContextDataBuilder::PutData(const std::string& dataKey, engine::Value data,
                                                bool updateIfExists) {
    Context::GetInstance().PutData(m_contextName, dataKey, std::move(data), updateIfExists);
    return *this;
}
ContextDataBuilder& ContextDataBuilder::RemoveData(const std::string& dataKey) {
    Context::GetInstance().RemoveData(m_contextName, dataKey);
    return *this;
}

} // namespace game
