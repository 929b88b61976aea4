/*
 * Builds the analytics events for currency earned, currency spent and duplicates, and sends each
 * under its own event name. Currency and type are turned into text by the NameOf overloads, the
 * amount by std::to_string, and AddItemFields adds what concerns the item before SendEvent gets
 * the whole set. Nothing is kept between calls.
 */
#include "data/currencies/EconomyEvents.h"

#include "engine/base/NumberText.h"
#include "engine/base/Text.h"

namespace game::VGAnalyticsHelper {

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
    // NONE, the boosters and DragonMission_Energy end here; an event for them still goes out, with
    // an empty currency.
    default:
        return "";
    }
}

namespace {

// The members' names in lower case, but for these.
std::string NameOf(EnumEconEarnType type) {
    switch (type) {
    case EnumEconEarnType::BUY_STONE:
        return "stone";
    case EnumEconEarnType::CRM_CODE_REDEEM:
        return "redeemed_code";
    // These have no text of their own: the event is still sent, with an empty type.
    case EnumEconEarnType::EVENT_OFFER:
    case EnumEconEarnType::SEASON_QUEST_REWARD:
    case EnumEconEarnType::REFUND:
        return "";
    // COLLECT becomes "collect". A new member needs no case, but renaming one changes the value
    // that is sent.
    default:
        return engine::ToLower(engine::EnumName(type));
    }
}

// Works like the overload for earnings: the listed members have a fixed text that survives a
// renaming, the others take theirs from the enum, as BUY_ENERGY becomes "buy_energy".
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

} // namespace

void SendEconEarnEvent(CurrencyID currency, EnumEconEarnType type, const std::string& levelId,
                       const EventItem& item, int amount) {
    EventFields fields = {{"currency", NameOf(currency)},
                          {"type", NameOf(type)},
                          {"level", levelId},
                          {"amount", std::to_string(amount)}};
    AddItemFields(fields, item);
    SendEvent("econ_earn", fields);
}

void SendEconSpendEvent(CurrencyID currency, EnumEconSpendType type, const std::string& levelId,
                        const EventItem& item, int amount, const std::string& location) {
    EventFields fields = {{"currency", NameOf(currency)},
                          {"type", NameOf(type)},
                          {"level", levelId},
                          {"amount", std::to_string(amount)}};
    AddItemFields(fields, item);
    // An event without a location lacks the field altogether instead of carrying an empty one.
    if (!location.empty()) fields.Set("location", location);
    SendEvent("econ_spend", fields);
}

void SendProgressionDupeEvent(const std::string& step, const MatchObjectDefinition* item,
                              double cooldownSeconds, const std::string& levelId, int amount) {
    EventFields fields = {{"step", step}, {"cooldown", engine::ToText(cooldownSeconds)}, {"level", levelId}};
    // Only the kind of item is passed in, not one particular object, so the instance id is 0.
    AddItemFields(fields, {.definition = item, .itemIID = 0});
    // The -1 for a duplicate that wasn't bought is sent as it is.
    fields.Set("amount", std::to_string(amount));
    SendEvent("progression_dupe_funnel", fields);
}

} // namespace game::VGAnalyticsHelper
