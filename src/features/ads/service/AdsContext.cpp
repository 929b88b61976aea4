/*
 * Fills the ads' configuration set and keeps the slot lists in it, regular and test ones under
 * separate keys. Fill and AppendTestSlots both add through AppendAdSlots, which keeps names unique
 * within one list; GetAdSlots hands a list out for reading.
 */
#include "features/ads/service/AdsContext.h"

#include "engine/json/JsonMapping.h"
#include "engine/store/Files.h"
#include "framework/services/Context.h"
#include "platform/Deployment.h"

#include <algorithm>

namespace game {

void AdsContext::Fill() {
    ContextBuilder::Create()
        .BeginContext(Name)
        .PutData(KeyARVOAppId, platform::DeploymentSetting("ADS_APP_ID", "local"))
        .PutData(KeyAdmobAppIdentifier, platform::DeploymentSetting("ADS_ADMOB_ID", "local"))
        .PutData(KeyApplovinSdkKey, platform::DeploymentSetting("ADS_APPLOVIN_KEY", "local"));
    AppendAdSlots(KeyAdSlots, {{AdType::RewardedAd, {{.AdSlot = "MOB_HALCYRA_RWD"}}}});
}

void AdsContext::AppendAdSlots(const char* key, const AdSlots& slots) {
    Context& context = Context::GetInstance();
    context.CreateContext(Name);
    std::shared_ptr<AdSlots> list = context.GetData(Name, key).AsShared<AdSlots>();
    // The list goes into the context while it is still empty. The slots are added below through
    // the same shared pointer, and later calls extend that object.
    if (!list) context.PutData(Name, key, list = std::make_shared<AdSlots>(), true);
    const auto isKnown = [&](const std::string& name) {
        return std::ranges::any_of(*list, [&](const auto& entry) {
            return std::ranges::find(entry.second, name, &AdSlotDefinition::AdSlot) != entry.second.end();
        });
    };
    // The check runs before each addition, so a name given twice in one call, even under two
    // types, is kept only the first time.
    for (const auto& [type, added] : slots)
        for (const AdSlotDefinition& slot : added)
            if (!isKnown(slot.AdSlot)) (*list)[type].push_back(slot);
}

const AdSlots* AdsContext::GetAdSlots(const char* key) {
    return Context::GetInstance().GetData(Name, key).AsShared<AdSlots>().get(); // which the context keeps
}

void AdsContext::AppendTestSlots() {
    using NamesByGroup = engine::OrderedMap<std::string, std::vector<std::string>>;
    const auto all = engine::FromJson<engine::OrderedMap<AdType, NamesByGroup>>(
        engine::ReadJsonFile(engine::Files::ContentFolder() / "data/Ads/TestSlots.json"));
    AdSlots slots;
    // Two names, a and b, under BannerAd and "gam" become two BannerAd slots, both with Group
    // "gam" and the default Weight of 1.
    for (const auto& [type, groups] : all)
        for (const auto& [group, names] : groups)
            for (const std::string& name : names) slots[type].push_back({name, group});
    AppendAdSlots(KeyTestAdSlots, slots);
}

} // namespace game
