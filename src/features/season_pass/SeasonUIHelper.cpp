/*
 * Turns season data into what the windows print and draw: boost figures, text keys, reward names
 * and icon names. These functions keep no state; FormatBoost reads the current multiplier and
 * leaves the wording to FormatBoostValue. During static initialisation the code also fills two
 * hooks of BeaconHooks, through which the season can be asked for and opened.
 */
#include "features/season_pass/SeasonUIHelper.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/TextFormat.h"
#include "features/beacons/BeaconHooks.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/views/ModalRoyalPass.h"
#include "texts/Localization.h"
#include "ui/popups/PopupManager.h"

namespace game {

using enum SeasonQuestRewardType;

std::string SeasonUIHelper::FormatBoostValue(SeasonQuestRewardType type, int percent) {
    if (type != StorageBoost) return engine::FormatText("+{0}%", percent);
    // Whole factors go without a decimal: 200 gives "x2", while 150 gives "x1.5".
    return percent % 100 == 0 ? engine::FormatText("x{0}", percent / 100)
                              : engine::FormatText("x{0:0.0}", float(percent) / 100);
}
std::string SeasonUIHelper::FormatBoost(SeasonQuestRewardType type) {
    const int percent = RoyalPassManager::GetBoostMultiplier(type);
    // The multiplier for storage is what comes on top, so 50 becomes 150 and reads "x1.5"; a speed
    // boost of 25 stays 25 and reads "+25%".
    return FormatBoostValue(type, type == StorageBoost ? 100 + percent : percent);
}

const char* SeasonUIHelper::BoostTitle(SeasonQuestRewardType type) {
    // Types other than speed and energy fall through to the storage texts, here and in
    // BoostDescription.
    return type == SpeedBoost    ? "Script/Season_Tooltip_Speedboost"
           : type == EnergyBoost ? "Script/Season_Tooltip_Chaliceboost"
                                 : "Script/Season_Tooltip_Doublestorage";
}
const char* SeasonUIHelper::BoostDescription(SeasonQuestRewardType type) {
    return type == SpeedBoost    ? "Script/Season_Tooltip_Speeddesc"
           : type == EnergyBoost ? "Script/Season_Tooltip_Compassdesc"
                                 : "Script/Season_Tooltip_Storagedesc";
}

std::string SeasonUIHelper::NameOf(const SeasonQuestRewardData& reward) {
    if (reward.Type == Coin) return Localization::Translate("Script/Currency_Coins_Plural");
    if (reward.Type == Stone) return Localization::Translate("Script/Currency_Stone_Plural");
    if (reward.Type == Gem) return Localization::Translate("Script/Currency_Premium_Plural");
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(reward.Id);
    // An Id without a definition gives an empty name. The plural is for camp objects above one;
    // other types keep the singular whatever the amount.
    return !kind ? "" : reward.Type == CampObject && reward.Amount > 1 ? kind->NamePlural() : kind->Name();
}

std::string SeasonUIHelper::IconOf(const SeasonQuestData& quest) {
    // Asked before the type, so fallen stars get their star whatever the action is.
    if (quest.Category == CategoryID::NormalFallenStars) return "fallen_star_1";
    const bool isOfAnyKind = quest.Category == CategoryID::NONE || quest.Category == CategoryID::ANY;
    switch (quest.Type) {
    case GameActionTypeID::Match:
        return quest.Category == CategoryID::EggOrDragons ? "icon_dragon" : "flower_4";
    case GameActionTypeID::HarvestFrom:
        return isOfAnyKind ? "fruit_3" : "flower_4";
    case GameActionTypeID::HealLandCell:
    case GameActionTypeID::HaveHealedLand:
        return "icon_heart";
    case GameActionTypeID::KillZomblins:
        return "zomblin_1_head";
    case GameActionTypeID::Activate:
        return "icon_victory_chests";
    case GameActionTypeID::Create:
        return "icon_dragon";
    default:
        return "flower_4";
    }
}

void SeasonUIHelper::ShowSeason() {
    PopupManager::Show(std::make_shared<ModalRoyalPassDefinition>(), PopupAdditionMode::STACK);
}
// The bool is there so that the lambda runs once at start-up; its value is not read.
static const bool s_wayFromBeacons = [] {
    BeaconHooks::IsSeasonOpen = [] {
        return RoyalPassManager::IsSeasonVisible() && RoyalPassManager::IsFeatureUnlocked();
    };
    BeaconHooks::ShowSeason = SeasonUIHelper::ShowSeason;
    return true;
}();

} // namespace game
