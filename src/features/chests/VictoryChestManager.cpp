/*
 * Keeps the victory chests in a fixed row of slots and takes each from locked through unlocking to
 * ready. The state isn't stored: GetState works it out from the kind, the flag and the start time.
 * Chests come in through the gift registered for victories and leave through HandOut, either ready
 * or paid for. Adding, starting, shortening and handing out each raise UpdatedChests. Time running
 * out raises nothing by itself, so Update has to be called regularly to notice it.
 */
#include "features/chests/VictoryChestManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/time/TimeFormatUtils.h"
#include "data/time/VGDate.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "features/ads/W2EManager.h"
#include "features/notifications/NotificationExperimentData.h"
#include "features/notifications/VGNotifications.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/VictoryGift.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <array>

namespace game {

using Chests = VictoryChestManager;
using VictoryChestSlots = std::array<SaveData_VictoryChest, Chests::SlotCount>;

// Stands in the name of a slot without a chest, in the save as well. RestoreChests takes an empty
// name for the same.
static constexpr const char* k_emptySlot = "Empty";

static VictoryChestSlots s_chestSlots;
static std::vector<SaveData_VictoryChest> s_waitingChests; // the tables lack them now, or they have no slot

static void RestoreChests(const std::vector<SaveData_VictoryChest>& saved) {
    s_chestSlots.fill({k_emptySlot});
    s_waitingChests.clear();
    for (std::size_t i = 0; i < saved.size(); ++i) {
        const std::string& kind = saved[i].m_chestPrefabName;
        // A skipped entry still counts in i, so a chest saved in slot 2 returns to slot 2 even
        // when those before it are empty.
        if (kind.empty() || kind == k_emptySlot) continue;
        const auto free =
            std::ranges::find(s_chestSlots, k_emptySlot, &SaveData_VictoryChest::m_chestPrefabName);
        // The first three entries keep their index as their slot. Later ones were waiting and take
        // the first free slot: with 0 and 2 filled, the entry at index 3 goes to slot 1.
        const auto slot = i < s_chestSlots.size() ? s_chestSlots.begin() + std::ptrdiff_t(i) : free;
        // A chest that can't be placed is put aside and not dropped, so it is saved again and gets
        // another try at the next load.
        if (slot != s_chestSlots.end() && MatchObjectDefinition::Find(kind))
            *slot = saved[i];
        else
            s_waitingChests.push_back(saved[i]);
    }
}
static const PlayerSection s_victoryChestSection(
    "victory chests",
    [](SaveData_PlayerData& saved) {
        // All slots are written, the empty ones too, because loading reads the index as the slot.
        // The waiting chests must come after them.
        saved.victoryChestsInventory = {s_chestSlots.begin(), s_chestSlots.end()};
        std::ranges::copy(s_waitingChests, std::back_inserter(saved.victoryChestsInventory));
    },
    [](const SaveData_PlayerData& saved) { RestoreChests(saved.victoryChestsInventory); });

// A slot outside 0 to 2 throws, since at() checks the range; -1 becomes a huge index and throws as
// well.
static SaveData_VictoryChest& SlotAt(int slot) {
    return s_chestSlots.at(std::size_t(slot));
}
static void TellOfChest(const std::string& step, const std::string& chest, int occupiedSlots,
                        int secondsLeft = -1) {
    VGAnalyticsHelper::SendEvent("reward_chests", {{"chest_type", "victory"},
                                                   {"step", step},
                                                   {"chest_id", chest},
                                                   {"chest_slot", std::to_string(occupiedSlots)},
                                                   {"chest_cooldown", std::to_string(secondsLeft)}});
}

// --- The slots ---

const MatchObjectDefinition* Chests::GetKind(int slot) {
    const std::string& kind = SlotAt(slot).m_chestPrefabName;
    return kind == k_emptySlot ? nullptr : MatchObjectDefinition::Find(kind);
}

// The kind is asked first, so a slot whose kind can't be found counts as empty. A chest that needs
// no time is ready as soon as it has been started.
VictoryChestState Chests::GetState(int slot) {
    if (!GetKind(slot)) return VictoryChestState::Empty;
    if (!SlotAt(slot).m_hasStartedUnlocking) return VictoryChestState::Locked;
    return GetTimeLeft(slot) > engine::TimeSpan() ? VictoryChestState::Unlocking : VictoryChestState::Ready;
}
int Chests::CountOf(VictoryChestState state) {
    int count = 0;
    for (int slot = 0; slot < SlotCount; ++slot) count += GetState(slot) == state;
    return count;
}
int Chests::GetChestCurrentlyUnlocking() {
    for (int slot = 0; slot < SlotCount; ++slot)
        if (GetState(slot) == VictoryChestState::Unlocking) return slot;
    return -1;
}

static engine::TimeSpan WholeTime(int slot) {
    const MatchObjectDefinition* kind = Chests::GetKind(slot);
    return engine::TimeSpan::FromSeconds(kind ? std::max(kind->TimedUnlockSeconds, 0.f) : 0);
}
// A clock that was ahead when it began doesn't make it longer.
engine::TimeSpan Chests::GetTimeLeft(int slot) {
    SaveData_VictoryChest& chest = SlotAt(slot);
    if (!chest.m_hasStartedUnlocking) return WholeTime(slot);
    const std::int64_t now = VGDate::UtcNow().FileTime();
    // This query writes to the slot: a start that lies in the future is moved to now. If the chest
    // began at 12:00 and the clock now says 11:00, the whole time is left, not an hour more.
    chest.m_timeUnlockStarted = std::min(chest.m_timeUnlockStarted, now);
    const engine::TimeSpan left = WholeTime(slot) - engine::TimeSpan(now - chest.m_timeUnlockStarted);
    return std::max(left, engine::TimeSpan());
}
float Chests::GetFractionOfTimePassed(int slot) {
    const double whole = WholeTime(slot).TotalSeconds();
    // A chest without a time counts as fully passed, which also avoids a division by zero. With 30
    // minutes left of 2 hours it is 0.75.
    return whole > 0 ? float(1 - GetTimeLeft(slot).TotalSeconds() / whole) : 1;
}

std::string Chests::FormatTimeSpanWithUnits(engine::TimeSpan span) {
    const std::string text = TimeFormatUtils::AsTimeRemaining(span);
    return span.TotalHours() < 1
               ? text
               : text + " " + Localization::Translate("Script/Time_Second_Unit", span.Seconds());
}

// --- A new one ---

int Chests::GetCurrentTierIndex() {
    const int healed = LevelDataManager::HomeStats.m_healedLand;
    // 199 is still tier 0, 200 to 374 are tier 1, and 375 begins tier 2.
    return healed > 374 ? 2 : healed > 199 ? 1 : 0;
}

void Chests::AddNewChestToInventory(const MatchObjectDefinition& kind) {
    for (int slot = 0; slot < SlotCount; ++slot) {
        if (GetState(slot) != VictoryChestState::Empty) continue;
        // Told before the slot is filled, so the new chest isn't in the count: the first one is
        // reported with 0 occupied slots.
        TellOfChest("received", kind.PrefabName, Chests::NumberOfOccupiedSlots());
        SlotAt(slot) = {kind.PrefabName, VGDate::UtcNow().FileTime()};
        UpdatedChests();
        return engine::Log::Info("[VELLGAMES] Victory Chest: Added chest");
    }
    GuiManager::ErrorMessage("Tried to add victory chest to inventory but it's full.");
}

// The tier is the index into the level's list. A list too short for it gives null, as does a name
// that isn't found.
static const MatchObjectDefinition* ChestOfTier(const std::vector<std::string>& chests) {
    const auto tier = std::size_t(Chests::GetCurrentTierIndex());
    return tier < chests.size() ? MatchObjectDefinition::Find(chests[tier]) : nullptr;
}
static const MatchObjectDefinition* DrawVictoryChest(const LevelData& level) {
    return ChestOfTier(Globals::Chance(Globals::k_rareEggChance) ? level.TimedChests_BigSize
                                                                 : level.TimedChests_BasicSize);
}
// Draws no chance, so it gives the same kind again as long as the tier stays the same; the drawn
// chest may still be the big one.
static const MatchObjectDefinition* UsualVictoryChest(const LevelData& level) {
    return ChestOfTier(level.TimedChests_BasicSize);
}
static void TellOfPurchase(const MatchObjectDefinition& kind) {
    TellOfChest("purchased", kind.PrefabName, Chests::NumberOfOccupiedSlots());
}
// A locked chest counts only while no other is unlocking, because StartUnlocking would refuse it.
static bool IsAnyToBeTapped() {
    return Chests::CountOf(VictoryChestState::Ready) > 0 ||
           (Chests::CanStartUnlocking() && Chests::CountOf(VictoryChestState::Locked) > 0);
}
static const VictoryGift s_victoryChest({.draw = DrawVictoryChest,
                                         .announce = UsualVictoryChest,
                                         .hasRoom = Chests::IsThereFreeSpace,
                                         .keep = Chests::AddNewChestToInventory,
                                         .tellOfPurchase = TellOfPurchase,
                                         .callsForPlayer = IsAnyToBeTapped});

// --- Opening ---

bool Chests::StartUnlocking(int slot) {
    // Only one chest may run at a time, and this check is what keeps it so;
    // GetChestCurrentlyUnlocking relies on it when it returns the first it finds.
    if (GetState(slot) != VictoryChestState::Locked || !CanStartUnlocking()) return false;
    SlotAt(slot).m_hasStartedUnlocking = true;
    // The flag and the time belong together: GetTimeLeft counts from this moment once the flag is
    // set.
    SlotAt(slot).m_timeUnlockStarted = VGDate::UtcNow().FileTime();
    VGSaveLoad::SavePlayerData();
    TellOfChest("unlock_started", GetKind(slot)->PrefabName, Chests::NumberOfOccupiedSlots());
    UpdatedChests();
    return true;
}

// The slot must hold a chest, as the kind is used without a check; both callers look at the state
// first. Name, count and time are read before giving, because the slot is empty by the time the
// event is sent.
static bool HandOut(int slot, const char* step, const Price& price) {
    const MatchObjectDefinition& kind = *Chests::GetKind(slot);
    const int occupiedSlots = Chests::NumberOfOccupiedSlots(),
              secondsLeft = int(Chests::GetTimeLeft(slot).TotalSeconds());
    const Goods chest{.objects = {kind.PrefabName},
                      .source = ItemSource::Untracked,
                      .isUnlocked = true,
                      .bubbleLabel = Game::InHomeCampArea() ? "" : "Script/Level_OrbChestLabel",
                      .bubbleSource = LootOrbSource::VictoryChest};
    const bool isGiven = chest.Give([&] {
        // Paying comes before emptying: when the player can't pay, the slot keeps its chest and
        // its running time.
        if (!price.TryPay()) return false;
        SlotAt(slot) = {k_emptySlot};
        return true;
    });
    if (!isGiven) return false;
    TellOfChest(step, kind.PrefabName, occupiedSlots, secondsLeft);
    Chests::UpdatedChests();
    return true;
}
bool Chests::CollectChest(int slot) {
    return GetState(slot) == VictoryChestState::Ready && HandOut(slot, "collected", {CurrencyID::Premium});
}
bool Chests::BuyChest(int slot) {
    const VictoryChestState state = GetState(slot);
    if (state != VictoryChestState::Locked && state != VictoryChestState::Unlocking) return false;
    const MatchObjectDefinition* kind = GetKind(slot);
    // The price is that of the kind, however little time is left. The kind can't be null here, as
    // neither of the two states is given without one.
    return HandOut(slot, "unlock_skipped",
                   {CurrencyID::Premium, kind->OnTapGemCost(), EnumEconSpendType::SPEEDUP, kind});
}

// --- Videos ---

engine::TimeSpan Chests::GetTimeSavedByVideo(int slot) {
    // The state is checked first because only then is there surely a kind to ask for its cost.
    if (GetState(slot) != VictoryChestState::Unlocking ||
        !W2EManager::Instance().IsW2EAvailable(W2EFeature::ChestRoom, GetKind(slot)->OnTapGemCost()))
        return {};
    constexpr int k_lengthOfVideo = 30; // none is offered that saves no more
    const int left = int(GetTimeLeft(slot).TotalSeconds());
    // With 3600 seconds left that a video cuts to 1800, it saves 1800. With 50 cut to 25 it would
    // save 25, which is below the limit, so the result is 0.
    const int saved = left - W2EManager::Instance().GetDiscountedTimeInSeconds(W2EFeature::ChestRoom, left);
    return saved <= k_lengthOfVideo ? engine::TimeSpan() : engine::TimeSpan::FromSeconds(saved);
}
void Chests::WatchVideo(int slot) {
    // The offer may have ended since the button was drawn. The news then makes the views draw
    // themselves again without it.
    if (GetTimeSavedByVideo(slot) <= engine::TimeSpan()) return UpdatedChests();
    const std::string chest = GetKind(slot)->PrefabName;
    TellOfChest("rewarded_click", chest, Chests::NumberOfOccupiedSlots());
    W2EManager::Instance().TryPlayW2EVideo(W2EFeature::ChestRoom, GetKind(slot)->OnTapGemCost(), [=] {
        if (GetState(slot) != VictoryChestState::Unlocking) return false; // it has opened meanwhile
        // Worked out anew, since the time went on while the video played.
        const int left = int(GetTimeLeft(slot).TotalSeconds());
        const int remaining = W2EManager::Instance().GetDiscountedTimeInSeconds(W2EFeature::ChestRoom, left);
        TellOfChest("rewarded_skip", chest, Chests::NumberOfOccupiedSlots(), left);
        // Moving the start back shortens the wait: with 3600 seconds left and 1800 to remain, it
        // begins 1800 seconds earlier. A negative saving counts as 0, so a video can't make the
        // wait longer.
        SlotAt(slot).m_timeUnlockStarted -=
            engine::TimeSpan::FromSeconds(std::max(left - remaining, 0)).Ticks();
        UpdatedChests();
        return true;
    });
}

void Chests::Update() {
    static int s_unlocking = -1;
    // Compares the slot that was unlocking at the last call with its state now, so the sound comes
    // once. A chest that was bought meanwhile is empty and stays silent, and so does one that was
    // already ready at the first call, when the slot is still -1.
    const int before = std::exchange(s_unlocking, GetChestCurrentlyUnlocking());
    if (before < 0 || GetState(before) != VictoryChestState::Ready) return;
    AudioManager::Play(SoundClipId::SFX_VictoryChest_TimerHitsZero);
    UpdatedChests();
}

// Set for the moment at which the running chest will be ready: the current time plus what is left.
// Without a running chest there is no reminder.
static const NotificationRule s_victoryChestReminder(60, [](auto& all) {
    const int slot = Chests::GetChestCurrentlyUnlocking();
    if (slot >= 0 && k_notificationExperiment->EnableHCRG9374notifications)
        all.push_back(
            {eVGNotificationCategory::VictoryChest, "ready", "Script/Notifications_VictoryChest",
             engine::Clock::UnixSeconds() + std::int64_t(Chests::GetTimeLeft(slot).TotalSeconds())});
});

} // namespace game
