#include "features/daily_streak/VGDailyChestsManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/CustomCalls.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "data/time/VGDate.h"
#include "engine/base/Clock.h"
#include "features/beacons/BeaconExperiments.h"
#include "features/daily_streak/DailyStreakManager.h"
#include "features/daily_streak/VGDailyChestView.h"
#include "features/egg_bank/VGEggBankItemDropManager.h"
#include "features/notifications/NotificationExperimentData.h"
#include "features/notifications/VGNotifications.h"
#include "game/Game.h"
#include "levels/Celebration.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "presentation/FloatingText.h"
#include "save/records/PlayerSection.h"
#include "sound/AudioManager.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

ENUM(Data_DailyChests, int, Step, Chest_ID)

using DailyChests = VGDailyChestsManager;

static engine::DateTime s_lastDailyChest; // UTC
static int s_dailyChests = 0;             // claimed so far
static bool s_areDailyChestsUnlocked = false;

static const PlayerSection s_dailyChestSection(
    "daily chests",
    [](SaveData_PlayerData& saved) {
        saved.timeOfLastDailyChest = s_lastDailyChest.FileTime();
        saved.totalDailyChestsReceived = s_dailyChests;
        saved.unlockedDailyChestsWithDP = s_areDailyChestsUnlocked;
    },
    [](const SaveData_PlayerData& saved) {
        s_lastDailyChest = engine::DateTime::FromFileTime(saved.timeOfLastDailyChest).ToUtc();
        s_dailyChests = saved.totalDailyChestsReceived;
        s_areDailyChestsUnlocked = saved.unlockedDailyChestsWithDP;
    });

static void TellOfDailyChest(const char* step) {
    VGAnalyticsHelper::SendEvent("beacon_funnel",
                                 {{"beacon", "daily_chest"}, {"level", "0"}, {"step", step}});
}

bool DailyChests::IsDailyChestEnabled() {
    return !DailyStreakManager::IsFeatureEnabled() && !GetIdOfNextDailyChest().empty();
}
bool DailyChests::IsUnlockedByDP() {
    return s_areDailyChestsUnlocked;
}
int DailyChests::DPThreshold() {
    return k_basicCampExperiment->DailyChestDPThreshold;
}

// --- The next one ---

static engine::TimeSpan DailyChestInterval() {
    return engine::TimeSpan::FromHours(23); // so that it doesn't come later from day to day
}

// A clock that was ahead at the last one doesn't keep the next one away for longer.
engine::TimeSpan DailyChests::GetTimeUntilDailyChestUnlocked() {
    const engine::DateTime now = VGDate::UtcNow();
    if (s_lastDailyChest > now) s_lastDailyChest = now;
    return s_lastDailyChest + DailyChestInterval() - now;
}
int DailyChests::GetTotalChestsCollected() {
    return s_dailyChests;
}
bool DailyChests::IsDailyChestUnlocked() {
    return GetTimeUntilDailyChestUnlocked() < engine::TimeSpan();
}
float DailyChests::GetFractionOfTimePassed() {
    const double left = GetTimeUntilDailyChestUnlocked().TotalSeconds() / DailyChestInterval().TotalSeconds();
    return float(std::clamp(1 - left, 0., 1.));
}

std::string DailyChests::GetIdOfNextDailyChest() {
    std::vector<std::string> chests;
    if (const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_DailyChests>())
        for (const ExcelRowData& row : table->Rows)
            if (row.HasValue(Data_DailyChests::Step) &&
                MatchObjectDefinition::Find(row[Data_DailyChests::Chest_ID].String()))
                chests.push_back(row[Data_DailyChests::Chest_ID].String());
    return chests.empty() ? "" : chests[std::size_t(s_dailyChests) % chests.size()];
}

// Else the chest comes in a bubble, which says what it is.
static bool HasRoomFor(const std::string& chest) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(chest);
    return !kind || !Board::Instance()->BoardTooFullFor(*kind);
}

bool DailyChests::TryClaimChest() {
    if (!IsDailyChestUnlocked() || !IsUnlockedByDP() || !IsDailyChestEnabled()) return false;
    const std::string chest = GetIdOfNextDailyChest();
    Goods gift{.objects = {chest},
               .source = ItemSource::FromDailyChest(),
               .bubbleLabel = HasRoomFor(chest) ? "" : "Script/Daily_OrbChestLabel",
               .bubbleSource = LootOrbSource::Player,
               .from = VGDailyChestView::ChestPlace()};
    std::ranges::copy(VGEggBankItemDropManager::TrySpawnEggBankItems(VGEggBankItemDropEvent::DailyChest),
                      std::back_inserter(gift.objects));
    const bool isGiven = gift.Give([] {
        s_lastDailyChest = VGDate::UtcNow();
        ++s_dailyChests;
        return true;
    });
    if (!isGiven) return false;
    TellOfDailyChest("click");
    VGAnalyticsHelper::SendEvent("reward_chests", {{"chest_type", "loyalty"},
                                                   {"step", "collected"},
                                                   {"chest_id", chest},
                                                   {"chest_slot", "-1"},
                                                   {"chest_cooldown", "-1"}});
    return true;
}

// --- In the camp ---

// The plinth comes a little before its first chest: a new camp has enough that is locked.
static void PlacePlinth(int dragonPower) {
    constexpr int k_announced = 5; // dragon power before
    const Level* level = Game::InHomeCampArea() ? Game::CurrentLevel() : nullptr;
    const bool isNear =
        DailyChests::IsUnlockedByDP() || dragonPower >= DailyChests::DPThreshold() - k_announced;
    if (level && level->LoadComplete && isNear && DailyChests::IsDailyChestEnabled())
        VGDailyChestView::Place();
}
void DailyChests::OnEnterCamp() {
    PlacePlinth(DrawnObject::GetCampDragonPower());
}

std::function<void()> DailyChests::OnDragonPowerChanged(int dragonPower) {
    PlacePlinth(dragonPower);
    if (!IsDailyChestEnabled() || s_areDailyChestsUnlocked || dragonPower < DPThreshold()) return {};
    s_areDailyChestsUnlocked = true;
    if (DPThreshold() <= 0) return {};
    TellOfDailyChest("unlocked");
    return [] { Celebrate("Dialogs/Daily_Chests_UI_Congrats"); };
}

bool DailyChests::OnPlinthTapped() {
    if (IsUnlockedByDP()) return TryClaimChest();
    TellOfDailyChest("locked");
    PopupManager::Show(std::make_shared<UnlockDPFeatureDefinition>("ModalDailyChest_Unlock", DPThreshold()),
                       PopupAdditionMode::STACK);
    return false;
}
static const bool s_dailyChestTap =
    CustomCalls::OnObject("CustomCall_OnDailyChestPlinthTapped", [](DrawnObject* plinth) {
        plinth->Deselect();
        const std::string chest = DailyChests::GetIdOfNextDailyChest();
        const bool hasRoom = HasRoomFor(chest);
        if (!DailyChests::OnPlinthTapped()) return;
        if (hasRoom)
            FloatingText::CreateInfoText("+" + MatchObjectDefinition::Find(chest)->Name() + "!",
                                         InfoTextColorID::Green, *plinth);
        AudioManager::Play(SoundClipId::SFX_Moon_GachaHit);
    });

static const NotificationRule s_dailyChestReminder(30, [](auto& all) {
    if (!k_notificationExperiment->EnableHCRG9374notifications || !DailyChests::IsDailyChestEnabled() ||
        !DailyChests::IsUnlockedByDP() || DailyChests::IsDailyChestUnlocked())
        return;
    all.push_back({eVGNotificationCategory::DailyChest, "ready", "Script/Notifications_DailyChest",
                   engine::Clock::UnixSeconds() +
                       std::int64_t(DailyChests::GetTimeUntilDailyChestUnlocked().TotalSeconds())});
});

} // namespace game
