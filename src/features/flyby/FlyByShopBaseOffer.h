#pragma once

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/kinds/ItemSource.h"
#include "engine/object/Ref.h"
#include "features/flyby/FlyByShopsManager.h"

#include <optional>
#include <set>

namespace game {

class Component_FlyByShopOrb;

ENUM(FlyByShopOfferState, int, Cooldown = 0, Active, GeneratingOffer)

// An offer that comes, stays for a while, and comes again after a pause.
class FlyByShopBaseOffer {
public:
    using Feature = FlyByShopsManager::Feature;
    using Config = FlyByShopsManager::Config;
    using EventFields = VGAnalyticsHelper::EventFields;

    FlyByShopBaseOffer(Feature feature, const char* statsName) : m_feature(feature), m_statsName(statsName) {}
    FlyByShopBaseOffer(const FlyByShopBaseOffer&) = delete;

    static void OnLevelLoaded(); // all wait a little then

    bool IsEnabled() const; // for this player, as far as he has come
    const Config& GetConfig() const;
    const char* StatsName() const { return m_statsName; }

    // Steps are "visible", "hover_down", "click", "close", "success", "disappear" and "expire".
    void SendFunnelEvent(const std::string& step) const { SendFunnelEvent(step, DescribeForStats()); }

protected:
    void SendFunnelEvent(const std::string& step, const EventFields& fields) const;
    bool IsDue(float& cooldown, float seconds) const; // counts it down
    static const FlyByShopsManager::MiscData& Tuning() { return *FlyByShopsManager::TuningMisc; }
    // A factor for each of these tags: "tagA:2,tagB:0.5".
    static float FactorOf(const std::set<std::string>& tags, const std::string& weights);

    // One more offer has come: what had to wait for it may come again.
    static void CountDownFlags(SaveData_DictionaryStringInt& flaggedItems);

    virtual ~FlyByShopBaseOffer() = default;
    virtual EventFields DescribeForStats() const = 0;

private:
    const Feature m_feature;
    const char* const m_statsName;
};

// One that drifts over the camp in an orb, until that is gone.
class FlyByShopOrbOffer : public FlyByShopBaseOffer {
public:
    using FlyByShopBaseOffer::FlyByShopBaseOffer;

    void Update(float seconds, bool canActivate);
    bool IsActive() const { return m_isActive; }
    void OnVisualOffScreen(); // nobody wanted it

protected:
    void End(); // and the pause runs
    EventFields DescribeForStats() const override;

    virtual float& Cooldown() const = 0;
    virtual bool Generate() = 0; // false: nothing was found
    virtual const std::string& OrbPrefab() const = 0;
    virtual const char* Source() const = 0;
    virtual std::vector<std::string> ThingsInside() const = 0;

private:
    void CreateVisual();

    bool m_isActive = false;
    double m_activatedAt = 0;
    std::optional<engine::Vec2> m_place; // of its orb, also while the player is elsewhere
    engine::Ref<Component_FlyByShopOrb> m_orb;
};

} // namespace game
