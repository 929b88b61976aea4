// What the wallet asks the player: gems that are missing, energy that can be refilled.

#include "data/currencies/Currencies.h"

#include "analytics/Track.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/WaitsForEnergy.h"
#include "data/time/Timer.h"
#include "data/time/VGDate.h"
#include "data/views/Component_CurrencyBar.h"
#include "engine/object/Template.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/map/Component_NGUI_LevelInfoPanel.h"
#include "levels/map/WorldMapManager.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {
namespace {

using Message = ModalGeneric1ButtonDefinition::Presets;

void Stack(ModalDialogDefinitionPtr definition) {
    PopupManager::Show(std::move(definition), PopupAdditionMode::STACK);
}

// The price is that of the moment the dialog is built. Event_EnergyRefillPurchaseRequested works
// it out anew on confirmation, so the amount charged can differ from the one shown if energy came
// back meanwhile.
void OfferRefill(const std::string& title, const std::string& body, Action cancelled = {}) {
    Stack(ModalDialogDefinition::Presets::PurchaseConfirmation(
        title, body, CurrencyID::Premium, Currencies::CostToRefillEnergy(), true, nullptr, false,
        Currencies::Event_EnergyRefillPurchaseRequested, std::move(cancelled)));
}

// Only those on the world map who have a camp, and once a day: who tries again knows it.
void OfferCampInstead() {
    constexpr const char* k_dayOfOffer = "day_of_camp_offer";
    if (Game::IsChangingScenes) return;
    bool isAsked = false;
    // Listeners get the flag by reference. They are told even when no camp offer could follow,
    // because the checks for that come after.
    WaitsForEnergy(isAsked);
    if (isAsked || !Game::InWorld() || !Level::UnlockedAnyCamps ||
        VGServices::GetDB()->GetInt(k_dayOfOffer) == VGDate::Today())
        return;
    // The day is used up only once all the conditions hold, and before the player answers: whoever
    // declines isn't asked again until the date changes, while whoever was asked something else
    // keeps the offer.
    VGServices::GetDB()->SetInt(k_dayOfOffer, VGDate::Today(), true);
    Stack(Message::Simple1Button("Script/Dialog_NoEnergy_ShortcutToCamp_Header",
                                 "Script/Dialog_NoEnergy_ShortcutToCamp_Body", "Script/Button_PlayCamp", true,
                                 MatchObjectDefinition::Find("Tutorial_GoToCamp"), false, {},
                                 Game::Request_LoadHome));
}

// Whoever is short of several and comes back for the next one would be sent away again.
std::string WhenThereAreEnough() {
    const WorldMapManager* map = WorldMapManager::Instance();
    // Without a map or its level panel the cost counts as 0, and the text gives just the time to
    // the next energy.
    const int cost = map && map->LevelInfoPanel ? map->LevelInfoPanel->Price() : 0;
    // The next energy has its own timer, so it is taken off here and only the later ones take a
    // full interval. At a cost of 10 with 3 in hand, 6 intervals are added to what is left of the
    // running one.
    const int afterTheNext = std::max(cost - Currencies::GetCurrencyAmount(CurrencyID::Energy) - 1, 0);
    const std::int64_t seconds = Currencies::s_nextEnergyTime->SecondsLeft() +
                                 std::int64_t(afterTheNext) * Currencies::k_energyEveryNSeconds();
    return Localization::Translate("Dialogs/Energy_Enough") + " " +
           Timer::GetDisplayString(float(seconds), false, 2, true);
}

} // namespace

// What has come back by itself isn't for sale.
static bool IsEnergyMissing() {
    Currencies::UpdateEnergyFromAppointment();
    return !Currencies::IsFull(CurrencyID::Energy);
}

int Currencies::CostToRefillEnergy() {
    // Measured against the cap including boosts. With a cap of 30 and 12 in hand, 18 are charged
    // for; above the cap the difference is negative and the price becomes 0.
    const int missing = GetCurrencyCapWithBoost(CurrencyID::Energy) - GetCurrencyAmount(CurrencyID::Energy);
    return std::max(missing, 0) * k_energyCostInPremium;
}

void Currencies::ShowRefillEnergyDialog() {
    if (IsEnergyMissing())
        OfferRefill("Script/Dialog_RefillChalices_Title", "Script/Dialog_RefillChalices_Body");
}

void Currencies::ShowNotEnoughEnergyDialog() {
    if (!IsEnergyMissing()) return;
    AudioManager::Play(SoundClipId::SFX_ShowNeedChalices);
    // The body is joined from translated pieces because the waiting time has to be worked out; the
    // title goes on as a key.
    OfferRefill("Script/Dialog_NotEnoughChalices_Title",
                Localization::Translate("Script/Dialog_NotEnoughChalices_BodyA") + "\n" +
                    Localization::Translate("Script/Dialog_NotEnoughChalices_BodyB") + "\n" +
                    WhenThereAreEnough(),
                OfferCampInstead);
}

void Currencies::Event_EnergyRefillPurchaseRequested() {
    if (!IsEnergyMissing()) return; // it filled up while the question stood there
    // Has to be read before the refill: afterwards nothing is missing and the price would be 0.
    const int price = CostToRefillEnergy();
    // The gems may have been spent while the dialog was open; then nothing is filled or charged.
    if (!CanAfford(CurrencyID::Premium, price))
        return GuiManager::ErrorMessage(
            "Somehow confirmed a Chalice purchase when the player can't afford it. Cost: " +
            std::to_string(price) + " Premium");
    VGCloudSaveLogging::AddBreadcrumb("Event_EnergyRefillPurchaseRequested");
    // Refill and charge go through one call, so that neither is handled without the other.
    VGSaveLoad::InOneStep([&] {
        Fill(CurrencyID::Energy, EnumEconEarnType::BUY_ENERGY);
        Charge(CurrencyID::Premium, price, EnumEconSpendType::BUY_ENERGY);
        return true;
    });
    Track::SpendGems_RefillChalices(price);
    AudioManager::Play(SoundClipId::SFX_RefillEnergy);
    if (engine::Object* icon = Component_CurrencyBar::IconOf(CurrencyID::Energy))
        engine::Template::Create("ParticleRoot_ChalicePurchase", icon);
}

} // namespace game
