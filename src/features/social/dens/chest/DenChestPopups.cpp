/*
 * Shows the den's chest to the player: how it works, what it holds and what he was given. A
 * chest's custom call reads the level from its prefab name and shows the reward dialog if both the
 * normal and the premium contents are known. Fill checks this again and hands each content to its
 * card; Open then has DenChestRewardSystem open the chest the chosen way. The warning about what
 * leaving the den costs is set up here as well.
 */
#include "features/social/dens/chest/DenChestPopups.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/NumberText.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/text/RichText.h"
#include "engine/object/Register.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestConfigManager.h"
#include "features/social/dens/chest/DenChestEventManager.h"
#include "features/social/dens/chest/DenChestRewardSystem.h"
#include "features/social/dens/chest/DenChestState.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/Modal_EventRewardDialog.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

REGISTER_COMPONENT(Modal_DenChestInfo)
REGISTER_COMPONENT(Modal_DenChestReward)
REGISTER_COMPONENT(DenChestCard)

void ShowClaimedDenChest(int level) {
    PopupManager::Show(
        std::make_shared<Modal_EventRewardDefinition>(VGDenUtils::GetDenChestPrefabName(level, false), 1),
        PopupAdditionMode::STACK);
}

// Leaving the den costs him the chest that he has helped to fill.
static const bool s_leavingCostsTheChest = (
    DensUI::LostByLeaving() =
        [] {
            // An empty text means that he loses nothing by leaving.
            const VGNakamaGroupService::Group* den = VGNakamaGroupService::MyGroup();
            if (!den || !VGDenUtils::ShouldShowLeaveBlockPopup()) return std::string();
            // The den's name is escaped so that signs in it which look like markup are shown as
            // written.
            return Localization::Translate("Script/Den_Chest_DenChange_LeaveConfirm",
                                           engine::RichText::Escape(den->Name));
        },
    true);

// --- How it works ---

void Modal_DenChestInfo::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    // While no thresholds are known, GetEligibilityThreshold returns the highest int, which is no
    // number to show. The text gets an empty string instead.
    const bool isKnown = !DenChestState::Saved.m_thresholds.empty();
    UIUtils::SafeSetText(
        InfoText,
        Localization::Translate("Script/Den_Chest_Info_Body_1",
                                isKnown ? std::to_string(DenChestConfigManager::GetEligibilityThreshold())
                                        : std::string()));
    const bool isOn = DenChestEventManager::IsDenChestEventOnGoing();
    UIUtils::SafeSetActive(Time, isOn);
    // The clock gets a function and not a number, so the time can be worked out anew; TimeLeft
    // gives zero when the config has gone.
    if (Time && isOn) Time->Show([] { return DenChestEventManager::TimeLeft().TotalSeconds(); }, true);
}

// --- Opening one ---

DenChestRewardDefinition::DenChestRewardDefinition(int level, DrawnObject& chest)
    : ModalDialogDefinition("ModalDenChestPremium"), DenChestLevel(level), OwnerChestObject(&chest) {}

// The level is what follows the last underscore: a name that ends in "_3" gives 3. Without an
// underscore the whole name is parsed, and what isn't a number gives 0.
static int LevelOfDenChest(const DrawnObject& chest) {
    const std::string name = chest.GetOriginalPrefabName();
    return engine::ParseNumber<int>(std::string_view(name).substr(name.rfind('_') + 1)).value_or(0);
}
static const bool s_openDenChest = CustomCalls::OnObject("CustomCall_OpenDenChest", [](DrawnObject* chest) {
    const int level = LevelOfDenChest(*chest);
    // The dialog shows both ways side by side, so one content alone isn't enough to open it.
    if (DenChestRewardSystem::GetChestContents(level, false) &&
        DenChestRewardSystem::GetChestContents(level, true))
        return PopupManager::Show(std::make_shared<DenChestRewardDefinition>(level, *chest),
                                  PopupAdditionMode::STACK);
    chest->Deselect();
    DensUI::ShowGenericError();
});

// The contents must exist, as they are read without a check; Fill makes sure of both before it
// calls this.
void DenChestCard::Show(int level, bool isPremium) {
    const VGDenChestContent& content = *DenChestRewardSystem::GetChestContents(level, isPremium);
    const char* look = isPremium ? "den_chest_premium_" : "den_chest_";
    UIUtils::SafeSetSprite(Chest, engine::SpriteLibrary::Get(look + std::to_string(level)));
    if (Reward) Reward->CreateLayeredObject(content.RewardPrefabName, true);
    const MatchObjectDefinition* reward = MatchObjectDefinition::Find(content.RewardPrefabName);
    UIUtils::SafeSetText(RewardName, reward ? reward->Name() : "");
    const auto show = [](engine::Label* label, int count) {
        UIUtils::SafeSetText(label, "x" + std::to_string(count));
        // A count of 0 hides the parent, and so whatever stands beside the number, too.
        if (label) UIUtils::SafeSetActive(label->Owner()->Parent(), count > 0);
    };
    show(RewardCount, content.RewardAmount);
    show(Eggs, content.RandomPremiumEggCount);
    show(Items, content.RandomChainItemCount);
}

void Modal_DenChestReward::Fill(const DenChestRewardDefinition& definition) {
    m_chest = definition.OwnerChestObject;
    m_level = definition.DenChestLevel;
    // Both are checked before a card is filled, so a refusal leaves no dialog half filled. The
    // price below relies on this check as well.
    for (const bool isPremium : {false, true}) // other contents may have been served meanwhile
        if (!m_chest || !DenChestRewardSystem::GetChestContents(m_level, isPremium)) return Refuse();
    for (const bool isPremium : {false, true})
        if (auto* card = (isPremium ? Premium : Normal)->Get<DenChestCard>()) card->Show(m_level, isPremium);
    UIUtils::SafeSetText(Price,
                         std::to_string(DenChestRewardSystem::GetChestContents(m_level, true)->GemCost));
}

void Modal_DenChestReward::Open(bool isPremium) {
    // The chest may have gone while the dialog was up, and a second press may come while it
    // closes.
    if (!m_chest || !IsShowing()) return;
    const VGDenChestContent* content = DenChestRewardSystem::GetChestContents(m_level, isPremium);
    // Checked before the chest is touched: without enough gems he stays in the dialog and can
    // still choose the other way.
    if (isPremium && content && !Currencies::EnsureGems(content->GemCost)) return;
    m_chest->Deselect();
    if (!DenChestRewardSystem::Open(*m_chest, m_level, isPremium)) return DensUI::ShowGenericError();
    Hide();
}
void Modal_DenChestReward::OnClosed() {
    // An opened chest may be on its way out by now, and is left alone then.
    if (m_chest && !m_chest->IsDying()) m_chest->Deselect();
}

} // namespace game
