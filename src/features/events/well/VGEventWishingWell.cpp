/*
 * Keeps the payments and the running wish in the save record of the current event. PayCoins,
 * PayGems and Choose all go through Pay, which adds to the coins noted there. Once these reach the
 * price a wish is owed, and Pay refuses more until Begin has taken the price off. BeginOwedWish
 * picks the goal and its end and hands them to Begin, which can also be called directly with a
 * goal chosen elsewhere.
 */
#include "features/events/well/VGEventWishingWell.h"

#include "board/grid/Board.h"
#include "data/time/VGDate.h"
#include "features/events/VGEventManager.h"
#include "levels/Goods.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>

namespace game::VGEventWishingWell {

using Events = VGEventManager;

// The pointer leads to the well but shares ownership of the whole event, so the config stays alive
// as long as somebody holds it. ActiveGoal passes this on to its GoalPtr.
ConfigPtr CurrentConfig() {
    const EventPtr event = Events::GetCurrentEvent();
    return event && event->HasWishingWell() ? ConfigPtr(event, &*event->Custom().wishingWell) : nullptr;
}

// Negative once the wish is over. Without a record or a wish the end is 0, the start of Unix time,
// which gives a large negative span, so callers need no extra test.
engine::TimeSpan TimeLeft() {
    const SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent();
    const std::int64_t end = record ? record->m_denEventCustomLong : 0;
    return engine::DateTime::FromUnixSeconds(end) - VGDate::ServerUtcNow();
}
GoalPtr ActiveGoal() {
    const ConfigPtr well = CurrentConfig();
    const SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent();
    if (!well || !record || TimeLeft() < engine::TimeSpan()) return nullptr;
    // An id that the event's document doesn't contain gives null, even if time is left.
    const GoalConfig* goal = well->TryGetGoalConfig(record->m_denEventCustomString);
    return goal ? GoalPtr(well, goal) : nullptr;
}

// --- Paying ---

int CoinsPaid() {
    const SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent();
    return record ? record->m_denEventCustomInt : 0;
}
bool IsWishOwed() {
    const ConfigPtr well = CurrentConfig();
    return well && CoinsPaid() >= well->WishCostItemCount;
}

static bool Pay(const std::function<int(const Config&)>& take, const std::string& chosenGoal = {}) {
    const ConfigPtr well = CurrentConfig();
    if (!well || !Events::HasPermission() || IsWishOwed()) return false; // else nobody would grant it
    return VGSaveLoad::InOneStep([&] {
        // take runs inside the step, so what it removes and the coins noted for it belong
        // together. If it takes nothing, the record stays untouched.
        const int coins = take(*well);
        if (coins <= 0) return false;
        SaveData_Event& record = *Events::GetEventSaveDataForCurrentEvent();
        record.m_denEventCustomInt += coins;
        // Written by every payment, so coins and gems clear an earlier choice. Once the wish is
        // owed no further payment gets here, and the choice stands until Begin.
        record.m_chosenWish = chosenGoal;
        return true;
    });
}
bool PayCoins(const Take& take) {
    return Pay([&](const Config& well) { return std::min(take(), well.WishCostItemCount - CoinsPaid()); });
}
// Adds the full price on top of coins already paid. With a price of 10 and 4 paid the record holds
// 14, and Begin leaves the 4 for the next wish. Choose does the same for a frog.
bool PayGems() {
    return Pay([](const Config& well) {
        const Price price{CurrencyID::Premium, well.WishCostGems, EnumEconSpendType::BUY_WISHINGWELL};
        return price.TryPay() ? well.WishCostItemCount : 0;
    });
}
bool Choose(const std::string& goalId, const Take& takeFrog) {
    return Pay([&](const Config& well) { return takeFrog() > 0 ? well.WishCostItemCount : 0; }, goalId);
}

// --- The next wish ---

Payment Owed(const SaveData_Event& record) {
    return {record.m_denEventCustomInt, record.m_chosenWish};
}

// Takes the chosen goal if the document has it, else draws one other than the last, else uses the
// first in the list, so Goals must not be empty. Without a board the healed land counts as 0. A
// Duration of 600 at server time 1000 ends the wish at 1600.
void BeginOwedWish() {
    const ConfigPtr well = CurrentConfig();
    SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent();
    if (!IsWishOwed() || !record) return;
    const Board* board = Board::Instance();
    const GoalConfig* goal = well->TryGetGoalConfig(record->m_chosenWish);
    if (!goal)
        goal = well->TryChooseNewWishingWellGoal(board ? board->GetHealedCellCount() : 0,
                                                 record->m_eventProgress, {record->m_denEventCustomString});
    if (!goal) goal = &well->Goals.front();
    Begin(*record, goal->GoalId, VGDate::ServerUtcNow().UnixSeconds() + goal->Duration);
}
// The record must be that of the current event, because IsWishOwed reads that one. The price comes
// off only if it is covered, so the count can't go below 0. As at most one full price is added to
// an incomplete sum, no second wish is owed afterwards: with a price of 10, 9 + 10 = 19 leaves 9.
void Begin(SaveData_Event& record, const std::string& goalId, std::int64_t end) {
    record.m_denEventCustomString = goalId;
    record.m_denEventCustomLong = end;
    // Coins beyond its price, which gems or a frog paid, stay for the next one.
    if (IsWishOwed()) record.m_denEventCustomInt -= CurrentConfig()->WishCostItemCount;
    record.m_chosenWish.clear();
    ++record.m_denEventSubscore;
    // Points and flag start afresh, so that the banner after this wish tells of its own points
    // only.
    record.m_pointsThisBoon = 0;
    record.m_bannerShownFlag = false;
}

} // namespace game::VGEventWishingWell
