#include "levels/map/Component_NGUI_LevelInfoPanel.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Boosts.h"
#include "data/Rarity.h"
#include "data/time/Timer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "levels/Level.h"
#include "levels/challenge/Component_NGUI_LevelTimer.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/VictoryGift.h"
#include "levels/goals/Goal.h"
#include "levels/map/WorldMapManager.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudFrame.h"
#include "ui/widgets/Component_NGUI_UITransition.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_LevelInfoPanel)

static bool IsUpright() {
    return engine::Screen::Height() > engine::Screen::Width();
}

// The groups whose place it takes.
static void MakeRoom(bool isWanted) {
    for (const HudGroup group : {HudGroup::Goals, HudGroup::Main}) HudFrame::Slide(group, isWanted);
    if (IsUpright() || !isWanted) HudFrame::Slide(HudGroup::People, isWanted);
}

void Component_NGUI_LevelInfoPanel::ShowForLevel(const std::string& levelID) {
    const LevelData* level = LevelDataManager::Find(levelID);
    if (!level) return;
    m_currentLevelID = levelID;
    UpdateLevelInfo(*level);
    MakeRoom(true);
    Transitioner->Show();
}
bool Component_NGUI_LevelInfoPanel::IsShowing() const {
    return Transitioner->IsShowing();
}
bool Component_NGUI_LevelInfoPanel::IsShowingFor(const std::string& levelID) const {
    return m_currentLevelID == levelID && IsShowing();
}
void Component_NGUI_LevelInfoPanel::Hide() {
    if (!IsShowing()) return;
    MakeRoom(false);
    Transitioner->Hide();
    if (WorldMapManager* map = WorldMapManager::Instance()) map->OnLevelInfoClosed();
}

float Component_NGUI_LevelInfoPanel::Width() const {
    if (IsUpright()) return 0;
    const auto* panel = engine::RectTransform::Of(Transitioner->Owner());
    return GuiManager::GuiPixelsToScreenPixels(panel->Width() - panel->AnchoredPosition().x);
}

void Component_NGUI_LevelInfoPanel::UpdateLevelInfo(const LevelData& level) {
    UIUtils::SafeSetText(Label_LevelName, level.NameOnMap());
    ShowRecords(level);
    ShowGoals(level);
    ShowRewards(level);
    ShowProgress(level);
    ShowWayIn(level);
}

// Of the game that waits there.
static int StarsSoFar(const LevelData& level) {
    if (level.IsChallenge || !VGSaveLoad::LevelSaveVersion(level.LevelID)) return 0;
    const auto saved = VGSaveLoad::LoadLevelData(level.LevelID);
    return saved
               ? int(std::ranges::count_if(level.ActiveStarGoals,
                                           [&](const Goal* goal) {
                                               const SaveData_Goal* was = saved->m_goals.Find(goal->LocalID);
                                               return was && was->m_completed;
                                           }))
               : 0;
}

void Component_NGUI_LevelInfoPanel::ShowRecords(const LevelData& level) {
    const int stars = level.IsAHomeArea ? 0 : level.StarsOnMap(),
              earned = level.IsAHomeArea ? 0 : std::max(level.DisplayStars(), StarsSoFar(level));
    for (int i = 0; i < int(Stars.size()); ++i) {
        engine::Picture* star = Stars[std::size_t(i)];
        UIUtils::SafeSetActive(star, i < stars);
        UIUtils::SafeSetSprite(star, engine::SpriteLibrary::Get(i < earned ? "ui_star" : "ui_star_empty"));
    }
    UIUtils::SafeSetSprite(
        TimeOrPowerIcon, engine::SpriteLibrary::Get(level.IsAHomeArea ? "icon_dragon_power" : "icon_clock"));
    const SaveData_HomeStats& camp = LevelDataManager::HomeStats;
    UIUtils::SafeSetText(Label_BestTime, level.IsAHomeArea ? Localization::Number(camp.m_dragonPower)
                                                           : Timer::GetDisplayString(level.BestTime, false));
    UIUtils::SafeSetText(Label_HighScore,
                         Localization::Number(level.IsAHomeArea ? camp.m_runningScore : level.HighScore));
    if (level.IsChallenge) // the time that there is
        UIUtils::SafeSetText(
            Label_BestTime, Component_NGUI_LevelTimer::FormatTimeSpan(level.GetChallengeData()->TimeLimit()));
    // Who is new here has no records yet.
    const bool hasRecords = level.IsAHomeArea ? Level::UnlockedAnyCamps : level.EverCompleted();
    for (const auto& label : {Label_BestTime, Label_HighScore})
        if (label)
            UIUtils::SafeSetActive(label->Owner()->Parent(),
                                   level.IsChallenge ? label == Label_BestTime : hasRecords);
}

void Component_NGUI_LevelInfoPanel::ShowGoals(const LevelData& level) {
    for (std::size_t i = 0; i < Goals.size(); ++i) {
        const Goal* goal = i < level.ActiveStarGoals.size() ? level.ActiveStarGoals[i] : nullptr;
        UIUtils::SafeSetActive(Goals[i], goal != nullptr);
        if (!goal || !Goals[i]) continue;
        UIUtils::SafeSetText(Goals[i]->GetInChildren<engine::Label>(true), goal->Text());
        auto* icon = Goals[i]->GetInChildren<Component_UGUI_DrawnObjectIcon>(true);
        if (icon && goal->HasIcon()) icon->CreateLayeredObject(goal->IconPrefabName, true);
        UIUtils::SafeSetActive(icon, goal->HasIcon());
    }
    if (!Goals.empty() && Goals[0])
        UIUtils::SafeSetActive(Goals[0]->Parent(), !level.ActiveStarGoals.empty());
}

static bool WasInCamp() {
    const SaveData_HomeStats& camp = LevelDataManager::HomeStats;
    return camp.m_healedLand + camp.m_unhealedLand > 0;
}

// In the order of their places; those in the middle come first.
std::vector<std::string> Component_NGUI_LevelInfoPanel::RewardsOf(const LevelData& level) {
    std::vector<std::string> rewards;
    const auto add = [&](const MatchObjectDefinition* reward) {
        if (reward) rewards.push_back(reward->PrefabName);
    };
    if (level.IsAHomeArea) {
        const SaveData_HomeStats& camp = LevelDataManager::HomeStats;
        for (const std::string& dragon : {camp.m_bestDragon2, camp.m_bestDragon1, camp.m_bestDragon3})
            if (!dragon.empty()) rewards.push_back(dragon);
        if (!WasInCamp()) rewards.assign(3, "Dragon_Crimson_0"); // they wait there
    } else if (level.IsChallenge) {
        for (const ChallengeLevelData& stage : level.ChallengeData) add(stage.Reward);
    } else if (LevelDataManager::UnlockedRewardsYet()) {
        add(level.FreeReward_Chance1);
        add(level.FreeRewardEgg);
        add(level.RareRewardEgg ? level.RareRewardEgg : level.FreeReward_Chance2);
        if (const VictoryGiftInfo* gift = VictoryGift::Get()) add(gift->announce(level));
    }
    return rewards;
}

// Where they are locked, it tells which level opens them: the lock alone would seem to be the level's.
static std::string CaptionOfRewards(const LevelData& level, const LevelData* opener) {
    if (level.IsAHomeArea)
        return Localization::Translate(WasInCamp() ? "Levels/Camp_Dragons" : "Levels/Camp_Eggs");
    if (!opener) return Localization::Translate("Script/Level_OrbRewardsLable");
    return opener == &level ? Localization::Translate("Levels/Rewards_Here")
                            : Localization::Translate("Levels/Rewards_Later", opener->NameOnMap());
}

static void ShowRarity(engine::Label* label, const std::string& reward) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(reward);
    const Rarity* rarity = kind ? kind->ItemRarity : nullptr;
    UIUtils::SafeSetText(label, rarity ? rarity->Name() : "");
    if (rarity) UIUtils::SafeSetColor(label, rarity->InkColor());
}

void Component_NGUI_LevelInfoPanel::ShowRewards(const LevelData& level) {
    const std::vector<std::string> rewards = RewardsOf(level);
    for (std::size_t i = 0; i < EggDrawnObjectIcons.size(); ++i) {
        Component_UGUI_DrawnObjectIcon* icon = EggDrawnObjectIcons[i];
        if (!icon) continue;
        UIUtils::SafeSetActive(icon->Owner()->Parent(), i < rewards.size());
        if (i < rewards.size()) icon->CreateLayeredObject(rewards[i], true);
        engine::Object* cell = icon->Owner()->Parent();
        ShowRarity(cell->Find("Rarity")->Get<engine::Label>(), i < rewards.size() ? rewards[i] : "");
        const bool isWon = level.IsChallenge && int(i) < level.TimesWon;
        UIUtils::SafeSetActive(cell->Find("Taken"), isWon);
        UIUtils::SafeSetText(
            cell->Find("Count")->Get<engine::Label>(),
            isWon ? Component_NGUI_LevelTimer::FormatTimeSpan(level.ChallengeData[i].TimeLimit()) : "");
    }
    const bool isLocked = rewards.empty() && level.FreeRewardEgg && !LevelDataManager::UnlockedRewardsYet();
    const LevelData* opener =
        isLocked ? LevelDataManager::Find(LevelDataManager::k_firstWithRewards) : nullptr;
    UIUtils::SafeSetActive(RewardsLockIconObj, isLocked && &level != opener);
    if (!Obj_LabelRewards) return;
    const bool hasAny = !rewards.empty() || isLocked;
    UIUtils::SafeSetActive(Obj_LabelRewards, hasAny && (level.IsALevel() || level.IsAHomeArea));
    UIUtils::SafeSetActive(Obj_LabelRewards->Parent(), hasAny);
    UIUtils::SafeSetText(Obj_LabelRewards->Get<engine::Label>(), CaptionOfRewards(level, opener));
}

void Component_NGUI_LevelInfoPanel::ShowProgress(const LevelData& level) {
    const SaveData_HomeStats& camp = LevelDataManager::HomeStats;
    const int land = camp.m_healedLand + camp.m_unhealedLand;
    UIUtils::SafeSetActive(Slot3Container, level.IsAHomeArea ? land > 0 : level.HasProgressRewards());
    if (level.IsAHomeArea && land > 0) {
        UIUtils::SafeSetText(Label_ItemsCollected, fmt::format("{} / {}", camp.m_healedLand, land));
        UIUtils::SafeSetSlider(Slot3ProgressSlider, float(camp.m_healedLand) / float(land));
        if (DrawnIcon3) DrawnIcon3->CreateLayeredObject("HomeInfo_HealLand", true);
    } else if (level.HasProgressRewards()) {
        const int wins = level.GetTotalWinsNeededForThisProgressReward();
        const char* unit = wins == 1 ? "Script/Level_Wins_Singular" : "Script/Level_Wins";
        UIUtils::SafeSetText(Label_ItemsCollected, fmt::format("{} / {} {}", level.TimesWonSinceLastReward,
                                                               wins, Localization::Translate(unit)));
        UIUtils::SafeSetSlider(Slot3ProgressSlider, level.GetProgressPercentToProgressReward());
        if (DrawnIcon3) DrawnIcon3->CreateLayeredObject(level.GetProgressRewardPrefabName(), true);
    }
}

void Component_NGUI_LevelInfoPanel::ShowWayIn(const LevelData& level) {
    UIUtils::SafeSetText(Label_PlayButtonText,
                         Localization::Translate(VGSaveLoad::LevelSaveVersion(level.LevelID)
                                                     ? "Script/Level_Continue"
                                                 : level.IsChallenge     ? "Script/Challenge_PlayChallenge"
                                                 : level.EverCompleted() ? "Script/Level_PlayAgain"
                                                                         : "Script/Level_Play"));
    const int cost = WorldMapManager::GetCost(level);
    UIUtils::SafeSetActive(EnergySpriteObj, cost > 0);
    UIUtils::SafeSetText(Label_EnergyCost, std::to_string(cost));
    const bool isDearer = cost > std::max(level.EnergyCost, 0);
    UIUtils::SafeSetActive(ReturnNote, isDearer);
    UIUtils::SafeSetActive(RaceNote, level.IsChallenge && level.TimesWon < int(level.ChallengeData.size()));
    if (isDearer) { // there isn't room for both
        UIUtils::SafeSetActive(Slot3Container, false);
        if (Obj_LabelRewards && RewardsOf(level).empty()) // it announced what stood there
            UIUtils::SafeSetActive(Obj_LabelRewards->Parent(), false);
    }
    constexpr SeasonQuestRewardType k_boost = SeasonQuestRewardType::EnergyBoost;
    const bool isBoosted = Boosts::AreShown() && Boosts::Of(k_boost) > 1;
    UIUtils::SafeSetActive(Container_EnergyBoost, isBoosted);
    if (isBoosted) UIUtils::SafeSetText(Label_EnergyBoost, Boosts::Text(k_boost));
}

int Component_NGUI_LevelInfoPanel::Price() const {
    const LevelData* level = LevelDataManager::Find(m_currentLevelID);
    return level ? WorldMapManager::GetCost(*level) : 0;
}

void Component_NGUI_LevelInfoPanel::LetTapPass() {
    m_guard.Begin();
}
void Component_NGUI_LevelInfoPanel::PlayLevelButtonClicked() {
    if (m_guard.IsOn()) return;
    if (m_currentLevelID.empty())
        return GuiManager::ErrorMessage(
            "Trying to enter level when LevelInfoPanel's current level ID is set to an empty string.");
    VGCloudSaveLogging::AddBreadcrumb("PlayLevelButtonClicked");
    WorldMapManager::Instance()->TryEnterLevelAndChargeProperEnergyCost(m_currentLevelID);
}

} // namespace game
