#pragma once

#include "board/GameActionHandler.h"
#include "board/objects/kinds/CategoryID.h"
#include "config/ExperimentData.h"
#include "data/Boosts.h"
#include "engine/base/DateTime.h"
#include "features/shop/catalogue/VGShopOrderOverrideManager.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

struct SeasonQuestRewardData {
    std::string Id;          // a kind of objects: the reward itself, or what stands for it
    std::string Description; // a term
    SeasonQuestRewardType Type = SeasonQuestRewardType::CampObject;
    int Amount = 0; // objects, currency, or percent of a boost
    FIELDS_NAMED(SeasonQuestRewardData, (Id, "id"), (Description, "description"), (Type, "type"),
                 (Amount, "amount"))

    bool IsBoost() const { return Type >= SeasonQuestRewardType::SpeedBoost; }
    bool IsSameAs(const SeasonQuestRewardData& other) const {
        return Id == other.Id && Amount == other.Amount;
    }
};

struct SeasonQuestFastFinishData {
    int Cost = 0;          // gems
    float MaxDiscount = 0; // for what is done already: 0.6 takes off 60 percent at most
    FIELDS_NAMED(SeasonQuestFastFinishData, (Cost, "cost"), (MaxDiscount, "max_discount"))
};

struct SeasonQuestData {
    int Id = 0; // from 1, in order; 0: it can't be read
    std::string Name, Description;
    int Target = 0;
    GameActionTypeID Type = GameActionTypeID::None; // None: whatever the player does
    CategoryID Category = CategoryID::NONE;         // of the object; ANY: some object, NONE: also without one
    SeasonQuestRewardData FreeReward, RoyalReward;
    std::vector<SeasonQuestRewardData> FreeRewardPerLevel, RoyalRewardPerLevel; // of the season's beacon
    SeasonQuestFastFinishData FastFinish;
    std::int64_t UnlockTimestamp = 0, GoldPassUnlockTimestamp = 0; // Unix seconds
    FIELDS_NAMED(SeasonQuestData, (Id, "id"), (Name, "name"), (Description, "description"),
                 (Target, "target"), (Type, "type"), (Category, "category"), (FreeReward, "free_reward"),
                 (RoyalReward, "royal_reward"), (FreeRewardPerLevel, "free_reward_per_level"),
                 (RoyalRewardPerLevel, "royal_reward_per_level"), (FastFinish, "fast_finish"),
                 (UnlockTimestamp, "unlock_timestamp"), (GoldPassUnlockTimestamp, "unlock_timestamp_payers"))

    // What it brings with the beacon as it was when the reward was claimed, or as it is now.
    const SeasonQuestRewardData& GetReward(bool isGold) const;
    // The same, if the beacon were one level higher; null when that changes nothing.
    const SeasonQuestRewardData* GetBetterReward(bool isGold) const;
    engine::DateTime GetUnlockDate(bool hasGoldPass) const;
    std::string Words() const; // "Merge 20 times"

private:
    const std::vector<SeasonQuestRewardData>& PerLevel(bool isGold) const {
        return isGold ? RoyalRewardPerLevel : FreeRewardPerLevel;
    }
};

// By their places. One that can't be read is empty, so those after it keep their numbers.
struct SeasonQuests : std::vector<SeasonQuestData> {};
void ReadJson(const engine::Json& json, SeasonQuests& quests);
void WriteJson(engine::Json& json, const SeasonQuests& quests);

struct SeasonPurchaseInfoTextData {
    std::string Text, ReplaceWith;
    FIELDS_NAMED(SeasonPurchaseInfoTextData, (Text, "text"), (ReplaceWith, "replace_with"))

    std::string GetFormattedText() const;
};

// What the gold pass offers.
struct SeasonPurchaseInfoData {
    SeasonPurchaseInfoTextData Header, Description;
    std::string QuestPurchaseDetails, ImagePrefab;
    int BaseSpeedBoost = 0, BaseChaliceBoost = 0, BaseStorageBoost = 0; // percent
    FIELDS_NAMED(SeasonPurchaseInfoData, (Header, "header"), (Description, "description"),
                 (QuestPurchaseDetails, "quest_purchase_details"), (ImagePrefab, "image_prefab"),
                 (BaseSpeedBoost, "base_speed_boost"), (BaseChaliceBoost, "base_chalice_boost"),
                 (BaseStorageBoost, "base_storage_boost"))

    int GetBaseBoost(SeasonQuestRewardType type) const;
};

struct RoyalPassConfig {
    std::string Id, Name;
    std::int64_t Start = 0, End = 0;                                  // Unix seconds
    int DragonPowerThreshold = 0;                                     // opens the season,
    int DragonPowerTeaserThreshold = 0, DragonPowerIconThreshold = 0; // announces it, and shows its button
    // Templates of pictures.
    std::string GoldIcon, FreeIcon, BigImage, SmallImage, SeasonDragon, SeasonDragonImage,
        MainBackgroundImage;
    SeasonPurchaseInfoData PurchaseInfo;
    FIELDS_NAMED(RoyalPassConfig, (Id, "id"), (Name, "name"), (Start, "start"), (End, "end"),
                 (DragonPowerThreshold, "dragon_power_threshold"),
                 (DragonPowerTeaserThreshold, "dragon_power_teaser_threshold"),
                 (DragonPowerIconThreshold, "dragon_power_icon_threshold"), (GoldIcon, "gold_icon_prefab"),
                 (FreeIcon, "free_icon_prefab"), (BigImage, "big_image_prefab"),
                 (SmallImage, "small_image_prefab"), (SeasonDragon, "season_dragon_prefab"),
                 (SeasonDragonImage, "season_dragon_image_prefab"),
                 (MainBackgroundImage, "main_background_prefab"), (PurchaseInfo, "purchase_info"))

    std::string LocalizedName() const;
};

struct RoyalPassExperimentData {
    RoyalPassConfig Config;
    SeasonQuests Quests;
    std::optional<VGShopOrderOverrideResponse> ShopOrderOverride;
    FIELDS_NAMED(RoyalPassExperimentData, (Config, "config"), (Quests, "quests"),
                 (ShopOrderOverride, "shop_order_override"))
};
inline ExperimentData<RoyalPassExperimentData> k_royalPassExperiment("hc_royal_pass");

} // namespace game
