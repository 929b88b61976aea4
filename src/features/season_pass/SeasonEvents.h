#pragma once

#include "features/season_pass/SeasonData.h"

namespace game {

// What the analytics hear of the season.
namespace SeasonEvents {

// "visible", "click", "offline", "over", "fail_no_dp", "confirm_cancel", or "fail" with the reason
void SendFunnel(const std::string& step, const std::string& failReason = {});
void TellFault(const std::string& reason);         // that there is no season; not twice in a row
void SendQuestProgress(int questId, int progress); // 0: begun, 1: done
void SendReward(int questId, const SeasonQuestRewardData& reward, bool isGold);
void SendPassPurchase();
void SendSeasonEnd();

} // namespace SeasonEvents
} // namespace game
