#include "board/behaviours/Component_NGUI_RewardScrollItem.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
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
    if (m_drawnRewardItemIcon) m_drawnRewardItemIcon->CreateLayeredObject(kind.PrefabName, true);
    UIUtils::SafeSetText(m_itemName, kind.Name());
    UIUtils::SafeSetText(m_itemLevel, kind.GetVisibleLevelText());
    UIUtils::SafeSetText(m_itemDesc, kind.DescriptionShort_Base());
    UIUtils::SafeSetText(m_rarity, kind.ItemRarity ? kind.ItemRarity->Name() : "");
    if (enabled && kind.ItemRarity) UIUtils::SafeSetColor(m_itemName, kind.ItemRarity->PaperColor);
    if (!enabled)
        for (const auto& label : {m_itemName, m_itemLevel, m_itemDesc}) UIUtils::SafeSetColor(label, k_grey);
    UIUtils::SafeSetActive(m_eliteStars, tier == 1);
    UIUtils::SafeSetActive(m_exaltedStars, tier == 2);
    UIUtils::SafeSetActive(m_eliteOnly, tier == 1 && !enabled);
    UIUtils::SafeSetActive(m_exaltedOnly, tier == 2 && !enabled);
}

} // namespace game
