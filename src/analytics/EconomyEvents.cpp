/*
 * Builds the events about currency earned, currency spent and duplicates, and sends them through
 * SendEvent. The NameOf functions turn enum members into the words used in the events, and
 * AddItemFields describes the object concerned. The senders put together their own fields first,
 * then add the item's, so that each event has the same six item fields even when no object is
 * known.
 */
#include "analytics/EconomyEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "presentation/Localization.h"

using engine::ReplaceAll;

namespace game::VGAnalyticsHelper {
namespace {

// Several words differ from the member's name, such as "coin" for Emblems and "gem" for Premium. A
// currency without a case is still sent, with an empty name.
std::string NameOf(CurrencyID currency) {
    switch (currency) {
    case CurrencyID::Emblems:
        return "coin";
    case CurrencyID::Stone:
        return "stone";
    case CurrencyID::Premium:
        return "gem";
    case CurrencyID::Energy:
        return "energy";
    case CurrencyID::Life:
        return "hearts";
    case CurrencyID::Rewarded:
        return "rewarded";
    case CurrencyID::Dust:
        return "dragon_dust";
    default:
        return "";
    }
}

// The members' names in lower case, but for these.
std::string NameOf(EnumEconEarnType type) {
    switch (type) {
    case EnumEconEarnType::BUY_STONE:
        return "stone";
    case EnumEconEarnType::CRM_CODE_REDEEM:
        return "redeemed_code";
    // These have no word of their own: the event goes out with an empty type.
    case EnumEconEarnType::EVENT_OFFER:
    case EnumEconEarnType::SEASON_QUEST_REWARD:
    case EnumEconEarnType::REFUND:
        return "";
    // A new member needs no case, but its name in the code becomes part of the data. Renaming a
    // member that has no case changes what is sent.
    default:
        return engine::ToLower(engine::EnumName(type));
    }
}

// Works like the one for earning: the cases are the exceptions, the rest is the member's name in
// lower case.
std::string NameOf(EnumEconSpendType type) {
    switch (type) {
    case EnumEconSpendType::EVENT_FINAL_ITEM:
        return "final_item";
    case EnumEconSpendType::PLAY_SCORE_ATTACK:
        return "score_attack";
    case EnumEconSpendType::BOOSTER_PURCHASE:
        return "booster";
    case EnumEconSpendType::SPINNER_STANDARD:
        return "standard_spinner";
    case EnumEconSpendType::SPINNER_PREMIUM:
        return "premium_spinner";
    case EnumEconSpendType::BUY_WISHINGWELL:
        return "buy_wish";
    case EnumEconSpendType::BUY_ITEM_BOON:
        return "buy_boonitem";
    case EnumEconSpendType::BUY_ITEM_DH_DAILYDEALS:
        return "buy_dh_daily_deal";
    case EnumEconSpendType::BUY_ITEM_DH_GACHA:
        return "buy_dh_gacha";
    case EnumEconSpendType::FLY_BY_SHOP_SET_OFFER:
        return "parchute";
    case EnumEconSpendType::FLY_BY_SHOP_ITEM_OFFER:
        return "magic_merchant";
    case EnumEconSpendType::DC_REWARD:
        return "den_chest";
    case EnumEconSpendType::SKIP_SEASON_BEACON_MISSION:
        return "skip_beacon_mission_season";
    case EnumEconSpendType::DRAGON_SHRINE:
        return "purchase_dragon_shrine_chest";
    case EnumEconSpendType::SEASONAL_OFFER_PURCHASE:
        return "seasonal_offers";
    case EnumEconSpendType::BUY_BUNDLE:
    case EnumEconSpendType::EGG_BANK:
    case EnumEconSpendType::CODE_RETURN:
        return "";
    default:
        return engine::ToLower(engine::EnumName(type));
    }
}

// Sets the same six fields on either path, so a reader of the events needn't tell apart whether a
// definition was there.
void AddItemFields(EventFields& fields, const EconomyItem& item) {
    // Takes the finished values, so the names of the fields and the conversion to text stand in
    // one place for both paths.
    const auto add = [&fields](const std::string& name, int level, const std::string& family,
                               std::int64_t instance, const std::string& kind, int chainPosition) {
        fields.Set("item", name);
        fields.Set("item_level", std::to_string(level));
        fields.Set("item_fid", family);
        fields.Set("item_iid", std::to_string(instance));
        fields.Set("item_id", kind);
        fields.Set("item_co", std::to_string(chainPosition));
    };
    const MatchObjectDefinition* definition = item.definition;
    // Without a definition just the name and family given by the caller are known. The numbers
    // become -1, the instance included, whatever itemIID holds, and the kind is empty.
    if (!definition) return add(item.objectName, -1, item.objectFID, -1, "", -1);
    // The English name is taken so that one kind of object has one name whatever language is
    // played in. A key without a text gives an empty name.
    const std::string name = Localization::Exists(definition->m_locKey_Name)
                                 ? Localization::GetEnglish(definition->m_locKey_Name)
                                 : "";
    // Spaces are cut out, so "Big Tree" is sent as "BigTree". The family is the chain's key
    // itself, not its translation.
    add(ReplaceAll(name, " ", ""), definition->ItemLevel, ReplaceAll(definition->m_locKey_Chain, " ", ""),
        item.itemIID, definition->PrefabName, definition->ChainPosition);
}

} // namespace

void SendEconEarnEvent(CurrencyID currency, EnumEconEarnType type, const std::string& levelId,
                       const EconomyItem& item, int amount) {
    EventFields fields = {{"currency", NameOf(currency)},
                          {"type", NameOf(type)},
                          {"level", levelId},
                          {"amount", std::to_string(amount)}};
    AddItemFields(fields, item);
    SendEvent("econ_earn", fields);
}

void SendEconSpendEvent(CurrencyID currency, EnumEconSpendType type, const std::string& levelId,
                        const EconomyItem& item, int amount, const std::string& location) {
    EventFields fields = {{"currency", NameOf(currency)},
                          {"type", NameOf(type)},
                          {"level", levelId},
                          {"amount", std::to_string(amount)}};
    AddItemFields(fields, item);
    // Left out altogether when there is none, unlike the item fields, which are then sent empty or
    // as -1.
    if (!location.empty()) fields.Set("location", location);
    SendEvent("econ_spend", fields);
}

void SendProgressionDupeEvent(const std::string& step, const MatchObjectDefinition* item,
                              double cooldownSeconds, const std::string& levelId, int amount) {
    EventFields fields = {{"step", step}, {"cooldown", engine::ToText(cooldownSeconds)}, {"level", levelId}};
    // Only the kind is given, so item_iid is sent as -1. A null item is allowed and leaves the
    // name, family and kind empty.
    AddItemFields(fields, {.definition = item});
    fields.Set("amount", std::to_string(amount));
    SendEvent("progression_dupe_funnel", fields);
}

} // namespace game::VGAnalyticsHelper
