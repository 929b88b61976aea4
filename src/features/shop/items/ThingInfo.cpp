#include "features/shop/items/ThingInfo.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/ui/Theme.h"
#include "texts/Localization.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

engine::Color ShelfColorOf(const MatchObjectDefinition& kind) {
    const RarityID rarity = kind.ItemRarity ? kind.ItemRarity->Rareness : RarityID::Common;
    return engine::Theme::Current().GetColor("Shelf" + engine::EnumName(rarity));
}

void ShowThingInfo(const MatchObjectDefinition& kind) {
    const std::string level = kind.GetVisibleLevelText();
    const std::string about = kind.IsADragon() ? Localization::Translate("Script/DragonPower") + ": " +
                                                     std::to_string(kind.DragonPower)
                                               : kind.DescriptionShort_Base();
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           kind.Name(), level.empty() ? about : level + "\n" + about, "Script/Button_Okay",
                           true, &kind, true),
                       PopupAdditionMode::STACK);
}

} // namespace game
