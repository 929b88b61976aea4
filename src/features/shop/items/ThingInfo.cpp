/*
 * Helpers for showing a thing: its shelf colour, a popup about it, and the clock of its offer.
 */
#include "features/shop/items/ThingInfo.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/ui/Theme.h"
#include "features/shop/season/SeasonalOffersManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

engine::Color ShelfColorOf(const MatchObjectDefinition& kind) {
    // A kind without a rarity counts as Common. The rarity's name is part of the colour's name, so
    // the theme needs one such colour for each rarity in use.
    const RarityID rarity = kind.ItemRarity ? kind.ItemRarity->Rareness : RarityID::Common;
    return engine::Theme::Current().GetColor("Shelf" + engine::EnumName(rarity));
}

void ShowThingInfo(const MatchObjectDefinition& kind) {
    const std::string level = kind.GetVisibleLevelText();
    // A dragon tells its power, anything else its short description; the level goes on a line
    // above when there is one.
    const std::string about = kind.IsADragon() ? Localization::Translate("Script/DragonPower") + ": " +
                                                     std::to_string(kind.DragonPower)
                                               : kind.DescriptionShort_Base();
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           kind.Name(), level.empty() ? about : level + "\n" + about, "Script/Button_Okay",
                           true, &kind, true),
                       PopupAdditionMode::STACK);
}

// A null offer hides the clock. The offer is copied into the callback, because the clock may ask
// for the seconds after this call, when the pointer could be stale.
void ShowOfferTime(TimeLeft* clock, const SeasonalOffer* offer) {
    UIUtils::SafeSetActive(clock, offer != nullptr);
    if (clock && offer)
        clock->Show([offer = *offer] { return double(offer.SecondsLeft()); }, true,
                    Localization::Translate("Dialogs/Seasonal_Offers_Time_Left_Label", "{0}"));
}

} // namespace game
