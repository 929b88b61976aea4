/*
 * Fills one entry of a list of rewards from a kind of object: icon, texts, rarity, and the marks
 * for its tier. Parts that the layout doesn't have are skipped, so different layouts can share
 * this code. An entry that isn't enabled keeps its texts but turns grey and shows the cross.
 */
#include "board/behaviours/Component_NGUI_RewardScrollItem.h"

#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/discovery/ShowsKind.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_RewardScrollItem)

void Component_NGUI_RewardScrollItem::SetInfo(const MatchObjectDefinition& kind, int tier, bool enabled) {
    constexpr engine::Color k_grey{0.5f, 0.5f, 0.5f, 1};
    UIUtils::SafeSetInteractable(m_button, enabled);
    UIUtils::SafeSetActive(m_greenCheck, enabled);
    UIUtils::SafeSetActive(m_redX, !enabled);
    if (m_drawnRewardItemIcon)
        DrawnObjectCreation::CreateIcon_ForNGUI(
            kind.PrefabName, {.container = m_drawnRewardItemIcon, .anchorToBottomOfBounds = true});
    UIUtils::SafeSetText(m_itemName, kind.Name());
    UIUtils::SafeSetText(m_itemLevel, kind.GetVisibleLevelText());
    UIUtils::SafeSetText(m_itemDesc, kind.DescriptionShort_Base());
    UIUtils::SafeSetText(m_rarity, kind.ItemRarity ? kind.ItemRarity->Name() : "");
    if (!enabled)
        for (const auto& label : {m_itemName, m_itemLevel, m_itemDesc}) UIUtils::SafeSetColor(label, k_grey);
    // An outline from an earlier kind would otherwise stay when the new one has no rarity.
    if (m_itemName) m_itemName->outline.reset();
    if (kind.ItemRarity) {
        // The name takes the look of its rarity only when enabled, or it would undo the grey. The
        // rarity's own label keeps its look in both cases.
        if (m_itemName && enabled) kind.ItemRarity->FormatRarityLabel(*m_itemName);
        if (m_rarity) kind.ItemRarity->FormatRarityLabel(*m_rarity);
    }
    ShowsKind::ShowIn(*Owner(), &kind);
    UIUtils::SafeSetActive(m_eliteStars, tier == 1);
    UIUtils::SafeSetActive(m_exaltedStars, tier == 2);
    // These say who could get it, so they appear just where the reward is locked. Tier 2 and not
    // enabled shows m_exaltedStars and m_exaltedOnly together.
    UIUtils::SafeSetActive(m_eliteOnly, tier == 1 && !enabled);
    UIUtils::SafeSetActive(m_exaltedOnly, tier == 2 && !enabled);
}

} // namespace game
