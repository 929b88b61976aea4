#pragma once

#include "engine/object/Ref.h"
#include "engine/ui/widgets/Label.h"
#include "features/season_pass/SeasonData.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

ENUM(RewardStatus, int, QuestNotReady = 0, QuestInProgress, CanClaimAfterGoldPassPurchase, CanClaim, Claimed)

// One reward of a quest. A tap claims it, or tells about it.
class RoyalPassQuestRewardItem : public engine::Component {
    COMPONENT(RoyalPassQuestRewardItem, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<engine::Label> Amount;
    engine::Ref<engine::Object> Next, Claim, Taken, Lock, Better;
    FIELDS(RoyalPassQuestRewardItem, Icon, Amount, Next, Claim, Taken, Lock, Better)

    void OnClick();
    void OnBetterClick(); // what it becomes when the beacon grows first
    METHODS(RoyalPassQuestRewardItem, OnClick, OnBetterClick)

    void Show(const SeasonQuestData& quest, bool isGold);

    static RewardStatus GetRewardStatus(int questId, bool isGold);
    // Of a boost, with all of its kind that come before.
    static int GetBoostBefore(const SeasonQuestData& quest, bool isGold);

private:
    void ClaimIt(const SeasonQuestData& quest) const;
    void TellAbout(const SeasonQuestData& quest) const;

    int m_questId = 0;
    bool m_isGold = false;
};

// A quest of the track with its two rewards.
class RoyalPassQuest : public engine::Component {
    COMPONENT(RoyalPassQuest, engine::Component)
public:
    engine::Ref<RoyalPassQuestRewardItem> GoldRewardItem, FreeRewardItem;
    FIELDS(RoyalPassQuest, GoldRewardItem, FreeRewardItem)

    void SetQuestData(const SeasonQuestData& quest);
};

} // namespace game
