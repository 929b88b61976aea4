#include "features/daily_quest/DailyQuestManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "data/DragonPowerGoal.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/loot/DrawThing.h"
#include "data/loot/LootTable.h"
#include "data/time/Timer.h"
#include "data/time/VGDate.h"
#include "engine/base/Clock.h"
#include "engine/base/TextFormat.h"
#include "features/beacons/BeaconExperiments.h"
#include "features/daily_quest/Component_DailyQuest_Ship.h"
#include "features/daily_streak/VGDailyChestsManager.h"
#include "features/egg_bank/VGEggBankItemDropManager.h"
#include "features/notifications/NotificationExperimentData.h"
#include "features/notifications/VGNotifications.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "game/Game.h"
#include "levels/Celebration.h"
#include "levels/Goods.h"
#include "levels/Offering.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

ENUM(Data_DailyQuests, int, Quest_ID, Level_Range, Weight, Requested_Item_ID, Requested_Amount_Range,
     Reward_1_ID, Reward_1_Amount, Bonus_Chance, Bonus_Reward_ID, Bonus_Reward_Amount)

using QuestColumn = Data_DailyQuests;

static constexpr const char* k_ship = "Zazo_Ship";
static constexpr engine::Vec2 k_zazoSpawnPoint{-2.6f, 12.4f}; // left of the meadow, by the gift plinth

static SaveData_DailyQuest s_quest;
static const PlayerSection s_questSection(
    "daily quest", [](SaveData_PlayerData& saved) { saved.m_dailyQuestData = s_quest; },
    [](const SaveData_PlayerData& saved) {
        s_quest = saved.m_dailyQuestData.value_or(SaveData_DailyQuest());
    });

static void TellOfQuest(const char* step) {
    VGAnalyticsHelper::SendPlainEvent("daily_quest", {{"quest_id", s_quest.questId}, {"step", step}});
}
static void TellOfShip(const char* step) {
    VGAnalyticsHelper::SendEvent("beacon_funnel", {{"beacon", "zazo"}, {"level", "0"}, {"step", step}});
}

// --- Quests ---

static RangeI QuestRange(const ExcelRowData& row, QuestColumn column) {
    return row[column].RangeI().value_or(RangeI());
}

static const ExcelRowData* DrawQuest(const ExcelTextDataObject& table) {
    std::vector<const ExcelRowData*> pool;
    for (const ExcelRowData& row : table.Rows)
        if (QuestRange(row, QuestColumn::Level_Range).Contains(LevelDataManager::GetNumLevelsWon()))
            pool.push_back(&row);
    if (pool.size() > 1)
        std::erase_if(pool, [](const ExcelRowData* row) {
            return (*row)[QuestColumn::Quest_ID].String() == s_quest.previousQuestId;
        });
    const auto drawn = Globals::PickWeighted(
        pool, [](const ExcelRowData* row) { return float((*row)[QuestColumn::Weight].Int32()); });
    if (drawn != pool.end()) return *drawn;
    return table.Rows.empty() ? nullptr : &table.Rows.front();
}

static std::string DrawFrom(const ExcelCellData& lootTable) {
    const bool isTable = LootTable::LootTables.Contains(lootTable.String());
    if (!isTable) lootTable.Report("is no loot table");
    return isTable ? DrawThing(lootTable.String()) : "";
}
static void ChooseReward(const ExcelRowData& row) {
    s_quest.rewardedItemId = DrawFrom(row[QuestColumn::Reward_1_ID]);
    s_quest.rewardItemCount = row[QuestColumn::Reward_1_Amount].Int32();
}

static bool IsOfKnownThings() {
    return MatchObjectDefinition::Find(s_quest.requestedItemId) &&
           MatchObjectDefinition::Find(s_quest.rewardedItemId);
}

static void ChooseNewQuest() {
    if (s_quest.hasActiveQuest) {
        TellOfQuest("time_out");
        s_quest.previousQuestId = s_quest.questId;
    }
    s_quest.lastRefreshTime = VGDate::UtcNow().FileTime();
    s_quest.playerHasLookedAtQuest = s_quest.hasActiveQuest = false;
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_DailyQuests>();
    const ExcelRowData* found = table ? DrawQuest(*table) : nullptr;
    if (!found) return;
    const ExcelRowData& row = *found;
    s_quest.questId = row[QuestColumn::Quest_ID].String();
    s_quest.questTextKey = engine::FormatText("Daily_Quest_Giver_Intro_{0:00}", Globals::RandomInt(1, 10));
    s_quest.requestedItemId = row[QuestColumn::Requested_Item_ID].String();
    s_quest.requestedItemCount = QuestRange(row, QuestColumn::Requested_Amount_Range).Random();
    s_quest.collectedItemCount = 0;
    ChooseReward(row);
    s_quest.bonusChance = row[QuestColumn::Bonus_Chance].Float() * 100;
    s_quest.bonusItemId = DrawFrom(row[QuestColumn::Bonus_Reward_ID]);
    s_quest.bonusItemCount = row[QuestColumn::Bonus_Reward_Amount].Int32();
    s_quest.hasActiveQuest = IsOfKnownThings();
    if (!s_quest.hasActiveQuest) row[QuestColumn::Requested_Item_ID].Report("is no wish that he could have");
}

// What the player gave isn't lost with a kind that is no more. He gets another reward, and of what nobody can
// bring any longer there was enough.
static void SaveWhatWasGiven() {
    if (!s_quest.hasActiveQuest || s_quest.collectedItemCount <= 0 || IsOfKnownThings()) return;
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_DailyQuests>();
    const ExcelRowData* other = table ? DrawQuest(*table) : nullptr;
    if (other && !MatchObjectDefinition::Find(s_quest.rewardedItemId)) ChooseReward(*other);
    if (!MatchObjectDefinition::Find(s_quest.requestedItemId))
        s_quest.requestedItemCount = s_quest.collectedItemCount;
}

const SaveData_DailyQuest& DailyQuestManager::Quest() {
    return s_quest;
}
bool DailyQuestManager::HasQuest() {
    return s_quest.hasActiveQuest;
}
bool DailyQuestManager::IsCompleted() {
    return HasQuest() && s_quest.collectedItemCount >= s_quest.requestedItemCount;
}

// --- Zazo comes ---

bool DailyQuestManager::IsEnabled() {
    return s_quest.isEnabled;
}
int DailyQuestManager::DPThreshold() {
    return k_basicCampExperiment->ZazoDPThreshold;
}
bool DailyQuestManager::IsUnlockedByDP() {
    return s_quest.hasDPUnlocked;
}
static const DragonPowerGoal s_zazoGoal("Dialogs/Daily_Quest _Giver_UI_TradeHeader", [] {
    return DailyQuestManager::IsUnlockedByDP() ? 0 : DailyQuestManager::DPThreshold();
});

// A clock that was set back by more than the server would correct it doesn't keep him away.
engine::TimeSpan DailyQuestManager::GetTimeRemaining() {
    const engine::TimeSpan wait = engine::TimeSpan::FromHours(HalcyraAppConfig::ZAZO_REFRESH_TIME()),
                           sinceLast = VGDate::UtcNow() -
                                       engine::DateTime::FromFileTime(s_quest.lastRefreshTime).ToUtc();
    const bool isClockBack = sinceLast < engine::TimeSpan::FromHours(-1);
    return isClockBack ? engine::TimeSpan::FromSeconds(-1) : wait - sinceLast;
}

static const bool s_zazosShop =
    (TimedShopManager::IsZazoKnown = DailyQuestManager::IsUnlockedByDP,
     TimedShopManager::TimeUntilNewThings = DailyQuestManager::GetTimeRemaining, true);

DrawnObject* DailyQuestManager::GetShip() {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(k_ship);
    const auto ships = kind ? DrawnObject::ObjectsOfKind(*kind) : std::vector<DrawnObject*>();
    return ships.empty() ? nullptr : ships.front();
}

static void SpawnShip() {
    DrawnObject* ship = DrawnObject::Create(k_ship, ItemSource::Untracked);
    if (!ship) return;
    ship->SetRootPosition(k_zazoSpawnPoint);
    ship->UpdateZ(true);
    if (auto* view = ship->Get<Component_DailyQuest_Ship>()) view->Arrive();
}

void DailyQuestManager::OnEnterCamp() {
    constexpr int k_visitsBeforeZazo = 2;
    if (!Game::InHomeCampArea()) return;
    ++s_quest.numOfTimesPlayerEnteredCamp;
    const int power = DrawnObject::TotalDragonPower();
    OnDragonPowerChanged(power, VGDailyChestsManager::OnDragonPowerChanged(power));
    const bool mayCome = s_quest.isEnabled || s_quest.numOfTimesPlayerEnteredCamp >= k_visitsBeforeZazo;
    SaveWhatWasGiven();
    const bool isShipMissing = !GetShip(), isWishGone = HasQuest() && !IsOfKnownThings();
    if (!mayCome || (!isShipMissing && !isWishGone && GetTimeRemaining() >= engine::TimeSpan())) return;
    if (isShipMissing) SpawnShip();
    if (IsCompleted()) CompleteQuest(); // what was earned isn't lost with the old wish
    const bool isFirst = !s_quest.isEnabled;
    VGSaveLoad::InOneStep([&] {
        s_quest.isEnabled = s_quest.hasFeature = true;
        ChooseNewQuest();
        TimedShopManager::GenerateItemsForSmartTimedShop();
        return true;
    });
    if (isFirst) TellOfQuest("visible");
}

void DailyQuestManager::OnDragonPowerChanged(int dragonPower, const std::function<void()>& postUnlockAction) {
    const Action then = postUnlockAction ? Action(postUnlockAction) : Action();
    const bool opens = !s_quest.hasDPUnlocked && dragonPower >= DPThreshold();
    s_quest.hasDPUnlocked |= opens;
    if (!opens || DPThreshold() <= 0) return Run(then);
    TellOfShip("unlocked");
    Celebrate("Dialogs/Zazo_Daily_UI_Congrats", Action([then] {
                  Component_DailyQuest_Ship::TryGreet();
                  Run(then);
              }));
}

// --- Taps ---

static const bool s_shipTap = CustomCalls::OnObject("CustomCall_OnTapZazoShip", [](DrawnObject* ship) {
    ship->Deselect();
    DailyQuestManager::OnTap();
});

void DailyQuestManager::OnTap() {
    TellOfShip(IsUnlockedByDP() ? "click" : "locked");
    if (!IsUnlockedByDP())
        PopupManager::Show(
            std::make_shared<UnlockDPFeatureDefinition>("ModalDailyQuest_Unlock", DPThreshold()),
            PopupAdditionMode::STACK);
    else if (HasQuest())
        PopupManager::Show("ModalDailyQuest", PopupAdditionMode::STACK);
    else
        PopupFactory::ShowMessage(
            "Dialogs/Daily_Quest _Giver_UI_TradeHeader",
            Localization::Translate("Ship/Away", Timer::GetDisplayString(GetTimeRemaining(), 2)));
}
void DailyQuestManager::OnQuestPopupOpen() {
    s_quest.playerHasLookedAtQuest = true;
    TellOfQuest("click");
}

// --- Giving ---

int DailyQuestManager::CountToGive() {
    if (!HasQuest()) return 0;
    const int missing = s_quest.requestedItemCount - s_quest.collectedItemCount;
    return std::clamp(int(Offering::AvailableInCamp(s_quest.requestedItemId).size()), 0,
                      std::max(missing, 0));
}

bool DailyQuestManager::CollectAvailableItemsFromCamp() {
    DrawnObject* ship = GetShip();
    if (!ship || !IsUnlockedByDP()) return false;
    Offering things(s_quest.requestedItemId);
    const bool isGiven = VGSaveLoad::InOneStep([&] {
        const int taken = things.Take(CountToGive());
        s_quest.collectedItemCount += taken;
        return taken > 0;
    });
    auto* view = ship->Get<Component_DailyQuest_Ship>();
    if (isGiven && view) view->Receive(things);
    return isGiven;
}

// --- Rewards ---

// On a full board the things lie right in the bubble that comes in the bag's place.
static bool DropBag(const char* bag, const std::string& kind, int count, engine::Vec2 from) {
    const MatchObjectDefinition* definition = MatchObjectDefinition::Find(kind);
    DrawnObject* dropped =
        definition ? DrawnObject::CreateAtPointAndSwoopToFreeCell(bag, from, ItemSource::FromZazo())
                   : nullptr;
    if (!dropped) return false;
    dropped->CustomLootBundle() = {};
    for (int i = 0; i < std::min(count, Goods::k_mostAtOnce); ++i) {
        SaveData_DrawnObject item = DrawnObject::Create_SaveData(*definition, ItemSource::FromZazo());
        item.m_newItemFromLootOrb = true; // goals count it when it comes out
        dropped->CustomLootBundle().AddLoot(std::move(item));
    }
    return true;
}

bool DailyQuestManager::CompleteQuest() {
    if (!Game::InHomeCampArea() || !IsCompleted()) return false;
    const DrawnObject* ship = GetShip(); // none yet when it has only just come back
    const bool isPaid = VGSaveLoad::InOneStep([&] {
        const engine::Vec2 from = ship ? ship->DrawnCenter().XY() : k_zazoSpawnPoint;
        if (!DropBag("QuestGiver_Rucksack", s_quest.rewardedItemId, s_quest.rewardItemCount, from))
            return false;
        if (s_quest.bonusChance > float(Globals::RandomInt(0, 99)))
            DropBag("QuestGiver_Rucksack_Bonus", s_quest.bonusItemId, s_quest.bonusItemCount, from);
        for (const std::string& egg :
             VGEggBankItemDropManager::TrySpawnEggBankItems(VGEggBankItemDropEvent::Zazo))
            DrawnObject::CreateAtPointAndSwoopToFreeCell(egg, from, ItemSource::FromZazo());
        ++s_quest.numOfQuestsCompleted;
        s_quest.previousQuestId = s_quest.questId;
        s_quest.hasActiveQuest = false;
        return true;
    });
    if (!isPaid) return false;
    TellOfQuest("collect");
    AudioManager::Play(SoundClipId::SFX_Zazo_TapCollectReward);
    return true;
}

// --- Reminders ---

// Of the next wish, and of the new things in his shop, which come together.
template <bool isForShop> static void RemindOfZazo(std::vector<VGNotifications::NotificationData>& all) {
    const auto seconds = std::int64_t(DailyQuestManager::GetTimeRemaining().TotalSeconds());
    const bool isHere = DailyQuestManager::IsEnabled() && DailyQuestManager::IsUnlockedByDP();
    if (!k_notificationExperiment->EnableHCRG9374notifications || !isHere || seconds <= 0 ||
        (!isForShop && DailyQuestManager::HasQuest()))
        return;
    const std::int64_t time = engine::Clock::UnixSeconds() + seconds;
    if (isForShop)
        all.push_back({eVGNotificationCategory::ZazoShopRefresh, "ready",
                       "Script/Notifications_NewDeals_ZazoShop_Body", time});
    else
        all.push_back({eVGNotificationCategory::ZazoQuest, "ready", "Script/Notifications_ZazoQuest", time});
}
static const NotificationRule s_zazoReminders[]{{40, RemindOfZazo<false>}, {50, RemindOfZazo<true>}};

} // namespace game
