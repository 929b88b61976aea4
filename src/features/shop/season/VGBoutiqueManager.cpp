/*
 * Brings a boutique's goods into the shop catalogue, loads the asset bundles they need, then
 * fetches its icon and promo picture. Prepare drives this whenever the experiment data changes,
 * and may be called at other times too, since goods are brought in only when the boutique's id
 * differs from the prepared one. The icon is the last key to opening: IsActive stays false without
 * it, even inside the configured dates. The loads finish later, so their callbacks compare the id
 * they began with to the present one before touching the shared state.
 */
#include "features/shop/season/VGBoutiqueManager.h"

#include "assets/IAssetBundleService.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/VGExperimentState.h"
#include "data/time/ITimerService.h"
#include "engine/base/Log.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/catalogue/ShopCandidates.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "net/ImageDownloader.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"

#include <fmt/ranges.h>

namespace game {

static std::string s_lastBoutique; // that the player has seen open
static const PlayerSection s_boutiqueSection("boutique", &SaveData_PlayerData::LastBoutiqueId,
                                             s_lastBoutique);

static struct {
    std::string prepared;                     // the id of the one whose goods are there
    ShopMenu_ItemDefinition::List goods = {}; // that it has brought itself
    engine::TexturePtr icon = {}, promo = {};
} s_boutique;

static const BoutiqueConfig& Config() {
    return k_boutiqueExperiment->config;
}
static std::int64_t BoutiqueNow() {
    const ITimerService* timers = VGServices::GetTimerService();
    return (timers ? timers->UtcNow() : engine::DateTime()).UnixSeconds();
}

// --- Goods ---

std::vector<std::string> VGBoutiqueManager::ShopTags() {
    // The fallback tag marks the goods brought here and is also what Prepare looks them up by, so
    // a config without tags still finds its own goods.
    return Config().Tags.empty() ? std::vector<std::string>{"__boutique_generated"} : Config().Tags;
}

static void AddToCatalogue(const ShopMenu_ItemDefinition_AXO& wanted) {
    // Order numbers below -1 are raised to -1: -5 becomes -1, while 3 stays 3.
    ShopMenu_ItemDefinition entry{.SaveID = wanted.SaveID,
                                  .ObjectDef = MatchObjectDefinition::Find(wanted.PrefabName),
                                  .Tags = VGBoutiqueManager::ShopTags(),
                                  .order = wanted.Order,
                                  .orderV2 = std::max(-1, wanted.OrderV2),
                                  .CurrencyType = wanted.CurrencyType,
                                  .BaseCost = wanted.BaseCost,
                                  .CategoryCostIncrement = wanted.CategoryCostIncrement,
                                  .CostIncrementCategory = wanted.CostIncrementCategory,
                                  .PermaCostIncrement = wanted.PermaCostIncrement,
                                  .PermaIncrementTag = wanted.PermaIncrementTag,
                                  .StarsToUnlock = wanted.StarsToUnlock,
                                  .RequireDiscoveryOf =
                                      MatchObjectDefinition::Find(wanted.RequireDiscoveryOf)};
    // Zero or less means not given in these three fields, and the entry then keeps its default
    // instead of getting, say, a cap of 0.
    if (wanted.CostCap > 0) entry.CostCap = wanted.CostCap;
    if (wanted.Limit > 0) entry.Limit = wanted.Limit;
    if (wanted.IconScaleFactor > 0) entry.IconScaleFactor = wanted.IconScaleFactor;
    // A cost of 0 is allowed, a negative one isn't. The entry is remembered in goods so that
    // Prepare can take it out again for the next boutique.
    if (entry.ObjectDef && !entry.SaveID.empty() && entry.BaseCost >= 0)
        s_boutique.goods.push_back(ShopMenu_ItemDefinition::TryAddToCatalog(std::move(entry)));
    else
        engine::Log::Error("The boutique has something that can't be sold: " + wanted.SaveID + ", " +
                           wanted.PrefabName);
}

// --- Pictures ---

static void Fetch(std::string path, engine::TexturePtr& into) {
    if (path.empty()) return;
    std::string server = Config().ProductionServerUrl;
    // The slash is dropped because one is added below: "host/" and "a.png" make "host/a.png". A
    // path that holds "://" is used as it stands.
    if (server.ends_with('/')) server.pop_back();
    const bool isWhole = path.find("://") != std::string::npos;
    const std::string url = isWhole ? path : server + "/" + path;
    auto picture = ImageDownloader::Instance().GetImage(url);
    // The target is captured by reference, which works because both pictures live in a static. The
    // id is captured by value, to be compared with whatever is prepared when the picture arrives.
    picture.OnSettled([picture, url, &into, boutique = s_boutique.prepared] {
        if (boutique != s_boutique.prepared) return; // another one has opened since
        into = picture.IsRejected() ? nullptr : picture.Value();
        // Only the icon decides whether the boutique can open, so the promo picture raises no
        // event. The event also follows a failed icon, with the icon left null.
        if (&into != &s_boutique.icon) return;
        if (!into) engine::Log::Error("Failed to download icon, url=" + url); // it stays closed
        SystemEventManager::Instance().RaiseEvent(SystemEventType::BoutiqueInitialized);
    });
}

// Its goods may come in bundles. Without them it stays closed.
static void FetchPictures(const ShopMenu_ItemDefinition::List& goods) {
    IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    std::vector<std::string> needed;
    for (const ShopMenu_ItemDefinition* entry : goods)
        if (const auto bundle =
                bundles ? bundles->GetBundleForAsset(entry->ObjectDef->PrefabName) : std::nullopt)
            needed.push_back(*bundle);
    const auto open = [boutique = s_boutique.prepared](const LoadedBundles&, const std::string& error) {
        if (boutique != s_boutique.prepared) return; // another one has opened since
        if (!error.empty()) return engine::Log::Error("The boutique's goods didn't come: " + error);
        Fetch(Config().IconUrl, s_boutique.icon);
        Fetch(Config().PromoImageUrl, s_boutique.promo);
    };
    // Without a bundle service the list stays empty, so the other branch never meets a null one.
    // Nothing to load means the pictures are fetched straight away.
    if (needed.empty())
        open({}, "");
    else
        bundles->LoadAssetBundlesAsync(needed, {}, open, BundlePriority::Medium);
}

// --- Opening ---

// Each new boutique sells its limited things again.
static void GreetNewBoutique() {
    // Until the icon has come this returns, and a later Prepare does the greeting.
    if (!VGBoutiqueManager::IsActive() || Config().BoutiqueId == s_lastBoutique) return;
    // The id and the forgotten purchases belong together: once the id is stored, the check above
    // stops any second attempt to clear the limits.
    VGSaveLoad::InOneStep([] {
        s_lastBoutique = Config().BoutiqueId;
        for (const ShopMenu_ItemDefinition* entry :
             GetCandidateShopItemDefinitions(ShopButtonID::BoutiqueShop))
            ShopSaveManager::ForgetLimitedPurchases(entry->ObjectDef->PrefabName);
        return true;
    });
    // Raised after the step, so listeners find the new id and the cleared limits already in place.
    SystemEventManager::Instance().RaiseEvent(SystemEventType::BoutiqueActiveIdChanged);
}

void VGBoutiqueManager::Prepare() {
    if (!Game::InHomeCampArea() || Config().IconUrl.empty()) return;
    if (s_boutique.prepared != Config().BoutiqueId) {
        // This must come before the reset below, which empties the only list of what was added.
        ShopMenu_ItemDefinition::TakeFromCatalog(s_boutique.goods); // they had their prices
        // The reset also drops the old pictures, which closes the boutique until its own icon
        // comes. The new id has to be set before any fetch, as the callbacks compare against it.
        s_boutique = {.prepared = Config().BoutiqueId};
        for (const ShopMenu_ItemDefinition_AXO& entry : Config().Catalog) AddToCatalogue(entry);
        for (const std::string& tag : ShopTags())
            if (ShopMenu_ItemDefinition::WithTag(tag).empty())
                engine::Log::Error("Boutique shop tag not found in item definitions: " + tag);
        const auto goods = GetCandidateShopItemDefinitions(ShopButtonID::BoutiqueShop);
        // The id stays marked as prepared, so this isn't tried again for the same boutique. With
        // no icon fetched, it remains closed.
        if (goods.empty())
            return engine::Log::Error("Boutique shop loaded without any items, so it is disabled. tags=" +
                                      fmt::format("{}", fmt::join(ShopTags(), ",")));
        FetchPictures(goods);
    }
    // Reached for an already prepared boutique too, which is how one whose icon came late gets
    // greeted.
    GreetNewBoutique();
}
static const bool s_boutiqueNews = (VGExperimentState::DataRegenerated += VGBoutiqueManager::Prepare, true);

bool VGBoutiqueManager::IsActive() {
    const std::int64_t now = BoutiqueNow();
    return s_boutique.icon && Config().StartDateTimestamp < now && now < Config().EndDateTimestamp;
}
// Gives 0 before the start and after the end, never a negative number.
double VGBoutiqueManager::SecondsLeft() {
    return IsActive() ? double(Config().EndDateTimestamp - BoutiqueNow()) : 0;
}
engine::TexturePtr VGBoutiqueManager::Icon() {
    return s_boutique.icon;
}
// May be null while the boutique is open, since nothing waits for this picture.
engine::TexturePtr VGBoutiqueManager::PromoImage() {
    return s_boutique.promo;
}

} // namespace game
