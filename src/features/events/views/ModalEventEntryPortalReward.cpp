/*
 * Fills one prize cell from a reward and its marks, and answers a tap on it with a popup about
 * that prize. SetData keeps the reward, and ShowInfoForItem reads it back later, so a cell must be
 * filled before its tap can tell anything true. A reward without a kind takes the den's way in
 * both: a mark instead of a picture, and the den's own popup.
 */
#include "features/events/views/ModalEventEntryPortalReward.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "features/events/EventPopups.h"
#include "features/events/views/ModalEventEntryPortal.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/tooltips/TooltipManager.h"

namespace game {

REGISTER_COMPONENT(ModalEventEntryPortalReward)
REGISTER_COMPONENT(ModalEventEntryPortalRewardPopup)

void ModalEventEntryPortalReward::SetData(const EventPrizes::Reward& reward, PrizeMarks marks) {
    // A copy, since the tap comes long after the caller's reward may be gone.
    m_reward = reward;
    const bool isForDen = reward.kind.empty();
    UIUtils::SafeSetActive(DenMark.Get(), isForDen);
    UIUtils::SafeSetActive(RewardImage, !isForDen);
    if (RewardImage && !isForDen) RewardImage->CreateLayeredObject(reward.kind, true);
    // A count of 3 gives "x3"; a count of 1 gives an empty text, which also wipes what an earlier
    // reward left here.
    UIUtils::SafeSetText(CounterText, reward.count > 1 ? "x" + std::to_string(reward.count) : "");
    UIUtils::SafeSetActive(ClaimedMarker.Get(), marks.isClaimed);
    UIUtils::SafeSetActive(CurrentLight.Get(), marks.isNext);
    UIUtils::SafeSetActive(UpgradeMarker.Get(), marks.isBetter);
}

void ModalEventEntryPortalReward::ShowInfoForItem() {
    if (const auto* window = Owner()->GetInParents<ModalEventEntryPortal>()) window->TellOfPrizeInfo();
    if (m_reward.kind.empty()) return EventPopups::ShowDenInfo();
    // The popup's Show dereferences the result of the same lookup without a test, so a kind that
    // isn't found must stop here.
    if (MatchObjectDefinition::Find(m_reward.kind))
        TooltipManager::ShowView<ModalEventEntryPortalRewardPopup>("EventPortalIteminfoPopup", m_reward,
                                                                   Owner()->Position().XY());
}

void ModalEventEntryPortalRewardPopup::Show(const EventPrizes::Reward& reward, engine::Vec2 place) {
    const MatchObjectDefinition& kind = *MatchObjectDefinition::Find(reward.kind);
    if (RewardImage) RewardImage->CreateLayeredObject(kind.PrefabName, true);
    const std::string count = reward.count > 1 ? " x" + std::to_string(reward.count) : "";
    UIUtils::SafeSetText(LabelPrefabName, kind.InfoPanelHeadlineText() + count);
    UIUtils::SafeSetActive(LabelRarity, kind.ItemRarity != nullptr);
    if (kind.ItemRarity) {
        UIUtils::SafeSetText(LabelRarity, kind.ItemRarity->Name());
        UIUtils::SafeSetColor(LabelRarity, kind.ItemRarity->PaperColor);
    }
    // Only dragons get this second line; for others the description stands alone.
    const std::string power = kind.IsADragon() ? "\n" + Localization::Translate("Script/DragonPower") + ": " +
                                                     std::to_string(kind.DragonPower)
                                               : "";
    UIUtils::SafeSetText(LabelDescription, kind.DescriptionShort_Base() + power);
    UGUITooltip::Show(place.x, place.y);
}

} // namespace game
