// The buttons of the dragon house.
#include "analytics/VGAnalyticsHelper.h"
#include "data/currencies/Currencies.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseInventoryHUD.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DragonHouseMenu_Manager.h"
#include "features/dragon_house/DragonHouse_Component_Basket_HUD.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "features/dragon_house/HouseStorage.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/hud/HudFrame.h"

namespace game {

using Tab = DragonHouseMenu_Manager::TabType;

REGISTER_COMPONENT(DragonHouseInventoryHUD)
REGISTER_COMPONENT(DragonHouse_Component_Basket_HUD)

// --- The things ---

static bool HasHadSurprise() {
    // Several parts of the HUD hang on this flag: when the things button appears, which tab it
    // opens, and whether the dust tip and the arrow are shown.
    return DragonHouseManager::SaveData.Tutorial.DidPurchaseRiggedGacha;
}
// Without a config there is no threshold to compare with, so the answer is no.
static bool HasDustForSurprise() {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    return config &&
           Currencies::CanAfford(CurrencyID::Dust, config->Tutorial.InventoryVisibilityDustThreshold);
}

static const HudButton s_houseThingsButton(
    {.look = "hud/HouseThings",
     .group = HudGroup::Main,
     .order = 1,
     .places = {HudButtonInfo::InDragonHouseLevel},
     .applies =
         [] {
             // Any one of the three is enough. Having seen the tip keeps the button in place when
             // the dust is spent again before a surprise was bought.
             return HasHadSurprise() || HasDustForSurprise() ||
                    TomeTipManager::EverShown(GameTipTypeID::SD_HomeDustBunnies);
         },
     .badge = [] { return HudBadge{.count = DragonHouseMenu_Manager::GetTotalBadgeCount()}; },
     .clicked =
         [] {
             VGAnalyticsHelper::SendUIEvent_Revised("dh_inventory");
             // Until the first surprise is bought, the menu opens on the Gacha tab.
             DragonHouseMenu_Manager::OpenMenu(HasHadSurprise() ? Tab::NUM_BEHAVIORS : Tab::Gacha, false);
         }});

// Who has gathered enough dust for the first surprise is told so.
static void ExplainDust(const SystemEvent&) {
    // This runs on every currency change, so the cheap conditions come first: being in the house,
    // no surprise yet and enough dust for one.
    if (!Game::InADragonHouseArea() || HasHadSurprise() || !HasDustForSurprise()) return;
    // Enough dust is one of the conditions of the things button, so it may have to appear now.
    // This comes before the tutorial check because the button doesn't depend on tutorials.
    HudFrame::Refresh();
    if (!Game::TutorialOn) return;
    // The tip gets its countdown to the next bunny before it is shown. If it isn't found, there is
    // no countdown to set.
    if (const auto* tip = TomeTipManager::Tips.Find(engine::EnumName(GameTipTypeID::SD_HomeDustBunnies)))
        (*tip)->SecondsLeft = &DustBunnySpawnHandler::GetSecondsUntilNextSpawn;
    TomeTipManager::ShowGameTip(GameTipTypeID::SD_HomeDustBunnies);
}
// Subscribes while static objects are initialised; the bool merely gives the expression something
// to initialise.
static const bool s_explainsDust =
    (SystemEventManager::Instance().Subscribe(SystemEventType::CurrencyChanged, &ExplainDust), true);

void DragonHouseInventoryHUD::SetUpOnCreate() {
    SystemEventManager::Instance().Subscribe(SystemEventType::DragonHouseInventoryUpdated,
                                             {this, &DragonHouseInventoryHUD::OnInventoryUpdated});
}
// Must name the same object and method as SetUpOnCreate. A subscription left behind would call
// into a destroyed object.
void DragonHouseInventoryHUD::OnDestroyed() {
    SystemEventManager::Instance().Unsubscribe(SystemEventType::DragonHouseInventoryUpdated,
                                               {this, &DragonHouseInventoryHUD::OnInventoryUpdated});
}
void DragonHouseInventoryHUD::OnInventoryUpdated(const SystemEvent&) {
    // Several updates in quick succession share one punch, since a new one starts only when none
    // by that name is running.
    if (engine::Tween::CountNamed(Owner(), "PunchInventory") == 0)
        engine::Tween::PunchScale(Owner(), {0.5f, 0.5f}, 1.5f).Named("PunchInventory");
    HudFrame::Refresh();
}
// Checked on each tick, so the arrow goes away as soon as something is in the basket or the first
// surprise is bought.
void DragonHouseInventoryHUD::Tick() {
    UIUtils::SafeSetActive(_tutorialArrow.Get(),
                           !HasHadSurprise() && HouseStorage::GetBasketItemCount() == 0);
}

// --- The basket ---

static const HudButton s_houseBasketButton({.look = "hud/HouseBasket",
                                            .group = HudGroup::Main,
                                            .order = 2,
                                            .places = {HudButtonInfo::InDragonHouseLevel},
                                            .staysWhileDragging = true});

void DragonHouse_Component_Basket_HUD::Tick() {
    const int count = HouseStorage::GetBasketItemCount();
    // Stores the new count and compares it with the old one, so the basket is rebuilt only when
    // the number of things changes.
    if (std::exchange(m_shown, count) == count) return;
    const std::vector<SaveData_BoughtItem> things = HouseStorage::BasketItems();
    if (_basket) _basket->Show(things, things.size());
    // An emptied basket doesn't bounce, but one that has merely lost some things does.
    if (_basket && count > 0) _basket->Bounce();
    // A changed count makes the notice about a full board out of date.
    UIUtils::SafeSetActive(BasketTooltipContainer.Get(), false);
}

// An empty one leads to the shelves, from which things come into it.
void DragonHouse_Component_Basket_HUD::BT_BasketTap() {
    // The count is taken before flushing, and isAsBefore is worked out after it, so the comparison
    // shows whether anything came out. Going from 5 to 3 hides the tooltip, even if the board
    // became too full on the way. Staying at 5 shows it when the board is too full, and otherwise
    // opens the shelves.
    const int before = HouseStorage::GetBasketItemCount();
    const bool isTooFull = HouseStorage::FlushBasket() == DropLootResult::BoardTooFull,
               isAsBefore = HouseStorage::GetBasketItemCount() == before;
    if (isAsBefore && !isTooFull) // it is empty, or what waits there can't come out now
        return DragonHouseMenu_Manager::OpenMenu(Tab::Inventory, false);
    UIUtils::SafeSetActive(BasketTooltipContainer.Get(), isTooFull && isAsBefore);
}
void DragonHouse_Component_Basket_HUD::BT_BasketTooltipDismiss() {
    UIUtils::SafeSetActive(BasketTooltipContainer.Get(), false);
}

} // namespace game
