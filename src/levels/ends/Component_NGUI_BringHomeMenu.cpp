#include "levels/ends/Component_NGUI_BringHomeMenu.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/discovery/ShowsKind.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Register.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_BringHomeMenuItem)
REGISTER_COMPONENT(Component_NGUI_BringHomeMenu)

void Component_NGUI_BringHomeMenuItem::SetInfo(const BringHomeOffer& offer) {
    if (m_drawnMainIcon) m_drawnMainIcon->CreateLayeredObject(offer.kind->PrefabName, true);
    UIUtils::SafeSetText(m_labelName, offer.kind->Name());
    if (offer.kind->ItemRarity) UIUtils::SafeSetColor(m_labelName, offer.kind->ItemRarity->PaperColor);
    UIUtils::SafeSetText(m_labelLevel, offer.kind->GetVisibleLevelText());
    ShowsKind::ShowIn(*Owner(), offer.kind);
    UIUtils::SafeSetText(m_countLabel, offer.count > 1 ? "x " + std::to_string(offer.count) : "");
    UIUtils::SafeSetText(m_labelCost, std::to_string(offer.Price()));
    UIUtils::SafeSetActive(m_objCost, offer.Price() > 0);
    UIUtils::SafeSetActive(m_labelFree, offer.Price() == 0);
    UIUtils::SafeSetActive(m_iconCheckMark, offer.IsSelected());
    UIUtils::SafeSetActive(m_zazoNeeds, offer.isWanted);
    UIUtils::SafeSetActive(m_goalNeeds, offer.isForGoal);
}
void Component_NGUI_BringHomeMenuItem::Event_Pressed() {
    Pressed();
}

void Component_NGUI_BringHomeMenu::Fill(const BringHomeMenuDefinition& menu) {
    const int count = int(menu.Offers.size());
    Grid->SetCount(count);
    for (int i = 0; i < count; ++i) {
        auto* item = Grid->RowAs<Component_NGUI_BringHomeMenuItem>(i);
        item->SetInfo(menu.Offers[std::size_t(i)]);
        item->Pressed = [this, i] { Toggle(i); };
    }
    ShowCount(menu);
    if (std::ranges::any_of(menu.Offers, &BringHomeOffer::isKept)) // it has gone to its place by itself
        AudioManager::Play(SoundClipId::SFX_VictoryChestHitsHUD);
}

void Component_NGUI_BringHomeMenu::ShowCount(const BringHomeMenuDefinition& menu) {
    UIUtils::SafeSetText(SelectedObjectCount,
                         std::to_string(menu.NumSelected()) + " / " + std::to_string(menu.Offers.size()));
}

static SoundClipId StingFor(const Rarity* rarity) {
    static constexpr SoundClipId k_stings[]{SoundClipId::SFX_SpendLow, SoundClipId::SFX_SpendMed,
                                            SoundClipId::SFX_SpendHigh, SoundClipId::SFX_SpendEpic};
    return k_stings[rarity ? std::clamp(int(rarity->Rareness) - 1, 0, 3) : 0];
}

void Component_NGUI_BringHomeMenu::Toggle(int index) {
    auto& menu = dynamic_cast<BringHomeMenuDefinition&>(*m_definition);
    BringHomeOffer& offer = menu.Offers[std::size_t(index)];
    if (offer.isKept) return;
    if (offer.IsSelected())
        menu.GiveBack(offer);
    else if (!menu.TryTake(offer))
        return Currencies::ShowNotEnoughPremiumCurrency();
    AudioManager::Play(offer.IsSelected() ? SoundClipId::SFX_ButtonClick1 : SoundClipId::SFX_ButtonUnClick1);
    if (offer.IsSelected()) AudioManager::Play(StingFor(offer.kind->ItemRarity));
    Grid->RowAs<Component_NGUI_BringHomeMenuItem>(index)->SetInfo(offer);
    ShowCount(menu);
}

} // namespace game
