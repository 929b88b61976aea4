#pragma once

#include "engine/base/Event.h"
#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "presentation/effects/FXConfig.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace game {

// A short effect. One from the pool goes back there at its end and is used again.
class FXPoolObject : public engine::Component {
    COMPONENT(FXPoolObject, engine::Component)
public:
    using OnFxComplete = std::function<void(std::int64_t uid, FXPoolObject& effect)>;

    engine::Event<> OnInitCallback, OnCompleteCallback, onReturnToPoolCallback;
    FIELDS(FXPoolObject, OnInitCallback, OnCompleteCallback, onReturnToPoolCallback)

    // Both may be missing: the configuration, which also names a target, and the target.
    void Init(const FXConfig* config, FXTarget target = {}, OnFxComplete onComplete = {});
    void AddCompleteCallback(std::int64_t uid, OnFxComplete onComplete);

    void Expire(); // complete; what is left of it may still be seen for a moment
    void DestroyImmediately();
    bool IsExpired() const { return m_isExpired; }

    void OnEnabled() override;
    void Tick() override;
    void OnDisabled() override;

protected:
    virtual float DestroyDelay() const { return 2; } // seconds between its expiry and its end
    virtual void OnInit(const FXConfig*, FXTarget) {}
    virtual void OnUpdate() {}
    virtual void OnExpired() {}
    virtual void OnCleanup() {}
    void NotifyComplete(); // once in each use

private:
    friend class FXPool;

    std::string m_pool; // the template's name; empty: it isn't pooled
    bool m_isInitialized = false, m_isExpired = false, m_hasNotified = false;
    double m_destroyTime = 0;
    std::int64_t m_uid = -1;
    std::vector<OnFxComplete> m_onComplete;
};

// Effects that come often are made once and used again and again. They end with their scene.
class FXPool {
public:
    // Active, at a point of the world. Null, and a line in the log, without such a template.
    static FXPoolObject* Request(const std::string& prefabName, engine::Vec3 position);

private:
    friend class FXPoolObject;
    static void Return(FXPoolObject& effect);
};

} // namespace game
