#include "presentation/effects/FXPool.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"

#include <deque>
#include <unordered_map>

namespace game {

REGISTER_COMPONENT(FXPoolObject)

// --- One effect ---

void FXPoolObject::OnEnabled() {
    if (!m_pool.empty())
        m_isInitialized = m_isExpired = m_hasNotified = false; // else it was only hidden, and goes on
    for (auto* particles : Owner()->GetAllInChildren<engine::ParticleSystem>(true)) {
        particles->Stop();
        particles->Clear();
        if (particles->playOnStart) particles->Play();
    }
}

void FXPoolObject::Init(const FXConfig* config, FXTarget target, OnFxComplete onComplete) {
    m_isInitialized = true;
    if (onComplete) m_onComplete.push_back(std::move(onComplete));
    if (config && !target.object) target = FXTarget::Of(config->FxTargetType);
    OnInit(config, std::move(target));
    OnInitCallback();
}

void FXPoolObject::AddCompleteCallback(std::int64_t uid, OnFxComplete onComplete) {
    m_uid = uid;
    m_onComplete.push_back(std::move(onComplete));
}

void FXPoolObject::Tick() {
    if (!m_isInitialized) return;
    OnUpdate();
    if (m_isExpired && engine::Time::Now() >= m_destroyTime) DestroyImmediately();
}

void FXPoolObject::Expire() {
    if (std::exchange(m_isExpired, true)) return;
    m_destroyTime = engine::Time::Now() + DestroyDelay();
    OnExpired();
    NotifyComplete();
    if (DestroyDelay() <= 0) DestroyImmediately();
}

void FXPoolObject::NotifyComplete() {
    if (std::exchange(m_hasNotified, true)) return;
    const std::int64_t uid = std::exchange(m_uid, -1);
    for (const OnFxComplete& onComplete : std::exchange(m_onComplete, {})) onComplete(uid, *this);
    OnCompleteCallback();
}

void FXPoolObject::DestroyImmediately() {
    if (m_pool.empty())
        Destroy(Owner());
    else
        Owner()->SetActive(false);
}

void FXPoolObject::OnDisabled() {
    if (m_isInitialized) NotifyComplete();
    OnCleanup();
    onReturnToPoolCallback();
    if (!m_pool.empty() && IsAlive() && !engine::Scene::IsChanging()) FXPool::Return(*this);
}

// --- All that wait ---

static std::unordered_map<std::string, std::deque<engine::Ref<FXPoolObject>>> s_idleEffects; // by template

FXPoolObject* FXPool::Request(const std::string& prefabName, engine::Vec3 position) {
    auto& idle = s_idleEffects[prefabName];
    while (!idle.empty()) {
        const engine::Ref<FXPoolObject> effect = idle.front();
        idle.pop_front();
        if (!effect) continue; // it went with its scene
        effect->Owner()->SetPosition(position);
        effect->Owner()->SetActive(true);
        return effect;
    }
    engine::Object* made = engine::Template::CreateAt(prefabName, position);
    auto* effect = made ? made->Get<FXPoolObject>() : nullptr;
    if (!effect) {
        engine::Log::Error("Tried to create FXPool but prefab is null: " + prefabName);
        Destroy(made);
        return nullptr;
    }
    effect->m_pool = prefabName;
    return effect;
}

void FXPool::Return(FXPoolObject& effect) {
    s_idleEffects[effect.m_pool].emplace_back(&effect);
}

} // namespace game
