#include "levels/ends/Component_NGUI_BringHomeMenu.h"

#include "beings/dragons/Monster.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/discovery/ShowsKind.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "data/currencies/Currencies.h"
#include "data/time/Timer.h"
#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/UprightPlace.h"
#include "ui/widgets/VGDoober.h"

#include <fmt/ranges.h>

#include <algorithm>

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_NGUI_BringHomeMenuItem)
REGISTER_COMPONENT(Component_NGUI_BringHomeMenu)

// "Level 3, Rare!, Sparky", or for a chest how long it takes.
static std::string Particulars(const BringHomeOffer& offer) {
    const MatchObjectDefinition& kind = *offer.kind;
    if (kind.TimedUnlockSeconds > 0)
        return Localization::Translate("Script/BringHome_ChestTime",
                                       Timer::GetDisplayString(kind.TimedUnlockSeconds, false, 2, true));
    std::vector<std::string> words{kind.GetVisibleLevelText()};
    if (const Rarity* rarity = kind.ItemRarity) {
        const int marks = std::max(int(rarity->Rareness) - int(RarityID::Uncommon), 0);
        words.push_back(rarity->Name() + std::string(std::size_t(marks), '!'));
    }
    if (const auto* dragon = dynamic_cast<const Monster*>(offer.object.Get()))
        words.push_back(dragon->FirstName);
    std::erase(words, "");
    return fmt::format("{}", fmt::join(words, ", "));
}

void Component_NGUI_BringHomeMenuItem::SetInfo(const BringHomeOffer& offer) {
    if (m_drawnMainIcon) m_drawnMainIcon->CreateLayeredObject(offer.kind->PrefabName, true);
    UIUtils::SafeSetText(m_labelName, offer.kind->Name());
    if (offer.kind->ItemRarity) UIUtils::SafeSetColor(m_labelName, offer.kind->ItemRarity->PaperColor);
    UIUtils::SafeSetText(m_labelLevel, Particulars(offer));
    ShowsKind::ShowIn(*Owner(), offer.kind);
    UIUtils::SafeSetText(m_countLabel, offer.count > 1 ? "x " + std::to_string(offer.count) : "");
    UIUtils::SafeSetText(m_labelCost, std::to_string(offer.Price()));
    UIUtils::SafeSetActive(m_objCost, offer.Price() > 0);
    UIUtils::SafeSetActive(m_labelFree, offer.Price() == 0 && !offer.isKept);
    UIUtils::SafeSetActive(m_labelVictoryChestCollected, offer.hasFlown);
    UIUtils::SafeSetActive(m_iconCheckMark, offer.IsSelected());
    UIUtils::SafeSetActive(m_zazoNeeds, offer.isWanted);
    UIUtils::SafeSetActive(m_goalNeeds, offer.isForGoal);
}
void Component_NGUI_BringHomeMenuItem::Event_Pressed() {
    Pressed();
}

// Its template says how tall it may become, also when the screen is turned meanwhile.
static void FitToRows(const ListView& list) {
    auto& own = *RectTransform::Of(list.Owner());
    const RectTransform& rows = *RectTransform::Of(list.content);
    const float rim = own.Height() - RectTransform::Of(rows.Owner()->Parent())->Height();
    const auto fit = [&](Vec2 size) { return Vec2{size.x, std::min(size.y, rows.Height() + rim)}; };
    own.SetSizeDelta(fit(own.SizeDelta()));
    if (auto* upright = list.Get<UprightPlace>()) upright->size = fit(upright->size);
}

void Component_NGUI_BringHomeMenu::Fill(const BringHomeMenuDefinition& menu) {
    const int count = int(menu.Offers.size());
    Grid->SetCount(count);
    for (int i = 0; i < count; ++i) {
        auto* item = Grid->RowAs<Component_NGUI_BringHomeMenuItem>(i);
        item->SetInfo(menu.Offers[std::size_t(i)]);
        item->Pressed = [this, i] { Toggle(i); };
        if (menu.Offers[std::size_t(i)].isKept) StartRoutine(SendToItsPlace(i));
    }
    UIUtils::SafeSetActive(ChestPlace, std::ranges::any_of(menu.Offers, [](const BringHomeOffer& offer) {
                               return offer.isKept && !offer.hasFlown;
                           }));
    ShowCount(menu);
    Layout::Update(*Owner());
    FitToRows(*Grid);
}

// What is the player's already: he sees where it goes.
Routine Component_NGUI_BringHomeMenu::SendToItsPlace(int index) {
    constexpr float k_untilSeen = 1, k_flight = 0.5f, k_untilGone = 1;
    BringHomeOffer& offer = dynamic_cast<BringHomeMenuDefinition&>(*m_definition).Offers[std::size_t(index)];
    if (offer.hasFlown) co_return;
    co_await Seconds{k_untilSeen};
    auto* item = Grid->RowAs<Component_NGUI_BringHomeMenuItem>(index);
    Object* flying = Template::Create("popups/BringHomeFlight", Owner());
    flying->SetPosition(item->m_drawnMainIcon->Owner()->Position());
    auto* chest = flying->Get<VGDoober>();
    chest->Target = ChestPlace;
    chest->Render(offer.kind);
    chest->Fly(k_flight).Forget();
    co_await Seconds{k_flight};
    engine::Destroy(flying);
    Tween::PunchScale(ChestPlace, {0.25f, 0.25f}, 0.6f);
    AudioManager::Play(SoundClipId::SFX_VictoryChestHitsHUD);
    offer.hasFlown = true;
    item->SetInfo(offer);
    co_await Seconds{k_untilGone};
    UIUtils::SafeSetActive(ChestPlace, false); // it looks like a button
}

void Component_NGUI_BringHomeMenu::ShowCount(const BringHomeMenuDefinition& menu) {
    UIUtils::SafeSetText(
        SelectedObjectCount,
        Localization::Translate("Script/BringHome_Count", menu.NumSelected(), menu.Offers.size()));
}

static void PlaySting(const Rarity* rarity) {
    static constexpr SoundClipId k_stings[]{SoundClipId::SFX_SpendLow, SoundClipId::SFX_SpendMed,
                                            SoundClipId::SFX_SpendHigh, SoundClipId::SFX_SpendEpic};
    if (rarity) AudioManager::Play(k_stings[std::clamp(int(rarity->Rareness) - 1, 0, 3)]);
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
    auto* item = Grid->RowAs<Component_NGUI_BringHomeMenuItem>(index);
    item->SetInfo(offer);
    if (offer.IsSelected()) {
        PlaySting(offer.kind->ItemRarity);
        Tween::PunchScale(item->m_drawnMainIcon->Owner(), {0.25f, 0.25f}, 0.6f);
    }
    ShowCount(menu);
}

} // namespace game
