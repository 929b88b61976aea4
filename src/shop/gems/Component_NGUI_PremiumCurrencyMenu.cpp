#include "shop/gems/Component_NGUI_PremiumCurrencyMenu.h"

#include "data/Globals.h"
#include "data/InnerMetrics.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "shop/gems/Billing.h"
#include "shop/gems/PremiumCurrencyPackDefinition.h"
#include "shop/items/ShopV2_ItemData.h"
#include "shop/pass/DailyPass.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_PremiumCurrencyMenu)
REGISTER_COMPONENT(Component_NGUI_PremiumMenuScrollItem)

void Component_NGUI_PremiumCurrencyMenu::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    std::vector<const PremiumCurrencyPackDefinition*> packs;
    for (const PremiumCurrencyPackDefinition& pack : PremiumCurrencyPackDefinition::Definitions)
        if (ShopV2_PremiumCurrencyItemData::IsItemVisible(pack)) packs.push_back(&pack);
    if (InnerMetrics::Data().GemsPurchased > 0)
        std::ranges::stable_sort(packs, std::greater(), &PremiumCurrencyPackDefinition::Cost);
    std::ranges::stable_partition(packs, &PremiumCurrencyPackDefinition::IsSubscription);
    for (const PremiumCurrencyPackDefinition* pack : packs)
        if (const engine::Object* row = engine::Template::Create("NGUI_PremiumMenu_Scroll_Item", Grid))
            row->Get<Component_NGUI_PremiumMenuScrollItem>()->SetInfo(*pack);
}

void Component_NGUI_PremiumMenuScrollItem::SetInfo(const PremiumCurrencyPackDefinition& pack) {
    m_packDefinition = &pack;
    UIUtils::SafeSetSprite(m_mainIcon, pack.IconPrefab);
    UIUtils::SafeSetText(m_premiumCurrencyAmount, "+" + Globals::FormatWithCommas(pack.NumberOfGems));
    UIUtils::SafeSetText(m_cost, pack.LocalizedCost);
}

void Component_NGUI_PremiumMenuScrollItem::Event_Pressed() {
    if (m_packDefinition->IsSubscription())
        DailyPass::AskToBuy(*m_packDefinition);
    else
        Billing::TryMakePurchase(*m_packDefinition);
}

} // namespace game
