#include "features/shop/gems/PremiumCurrencyPackDefinition.h"

#include "config/HalcyraAppConfig.h"
#include "config/IABTestService.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Text.h"
#include "engine/json/PlainText.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"

#include <algorithm>
#include <fmt/ranges.h>

namespace game {

ENUM(Data_Catalog_Gems, int, Save_ID, Pack_ID, Tag, Type, GooglePlayID, AppleID, Amount, Subscription_Days,
     Limite_to_One_, Key___Sizzle, Icon_Prefab, Particle_on_Buy, Cost, Analytics_Name, Currency_Pack_,
     Bundle_Item_1, Bundle_Item_1_Count, Bundle_Item_2, Bundle_Item_2_Count, Bundle_Item_3,
     Bundle_Item_3_Count, Value_Sticker_Multiple)

using Column = Data_Catalog_Gems;
using Tags = std::vector<std::string>;

static bool HasTag(const Tags& tags, const std::string& tag) {
    return std::ranges::find(tags, tag) != tags.end();
}

static platform::StoreProductType PackTypeOf(const std::string& text) {
    using enum platform::StoreProductType;
    return text == "One Time" ? NonConsumable : text == "Subscription" ? Subscription : Consumable;
}

PremiumCurrencyPackDefinition::PremiumCurrencyPackDefinition(const ExcelRowData& row)
    : SaveID(row[Column::Save_ID].String()),
      PackID(row[Column::Pack_ID].String()),
      Tags(row.HasValue(Column::Tag) ? row[Column::Tag].StringArray() : game::Tags()),
      ProductType(PackTypeOf(row[Column::Type].String())),
      GooglePlayProductID(row[Column::GooglePlayID].String()),
      AppleProductID(row[Column::AppleID].String()),
      NumberOfGems(row[Column::Amount].Int32()),
      SubscriptionDays(row[Column::Subscription_Days].Int32()),
      LimitToOne(row[Column::Limite_to_One_].Bool()),
      SizzleTextLocKey(row[Column::Key___Sizzle].String()),
      IconPrefab(row[Column::Icon_Prefab].String()),
      ParticlesOnGotGemsDialog(row[Column::Particle_on_Buy].String()),
      Cost(row[Column::Cost].Float()),
      DebugAnalyticsStoreItemName(row[Column::Analytics_Name].String()),
      IsCurrencyPack(row[Column::Currency_Pack_].Bool()),
      ValueStampText(row[Column::Value_Sticker_Multiple].String()) {
    for (const Column item : {Column::Bundle_Item_1, Column::Bundle_Item_2, Column::Bundle_Item_3}) {
        const auto count = Column(int(item) + 1);
        if (row.HasValue(item))
            BundleItems.push_back({row[item].String(), row.HasValue(count) ? row[count].Int32() : 1});
    }
}

bool PremiumCurrencyPackDefinition::IsSeasonalOffer() const {
    return HasTag(Tags, "Seasonal_Offer");
}

// False: nothing is offered to a player with these tags.
static bool ReadPacks(const ExcelTextDataObject& table, const Tags& playerTags) {
    auto& packs = PremiumCurrencyPackDefinition::Definitions;
    packs.clear();
    for (const ExcelRowData& row : table.Rows) {
        if (!row.HasValue(Column::AppleID)) continue; // not on sale anywhere
        PremiumCurrencyPackDefinition pack(row);
        pack.IsOffered = VGIAPStoreHelper::IsValidTag(pack.Tags, playerTags);
        const auto same = std::ranges::find(packs, pack.PackID, &PremiumCurrencyPackDefinition::PackID);
        if (same == packs.end())
            packs.push_back(std::move(pack));
        else if (pack.IsOffered && !same->IsOffered) // variants of a pack: the first that this player sees
            *same = std::move(pack);
    }
    return std::ranges::any_of(packs, &PremiumCurrencyPackDefinition::IsOffered);
}

void PremiumCurrencyPackDefinition::LoadDefinitions() {
    Definitions.clear();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Catalog_Gems>();
    const game::Tags& playerTags = VGIAPStoreHelper::GetIapTags();
    if (!table || ReadPacks(*table, playerTags)) return;
    ErrorReporting::RecordException("UnknownTagException", "No pack has a tag of this player",
                                    {{"ab_iap_tags", fmt::format("{}", fmt::join(playerTags, ","))}});
    ReadPacks(*table, {"default"});
}

const PremiumCurrencyPackDefinition* PremiumCurrencyPackDefinition::GetDefinitionById(const std::string& id) {
    const auto found = std::ranges::find(Definitions, id, &PremiumCurrencyPackDefinition::PackID);
    return found == Definitions.end() ? nullptr : &*found;
}

const PremiumCurrencyPackDefinition* PremiumCurrencyPackDefinition::GetPremiumLand2Definition() {
    const int state = HalcyraAppConfig::PREMIUM_LAND_2_STATE();
    return GetDefinitionById(state == 3   ? "premium_land_2c"
                             : state == 1 ? "premium_land_2a"
                                          : "premium_land_2b");
}

void PremiumCurrencyPackDefinition::UpdateWithRemoteStoreData(
    const std::vector<platform::StoreProduct>& products) {
    for (const platform::StoreProduct& product : products) {
        const auto pack = std::ranges::find(Definitions, product.Definition.ProductId,
                                            &PremiumCurrencyPackDefinition::PackID);
        if (pack == Definitions.end()) continue;
        const std::string& price = product.LocalizedPriceString;
        pack->LocalizedCost = price.empty() ? "???" : price;
        pack->LocalizedProductName = product.LocalizedTitle;
    }
}

static Tags TagsOfTest() {
    ServiceLocator& services = ServiceLocator::Instance();
    const ABTestInstanceData* test = services.HasService<IABTestService>()
                                         ? services.GetService<IABTestService>().GetRegisteredTest()
                                         : nullptr;
    if (!test || !test->variantData.is_object()) return {};
    const std::string text = engine::PlainText(test->variantData.value("iap_tags", engine::Json()));
    return text.empty() ? Tags() : engine::Split(text, ',');
}
const Tags& VGIAPStoreHelper::GetIapTags() {
    static const Tags s_tags = TagsOfTest();
    return s_tags;
}

bool VGIAPStoreHelper::IsValidTag(const Tags& tags, const Tags& playerTags) {
    if (tags.empty()) return true;
    if (playerTags.empty()) return HasTag(tags, "default");
    return std::ranges::any_of(playerTags, [&](const std::string& tag) { return HasTag(tags, tag); });
}

} // namespace game
