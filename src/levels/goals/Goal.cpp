#include "levels/goals/Goal.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/grid/Board.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/base/Text.h"
#include "framework/events/SystemEventManager.h"
#include "framework/events/SystemEventsDataModels.h"
#include "framework/services/GameStatsService.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/GoalManager.h"
#include "levels/goals/PurpleStarManager.h"
#include "save/records/board/SaveData_Goal.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::ReplaceAll;

std::string Goal::TextOf(const std::string& term) const {
    if (term.empty()) return {};
    const std::string once = term + "_One"; // "1 times" is no language
    std::string text =
        Localization::Translate(TimesToComplete == 1 && Localization::Exists(once) ? once : term);
    if (const MatchObjectDefinition* object = MatchObjectDefinition::Find(PrefabName)) {
        text = ReplaceAll(std::move(text), "{NAME}", object->Name());
        text = ReplaceAll(std::move(text), "{PLURAL}", object->NamePlural());
        text = ReplaceAll(std::move(text), "{Lvl}",
                          Localization::Translate("Script/ObjectLevelLabel") + " " +
                              (object->HasVisibleLevel() ? std::to_string(object->VisibleLevel) : "?"));
    }
    text = ReplaceAll(std::move(text), "{#}", std::to_string(TimesToComplete));
    return ReplaceAll(std::move(text), "{DNW}", Localization::Translate("Script/Goal_DoesNotWork"));
}

std::string Goal::CountLabelText() const {
    return std::to_string(std::min(TimesDoneSoFar, TimesToComplete)) + " / " +
           std::to_string(TimesToComplete);
}

bool Goal::IsForPremiumLand() const {
    return GoalType == GameActionTypeID::PremiumLand || GoalType == GameActionTypeID::PremiumLand2 ||
           GoalType == GameActionTypeID::PremiumLand3;
}

int Goal::SkipCost(int gems, const std::string& levelID) {
    constexpr float LOW_COST_SKIP_CAMP_QUEST_MULTIPLIER = 0.2f;
    return levelID == Globals::k_homeLevelID
               ? int(std::lround(float(gems) * LOW_COST_SKIP_CAMP_QUEST_MULTIPLIER))
               : gems;
}

std::string Goal::ToString() const {
    return "Quest: Type=" + engine::EnumName(GoalType) + " > " + Text() + " on level " + LevelID;
}

int Goal::UIIndex() const {
    if (const std::vector<Goal*>* shown = GoalManager::StarGoals()) {
        const auto place = std::ranges::find(*shown, this);
        if (place != shown->end()) return int(place - shown->begin());
    }
    const Level* level = Game::CurrentLevel();
    GuiManager::ErrorMessage("Error trying to get Goal's UI Index. Current Level: " +
                             (level ? level->ID : "") + " Goal is in ActiveStarGoalsList: false");
    return 0;
}

Component_FogArea* Goal::FogArea() const {
    const Board* board = Board::Instance();
    return IsFogGoal() && board && board->Fog() ? board->Fog()->GetFogArea(FogGroup) : nullptr;
}

void Goal::CountChanged() {
    if (Component_FogArea* area = FogArea()) area->UpdateCountText();
}

void Goal::SatisfyOnce() {
    ++TimesDoneSoFar;
    CountChanged();
    TryComplete();
}

void Goal::SetSatisfactionCount(int count) {
    const int before = TimesDoneSoFar;
    if (count == before) return;
    TimesDoneSoFar = std::min(count, TimesToComplete);
    CountChanged();
    if (count > before) TryComplete();
}

void Goal::TryComplete() {
    if (Complete) return;
    const bool reached = TimesDoneSoFar >= TimesToComplete;
    if (reached && IsFogGoal()) {
        Complete = true;
        if (Component_FogArea* area = FogArea()) area->GoalComplete();
    } else if (reached) {
        constexpr float k_feedbackDelay = 1.5f;
        CompleteStarGoal(k_feedbackDelay, "completed");
    } else if (!IsFogGoal())
        SystemEventManager::Instance().RaiseEvent(SystemEventType::StarQuestProgress,
                                                  StarQuestProgress{UIIndex(), this});
}

void Goal::Skip(bool wasW2E) {
    TimesDoneSoFar = TimesToComplete;
    CompleteStarGoal(0, wasW2E ? "rewarded_skip" : "skipped");
}

// A chest is never changed for a star.
static std::string DrawReward(const Goal& goal) {
    const std::string usual = goal.GetNormalRewardPrefab();
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(usual);
    const bool mayBePurple = !kind || kind->HasCategory(CategoryID::NormalFallenStars);
    return mayBePurple && PurpleStarManager::CanCreatePurpleStar() ? PurpleStarManager::k_star : usual;
}

void Goal::CompleteStarGoal(float feedbackDelay, const char* how) {
    Complete = true;
    // After the goal has shown that it is done.
    if (const std::string reward = DrawReward(*this); MatchObjectDefinition::Find(reward))
        Game::CurrentLevel()->DropSoon(reward, ItemSource::FromGoal(LocalID), feedbackDelay + 1.5f);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::StarQuestComplete,
                                              StarQuestComplete{UIIndex(), this, feedbackDelay});
    VGAnalyticsHelper::SendQuestEvent(LevelID, LocalID, how);
}

// Those of levels count when the level is won.
static void TellOfCampStar(const SystemEvent&) {
    if (!Game::InHomeCampArea()) return;
    SystemEventManager::Instance().RaiseEvent(SystemEventType::TotalStarsChanged);
    if (IGameStatsService* stats = VGServices::GetGameStatsService())
        stats->Update(IGameStatsService::HomeTotalStar,
                      Game::CurrentLevel()->Data->GoalsCompleteInAllChains());
}
static const bool s_campStars =
    (SystemEventManager::Instance().Subscribe(SystemEventType::StarQuestComplete, TellOfCampStar), true);

void Goal::Reset() {
    TimesDoneSoFar = 0;
    Complete = EverViewed = false;
    CountChanged();
}

std::string Goal::GetNormalRewardPrefab() const {
    return OverrideReward.empty() ? Game::CurrentLevel()->Data->GoalRewardPrefab : OverrideReward;
}

SaveData_Goal Goal::GetSaveDataObject() const {
    return {LocalID, TimesDoneSoFar, Complete, EverViewed};
}
void Goal::InitFromSaveData(const SaveData_Goal& saved) {
    TimesDoneSoFar = std::max(saved.m_timesDoneSoFar, 0);
    Complete = saved.m_completed;
    // Who had done more than the goal asks for today finishes it with the next time.
    if (!Complete) TimesDoneSoFar = std::min(TimesDoneSoFar, std::max(TimesToComplete - 1, 0));
    EverViewed = saved.m_everViewed;
}

} // namespace game
