#include "features/alarm_clocks/VGAlarmClockManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "engine/base/Text.h"
#include "features/alarm_clocks/Component_AlarmBonus.h"
#include "features/alarm_clocks/Modal_TimedBonus.h"
#include "features/shop/gems/PackKind.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

using Manager = VGAlarmClockManager;

static constexpr VGAlarmClock k_clocks[] = {
    {"alarm_bonus_1", 30 * 60, 75}, {"alarm_bonus_2", 2 * 3600, 25}, {"alarm_bonus_3", 24 * 3600, 0}};
static constexpr int k_starGoals[] = {10, 15, 22, 40, 55, 70, 125, 135, 145};
static constexpr const char* k_offered = "Alarm_Bonus_0";
static constexpr const char* k_bought = "Alarm_Bonus_1";

static const PlayerSection s_alarmClocks("alarm clocks", Manager::Save, Manager::Restore);

void Manager::Save(SaveData_PlayerData& saved) {
    saved.spawnedStarGoals = {SpawnedStarGoals.begin(), SpawnedStarGoals.end()};
    saved.purchasedAlarmIds = {PurchasedAlarmIds.begin(), PurchasedAlarmIds.end()};
    saved.totalSleepReduction = MonsterHomeManager::SleepReduction;
}
void Manager::Restore(const SaveData_PlayerData& saved) {
    SpawnedStarGoals = {saved.spawnedStarGoals.begin(), saved.spawnedStarGoals.end()};
    PurchasedAlarmIds = {saved.purchasedAlarmIds.begin(), saved.purchasedAlarmIds.end()};
    MonsterHomeManager::SleepReduction = saved.totalSleepReduction;
}

// --- Offers ---

const VGAlarmClock* Manager::GetAlarmClockWithId(std::string_view id) {
    const auto* clock = std::ranges::find(k_clocks, id, &VGAlarmClock::id);
    return clock == std::end(k_clocks) ? nullptr : clock;
}

static std::vector<DrawnObject*> OnBoard() {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(k_offered);
    return kind ? DrawnObject::ObjectsOfKind(*kind) : std::vector<DrawnObject*>();
}
static DrawnObject* Showing(const VGAlarmClock& clock) {
    for (DrawnObject* object : OnBoard())
        if (const auto* bonus = object->Get<Component_AlarmBonus>(); bonus && bonus->Clock() == &clock)
            return object;
    return nullptr;
}

const VGAlarmClock* Manager::GetNextAlarmClock() {
    for (const VGAlarmClock& clock : k_clocks)
        if (!PurchasedAlarmIds.contains(clock.id) && !Showing(clock)) return &clock;
    return nullptr;
}

void Manager::SendAlarmFunnelEvent(const char* step, const VGAlarmClock& clock) {
    const DrawnObject* shownOn = Showing(clock);
    VGAnalyticsHelper::SendEvent("alarm_funnel",
                                 {{"type", step},
                                  {"alarm_id", clock.id},
                                  {"alarm_index", shownOn ? std::to_string(shownOn->GUID()) : ""}});
}

// --- Stars ---

static int CountOffered() {
    const auto& orbs = DrawnObject::ObjectsOfCategory(CategoryID::LootOrbs);
    return int(OnBoard().size() + std::ranges::count_if(orbs, [](DrawnObject* orb) {
                   const auto inside = orb->CustomLootBundle().PeekAllPrefabIds();
                   return !inside.empty() && inside.front() == k_offered;
               }));
}

// How many more may come.
static int CountFree() {
    return int(std::size(k_clocks)) - CountOffered() - int(Manager::PurchasedAlarmIds.size());
}

void Manager::SpawnForReachedGoals() {
    const int stars = Game::CurrentLevel()->Data->GoalsCompleteInAllChains();
    int free = CountFree();
    for (int goal : k_starGoals)
        if (goal <= stars && free > 0 && SpawnedStarGoals.insert(goal).second) {
            --free;
            const DrawnObject* clock =
                DrawnObject::CreateInFreeCell(k_offered, ItemSource::Untracked,
                                              {.particles = "ParticleRoot_EarthImpact", .shakeCamera = true});
            if (clock)
                AudioManager::PlayAt(SoundClipId::SFX_StarImpact, clock->Root(),
                                     clock->DrawnObjectPosition());
        }
}

void Manager::OnStarCountUpdated() {
    if (HalcyraAppConfig::ALARM_BONUSES_ENABLED() && Game::InAHomeArea()) SpawnForReachedGoals();
}
static void HearStar(const SystemEvent&) {
    Manager::OnStarCountUpdated();
}

void Manager::OnEnterHome() {
    SystemEventManager& events = SystemEventManager::Instance();
    events.Unsubscribe(SystemEventType::StarQuestComplete, &HearStar);
    events.Subscribe(SystemEventType::StarQuestComplete, &HearStar);
    if (!HalcyraAppConfig::ALARM_BONUSES_ENABLED() || CountFree() <= 0) return;
    const int stars = Game::CurrentLevel()->Data->GoalsCompleteInAllChains();
    constexpr int k_lastOnes = 3;
    for (const int* goal = std::begin(k_starGoals); goal != std::end(k_starGoals) - k_lastOnes; ++goal)
        if (*goal <= stars) SpawnedStarGoals.insert(*goal);
    SpawnForReachedGoals();
}

// --- Buying and merging ---

static PackContents ContentsOf(const PremiumCurrencyPackDefinition& pack) {
    const VGAlarmClock* clock = Manager::GetAlarmClockWithId(pack.PackID);
    if (!clock) return {};
    return {.goods = {.objects = {k_bought}},
            .claim =
                [clock] {
                    Manager::SendAlarmFunnelEvent("success", *clock);
                    Manager::PurchasedAlarmIds.insert(clock->id);
                    const int total = int(Manager::PurchasedAlarmIds.size()) * VGAlarmClock::k_sleepReduction;
                    MonsterHomeManager::SleepReduction = std::max(MonsterHomeManager::SleepReduction, total);
                    if (DrawnObject* offered = Showing(*clock))
                        offered->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
                },
            .given = Modal_TimedBonus::Event_PurchaseSuccess};
}
static const PackKind
    s_clockPacks({.applies = &PremiumCurrencyPackDefinition::IsAlarmBonus,
                  .storeType = "iap",
                  .contents = ContentsOf,
                  .notBought = [](const PremiumCurrencyPackDefinition& pack, const std::string&) {
                      if (const VGAlarmClock* clock = Manager::GetAlarmClockWithId(pack.PackID))
                          Manager::SendAlarmFunnelEvent("fail", *clock);
                  }});

void Manager::OnAlarmsMerge() {
    constexpr int k_merged = 50; // percent
    MonsterHomeManager::SleepReduction = k_merged;
}

std::string Manager::OfferText(const std::string& term, int sleepReduction) {
    return engine::ReplaceAll(Localization::Translate(term), "{SLEEPBONUS}", std::to_string(sleepReduction));
}

} // namespace game
