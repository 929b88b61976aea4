/*
 * Runs the chests that hold timed bundles and the starter pack: their clocks, their dialogs and
 * what falls out of them. The table at the end ties named calls of the objects to these functions.
 * A created chest gets a clock, which follows the sale through BundleService. A tap either opens
 * the chest, when its bundle is bought or has run out, or shows the purchase dialog. The gold
 * chest is free, starts the starter pack's time and is brought to a camp when its level loads.
 */
#include "features/shop/bundles/BundleChests.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/LootBundle.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "data/time/Timer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "features/shop/bundles/BundleService.h"
#include "features/shop/bundles/Modal_TimedBundle.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/gems/PurchaseEvents.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/GivenOnce.h"
#include "levels/Goods.h"
#include "levels/fog/FogMap.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_BundleClock)

void Component_BundleClock::Tick() {
    auto& chest = *Get<DrawnObject>();
    const BundleData* bundle = BundleService::ChestsBundle(chest);
    if (!chest.IsInitialized() || !chest.m_metaCell) return; // it lies in a bubble
    // Looked up anew on each tick, so a purchase or the end of the sale shows without anyone
    // telling the clock.
    const bool isForSale = bundle && BundleService::IsBundlePurchasable(*bundle);
    // Must come before the clock switches itself off below; afterwards no tick would be left to
    // remove the bar.
    if (!isForSale && m_meter) chest.DetachProgressBar();
    // Without a bundle, or once it is bought, nothing is left to count and the component stops
    // ticking. A bundle that merely ran out keeps its clock running.
    if (!bundle || BundleService::IsPurchased(*bundle)) return SetEnabled(false);
    const int seconds = int(BundleService::SecondsLeft(*bundle));
    // Ticks within the same second end here, so the text is rewritten, or the end reported, only
    // when the number of seconds changes.
    if (std::exchange(m_shownSeconds, seconds) == seconds) return;
    if (!isForSale) return BundleService::TellOfEnd(*bundle); // it goes on when the clock was wrong
    // The bar is attached when it is first needed; if that fails, the next change of the seconds
    // tries again.
    if (!m_meter) m_meter = chest.AttachProgressBar("NGUI_InWorld_TimedownMeter", true, -0.15f);
    if (!m_meter) return;
    m_meter->SetProgress(float(seconds / bundle->Seconds));
    m_meter->SetText(Timer::GetDisplayString(float(seconds), false));
}

static void ShowClock(DrawnObject* chest) {
    // A chest drawn as an icon gets no clock and starts no time.
    if (chest->IsIcon) return;
    const BundleData* bundle = BundleService::ChestsBundle(*chest);
    // One that no star brought is a gift of the makers: its time begins now.
    const bool isGift = bundle && bundle->CampStars == 0 && !bundle->IsStarterPack();
    // The gift is tested first so that the claim isn't used up by other chests. The claim succeeds
    // once per bundle id, so a second chest or a reload doesn't start the time again.
    if (isGift && GivenOnce::Claim("bundle:" + bundle->ID)) BundleService::StartBundleTimer(*bundle);
    // A chest from the save was already reported as visible, unless it has only now dropped out of
    // an instance's loot.
    const bool isNew = !chest->LoadedFromSave || chest->DroppedFromInstanceLoot;
    if (isNew && bundle && bundle->CampStars == 0 && BundleService::IsBundlePurchasable(*bundle))
        BundleService::SendTimedBundleEvent(*bundle, "visible"); // of the others the service tells
    chest->Owner()->GetOrAdd<Component_BundleClock>();
}

static void OpenWith(DrawnObject* chest, const BundleData& contents) {
    // The loot is laid in before the drop call at the end, which then finds it. Two items and 50
    // gems make two pieces of loot, while the gems are credited at once.
    for (const std::string& item : contents.Items)
        chest->CustomLootBundle().AddLoot(item, ItemSource::FromTimedBundle(contents.ID));
    if (contents.Gems > 0)
        Currencies::Credit(CurrencyID::Premium, contents.Gems, contents.GemsCountAs(), chest);
    CustomCalls::FindObjectCall("Drop_Loot_CustomLootOnly")(chest);
}

// Decides in this order: bought, the chest opens with its own contents; run out, it opens with the
// replacement bundle; otherwise the tap counts as a click and the dialog is shown.
static void OpenDialogForTimedBundleOrStarterPack(DrawnObject* chest) {
    const BundleData* bundle = BundleService::ChestsBundle(*chest);
    if (!bundle) return;
    if (BundleService::IsPurchased(*bundle)) return OpenWith(chest, *bundle);
    // The replacement is used only if it exists. Without it a bundle that can't be bought any more
    // still gets the dialog.
    if (const BundleData* rest = BundleService::GetBundle("starter_pack_expired_bundle");
        rest && !BundleService::IsBundlePurchasable(*bundle)) {
        VGServices::GetTimerService()->StopTimer(bundle->ID);
        return OpenWith(chest, *rest);
    }
    BundleService::SendTimedBundleEvent(*bundle, "click");
    // Only the starter pack reports to the funnel, with both steps at once, since the tap on the
    // chest also opens its offer.
    if (bundle->IsStarterPack())
        for (const char* step : {"itemClicked", "storeOpen"})
            PurchaseEvents::SendStoreFunnelIAPEvent("starter_pack", step, bundle->GetPack());
    chest->Deselect(); // so that the first tap after the purchase opens it
    PopupManager::Show(std::make_shared<ModalTimedBundleDefinition>(*bundle), PopupAdditionMode::STACK);
}

// A free chest that holds the one with the starter pack, whose time begins now.
static void OpenGoldChest(DrawnObject* chest) {
    // The starter pack's time starts even if this chest has no bundle of its own to give.
    if (const BundleData* starterPack = BundleService::GetBundle("starter_pack_bundle"))
        BundleService::StartBundleTimer(*starterPack);
    PurchaseEvents::SendStoreFunnelIAPEvent("starter_pack", "starterPackClicked",
                                            PremiumCurrencyPackDefinition::GetStarterPackDefinition());
    if (const BundleData* bundle = BundleService::ChestsBundle(*chest)) OpenWith(chest, *bundle);
}

// Counts the objects of a kind by its name; a name without a definition counts as 0 instead of
// failing.
static int CountKind(const char* name) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name);
    return kind ? int(DrawnObject::ObjectsOfKind(*kind).size()) : 0;
}

// It stands on the map of new camps. Those that were begun before get it once.
static void BringGoldChest(const SystemEvent&) {
    constexpr const char* k_mark = "gold_chest";
    const BundleData* starterPack = BundleService::GetBundle("starter_pack_bundle");
    // The mark is read here and claimed only on delivery, so a load that ends early leaves the
    // question open for the next one.
    if (!Game::InHomeCampArea() || !starterPack || GivenOnce::Has(k_mark)) return;
    // A chest or vault on the board, or a bought starter pack, shows that the gift has been here
    // before.
    const bool cameEarlier =
        CountKind("Gold_Chest_1") + CountKind("Gold_Vault_1") > 0 || BundleService::IsPurchased(*starterPack);
    const FogMap* clouds = Board::Instance()->Fog();
    const bool isStillToCome = clouds && clouds->GetFogArea(FogGroupID::H); // it lies under the first ones
    Goods chest{.source = ItemSource::FromTimedBundle(starterPack->ID)};
    // In the other cases the list stays empty, but the goods still go to Give, whose callback
    // claims the mark.
    if (!cameEarlier && !isStillToCome) chest.objects = {"Gold_Chest_1"};
    chest.Give([] { return GivenOnce::Claim(k_mark); });
}
static const bool s_goldChestComes =
    (SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded, &BringGoldChest), true);

// The names are the keys by which objects find these functions, so renaming one here cuts its
// objects off. Chest and vault share the clock, and both dialog calls share one function that
// tells the bundles apart.
static const bool s_bundleChests[] = {
    CustomCalls::OnObject("Created_TimeBundleChest", ShowClock),
    CustomCalls::OnObject("Created_GoldVault_SetCustomLootContents", ShowClock),
    CustomCalls::OnObject("Created_GoldChest_SetCustomLootContents",
                          [](DrawnObject*) {}), // filled when it opens
    CustomCalls::OnObject("CustomCall_TimedBundleDialogOpen", OpenDialogForTimedBundleOrStarterPack),
    CustomCalls::OnObject("CustomCall_StarterPackDialogOpen", OpenDialogForTimedBundleOrStarterPack),
    CustomCalls::OnObject("CustomCall_StarterPackGoldChestOpen", OpenGoldChest)};

} // namespace game
