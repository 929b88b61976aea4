/*
 * Holds what the fly-by offers share: whether they are enabled, their cooldown, tag weights and
 * funnel events, and the whole life of those that drift in an orb. Update drives an orb offer: the
 * cooldown runs down, Generate picks the content, CreateVisual makes the orb, and End lets the
 * next pause run. The time of arrival in a level is shared by all offers, and none becomes due
 * before OnLevelLoaded has set it.
 */
#include "features/flyby/FlyByShopBaseOffer.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "features/flyby/FlyByCarriers.h"
#include "game/Game.h"

namespace game {

static std::optional<double> s_arrivedAt; // somewhere, in real time

void FlyByShopBaseOffer::OnLevelLoaded() {
    s_arrivedAt = engine::Time::RealNow();
}

// Falls back to a default Config so that callers get a valid reference. IsEnabled looks for the
// missing config itself, so the default can't switch an offer on.
const FlyByShopBaseOffer::Config& FlyByShopBaseOffer::GetConfig() const {
    static const Config s_none;
    const Config* config = FlyByShopsManager::GetConfig(m_feature);
    return config ? *config : s_none;
}

bool FlyByShopBaseOffer::IsEnabled() const {
    return FlyByShopsManager::IsEnabled(m_feature) && FlyByShopsManager::GetConfig(m_feature) &&
           DrawnObject::GetCampDragonPower() >= GetConfig().DragonPowerUnlock;
}

bool FlyByShopBaseOffer::IsDue(float& cooldown, float seconds) const {
    const int longest = std::max(GetConfig().CooldownInSeconds, Tuning().FailedToFindItemRetryCooldownInS);
    // The upper limit shortens a saved cooldown when the configured one has become smaller: 7200
    // left with a longest pause of 3600 drops to 3600 at once. The inner max keeps the limits of
    // the clamp in order.
    cooldown = std::clamp(cooldown - seconds, 0.0f, float(std::max(longest, 0)));
    return cooldown <= 0 && s_arrivedAt &&
           engine::Time::RealNow() >= *s_arrivedAt + GetConfig().LevelCooldownInSeconds;
}

float FlyByShopBaseOffer::FactorOf(const std::set<std::string>& tags, const std::string& weights) {
    float product = 1;
    if (tags.empty() || weights.empty()) return product;
    engine::OrderedMap<std::string, float> factors;
    for (const std::string& entry : engine::Split(weights, ',')) {
        const auto parts = engine::Split(entry, ':');
        const auto factor = parts.size() == 2 ? engine::ParseNumber<float>(parts[1]) : std::nullopt;
        if (factor)
            factors.Set(parts[0], *factor);
        else
            engine::Log::Error("bad value parsing tag weights entry " + entry);
    }
    // A tag without an entry counts as 1. For "tagA:2,tagB:0.5", an object with tagA and an
    // unlisted tag gets 2, and one with both listed tags gets 1.
    for (const std::string& tag : tags) product *= factors.GetOr(tag, 1);
    return product;
}

// A flag of 2 survives one call as 1 and is erased by the next. Erase hands back the following
// item, so the loop must not advance again.
void FlyByShopBaseOffer::CountDownFlags(SaveData_DictionaryStringInt& flaggedItems) {
    for (auto item = flaggedItems.begin(); item != flaggedItems.end();)
        item = --item->second < 1 ? flaggedItems.Erase(item) : std::next(item);
}

void FlyByShopBaseOffer::SendFunnelEvent(const std::string& step, const EventFields& fields) const {
    const std::string level = Game::CurrentLevelId();
    EventFields all{{"type", m_statsName}, {"step", step}, {"level", level.empty() ? "null" : level}};
    for (const auto& [name, value] : fields)
        if (!value.starts_with('-')) all.Set(name, value); // a time that is over
    VGAnalyticsHelper::SendEvent("flyby_shop_funnel", all);
}

// --- Those in an orb ---

void FlyByShopOrbOffer::Update(float seconds, bool canActivate) {
    if (!IsEnabled()) return;
    const bool isInCamp = Game::InHomeCampArea() && Board::Instance();
    // While the orb exists its position is kept, so that a new orb can take up the same place when
    // the player returns.
    if (m_isActive) {
        if (m_orb)
            m_place = m_orb->Get<DrawnObject>()->Position2D();
        else if (isInCamp)
            CreateVisual(); // the player is back
        return;
    }
    // IsDue comes first because it also counts down: the pause goes on while another offer blocks
    // this one or the player is away from the camp.
    if (!IsDue(Cooldown(), seconds) || !canActivate || !isInCamp) return;
    if (!Generate()) {
        Cooldown() = float(Tuning().FailedToFindItemRetryCooldownInS);
        return;
    }
    // Set at the start but not counted down while the offer is active, so the full pause begins
    // with End.
    Cooldown() = float(GetConfig().CooldownInSeconds);
    m_isActive = true;
    m_activatedAt = engine::Time::RealNow();
    m_place.reset();
    CreateVisual();
}

void FlyByShopOrbOffer::CreateVisual() {
    DrawnObject* orb = DrawnObject::Create(OrbPrefab(), ItemSource::Custom(Source()));
    m_orb = orb ? orb->Get<Component_FlyByShopOrb>() : nullptr;
    if (!m_orb) {
        engine::Log::Error("There is no orb for the offer " + std::string(StatsName()));
        m_isActive = false;
        return;
    }
    m_orb->Init(*this, ThingsInside(), m_place);
    SendFunnelEvent("visible");
}

void FlyByShopOrbOffer::End() {
    if (m_orb) m_orb->Get<DrawnObject>()->DestroyDrawnObject(DeathReasonID::LifeTimedOut);
    m_orb = nullptr;
    m_isActive = false;
}

// Both events go out before End, while DescribeForStats still reports the time left instead of the
// cooldown.
void FlyByShopOrbOffer::OnVisualOffScreen() {
    SendFunnelEvent("disappear");
    SendFunnelEvent("expire");
    End();
}

FlyByShopBaseOffer::EventFields FlyByShopOrbOffer::DescribeForStats() const {
    if (!m_isActive) return {{"cooldown_timer", std::to_string(int(Cooldown()))}};
    const double left = GetConfig().OfferDurationInSeconds - (engine::Time::RealNow() - m_activatedAt);
    return {{"time_left", std::to_string(int(left))}};
}

} // namespace game
