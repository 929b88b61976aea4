#include "features/social/friends/VGFriendUtils.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Pending.h"
#include "features/shop/GivenOnce.h"
#include "game/HalcyraAppConfig.h"
#include "levels/Goods.h"
#include "platform/device/Network.h"
#include "ui/GuiManager.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"
#include "ui/settings/Setting.h"

namespace game {

static const Setting s_campProfileSetting(
    {.name = "CampProfile",
     .text = "Settings/CampProfile",
     .icon = "icon_camp",
     .order = 10,
     .isShown = [] { return false; }, // until there is a profile
     .pressed = [] { VGFriendUtils::ShowEditProfilePopup(true, true); }});

void VGFriendUtils::ShowEditProfilePopup(bool, bool) {
    PENDING("a camp has no name and no picture yet");
    PopupFactory::ShowStillBeingBuilt();
}

void VGFriendUtils::ShowGenericError(PopupAdditionMode mode) {
    const auto dialog = ModalGeneric1ButtonDefinition::Presets::Simple1Button(
        "Script/Dialog_Purchase_Fail_Title",
        IsConnectionActive() ? "Script/Friend_Generic_Error" : "Dialogs/Friends_Connection_Error");
    PopupManager::Show(dialog, mode);
}

// --- Unkind people ---

bool VGFriendUtils::ShowBlockOrReportUserPopup(const VGUserModel::Ref& user, std::function<void()>) {
    const auto* known = dynamic_cast<const VGUserModel::Friend*>(user.get());
    if (!HalcyraAppConfig::Settings.ReportingEnabled || !known) return false;
    if (known->ProfileType == VGUserModel::Friend::Guide || known->IsBlocked) return false;
    PENDING("players can't be reported");
    return false;
}

std::function<void()> VGFriendUtils::GetDefaultBlockAction(const VGUserModel::Ref&) {
    return [] { PENDING("players can't be blocked"); };
}

// --- What friends need ---

bool VGFriendUtils::IsConnectionActive() {
    return platform::Network::IsReachable();
}
bool VGFriendUtils::IsFriendModeRequirementMet() {
    return DrawnObject::TotalDragonPower() >= k_dragonPowerNeeded;
}

// --- Gifts ---

bool VGFriendUtils::DropGiftsInCamp(const std::vector<VGGiftModel>& gifts) {
    Goods goods{.source = ItemSource::Custom(ItemSource::CustomSourceFriendGift),
                .bubbleLabel = "Dialogs/Friend_Gift_Orb_Label",
                .bubbleSource = LootOrbSource::FriendGift};
    std::vector<std::string> claims;
    for (const VGGiftModel& gift : gifts) {
        const std::string claim = "gift:" + gift.GiftRequestKey;
        if (GivenOnce::Has(claim)) continue;
        if (!MatchObjectDefinition::Find(gift.GiftId)) {
            GuiManager::ErrorMessage("Tried to collect friend gift but definition does not exist: " +
                                     gift.GiftId);
            continue;
        }
        goods.objects.push_back(gift.GiftId);
        claims.push_back(claim);
    }
    return !claims.empty() && goods.Give([&] {
        for (const std::string& claim : claims) GivenOnce::Claim(claim);
        return true;
    });
}

} // namespace game
